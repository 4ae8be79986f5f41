/*
 * Watches the frame rate and reacts to memory warnings, switching from the high to the low visual
 * level in either case. Update feeds a smoothed average with samples taken at intervals and judges
 * by that average alone; free memory plays no part there. RecievedLowMemoryWarning lowers the
 * level at once and starts FreeMemory on Root.coro, which works through the list from
 * FreeingSteps. The switch goes one way: only Initialize can set the high level again. Root must
 * be initialised first, since both its feature bits and its task host are used here.
 */
using System.Collections;
using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>Permanently lowers the graphics quality if the frame rate or the free memory is too low.</summary>
public sealed class OptimizeManager : Singleton<OptimizeManager>
{
    public const int defaultLowLevelMinFPS = 16;
    public const float defaultIntervalTime = 1;
    public const float defaultIgnoreTime = 5;
    public const double defaultMinMemory = 50;
    private const float MemoryWarningIgnoreTime = 30;

    /// <summary>
    /// In megabytes, and refreshed only when GetFreeMemory is called.
    /// </summary>
    private double m_curMemory = defaultMinMemory;
    private bool m_onLowMemory;
    /// <summary>
    /// True from a memory warning until the last freeing step has run.
    /// </summary>
    private bool m_lowMemroyHandling;
    private EVisualLevel m_curVisualLevel = EVisualLevel.High;
    private float m_curFps = 30;
    private float m_ignoreTime;

    public enum EVisualLevel
    {
        Low = 0,
        High = 1,
    }

    public float CurFps => m_curFps;
    public bool IsVisualLowLevel => m_curVisualLevel == EVisualLevel.Low;

    /// <summary>True after a memory warning until the end of the run. Less is loaded then.</summary>
    public bool OnLowMemory() => m_onLowMemory;

    public override void Initialize()
    {
        var config = GameConfigManager.Instance;
        // The average starts at a configured target, because a start at 0 would put the first
        // samples below the limit at ordinary frame rates.
        m_curFps = Root.SupportFeatureHighPerformance ? config.m_targetFPS : config.m_lowPerformaceTargetFPS;
        m_onLowMemory = Root.SupportFeatureLowMemorySize;
        m_curVisualLevel = m_onLowMemory ? EVisualLevel.Low : EVisualLevel.High;
        m_lowMemroyHandling = false;
    }

    /// <summary>Pauses the checks for a while after a map was loaded.</summary>
    public void ResetIgnoreTime() => m_ignoreTime = defaultIgnoreTime;

    public void GetFreeMemory() => m_curMemory = PlatformToGame.GetFreeMemoryMByte();

    public void Update(float deltaTime)
    {
        // Counts down both the pause after a map load and the interval between samples. The call
        // that brings it to 0 or below still returns, so the sample is taken by the next one.
        if (m_ignoreTime > 0)
        {
            m_ignoreTime -= deltaTime;
            return;
        }
        // Nothing is left to lower, so sampling ends here and CurFps keeps its last value.
        if (m_curVisualLevel == EVisualLevel.Low) return;
        m_ignoreTime = defaultIntervalTime;
        // Each sample counts for 5%, so a short stutter doesn't lower the quality. From an average
        // of 30, a steady 10 frames per second gives 29, then 28.05, and falls below 16 only at
        // the 24th sample.
        m_curFps = m_curFps * 0.95f + FPSCounter.fps * 0.05f;
        if (m_curFps < defaultLowLevelMinFPS) LowerVisualLevel();
    }

    private void LowerVisualLevel()
    {
        m_curVisualLevel = EVisualLevel.Low;
        ScriptTables.Tell("CommonNotice", "ShowPopTwoSideNotice", LuaCallCS.String0("BranchAuto1476"));
        // Only these two qualities are changed. With any other the player gets the notice, and the
        // visual level is still low.
        switch (GameSettingManager.Instance.GameQuality)
        {
            case GameSettingManager.EGameQuality.Medium:
                ScriptTables.Tell("GameSettingData", "SetToQuick");
                break;
            case GameSettingManager.EGameQuality.High:
                ScriptTables.Tell("GameSettingData", "SetToHD");
                break;
        }
    }

    public void RecievedLowMemoryWarning()
    {
        // A warning that arrives while the steps are running is dropped, so two runs never
        // overlap.
        if (m_lowMemroyHandling) return;
        m_ignoreTime = MemoryWarningIgnoreTime;
        m_curVisualLevel = EVisualLevel.Low;
        m_onLowMemory = true;
        m_lowMemroyHandling = true;
        LuaCallCS.ShowWaitMsgPanel(LuaCallCS.String0("MemWarningHandle"));
        LuaCallCS.ShowWaitPanelBlackGround(true);
        Root.coro!.StartTask(FreeMemory());
    }

    // One step per frame, so that the picture keeps moving.
    private IEnumerator FreeMemory()
    {
        foreach (var step in FreeingSteps())
        {
            // The wait comes before the step, so the frame with the waiting panel can end before
            // the first and possibly slow step begins.
            yield return Root.defaultWaitForEndOfFrame;
            Safely.Run(step);
        }
        // Cleared only after all steps, and from then on a new warning starts another full run.
        m_lowMemroyHandling = false;
        LuaCallCS.ShowWaitPanelBlackGround(false);
        LuaCallCS.CloseWaitMsgPanel();
    }

    /// <summary>
    /// The steps run in list order. Entries written as plain method names look up their Instance
    /// when the array is built, before the first step; those written as lambdas do so only when
    /// their turn comes.
    /// </summary>
    private static Action[] FreeingSteps() =>
    [
        () => { ConfigManager.UnloadCachedFieldData(); GC.Collect(); },
        ShowRankingPlayer.Instance.DestoryLingDiModel,
        () => KivoUtils.DestroyObject(GameSceneManager.Instance.SceneVFXEffects),
        () => { LightingManager.Instance.Unload(); LightingManager.Instance.ApplyDefaultLightmaps(); },
        SceneLoader.Instance.HandleLowMemory,
        GameSettingManager.Instance.ImplementGameQualitySetting,
        () =>
        {
            VFXManager.Instance.RemoveAllVFX(true);
            VFXManager.Instance.TrimUnusedPrefabPools();
            GameAssetsLoader.TrimUnusedPrefabPools();
        },
        AutoRobotManager.Instance.Unload,
        () => WeatherManager.Instance.Unload(true),
        () => ResourcesManager.sharedInstance.ReleaseImmediatelyUnloadBundle(true),
        () =>
        {
            // The closing collections come after the other steps have dropped their references,
            // since a collection can free only what nothing refers to any more.
            ScriptTables.Tell("GameSettingData", "SetToQuick");
            Scenes.ReleaseUnused();
            LuaScriptManager.Instance.OrNull()?.collect();
            GC.Collect();
        },
    ];
}
