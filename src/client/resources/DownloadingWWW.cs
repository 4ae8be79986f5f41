namespace Mirad;

/// <summary>A bundle on its way and those who wait for it.</summary>
internal sealed class DownloadingWWW(FileClasses entry, bool autoUnload)
{
    // A packed bundle is unpacked on another thread; a plain one is read by the engine.
    private Task<BundleFiles.Content?>? www;
    private AsyncOperation? request;

    public FileClasses fileClasses { get; } = entry;

    public bool aotuUnload { get; } = autoUnload;

    /// <summary>Who waits, the first first.</summary>
    public List<Action<AssetBundleInfo?>> syncActions { get; } = [];

    public bool IsStarted => request is not null || www is not null;

    public bool IsDone => request?.Done ?? www!.IsCompleted;

    public void Start()
    {
        var path = fileClasses.m_assetsPath;
        if (BundleFiles.IsPlain(path))
            request = Bundle.OpenAsync(path);
        else
            www = Task.Run(() => BundleFiles.Read(path));
    }

    public Bundle? Take() => request is not null ? (Bundle?)request.Result : BundleFiles.Open(www!.Result, fileClasses.m_assetsPath);

    /// <summary>Nobody will take the bundle, so it must not stay open.</summary>
    public void Abandon()
    {
        if (request is { Done: true })
            Close(request);
        else if (request is not null)
            request.Completed += Close;
        www?.ContinueWith(static read => read.Result?.Lender.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);

        static void Close(AsyncOperation opening) => (opening.Result as Bundle)?.Close(false);
    }
}
