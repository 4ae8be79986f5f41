/*
 * Does the work of entering a map, from loading the level, camera, light, path grid and map
 * objects to placing the player and telling the server. Most methods hand their work to Step,
 * which checks and clears their bit in m_loadingFlag. Several of them read m_mapSettingData, which
 * has to be set beforehand. LoadPathGrid creates the navigator that LoadSceneMapInfo and
 * LoadNavigatorWaypoint use, so it has to run before them. PreHandleLevel works differently: it is
 * polled, and its result tells whether the two resident scenes are ready.
 */
using Common;
using MapElement;
using Mirad.Engine;
using Network;
using ZuzOzidi;

namespace Mirad;

// The steps of entering a map, one per frame. Each runs if its bit is set, and a step that fails doesn't keep the player out.
public partial class GameSceneManager
{
    public const string CameraBounderRootName = "[CameraBounder]";
    public const string MonsterStubRootName = "[MonsterStub]";
    public const string WayPointRootName = "[WayPoint]";
    public const string MonsterWayPointRootName = "[MonsterWayPoint]";
    public const string DynamicBlockerRootName = "[DynamicBlocker]";
    public const string SceneEffectRootName = "Effects";
    public const string SceneDynamicEffectRootName = "[SceneDynamicEffects]";
    public const string SceneDragonRootName = "[DragonScene]";
    public const string SceneOnHookRootName = "[OnHookScene]";
    public const string SceneDirectionLightName = "tongyong_light";
    public const string SceneRootName = "SceneRoot";
    public const string SkillRootName = "SceneRoot/skill";
    public const string SceneInfoExtName = "_Info.bytes";

    private Navigator? m_navigator;
    /// <summary>
    /// Holds path grids by the name in the map's settings, so that a map entered again needn't read
    /// its grid anew.
    /// </summary>
    private readonly PathGridCache m_pathDataStroe = new();

    // These stay beside every map.
    private Transform? m_sceneDynamicVFXEffects, m_sceneDragonRoot, m_onHookRoot;
    /// <summary>
    /// One field serves both resident scenes, because PreHandleLevel starts the second only after
    /// the first is finished.
    /// </summary>
    private AsyncOperation? m_residentLoad;

