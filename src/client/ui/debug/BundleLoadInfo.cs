/*
 * Opens the bundles chosen with the slider, measures the time, and closes them on Cancel. Do
 * starts Load as a task that can run over several frames, so Cancel can arrive in the middle of
 * it. _isWanted records the latest wish, and Load acts on it when it ends. The bundles list holds
 * what is open, and Do loads nothing while it has entries.
 */
using System.Collections;
using System.Diagnostics;
using Common;

namespace Mirad;

/// <summary>Measures the opening and closing of some large bundles.</summary>
public sealed class BundleLoadInfo : DebugTemplate
{
    public static readonly string[] BundlePaths =
    [
        Level("bianjing"), Level("zhucheng01"), Level("yaosaichengqiang02"), "Textures/png/WordMap001.png", "Textures/png/HunLiMC.png",
    ];

    private readonly List<Bundle> bundles = [];
    /// <summary>
    /// Refresh shows values above 0. Do clears the unloading time and Cancel the loading time, so
    /// that the text doesn't mix two runs.
    /// </summary>
    private double loadBundleTime, unloadBundleTime;
    private bool _isLoading, _isWanted;

    public BundleLoadInfo(GameObject template) : base(template, "Bundle加载测试") // "Bundle loading"
    {
        // Has one position more than there are bundles: 0 to 4 choose a single one, 5 chooses the
        // whole list.
        OfferSlider(0, BundlePaths.Length, start: 0);
        OfferToggle("Bundle加载成功后读取Assets"); // "Read assets after loading the bundle"
    }

    private static string Level(string name) => $"{AssetsPathManager.SceneAssetsRootPath}{name}{AssetsUtils.m_extKivo}";

    // The slider's last position means all of them.
    private string[] Targets => Chosen < BundlePaths.Length ? [BundlePaths[Chosen]] : BundlePaths;

    public override void SliderCallback(float value)
    {
        base.SliderCallback(value);
        Refresh();
    }

    public override void Do()
    {
        _isWanted = true;
        if (bundles.Count > 0 || _isLoading) return;
        unloadBundleTime = 0;
        // The paths are fixed here, so moving the slider during a load changes the text but not
        // the load. OfType drops paths without an entry.
        Root.coro!.StartTask(Load([.. Targets.Select(path => ResourcesManager.sharedInstance.GetAssetFileClasses(path, "")).OfType<FileClasses>()]));
    }

    public override void Cancel()
    {
        _isWanted = false;
        if (bundles.Count == 0 || _isLoading) return;
        unloadBundleTime = MillisecondsOf(() => bundles.ForEach(bundle => bundle.Close(withObjects: true)));
        loadBundleTime = 0;
        bundles.Clear();
        Refresh();
    }

    private IEnumerator Load(FileClasses[] downloadingAsset)
    {
        _isLoading = true;
        // The measured time includes the frames spent waiting and, with the toggle on, the reading
        // of the assets.
        var start = Stopwatch.GetTimestamp();
        for (var i = downloadingAsset.Length - 1; i >= 0; i--)
        {
            var entry = downloadingAsset[i];
            var opening = entry.m_curBundleMode == BundleLoadMode.Decompressed ? null : new DownloadingWWW(entry, autoUnload: false);
            opening?.Start();
            while (opening is { IsDone: false }) yield return null;
            var bundle = opening is null ? Bundle.Open(entry.m_assetsPath) : opening.Take();
            if (bundle == null) continue;
            bundles.Add(bundle);
            if (selectedToggle.On) bundle.LoadAll();
        }
        loadBundleTime = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // Has to come before Cancel, which returns early while this is true and would leave the
        // bundles open.
        _isLoading = false;
        if (_isWanted) Refresh();
        else Cancel();
    }

    private void Refresh()
    {
        var text = Memory + string.Concat(Targets.Select(path => $"\n目标加载Bundle：{path}")); // "Bundle to load"
        if (loadBundleTime > 0)
            text += $"\n加载{bundles.Count}个Bundle成功，耗时：{loadBundleTime} 毫秒"; // "... bundles loaded, time: ... ms"
        if (unloadBundleTime > 0) text += $"\n卸载Bundle耗时：{unloadBundleTime} 毫秒"; // "Time to unload the bundles"
        contentText.Value = text;
    }
}
