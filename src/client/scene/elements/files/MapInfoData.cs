using System.Xml.Linq;
using Common;
using Mirad;
using Tarsel.Xml;
using ZuzOzidi;

namespace MapElement;

/// <summary>Reads what stands on a map: its objects, and the points that players and monsters walk between.</summary>
public sealed partial class MapInfoData
{
    public const string MapInfoFolderName = "MapInfo";
    public const string MapInfoXmlExtName = "_MapInfo.xml", WayPointByteName = "_wayPoint.bytes";

    private const string RootName = "[MapInfoObjects]";

    // What the map that stays in memory was built from.
    private readonly Dictionary<string, XElement> m_cachedXmls = [];
    private (string path, XElement tree)? m_last;

    /// <summary>Builds a map. One that cannot be read is empty, and the error is logged.</summary>
    public GameObject LoadScene(string mapInfoFileName, string mapWaypointsFileName)
    {
        var root = DeserializeTree(RealPath(mapInfoFileName));
        if (root == null)
        {
            root = new GameObject();
            ULogFile.sharedInstance.LogError("Load scene[{0}] failed!", mapInfoFileName);
        }
        root.Name = RootName;
        KivoUtils.Reset(root.Transform);
        LoadWayPoints(Child(root, GameSceneManager.WayPointRootName), mapWaypointsFileName);
        LoadWayPoints(Child(root, GameSceneManager.MonsterWayPointRootName), mapWaypointsFileName.Replace("wayPoint", "monsterWayPoint"));
        return root;
    }

    private static string RealPath(string fileName) => Navigator.Host.GetAssetRealPath($"{MapInfoFolderName}/{fileName}");

    private GameObject? DeserializeTree(string path)
    {
        m_last = null;
        if (!m_cachedXmls.TryGetValue(path, out var tree)) tree = TarselXmlUtils.LoadXml(path);
        if (tree == null) return null;
        try
        {
            var root = ObjectSerializer.DeserializeGameObject(tree, null);
            m_last = (path, tree);
            return root;
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogError("Deserialize file: {0} failed!{1}", path, e);
            return null;
        }
    }

    /// <summary>Keeps what the last map was built from, for maps that are entered again and again.</summary>
    public void CachedCurXML(bool cache)
    {
        if (cache && m_last is { } last) m_cachedXmls.TryAdd(last.path, last.tree);
        m_last = null;
    }

    private static GameObject Child(GameObject root, string name)
    {
        if (root.Transform.Find(name) is { } present) return present.GameObject;
        var added = new GameObject(name) { Layer = root.Layer };
        added.Transform.SetParent(root.Transform, false);
        return added;
    }

    private static void LoadWayPoints(GameObject holder, string fileName)
    {
        string path = RealPath(fileName);
        if (!Navigator.Host.FileExist(path)) return;
        try
        {
            using var stream = Navigator.Host.OpenFileStream(path) ?? throw new IOException("The file cannot be opened.");
            using var reader = new BinaryReader(stream);
            holder.GetOrAdd<WayPointPlanData>().Read(reader);
        }
        catch (IOException e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}, StackTrace:{e}");
            Navigator.Host.OfferToRepairAssets();
        }
    }
}
