/*
 * Loads a map as coroutines that do a step or a few and then yield s_frame, which spreads the work
 * over many frames. AsyncCreateWorld builds the whole level and reports progress to state;
 * AsyncCreateWorldWithSameLevel leaves out the level, light and mesh steps and covers the change
 * with a ripple. Both finish with Enter, which runs the scene-entry steps, and End, which sends a
 * heartbeat and tells state to await the answer. The steps act on shared singletons and pass
 * nothing to one another, so the order of the calls is the only link between them.
 */
using VisualEffect.PostProcessing;
using VisualEffect;
using System.Collections;
using Common;
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad;

/// <summary>The order in which a map is loaded. One step runs at the end of each frame, so that the loading screen stays animated.</summary>
internal sealed class LoadingSequence(GameLoadingState state)
{
    // Seconds after which pending loads are abandoned.
    private const float PendingSeconds = 30;
    private const float RippleSeconds = 0.8f;

    /// <summary>
    /// One yield instruction serves all waits here, so waiting allocates nothing per frame.
    /// </summary>
    private static readonly object s_frame = Root.defaultWaitForEndOfFrame;
    private static GameSceneManager Scene => GameSceneManager.Instance;

    public IEnumerator AsyncCreateWorld()
    {
        yield return s_frame;
        Scene.LoadGameSavaData();
        yield return s_frame;
        Scene.LoadNullLevel();
        yield return s_frame;
        // Gives the empty level one more frame.
        yield return s_frame;
        while (!Scene.PreHandleLevel()) yield return s_frame;
        yield return s_frame;
        Scene.LoadSceneLevel();
        yield return s_frame;
        Scene.LoadSceneCamera();
        yield return s_frame;
        Scene.LoadSceneLight();
        yield return s_frame;
        Scene.LoadSceneMesh();
        yield return s_frame;
        Scene.LoadPathGrid();
        yield return s_frame;
        // Progress is set by hand at fixed points, not measured. The values only rise, from 0.4
        // here to 1 after Enter, so a step that is moved must keep them in order.
        state.SetProgress(0.4f);
        Scene.PreAsyncLoadRelateAssets();
        yield return s_frame;
        state.SetProgress(0.5f);
        Scene.ImplementGameSetting();
        Scene.LoadSceneMapInfo();
        yield return s_frame;
        Scene.InitWeatherEffect();
        yield return s_frame;
        SceneLoader.Instance.PreUpdateBlockObjects();
        yield return s_frame;
        state.SetProgress(0.6f);
        Scene.LoadNavigatorWaypoint();
        yield return s_frame;
        state.SetProgress(0.8f);
        yield return s_frame;
        state.SetProgress(0.9f);
        Scene.LoadSceneTip();
        yield return s_frame;
        Scene.PreLoadUI();
        yield return s_frame;
        Scene.RefreshRankingData();
        // Passes at once when nothing is pending. Otherwise one frame goes by per turn: with
        // frames of 0.5 s, waited is 30 after 60 of them, which isn't yet above the limit, so the
        // loop gives up at 30.5.
        for (float waited = 0; IsLoading; waited += Clock.Delta)
        {
            if (waited > PendingSeconds)
            {
                // The break leaves the loop even if IsLoading is still true, so a download that
                // hangs can't hold the sequence here for good.
                ResourcesManager.sharedInstance.DisposeAction(false);
                break;
            }
            yield return s_frame;
        }
        // From here to HandleLowMemory there is no yield, so these calls share one frame.
        ResourcesManager.sharedInstance.ReleaseImmediatelyUnloadBundle(true);
        SFXManager.Instance.LoadSFXData();
        // Loading the sounds has opened further bundles.
        ResourcesManager.sharedInstance.ReleaseImmediatelyUnloadBundle(true);
        SceneLoader.Instance.DoSettingDefaultSceneObjectsLightmapInfo();
        SceneLoader.Instance.HandleSceneVFXInfo();
        SceneLoader.Instance.HandleLowMemory();
        yield return s_frame;
        state.SetProgress(0.99f);
        yield return s_frame;
        // The yield before this lets 0.99 be drawn first; 1 is set only when Enter has returned,
        // and gets a frame of its own before End.
        Enter();
        state.SetProgress(1);
        yield return s_frame;
        End();
    }

