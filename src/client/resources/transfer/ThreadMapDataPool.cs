namespace Mirad;

/// <summary>Downloads files by urgency. A file that was added several times is worked on once.</summary>
public sealed class ThreadMapDataPool(int maxThreadCount, Action<MapFileData> action)
    : WorkerPool<MapFileData>(maxThreadCount, action, levels: 2, urgentWorkers: maxThreadCount > 1 ? 1 : 0, name: "Download")
{
    public void AddData(MapFileData item, DataLevel level, bool fail) => Add(item, (int)level, fail);

    /// <summary>Ends the work on a file in one step, so that no thread finds it neither taken nor done.</summary>
    public void Release(MapFileData item, bool isDownloaded) => Change(() => (item.Downloaded, item.Downloading) = (isDownloaded, false));

    protected override bool Accept(MapFileData item) => !item.Downloaded && !item.Downloading && (item.Downloading = true);
}
