using Common;

namespace Mirad;

// The table of panels: the paths of their templates, and panels with special behaviour.
public sealed partial class UIManager
{
    private const string PanelTable = "PrefabsInfo/UIPrefabPath.bin";

    private readonly Dictionary<string, UIPrefabInfo> m_dicUIPrefabPath = [];

    /// <summary>Panels that are shown again after a full-screen view.</summary>
    private string[]? m_needReShowPanels;

    private readonly List<string> m_hideLevelPanelName = [];
    private readonly List<string> m_stopTaskPanelName = [];
    private readonly List<string> m_deactiveOutScreenPanelName = [];

    /// <summary>Reads the table of panels, once during the start-up. Entries before an error in the file are kept.</summary>
    public void LoadUIPrefabSpriteInfo()
    {
        var path = ResourcesUtils.GetAssetRealPath(PanelTable);
        try
        {
            using var stream = FileUtilsExtend.OpenFileStream(path) ?? throw new FileNotFoundException("There is no such file.");
            ReadPanelTable(new FastBinaryReader(stream));
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.AssetsLog, "Load UIPrefabSpritePath Failed! File:{0}, error:{1}", path, e.Message);
        }
    }

    private void ReadPanelTable(BinaryReader reader)
    {
        m_needReShowPanels = ReadNames(reader);
        var persistent = Names(reader).ToHashSet();
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var name = BinarySerializer.Read_String(reader);
            var info = new UIPrefabInfo
            {
                prefabPath = BinarySerializer.Read_String(reader),
                cameralayer = reader.ReadByte(),
                sortLayer = reader.ReadInt32(),
                persistentPanel = persistent.Contains(name),
            };
            if (!m_dicUIPrefabPath.TryAdd(name, info))
                Log.Error($"InitUIPrefabPathInfo error: An element with the same key already exists in the dictionary. -------  {name}");
        }
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var name = BinarySerializer.Read_String(reader);
            var companions = ReadNames(reader);
            if (m_dicUIPrefabPath.TryGetValue(name, out var info))
                m_dicUIPrefabPath[name] = info with { dependencyPrefab = companions };
        }
        foreach (var name in Names(reader))
        {
            if (m_dicUIPrefabPath.TryGetValue(name, out var info))
                m_dicUIPrefabPath[name] = info with { childOfMainmenuPanel = true };
        }
        AddNew(Names(reader), m_hideLevelPanelName);
        // Panels that hide the world also stop automatic walking.
        AddNew(m_hideLevelPanelName, m_stopTaskPanelName);
        AddNew(Names(reader), m_stopTaskPanelName);
        AddNew(Names(reader), m_deactiveOutScreenPanelName);
    }

    // Returns each name as soon as it is read, so that the names before corrupt data are kept.
    private static IEnumerable<string> Names(BinaryReader reader)
    {
        for (var left = reader.ReadInt32(); left > 0; left--) yield return BinarySerializer.Read_String(reader);
    }

    private static string[] ReadNames(BinaryReader reader)
    {
        var count = reader.ReadInt32();
        // Each name takes at least two bytes. A larger count means a corrupt file, and must not allocate gigabytes.
        if (count < 0 || count > (reader.BaseStream.Length - reader.BaseStream.Position) / 2)
            throw new InvalidDataException($"{count} names are more than the rest of the file can hold.");
        var names = new string[count];
        for (var i = 0; i < count; i++) names[i] = BinarySerializer.Read_String(reader);
        return names;
    }

    private static void AddNew(IEnumerable<string> names, List<string> to)
    {
        foreach (var name in names)
        {
            if (!to.Contains(name)) to.Add(name);
        }
    }
}
