using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>Provides the path search with the scene's way points and the game's files.</summary>
internal sealed class GameNavigatorHost(GameSceneManager scene) : INavigatorHost
{
    public Transform? ProgramRoot => Root.ProgramRoot;
    public IWayPointGraph? FindWayPoints() => scene.WayPointGraph;
    public string GetAssetRealPath(string relativePath) => ResourcesUtils.GetAssetRealPath(relativePath);
    public bool FileExist(string path) => FileUtilsExtend.FileExist(path);
    public Stream? OpenFileStream(string path) => FileUtilsExtend.OpenFileStream(path);
    public void OfferToRepairAssets() => RepairAssetHelper.ShowFixAssetsMessage(true);
}
