using System.Globalization;
using Common;

namespace Mirad;

/// <summary>Opens bundles, synchronously or over the next frames. Main thread only.</summary>
public sealed class AssetBundleLoader
{
    private const string VersionSetting = "CacheAssetVersion";

    // By the asset's code, and these codes in the order of their requests.
    private readonly Dictionary<uint, DownloadingWWW> m_downloadingWWWs = [];
    private readonly List<uint> m_downloadingAssetCode = new(300);

    private bool m_debugErrorsInfo;

    private AssetBundleLoader() { }

    public static AssetBundleLoader Instance { get; } = new();

    /// <summary>The number of bundles that are being opened.</summary>
    public int DownloadingAssetCount => m_downloadingWWWs.Count;

    /// <summary>The number of bundles that may start to open per frame.</summary>
    public int MaxASyncCreateFromFileBundleNum { get; set; } = 1;

    /// <summary>The version of the resources in use.</summary>
    public int CacheVersion { get; set; } = 1;

    /// <summary>Logs the bundles that could not be opened, and those that blocked a frame because they were read from the package.</summary>
    public bool DebugErrorsInfo { set => m_debugErrorsInfo = value; }

    /// <summary>Opens a bundle synchronously. Pending requests for the same bundle get it too. Null if it can't be opened.</summary>
    public AssetBundleInfo? SyncLoadAssetBundle(FileClasses? entry, bool autoUnload)
    {
        if (entry is null || entry.m_assetsPath.Length == 0) return null;
        if (m_debugErrorsInfo && entry.m_curBundleMode == BundleLoadMode.CompressedFromApk)
            Log.Error("SyncLoadAssetBundle: " + entry.m_assetsPath);
        var record = CacheBundle(entry, BundleFiles.Open(entry.m_assetsPath), autoUnload);
        if (record is not null && m_downloadingWWWs.Remove(entry.m_assetsCode, out var waiting))
        {
            m_downloadingAssetCode.Remove(entry.m_assetsCode);
            waiting.CancelLoad();
            WWWFunctionCallBack(waiting, record);
        }
        return record;
    }

    /// <summary>Opens a bundle over the next frames, and calls back with null if that fails. Requests for the same bundle share one load.</summary>
    public bool AsyncLoadAssetBundle(FileClasses entry, Action<AssetBundleInfo?> callback, bool autoUnload)
    {
        if (!m_downloadingWWWs.TryGetValue(entry.m_assetsCode, out var fetch))
        {
            m_downloadingWWWs[entry.m_assetsCode] = fetch = new(entry, autoUnload);
            m_downloadingAssetCode.Add(entry.m_assetsCode);
        }
        fetch.syncActions.Add(callback);
        return true;
    }

    /// <summary>Called once a frame. Starts some of the queued loads, and calls back for the finished ones.</summary>
    public void UpdateLoadingBundle()
    {
        ResourcesMemoryBlockManager.sharedInstance.Update();
        var starts = MaxASyncCreateFromFileBundleNum;
        for (var i = 0; i < m_downloadingAssetCode.Count && starts > 0; i++)
        {
            var fetch = m_downloadingWWWs[m_downloadingAssetCode[i]];
            if (!fetch.IsStarted)
            {
                fetch.Start();
                starts--;
            }
            else if (fetch.IsDone)
            {
                m_downloadingWWWs.Remove(m_downloadingAssetCode[i]);
                m_downloadingAssetCode.RemoveAt(i--);
                WWWCallBack(fetch, fetch.Take());
            }
        }
    }

    /// <summary>Drops the callbacks. The loads continue.</summary>
    public void ReleaseCallActionFunction()
    {
        foreach (var fetch in m_downloadingWWWs.Values) fetch.syncActions.Clear();
    }

    /// <summary>Stores the version of the resources. Bundles are read from their own files, so there is no cache to clear.</summary>
    public void RefreshCacheAssetVersion(string resourceVersion, bool forceClean)
    {
        if (forceClean || !int.TryParse(resourceVersion, NumberStyles.Integer, CultureInfo.InvariantCulture, out var version))
            return;
        if (StoredSettings.GetInt(VersionSetting) != version)
        {
            StoredSettings.SetInt(VersionSetting, version);
            StoredSettings.Save();
            Log.Warning("资源缓存版本修改：" + version); // "Resource cache version changed"
        }
        CacheVersion = version;
    }

    /// <summary>Drops the running loads, since their catalogue no longer exists.</summary>
    internal void Release()
    {
        foreach (var fetch in m_downloadingWWWs.Values) fetch.CancelLoad();
        m_downloadingWWWs.Clear();
        m_downloadingAssetCode.Clear();
    }

    private static AssetBundleInfo? CacheBundle(FileClasses entry, Bundle? bundle, bool autoUnload)
    {
        if (bundle == null) return null;
        var record = new AssetBundleInfo(entry, bundle, autoUnload);
        ResourcesManager.sharedInstance.AddBundleInfo(record);
        return record;
    }

    private void WWWCallBack(DownloadingWWW fetch, Bundle? bundle)
    {
        if (bundle == null && m_debugErrorsInfo) ReportFailure(fetch.fileClasses);
        WWWFunctionCallBack(fetch, CacheBundle(fetch.fileClasses, bundle, fetch.aotuUnload));
    }

    private static void ReportFailure(FileClasses entry)
    {
        var reason = FileUtils.Exist(entry.m_assetsPath)
            ? $"{entry.m_assetsCode} is not a valid asset bundle."
            : $"Failed downloading bundle {entry.m_assetsCode} from {entry.m_assetsPath}: There is no such file.";
        ULogFile.sharedInstance.LogErrorEx(LogFile.ErrorLog, $"AssetBundleLoader error: code {entry.m_assetsCode}: {reason}");
    }

    private static void WWWFunctionCallBack(DownloadingWWW fetch, AssetBundleInfo? record)
    {
        foreach (var callback in fetch.syncActions)
        {
            try
            {
                callback(record);
            }
            catch (Exception e)
            {
                ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
            }
        }
    }
}
