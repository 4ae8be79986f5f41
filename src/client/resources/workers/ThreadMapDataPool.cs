namespace Mirad;

/// <summary>Downloads files by urgency. A file that was added several times is only processed once.</summary>
public class ThreadMapDataPool<TLevel>(int maxThreadCount, ThreadPoolAction<MapFileData> action)
    : ThreadPool<MapFileData, TLevel>(maxThreadCount, action) where TLevel : struct, Enum
{
    protected override MapFileData? PopData()
    {
        lock (Locker)
        {
            while (base.PopData() is { } file)
            {
                if (file.Downloading || file.Downloaded) continue;
                file.Downloading = true;
                return file;
            }
        }
        return null;
    }
}
