namespace Mirad;

/// <summary>A texture in the texture loader's cache, with its reference count.</summary>
public sealed class TextureInfo
{
    private const int NotRecorded = -1;

    public Texture2D? textureObject;
    public int refCount;
    public string textureName = "";
    public AssetBundleInfo? bundleInfo;
    public bool forceSweep;

    private int refRecord = NotRecorded;

    public void AddRefCount(int addref)
    {
        refCount += addref;
        bundleInfo?.AddRefs(addref);
    }

    /// <summary>Releases references, at most as many as there are.</summary>
    public void DelRefCount(int addref)
    {
        var given = Math.Min(addref, refCount);
        refCount -= given;
        bundleInfo?.AddRefs(-given);
    }

    public void BeginRecord() => refRecord = textureObject == null ? NotRecorded : refCount;

    /// <summary>Logs a warning if the count has changed since <see cref="BeginRecord"/>.</summary>
    public void PrintRecord(string extInfo)
    {
        if (textureObject == null || textureName.Contains("ViewAnimTexture") || textureName.Contains("Atlas") || textureName.Contains("animTexture"))
            return;
        // "New texture, count ..., check that it is released"
        if (refRecord == NotRecorded) Log.Warning($"<color='Red'> {extInfo} {textureName} 新增texture，当前计数 {refCount}, 注意是否释放！</color>");
        // "Count has fallen by ..., well done"
        else if (refCount < refRecord) Log.Warning($"<color='Green'> {extInfo} {textureName} 引用计数减少 {refRecord - refCount}，牛逼啊，继续努力！</color>");
        // "Count has risen by ..., check that it is released"
        else if (refCount > refRecord) Log.Warning($"<color='Yellow'> {extInfo} {textureName} 引用计数增加 {refCount - refRecord}，请检查确认是否释放！</color>");
    }
}
