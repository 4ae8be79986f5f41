/*
 * Plays the sounds group by group and shows the milliseconds per group. Do runs once and then
 * waits for Cancel, which releases sources and bundles and allows another run. With the toggle on,
 * OpenBundles loads the bundles beforehand, so that this loading stays out of the timing.
 */
namespace Mirad;

/// <summary>Measures the start of the same two sounds in three storage formats.</summary>
public sealed class AudioClipInfo : DebugTemplate
{
    public static readonly string[] Bundle1Paths = ["Sounds/common/p1_run_1", "Sounds/common/p1_run_5"];
    public static readonly string[] Bundle2Paths = [.. Bundle1Paths.Select(path => path + "_decompressedOnload")];
    /// <summary>
    /// Built on Bundle2Paths, so both suffixes apply, as in "p1_run_1_decompressedOnload_mono".
    /// </summary>
    public static readonly string[] Bundle3Paths = [.. Bundle2Paths.Select(path => path + "_mono")];

    /// <summary>
    /// Has to stay below the three arrays: static fields are initialised in textual order, and
    /// above them it would hold nulls.
    /// </summary>
    private static readonly string[][] Groups = [Bundle1Paths, Bundle2Paths, Bundle3Paths];

    private bool hasDo;

    // "Sound playback", "Only measure the start"
    public AudioClipInfo(GameObject template) : base(template, "音效播放") => OfferToggle("只测试播放消耗");

    public override void Do()
    {
        if (hasDo) return;
        hasDo = true;
        if (selectedToggle.On) OpenBundles();
        // Concat runs the query at once, so the sounds are played before Memory is read.
        var results = string.Concat(Groups.Select(group => $"\n{string.Join('\n', group)}\n耗时：{MillisecondsOf(() => Play(group))}")); // "Time"
        contentText.Value = Memory + results;
    }

    public override void Cancel()
    {
        hasDo = false;
        SFXManager.Instance.ReleaseAllSource();
        ResourcesManager.sharedInstance.ReleaseAssetsBundleInfos(true);
    }

    private static void OpenBundles()
    {
        var resources = ResourcesManager.sharedInstance;
        foreach (var path in Groups.SelectMany(group => group))
        {
            if (resources.GetAssetFileClasses(path, AssetsUtils.m_extWav) is { } entry)
                resources.SyncLoadBundleInfo(entry, autoUnload: true);
        }
    }

    private static void Play(string[] group)
    {
        foreach (var path in group) SFXManager.Instance.Play2DSound(path, type: ESoundType.EST_Wav);
    }
}