    /// <summary>
    /// Either source alone keeps this true: an action still in the queue, or a bundle still
    /// downloading.
    /// </summary>
    private static bool IsLoading =>
        ResourcesManager.sharedInstance.GetAsyncActionQueueActionCount() > 0 || AssetBundleLoader.Instance.DownloadingAssetCount > 0;

    public IEnumerator AsyncCreateWorldWithSameLevel()
    {
        yield return s_frame;
        Ripple();
        // Camera control stays off until Enter has run.
        CameraManager.Instance.EnableCameraControl(false);
        yield return s_frame;
        SceneLoader.Instance.PreUpdateBlockObjects();
        yield return s_frame;
        KD_ShadowSimple.SetShareMaterialColor(Color.White);
        yield return s_frame;
        Scene.PreAsyncLoadRelateAssets();
        yield return s_frame;
        SFXManager.Instance.LoadSFXData();
        yield return s_frame;
        Scene.LoadPathGrid();
        Scene.LoadSceneMapInfo();
        yield return s_frame;
        Scene.LoadNavigatorWaypoint();
        yield return s_frame;
        Scene.LoadMapChangeLightmapData();
        yield return s_frame;
        Scene.LoadSceneTip();
        yield return s_frame;
        Scene.PreLoadUI();
        yield return s_frame;
        Scene.ImplementGameSetting();
        yield return s_frame;
        Scene.LoadSceneCamera();
        // Repeated after LoadSceneCamera, so that control is off for the remaining steps whatever
        // that call has set.
        CameraManager.Instance.EnableCameraControl(false);
        yield return s_frame;
        Scene.InitWeatherEffect();
        yield return s_frame;
        Enter();
        // The ripple and the camera lock end only when the scene has been entered. A step added
        // below this runs with camera control on.
        VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Ripple, false);
        CameraManager.Instance.EnableCameraControl(true);
        yield return s_frame;
        Scene.RefreshRankingData();
        End();
    }

    // Each of these steps checks its own bit, so only the right ones do something.
    private static void Enter()
    {
        Scene.InitSceneVisualEffect();
        Scene.EnterMainScene();
        Scene.EnterGameplayScene();
        Scene.EnterHomeScene();
        Scene.EnterGuideScene();
        // Comes last, so the message goes out only when the entry steps have returned; an
        // exception in one of them would stop it.
        Scene.SendEnterMapMsg();
    }

    // The server takes this heartbeat as the sign that the map is loaded.
    private void End()
    {
        Scene.HeartBeater?.SendHeartBeat(null, true);
        state.AwaitAnswer();
    }

    /// <summary>Shows a ripple effect while the map changes.</summary>
    private static void Ripple()
    {
        // Without memory for it there is none, and no end of it.
        if (VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Ripple, true) is not RippleComponent { active: true } ripple)
            return;
        // The callback below releases the assist camera under the same holder, so the two calls
        // must keep matching.
        CameraManager.Instance.EnableAssistCamera(Holder.Loading, true);
        Show(LayerUtils.HightLightPlayer);
        ripple.Set(RippleSeconds, null, () =>
        {
            CameraManager.Instance.EnableAssistCamera(Holder.Loading, false);
            Show(LayerUtils.LocalPlayer);
        });

        static void Show(int layer)
        {
            // Looks the player up on each call, so the callback changes the one that exists when
            // the ripple ends, and does nothing if there is none.
            var player = Scene.localPlayer?.transform;
            if (player != null) KivoUtils.SetLayer(player, layer, recursive: true);
        }
    }
}
