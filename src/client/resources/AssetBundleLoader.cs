using System.Globalization;
using Common;

namespace Mirad;

/// <summary>Opens bundles, at once or over the next frames. Main thread only.</summary>
public static class AssetBundleLoader
{
    private const string VersionSetting = "CacheAssetVersion";

    private static readonly List<Fetch> s_fetches = [];

    /// <summary>How many bundles are on their way.</summary>
    public static int DownloadingAssetCount => s_fetches.Count;

    /// <summary>How many bundles may start to open in a frame.</summary>
    public static int MaxASyncCreateFromFileBundleNum { get; set; } = 1;

    /// <summary>The version of the resources that this run works with.</summary>
    public static int CacheVersion { get; private set; } = 1;

    /// <summary>Opens a bundle now. Whoever waits for the same bundle gets it too. Null when it cannot be opened.</summary>
    public static AssetBundleInfo? SyncLoadAssetBundle(FileClasses? entry, bool autoUnload)
    {
        if (entry is null || entry.m_assetsPath.Length == 0)
            return null;
        var record = CacheBundle(entry, BundleFiles.Open(entry.m_assetsPath), autoUnload);
        if (record is not null && s_fetches.Find(fetch => fetch.Entry.m_assetsCode == entry.m_assetsCode) is { } waiting)
        {
            s_fetches.Remove(waiting);
            waiting.Answer(record);
        }
        return record;
    }

    /// <summary>Opens a bundle over the next frames and answers with null when that fails. A second request joins the first.</summary>
    public static bool AsyncLoadAssetBundle(FileClasses entry, Action<AssetBundleInfo?> callback, bool autoUnload)
    {
        var fetch = s_fetches.Find(fetch => fetch.Entry.m_assetsCode == entry.m_assetsCode);
        if (fetch is null)
            s_fetches.Add(fetch = new(entry, autoUnload));
        fetch.Callbacks.Add(callback);
        return true;
    }

    /// <summary>Once a frame: starts some of what waits and answers for what has arrived.</summary>
    public static void UpdateLoadingBundle()
    {
        ResourcesMemoryBlockManager.sharedInstance.Update();
        var starts = MaxASyncCreateFromFileBundleNum;
        for (var i = 0; i < s_fetches.Count && starts > 0; i++)
        {
            var fetch = s_fetches[i];
            if (!fetch.IsStarted)
            {
                fetch.Start();
                starts--;
            }
            else if (fetch.IsDone)
            {
                s_fetches.RemoveAt(i--);
                fetch.Answer(CacheBundle(fetch.Entry, fetch.Take(), fetch.AutoUnload));
            }
        }
    }

    /// <summary>Forgets who waits. The bundles open all the same.</summary>
    public static void ReleaseCallActionFunction()
    {
        foreach (var fetch in s_fetches)
            fetch.Callbacks.Clear();
    }

    /// <summary>Gives up what is on its way: its catalogue is gone.</summary>
    internal static void Release() => s_fetches.Clear();

    /// <summary>Notes the version of the resources. Bundles are read from their own files, so there is no cache to empty.</summary>
    public static void RefreshCacheAssetVersion(string resourceVersion, bool forceClean)
    {
        if (forceClean || !int.TryParse(resourceVersion, NumberStyles.Integer, CultureInfo.InvariantCulture, out var version))
            return;
        if (StoredSettings.GetInt(VersionSetting) != version)
        {
            StoredSettings.SetInt(VersionSetting, version);
            StoredSettings.Save();
        }
        CacheVersion = version;
    }

    private static AssetBundleInfo? CacheBundle(FileClasses entry, Bundle? bundle, bool autoUnload)
    {
        if (bundle == null)
            return null;
        var record = new AssetBundleInfo(entry, bundle, autoUnload);
        ResourcesManager.sharedInstance.AddBundleInfo(record);
        return record;
    }

    /// <summary>A bundle on its way and those who wait for it, the first first.</summary>
    private sealed class Fetch(FileClasses entry, bool autoUnload)
    {
        private AsyncOperation? _file;
        private Task<BundleFiles.Content?>? _packed;

        public FileClasses Entry => entry;
        public bool AutoUnload => autoUnload;
        public List<Action<AssetBundleInfo?>> Callbacks { get; } = [];
        public bool IsStarted => _file is not null || _packed is not null;
        public bool IsDone => _file?.Done ?? _packed!.IsCompleted;

        public void Start()
        {
            if (BundleFiles.IsPlain(entry.m_assetsPath))
                _file = Bundle.OpenAsync(entry.m_assetsPath);
            else
                _packed = Task.Run(() => BundleFiles.Read(entry.m_assetsPath));
        }

        public Bundle? Take() => _file is not null ? (Bundle?)_file.Result : BundleFiles.Open(_packed!.Result, entry.m_assetsPath);

        public void Answer(AssetBundleInfo? record)
        {
            foreach (var callback in Callbacks)
            {
                try
                {
                    callback(record);
                }
                catch (Exception e)
                {
                    Log.Exception(e);
                    ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
                }
            }
        }
    }
}
