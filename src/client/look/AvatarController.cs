using VeRazov;

namespace Mirad;

/// <summary>The combined model of one character.</summary>
public partial class AvatarController
{
    public Player? Owner { get; set; }
    public void InitSkeleton(string path, int dataId) => Unbuilt.Report();
}
