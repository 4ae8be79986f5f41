using VeRazov;

namespace Mirad;

internal static class PlayerNames
{
    /// <summary>"[s12]Ann" for Ann of the server "s12_east"; only the name if the server is unknown.</summary>
    public static string WithServer(Character player) =>
        string.IsNullOrEmpty(player.ServerName) ? player.Name ?? "" : $"[{player.ServerName.Split('_')[0]}]{player.Name}";
}
