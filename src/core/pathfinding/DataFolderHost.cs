using Common;
using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>The host of a navigator without a game, such as in tools.</summary>
internal sealed class DataFolderHost : INavigatorHost
{
    public Transform? ProgramRoot => null;

    public IWayPointGraph? FindWayPoints() => null;

    public string GetAssetRealPath(string relativePath) => FileUtils.GetWritePath(relativePath);

    public bool FileExist(string path) => FileUtils.Exist(path);

    public Stream? OpenFileStream(string path) => FileUtils.OpenFileStream(path);

    public void OfferToRepairAssets() { }
}
