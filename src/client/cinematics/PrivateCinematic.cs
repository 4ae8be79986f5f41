using VeRazov;

namespace UniCinematic;

/// <summary>A film that belongs to one character.</summary>
public partial class PrivateCinematic(Character host)
{
    public Character Host { get; } = host;
    public static void UnloadPrivateCinematic() => Unbuilt.Report();
}
