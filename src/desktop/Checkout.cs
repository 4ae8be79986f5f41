using Mirad.Engine;

namespace Mirad;

/// <summary>The sample world of the checkout in which the program was built, for starts from an editor.</summary>
internal static class Checkout
{
    /// <summary>Null when a game lies beside the program, or there is no built world.</summary>
    public static string? World { get; } = Find();

    private static string? Find()
    {
        if (File.Exists(Path.Combine(AppPaths.PackagedAssets, "LocalVersion.xml"))) return null;
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (!File.Exists(Path.Combine(folder.FullName, "Mirad.slnx"))) continue;
            var world = Path.Combine(folder.FullName, "artifacts/sample");
            return Directory.Exists(world) ? world : null;
        }
        return null;
    }
}
