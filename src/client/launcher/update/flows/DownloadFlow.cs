using Tamsik.Update.Download;

namespace Tamsik.Update.Flow;

/// <summary>A flow that downloads whole files.</summary>
public abstract class DownloadFlow : BaseFlow
{
    protected FileDownload _fileDownload { get; private set; } = new();

    public override void OnEnter(BaseFlow? oldFlow)
    {
        // The previous object may still be marked as aborted.
        _fileDownload = new();
        base.OnEnter(oldFlow);
    }

    public override void GetCurDownInfo(out string url, out long total, out long downloaded) =>
        _fileDownload.GetCurDownInfo(out url, out total, out downloaded);

    public override void Abort()
    {
        base.Abort();
        _fileDownload.Abort(null);
    }
}
