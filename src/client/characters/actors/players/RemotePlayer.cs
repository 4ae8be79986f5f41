using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Another player, who is moved by the server.</summary>
public partial class RemotePlayer : Player
{
    // The distance at which the local player stops, and the one from which it can help.
    private const float TalkDistance = 2, HelpDistance = 1;

    public override bool IsRemotePlayer() => true;

    public override bool SelfLODUpdateEnabled() => true;

    public override int GetCharacterType() => (int)CharacterType.RemotePlayer;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        bool done = base.InitializeCustom(baseInfo);
        if (characterSkin is { } skin)
        {
            skin.SetupComponents(ModelComponent.FastShadow | ModelComponent.VFXPlayer, true);
            var lod = IsCreateCharacter() ? ModelLODLevel.Default : GameSceneManager.Instance.GetRPCharacterLOD(this);
            skin.UserModelLOD = RenderSelfLOD = lod;
            SyncRenderSelfLOD();
            SyncFollowObject();
        }
        EnsureController();
        if (baseInfo is CharacterUtils.PlayerInitInfo record) InitAI(record.m_openAI);
        InitPlayerDirection();
        PlayAnimation("idle", WrapMode.Loop);
        ShowMarryInfo = false;
        return done;
    }

    protected void InitAI(bool open)
    {
        AIControl = new PlayerAI(this);
        SetAIControl(open);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        if (baseInfo is not CharacterUtils.PlayerInitInfo record) return;
        if (GameDataManager.Instance.GetCharacterAmbitData(record.m_dataId, record.m_quality) is not { } row) return;
        SyncRemotePlayerInfo(record);
        UpdateFlag((EServerFlag)record.m_flagState);
        _life.WalkSpeed = row.SpeedWalk / 100f;
        NetCmdUtils.InitStartPose(this, record.m_x, record.m_z);
        if (UserModelLOD == ModelLODLevel.Hide) SkipBirthEffect();
    }

    public override void Uninitialize()
    {
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushRemotePlayer(this);
    }

    public override void SetPosition(Vector3 position, bool checkState)
    {
        base.SetPosition(position, checkState);
        CheckSafeTrigger(position);
    }

    public override void SetBattleHolyShield(long value)
    {
        base.SetBattleHolyShield(value);
        ReCreateHolyShield();
    }

    public override void OnBasePropertyChanged(CharacterBaseAttribute id)
    {
        if (id is CharacterBaseAttribute.GuildID or CharacterBaseAttribute.Camp or CharacterBaseAttribute.TeamID)
            GameSceneManager.Instance.CampChange(this);
        base.OnBasePropertyChanged(id);
    }

    /// <summary>The followers stay with a dead player.</summary>
    public override void Dead()
    {
        _listeners.Dead?.Invoke();
        SetFlag(ECharacterFlag.DeadFinish, true);
        if (GameSceneManager.Instance.mapsettingData is { CorpseRemain: not 0 })
        {
            TransformID = 0;
            DeadTransformBody();
            return;
        }
        GameSig.Scene.emit_CharacterDeadFinish(this);
        SetRender(false, -1);
    }

    /// <summary>The local player has selected this one: it walks up to it, and rescues it where that is possible.</summary>
    public override void OnSelect(bool set)
    {
        if (GameSceneManager.Instance.localPlayer is not { } local) return;
        PlayerController.Mark(this, CombatUtils.IsFriend(local, this));
        if (HasMoveBreak(EMoveBreakType.HelpPlayer)) return;
        if (CombatUtils.IsEnemy(local, this)) local.AI?.SetSuperTarget(m_code);
        // On arrival the pooled object may be another player.
        ulong tapped = m_code;
        var beside = position2d + (local.position2d - position2d).Normalized * TalkDistance;
        local.SetMoveTarget(beside, () =>
        {
            if (m_code == tapped && Vector2.Distance(local.position2d, beside) < HelpDistance) HelpPlayer();
        });
    }

    public override void OnDeselect() => PlayerController.Unmark();

    public void HelpPlayer()
    {
        if (GameSceneManager.Instance.currentMapAI != EMapAI.Heavy || !IsDead()) return;
        if (GameSceneManager.Instance.localPlayer is not { } local || CombatUtils.GetRelation(local, this) != (int)Force.Team)
            return;
        NetSender.Instance.SendThreeHeavenRescueEvent(local.code, 1, m_code);
        local.AI?.SetOperationTime(3);
    }
}
