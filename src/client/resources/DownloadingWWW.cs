namespace Mirad;

/// <summary>A bundle that is being opened, and the callbacks that wait for it.</summary>
internal sealed class DownloadingWWW(FileClasses entry, bool autoUnload)
{
    // A compressed bundle is decompressed on another thread; an uncompressed one is read by the engine.
    private Task<BundleFiles.Content?>? www;
    private AsyncOperation? request;
    private volatile bool _isCancelled;

    public FileClasses fileClasses { get; } = entry;

    public bool aotuUnload { get; } = autoUnload;

    /// <summary>The waiting callbacks, in the order of their requests.</summary>
    public List<Action<AssetBundleInfo?>> syncActions { get; } = [];

    public bool IsStarted => request is not null || www is not null;

    public bool IsDone => request?.Done ?? www!.IsCompleted;

    public void Start()
    {
        var path = fileClasses.m_assetsPath;
        if (BundleFiles.IsPlain(path))
            request = Bundle.OpenAsync(path);
        else
            www = Task.Run(() => _isCancelled ? null : BundleFiles.Read(path));
    }

    public Bundle? Take() => request is not null ? (Bundle?)request.Result : BundleFiles.Open(www!.Result, fileClasses.m_assetsPath);

    /// <summary>Closes the bundle as soon as it is open, since nobody will use it.</summary>
    public void CancelLoad()
    {
        _isCancelled = true;
        if (request is { Done: true })
            Close(request);
        else if (request is not null)
            request.Completed += Close;
        www?.ContinueWith(static read => read.Result?.Owner.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);

        static void Close(AsyncOperation opening) => (opening.Result as Bundle)?.Close(false);
    }
}
