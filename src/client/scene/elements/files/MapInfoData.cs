using Common;
using Mirad;
using ZuzOzidi;

namespace MapElement;

/// <summary>Reads a map's contents: its objects, and the way points of players and monsters.</summary>
public static partial class MapInfoData
{
    public const string MapInfoFolderName = "MapInfo";

    // A map's file names consist of its name and one of these suffixes.
    public const string FileSuffixName = "_MapInfo", MapInfoFileName = FileSuffixName + ".bytes", MapInfoXmlExtName = FileSuffixName + ".xml";
    public const string WayPointByteName = "_wayPoint.bytes", PreLoadMapInfoData = "_preloadInfo.bytes";

    private const string RootName = "[MapInfoObjects]", LastMapPath = "ProgramRoot/[SceneEntitysRoot]/" + RootName;

    /// <summary>The folder to which the map editor writes.</summary>
    public static string MapInfoPathName => $"{PathUtils.STREAMINGASSETS_PATH}/{MapInfoFolderName}";

    public static GameObject LoadScene(string sceneName) => LoadScene(sceneName + MapInfoXmlExtName, sceneName + WayPointByteName);

    /// <summary>Creates a map that replaces the last one. If it can't be read the map is empty, and the error is logged.</summary>
    public static GameObject LoadScene(string mapInfoFileName, string mapWaypointsFileName)
    {
        EngineObject.DestroyNow(GameObject.Find(LastMapPath));
        var root = ObjectSerializer.DeserializeTree(RealPath(mapInfoFileName));
        if (root == null)
        {
            root = new GameObject();
            ULogFile.sharedInstance.LogError("Load scene[{0}] failed!", mapInfoFileName);
        }
        root.Name = RootName;
        KivoUtils.Reset(root.Transform);
        var monsterWays = mapWaypointsFileName.Replace("wayPoint", "monsterWayPoint");
        WayPointPlanData.LoadWayPointDate(Child(root, GameSceneManager.WayPointRootName), RealPath(mapWaypointsFileName));
        WayPointPlanData.LoadWayPointDate(Child(root, GameSceneManager.MonsterWayPointRootName), RealPath(monsterWays));
        return root;
    }

    private static string RealPath(string fileName) => Navigator.Host.GetAssetRealPath($"{MapInfoFolderName}/{fileName}");

    private static GameObject Child(GameObject root, string name)
    {
        if (root.Transform.Find(name) is { } present) return present.GameObject;
        var added = new GameObject(name) { Layer = root.Layer };
        added.Transform.SetParent(root.Transform, false);
        return added;
    }
}