    /// <summary>
    /// Runs the body at most once per set bit. With flags 0110 and step 0010, the body runs and
    /// leaves 0100; a second call returns at once.
    /// </summary>
    private void Step(ELoadingStep step, Action body)
    {
        if ((m_loadingFlag & step) == 0) return;
        try
        {
            body();
        }
        catch (Exception e)
        {
            // The exception ends here, so the caller can't tell a failed step from a successful
            // one except by the log.
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
        finally
        {
            // Cleared in finally, so that a body that throws or returns early also counts as done
            // and isn't repeated in the next frame.
            m_loadingFlag &= ~step;
        }
    }

    public void LoadGameSavaData() => Step(ELoadingStep.LoadGameSavaData, () => GameDataManager.Instance.InitLocalData());

    /// <summary>Loads an empty level, so that the old one is unloaded before the new one is loaded.</summary>
    public void LoadNullLevel() => SceneLoader.Instance.LoadScene("Null", false, false);

    /// <summary>Loads the two scenes that stay in memory beside every map. Has to be called every frame until it returns true.</summary>
    public bool PreHandleLevel()
    {
        // Returning here keeps the two loads apart; otherwise the second would overwrite
        // m_residentLoad while the first still needs it.
        if (!Reside(ref m_onHookRoot, SceneOnHookRootName, GameConfigManager.Instance.m_onHookLevelName, null))
            return false;
        return Reside(ref m_sceneDragonRoot, SceneDragonRootName, GameConfigManager.Instance.m_dragonLevelName, KeepDragonLight);
    }

    /// <summary>Moves the objects of a level under an inactive root.</summary>
    /// <returns>True from the next frame on, since the empty level has to be loaded first.</returns>
    private bool Reside(ref Transform? root, string rootName, string level, Action<string>? keepLight)
    {
        // A child under the root is the mark of a finished load. A root without children means
        // that loading has started but its objects haven't been moved yet.
        if (root != null && root.ChildCount > 0) return true;
        if (root == null)
        {
            // Runs in the first call only. Later calls find the root and go straight to checking
            // the load.
            root = new GameObject(rootName).Transform;
            KivoUtils.Reset(root);
            root.SetParent(Root.ProgramRoot);
            SceneLoader.Instance.SyncLoadSceneBundleInfo(level, true);
            m_residentLoad = SceneLoader.Instance.LoadScene(level, false, true, copy: true);
        }
        if (m_residentLoad?.Done == false) return false;
        // Has to come before LoadNullLevel, while the render settings and lightmaps are still
        // those of this level.
        keepLight?.Invoke(level);
        // Under ProgramRoot the objects no longer belong to the level, so loading the empty level
        // doesn't take them away.
        foreach (var o in Scenes.Roots(level)) o.Transform.SetParent(root);
        // Adds an object in any case: without a child, the level would be loaded again and again.
        if (root.ChildCount == 0) new GameObject(level).Transform.SetParent(root);
        root.GameObject.SetActive(false);
        LoadNullLevel();
        return false;
    }

    private void KeepDragonLight(string level)
    {
        // Copies the values one by one, since RenderSettings holds just the current ones and the
        // next level replaces them.
        m_dragonSceneSetting = new SceneEnvironmentSetting
        {
            ambientMode = (int)RenderSettings.AmbientMode, ambientLight = RenderSettings.AmbientColor, fog = RenderSettings.Fog,
            fogColor = RenderSettings.FogColor, fogStartDistance = RenderSettings.FogStart, fogEndDistance = RenderSettings.FogEnd,
        };
        LightingManager.Instance.KeepLightmaps(level);
    }

    public void LoadSceneLevel() => Step(ELoadingStep.LoadLevel, () => LoadSceneLevel(m_levelName, false));

    public void LoadSceneLevel(string sceneName, bool additive)
    {
        // A level without a bundle skips this line and is loaded all the same.
        if (CheckSceneBundle(sceneName) is { } bundle) bundle.immediatelyUnloadOnAsyncQueueEnd = true;
        SceneLoader.Instance.SyncLoadSceneBundleInfo(sceneName, false);
        SceneLoader.Instance.LoadScene(sceneName, additive, true);
    }

    /// <summary>Opens the level's bundle and its dependencies; null for a level without a bundle.</summary>
    public AssetBundleInfo? CheckSceneBundle(string sceneName)
    {
        if (!ResourcesUtils.ExistAsset(SceneLoader.PathOfLevel(sceneName, false), out var level) || level == null)
            return null;
        var resources = ResourcesManager.sharedInstance;
        // Dependencies come first, so that the assets to which the level refers are available when
        // its own bundle opens.
        resources.SyncLoadDepengdencyBundleInfos(level);
        // A bundle that is already open is reused; only an entry that is missing or has no open
        // bundle is loaded.
        return resources.GetBundleInfo(level) is { bundle: not null } open ? open : resources.SyncLoadBundleInfo(level, true);
    }

    public void LoadSceneCamera() => Step(ELoadingStep.LoadSceneCamera, () =>
    {
        var cameras = CameraManager.Instance;
        cameras.LoadCamera();
        cameras.EnableMainCamera(true);
        cameras.EnableCameraControl(true);
        // Without a main camera the rest is left out, and the step still counts as done.
        if (cameras.mainCamera.OrNull() is not { } main) return;
        // A field of view of 0 in the map's settings keeps the camera's own.
        if (m_mapSettingData!.CameraFov > 0) main.FieldOfView = m_mapSettingData.CameraFov;
        VFXManager.Instance.SetMainCamera(main);
    });

    public void LoadSceneLight() => Step(ELoadingStep.LoadLightMapAndProbes, () =>
    {
        LightingManager.Instance.LoadSceneLightingInfos();
        LightingManager.Instance.EnableScenePointLight(true);
        LoadMapChangeLightmapData();
    });

    public void LoadSceneMesh() => Step(ELoadingStep.LoadSceneMesh, () => { });

    public void LoadPathGrid() => Step(ELoadingStep.LoadPathGrid, () =>
    {
        // The old navigator is shut down before its replacement is created. Way point graphs keep
        // a reference to the navigator, so they have to be set up after this step.
        m_navigator?.Uninitialize();
        m_navigator = new Navigator();
        m_navigator.Initialize();
        // The grid's name is the key: a hit skips reading the file, and a miss loads the grid and
        // stores it for the next visit.
        if (!m_pathDataStroe.TryGet(m_mapSettingData!.PathGrid, out var grid))
        {
            grid = Navigator.LoadPathGridData(m_mapSettingData!.PathGrid, null);
            if (grid == null)
            {
                // The navigator stays in place but without path data, and a missing grid isn't put
                // into the cache.
                Log.Error($"Map {m_mapId} has no ground: {m_mapSettingData!.PathGrid}");
                return;
            }
            m_pathDataStroe.Add(m_mapSettingData!.PathGrid, grid);
        }
        m_navigator.SetPathData(grid);
        // Reset before Age, so that the grid now in use enters the ageing with a fresh life count
        // even if it came from the cache.
        grid!.ResetLifeCount();
        m_pathDataStroe.Age();
    });

    public void PreAsyncLoadRelateAssets() => Step(ELoadingStep.PreAsyncLoadRelateVFX, () =>
    {
        PreloadSceneTips();
        LoadCinematic();
        LoadSceneRelate();
    });

    public void ImplementGameSetting() =>
        Step(ELoadingStep.ImplementGameSetting, () => GameSettingManager.Instance.ImplementGameQualitySetting());

    /// <summary>
    /// Builds the tree of map objects, hangs it under the map's root and fills _map from it. The
    /// two helpers and the friendly monsters come last, because the objects and way points have to
    /// be in _map by then.
    /// </summary>
    public void LoadSceneMapInfo() => Step(ELoadingStep.LoadSceneObjectRoots, () =>
    {
        var tree = MapInfoData.LoadScene(m_mapSettingData!.MapInfo_Loc, m_mapSettingData.WayPoint);
        ObjectSerializer.CachedCurXML(IsSkyCityScene);
        _map.ObjectsRoot = tree.Transform;
        _map.ObjectsRoot.SetParent(m_root);
        // The argument true includes inactive objects, which would otherwise be missing from every
        // search in _map.Objects.
        _map.Objects = tree.GetAllInChildren<SceneObject>(true);
        _map.Ways = GraphOf(_map.ObjectsRoot.Find(WayPointRootName));
        _map.MonsterWays = GraphOf(_map.ObjectsRoot.Find(MonsterWayPointRootName));
        _map.BlockerRoot = _map.ObjectsRoot.Find(DynamicBlockerRootName);
        InitlaizeSceneRoot();
        InitlaizeSceneMapInfo();
        // Either list may be null, which creates no monsters.
        foreach (var monster in m_mapSettingData!.FriendId ?? []) CreateFriendMonster(monster);
        foreach (var monster in m_mapSettingData.Friend2Id ?? []) CreateFriendMonster(monster);
    });

    /// <summary>
    /// Returns null if the map has no such root or the root carries no graph. A graph that is found
    /// gets the current navigator, replacing one from an earlier map.
    /// </summary>
    private WayPointPlanData? GraphOf(Transform? root)
    {
        var graph = root.OrNull()?.Get<WayPointPlanData>();
        if (graph != null) graph.Navigator = m_navigator;
        return graph;
    }

    private void InitlaizeSceneRoot()
    {
        // Created for the first map and then reused, as it hangs under ProgramRoot and not under
        // the map.
        if (m_sceneDynamicVFXEffects == null)
        {
            m_sceneDynamicVFXEffects = new GameObject(SceneDynamicEffectRootName).Transform;
            KivoUtils.Reset(m_sceneDynamicVFXEffects);
            m_sceneDynamicVFXEffects.SetParent(Root.ProgramRoot);
        }
        // A cinematic of the last map may have hidden them.
        KivoUtils.SetLayer(m_sceneDynamicVFXEffects, LayerUtils.OnTerrainObjs, recursive: true);
        _map.Effects = GameObject.Find(SceneEffectRootName);
        // Low memory removes the map's effects for good; otherwise they stay loaded and the
        // player's setting only shows or hides them.
        if (OptimizeManager.Instance.OnLowMemory()) KivoUtils.DestroyObject(_map.Effects);
        else KivoUtils.SetActiveSelf(_map.Effects, !GameSettingManager.Instance.HideSceneEffect);
        // Only the children of this object change their layer, and only on the guide map;
        // elsewhere the method ends here.
        var ground = IsGuideScene ? GameObject.Find("TerrainEffrcts") : null;
        if (ground == null) return;
        for (var i = 0; i < ground.Transform.ChildCount; i++)
            KivoUtils.SetLayer(ground.Transform.Child(i), LayerUtils.OnTerrainObjs, recursive: true);
    }

    /// <summary>
    /// Runs on every call, as it doesn't go through Step and has no bit.
    /// </summary>
    public void InitSceneVisualEffect()
    {
        EnableImplementGlow(true);
        EnableImplementWiggle(true);
    }

    public void InitWeatherEffect() => Step(ELoadingStep.EnableSceneWeather, () =>
    {
        WeatherManager.Instance.InitWeatherEffect();
        WeatherManager.Instance.EnableSceneWeather(true);
        WeatherManager.Instance.EnableSkyBox(true);
    });

    public void LoadNavigatorWaypoint() => Step(ELoadingStep.LoadWaypoint, () => m_navigator?.LoadWayPointData());

    public void LoadSceneTip() => Step(ELoadingStep.LoadSceneTip, () => PreHanleSceneTip(true));

    public void PreLoadUI()
    {
        // Checked here as well as in Step, because the font texture and the HUD are set up before
        // Step is reached. Step then covers the panels and clears the bit.
        if ((m_loadingFlag & ELoadingStep.PreLoadUI) == 0) return;
        CreateGameStringFontTexture();
        HUDSchemeManager.Instance.Init();
        HUDHelper.InitHUDDataTrigger();
        Step(ELoadingStep.PreLoadUI, () =>
        {
            if (IsGuideScene) BattleUIManager.Instance.PreCreateUI();
            // Without a local player the panels are chosen as for level 0.
            var level = localPlayer?.Level ?? 0;
            foreach (var panel in PreloadedPanel.All)
                if (panel.IsWanted(level, IsGuideScene))
                    UIManager.Instance.PreLoadUI(panel.Name, panel.Script ?? "", panel.CameraLayer, panel.Order, false);
        });
    }

    public void RefreshRankingData()
    {
        if (m_mapId == SkyCityMapId) ShowRankingPlayer.Instance.RequireRankingData();
    }

    public void EnterMainScene() => Step(ELoadingStep.EnterMainScene, StandInScene);

    public void EnterGameplayScene() => Step(ELoadingStep.EnterGamePlayScene, () =>
    {
        StandInScene();
        localPlayer?.InitPrivateCinematic("");
        // Only maps of type 1 let the player start with all skills ready.
        if (m_mapSettingData!.Type == 1) localPlayer?.skillComponent?.ClearSkillCD();
        if (IsBattleFieldGuide) VFXManager.Instance.PreloadPrefab("Scenes/Fx_scene_caiji_2", true, true, true, 2);
    });

    /// <summary>
    /// Shared by EnterMainScene and EnterGameplayScene, and run inside their steps, so that an
    /// exception here ends in Step.
    /// </summary>
    private void StandInScene()
    {
        // Comes first, so that the scene no longer counts as loading even if one of the following
        // calls throws.
        m_isLoadingScene = false;
        CameraManager.Instance.SetCameraControl(CameraControlModifyType.None, 0);
        CameraManager.Instance.SetFollowDefaultTarget(true);
        ResetLocalPlayer();
    }

    public void EnterHomeScene() => Step(ELoadingStep.EnterHomeScene, () =>
    {
        m_isLoadingScene = false;
        // The player object is only deactivated here, not removed.
        localPlayer?.gameObject.OrNull()?.SetActive(false);
    });

    /// <summary>Creates a new player on the first map that isn't a city.</summary>
    public void EnterGuideScene() => Step(ELoadingStep.LoadGuide, () =>
    {
        m_isLoadingScene = false;
        // Without a player the scene still counts as loaded, but nothing else happens and no
        // pointer is sent.
        if (localPlayer is not { } player) return;
        SceneLoader.Instance.LoadBlocksAround(player.position);
        ResetControlButton();
        player.InitPlayerAttribute();
        CameraManager.Instance.SetCameraControl(CameraControlModifyType.None, 0);
        // A map without a start point leaves the player where it is.
        if (FindDefualtStartPoint() is { } start) player.SetPosition(start, true);
        WebTools.sendPointer(FirstPlacePoint, 0, "");
    });

    /// <summary>
    /// Sent once per set bit: calling this again has no effect until the bit is set anew.
    /// </summary>
    public void SendEnterMapMsg() => Step(ELoadingStep.SendEnterMapMsg, () =>
    {
        Networker.Instance.Update(0);
        NetSender.Instance.SendEnterMap();
    });
}
