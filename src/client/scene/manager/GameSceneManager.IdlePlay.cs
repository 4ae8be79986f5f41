/*
 * Builds up and takes down the idle fight in two calls that mirror each other. LoadAiHostScene
 * switches the stage on, creates the player's double, points the stage's camera at a rented
 * texture and hides the map; UnLoadAiHostScene undoes this, destroys the double and returns the
 * texture. Both fields stay filled in between, so a repeated load reuses them. Meanwhile
 * UpdateAiHostGC counts m_aiHostTime down to collect garbage at intervals.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// While the player is idle, a panel shows its double fighting on a separate stage, and the map behind it is rendered as cheaply as possible.
public partial class GameSceneManager
{
    // Players above this level idle for hours, so a lower frame rate saves their battery.
    private const int SlowIdleLevel = 150;

    private CreatePlayer? aiHostPlayer;
    private RenderTexture? aiHostBattleTexture;
    /// <summary>
    /// Seconds to the next garbage collection; at 0 or below the countdown is off.
    /// </summary>
    private float m_aiHostTime = -1;

    public Transform? OnHookRoot => m_onHookRoot;

    public bool IsOnHookShown => m_onHookRoot != null && m_onHookRoot.GameObject.ActiveSelf;

    private Transform? IdleStage() => m_onHookRoot.OrNull()?.Find(SceneRootName);

    private static Camera? CameraOf(Transform stage) => stage.Find("SelectPlayerCamera")?.Get<Camera>().OrNull();

    /// <summary>Starts the fight, and renders it to a texture of x by y pixels.</summary>
    public void LoadAiHostScene(RawImage showImage, int x, int y)
    {
        showImage.GameObject.SetActive(false);
        m_onHookRoot.OrNull()?.GameObject.SetActive(true);
        // Without a stage the image stays hidden and the map visible, because the map is hidden
        // only at the end.
        if (IdleStage() is not { } stage) return;
        aiHostPlayer ??= CreateAiHostPlayer();
        if (aiHostPlayer != null) stage.GameObject.GetOrAdd<AiHostPlay>().SetPlayEnvironment(stage, aiHostPlayer);
        showImage.Picture = CreateAiHostBattleTexture(stage, x, y);
        showImage.GameObject.SetActive(true);
        ImpAiHideObject();
    }

    public void UnLoadAiHostScene()
    {
        if (IdleStage() is { } stage)
        {
            // The camera lets go first, or it would still draw into a texture that has been
            // returned.
            if (CameraOf(stage) is { } camera) camera.Target = null;
            DestoryAiHostBattleTexture();
            DestroyAiHostCharacter();
            ResetAiHideObject();
        }
        m_onHookRoot.OrNull()?.GameObject.SetActive(false);
        m_aiHostTime = -1;
    }

    public RenderTexture? CreateAiHostBattleTexture(Transform? sceneRoot, int x, int y)
    {
        if (sceneRoot == null)
        {
            Log.Error("创建挂机RenderTextu失败，根节点为空"); // "Can't create the idle fight's render texture: no root node"
            return null;
        }
        // An existing texture is returned as it is, so a new x and y take effect only after an
        // unload.
        if (aiHostBattleTexture != null) return aiHostBattleTexture;
        aiHostBattleTexture = RenderTexture.Rent(x, y, 16, RenderFormat.Rgb565);
        if (CameraOf(sceneRoot) is { } camera) (camera.Enabled, camera.Target) = (true, aiHostBattleTexture);
        return aiHostBattleTexture;
    }

    private void DestoryAiHostBattleTexture()
    {
        RenderTexture.Return(aiHostBattleTexture);
        aiHostBattleTexture = null;
    }

    private void DestroyAiHostCharacter()
    {
        aiHostPlayer?.BreakSkill();
        DestoryObject(aiHostPlayer);
        aiHostPlayer = null;
        IdleStage()?.Get<AiHostPlay>().OrNull()?.ReleaseMonster();
    }

    private CreatePlayer? CreateAiHostPlayer()
    {
        if (localPlayer is not { } local || MakePlayer(local.dataId, (int)local.QualityId, "AiHost") is not { } host)
            return null;
        host.InitSkillList(local.skillComponent?.InitCache ?? [], local.skillComponent?.BindList ?? []);
        host.vfxLOD = VFXLODLevel.Default;
        // The attributes are copied once, so the double fights with the values that the player had
        // when it was created.
        foreach (var property in Enum.GetValues<CharacterBattleAttribute>())
            host.SetBattleProp(property, local.GetBattleProp(property));
        host.SetBaseProp(CharacterBaseAttribute.Camp, (uint)local.CampId);
        host.DressLike(local);
        return host;
    }

    private void ImpAiHideObject()
    {
        ShowMap(false);
        SettingAIHostGameFPS();
        m_aiHostTime = GameConfigManager.Instance.m_aiHostSceneGCIntervalTime;
    }

    private void SettingAIHostGameFPS()
    {
        // Without a local player the comparison is false and the frame rate stays; level 150 keeps
        // it too, 151 doesn't.
        if (localPlayer?.Level > SlowIdleLevel) App.TargetFrameRate = GameConfigManager.Instance.m_aiHostimeFPS;
    }

    private void ResetAiHideObject()
    {
        ShowMap(true);
        SettingGameFPS();
    }

    private void ShowMap(bool show)
    {
        // Scene effects come back only if the game's settings allow them.
        _map.Effects.OrNull()?.SetActive(show && !GameSettingManager.Instance.HideSceneEffect);
        m_sceneDynamicVFXEffects.OrNull()?.GameObject.SetActive(show);
        localPlayer?.Hide(Holder.IdlePlay, !show);
        foreach (var npc in npcs) npc.Hide(Holder.IdlePlay, !show);
        foreach (var monster in monsters)
            if (!monster.IsDead()) monster.Hide(Holder.IdlePlay, !show);
        EnableImplementGlow(show);
        EnableImplementWiggle(show);
    }

    private void UpdateAiHostGC(float deltaTime)
    {
        // With 0.5 seconds left and a frame of 0.6 the timer falls to -0.1, which restarts it
        // within this call; a timer that is at 0 or below beforehand does nothing.
        if (m_aiHostTime <= 0 || (m_aiHostTime -= deltaTime) > 0) return;
        if (IsOnHookShown) GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        m_aiHostTime = GameConfigManager.Instance.m_aiHostSceneGCIntervalTime;
    }
}
