using Tamsik.Update.Download;
using Tamsik.Update.Manager;

namespace Tamsik.Update.Flow;

/// <summary>A flow that downloads whole files.</summary>
public abstract class DownloadFlow : BaseFlow
{
    protected FileDownload _fileDownload { get; private set; } = new();

    /// <summary>False while a file is being verified, which takes long for a large one.</summary>
    public bool IsDownloading => _fileDownload.Downloading;

    public override void OnEnter(BaseFlow? oldFlow)
    {
        // The previous object may still be marked as aborted.
        _fileDownload = new();
        base.OnEnter(oldFlow);
    }

    public override void GetCurDownInfo(out string url, out long total, out long downloaded) =>
        _fileDownload.GetCurDownInfo(out url, out total, out downloaded);

    /// <summary>The disk space for the rest of the file.</summary>
    public override double GetValue()
    {
        GetCurDownInfo(out _, out var total, out var downloaded);
        return Math.Max(total - downloaded, UpdateManager.MinDiskSpace);
    }

    public override void Abort()
    {
        base.Abort();
        _fileDownload.Abort(null);
    }
}
