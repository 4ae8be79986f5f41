using Common;

namespace Mirad;

/// <summary>The targets of all guide steps, linked into chains.</summary>
public sealed class GuideGroups : Singleton<GuideGroups>
{
    private const string binpath = "PrefabsInfo/GuideItem.bin";

    private readonly SortedDictionary<int, GuideItem> m_Datas = [];

    public GuideGroups() => LoadGuideData();

    /// <summary>The record of a step; a new empty one for an unknown step.</summary>
    public GuideItem Get(int key) => Next(key) ?? (m_Datas[key] = new GuideItem { id = key, next = 1 });

    public GuideItem? Next(int key) => m_Datas.GetValueOrDefault(key);

    /// <summary>An existing step keeps its position in the chain.</summary>
    public void Set(int key, GuideItem item)
    {
        if (Next(key) is not { } known) m_Datas[key] = item;
        else (known.id, known.chine, known.end, known.ui, known.com, known.comEnd) = (item.id, item.chine, item.end, item.ui, item.com, item.comEnd);
    }

    /// <summary>Removes a step's target.</summary>
    public void ClearId(int key)
    {
        if (Next(key) is { } known) Set(key, new GuideItem { id = key, end = known.end });
    }

    public void LoadGuideData()
    {
        m_Datas.Clear();
        var path = ResourcesUtils.GetAssetRealPath(binpath);
        if (!FileUtils.Exist(path)) return;
        Read(path);
        foreach (var id in GuideData.Keys() ?? []) Get(id).next = GuideData.Get(id)!.last_ID > id ? id + 1 : 0;
    }

    private void Read(string path)
    {
        if (FileUtilsExtend.OpenFileStream(path) is not { } stream) return;
        using var reader = new BinaryReader(stream);
        try
        {
            for (int left = reader.ReadUInt16(); left > 0; left--)
            {
                var item = new GuideItem();
                item.Deserialize(reader);
                m_Datas[item.id] = item;
            }
        }
        catch (IOException e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}, StackTrace:{e.StackTrace}");
            RepairAssetHelper.ShowFixAssetsMessage(true);
        }
    }

    /// <summary>For authors of guides: saves the records to the packaged assets.</summary>
    public void SaveGuideData()
    {
        var path = $"{AppPaths.PackagedAssets}/{binpath}";
        Log.Info("保存引导数据:" + path); // "Saving guide data"
        using var writer = new BinaryWriter(File.Create(path));
        writer.Write(checked((ushort)m_Datas.Count));
        foreach (var item in m_Datas.Values) item.Serialize(writer);
    }
}
