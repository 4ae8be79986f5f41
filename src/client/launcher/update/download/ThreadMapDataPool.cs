using Mirad;

namespace Tamsik.Update.Download;

/// <summary>Downloads files in the order in which scenes need them.</summary>
public sealed class ThreadMapDataPool(int maxThreadCount, ThreadPoolAction<MapFileData> action) : ThreadMapDataPool<DataLevel>(maxThreadCount, action)
{
    public bool IsCurScenePaused() => IsLevelPaused(DataLevel.CurScene);
}
