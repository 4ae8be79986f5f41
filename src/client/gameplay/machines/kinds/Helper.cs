/*
 * Shows a captive's model inside a breakable cage and turns it into a friendly monster when the
 * cage dies. Setup starts an asynchronous load that ends in Show, while Update opens speech
 * bubbles for a nearby player. OnDead and Uninitialize both go through ReleaseCaptive, which gives
 * up the model and its animation.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A cage with a captive who calls for help, and who joins the player once it is broken.</summary>
public sealed class Helper : AttackableDungeon
{
    private const float TalkPause = 5;

    private Transform? ActiveModel;
    private AnimationPlayer? animationPlayer;
    private float m_talkTime, m_talkRange;
    private string? m_bubbleID;

    public override MachineType GetDungeonType() => MachineType.Helper;

    public override bool IsTargetForServer() => true;
    public override bool CanHitForServer() => true;

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        LoadActiveModel();
    }

    private void LoadActiveModel()
    {
        (m_talkRange, m_bubbleID) = (dungeonData.Range, dungeonData.BubbleID);
        if (MonsterBaseData.Get(dungeonData.Active_Param) is { } captive)
            GameAssetsLoader.LoadModelFromFileAsync(CharacterUtils.EntityInfo.GetResourcePath(captive), model => Show(model, captive.ModelScal));
    }

    private void Show(Transform model, float scale)
    {
        // The cage can break while the model is still loading. ReleaseCaptive has then run without
        // a model to free, so the late arrival must be released here.
        if (IsDead())
        {
            GameAssetsLoader.Release(model);
            return;
        }
        ActiveModel = model;
        model.SetParent(gameObject!.Transform);
        (model.LocalScale, model.Position) = (Vector3.One * scale, position);
        KivoUtils.SetLayer(model, LayerUtils.OnTerrainObjs, recursive: true);
        // A model without a ClipPlayer stays visible but unanimated, and animationPlayer remains
        // null.
        if (model.GameObject.GetInChildren<ClipPlayer>() is not { } clips) return;
        animationPlayer = new AnimationPlayer();
        animationPlayer.Initialize(clips);
        animationPlayer.Play("idle", WrapMode.Loop, true, Fade, 1, 0);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        // Counts down to zero and stops there. After a bubble sets it to 5, the next one can come
        // 5 seconds later at the earliest, and only if the player is in range at that time.
        m_talkTime = Math.Max(m_talkTime - dt, 0);
        if (m_talkTime > 0 || IsDead() || Scene.localPlayer is not { } player || GetDistance2d(player.position) >= m_talkRange)
            return;
        m_talkTime = TalkPause;
        PopDialogManager.Instance.TryGetFreeText(transform!.GameObject, code, LuaCallCS.String0(m_bubbleID), Color.White, -1);
    }

    protected override void OnDead()
    {
        // Read first, since breaking may remove the cage from the scene.
        var place = position;
        ReleaseCaptive();
        base.OnDead();
        Scene.CreateFriendMonster(dungeonData.Active_Param, place);
    }

    /// <summary>
    /// Tolerates a model that never arrived, as happens when the data has no such monster or the
    /// load is still running.
    /// </summary>
    private void ReleaseCaptive()
    {
        animationPlayer?.Reset();
        animationPlayer = null;
        if (ActiveModel != null) GameAssetsLoader.Unload(ref ActiveModel, false);
    }

    public override void Uninitialize()
    {
        ReleaseCaptive();
        base.Uninitialize();
    }
}
