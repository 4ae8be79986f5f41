using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Looks like a real player, but no one plays it: it fills the city, and <see cref="AutoRobotManager"/> walks it around.</summary>
public sealed class RobotPlayer : Player
{
    private const float JumpReach = 0.5f;

    // Zero while no jump waits.
    private Vector2 m_jumpStartPosition;
    private Vector3 m_jumpTargetPosition;

    /// <summary>The area of the city where it was last given a point.</summary>
    public int CurrentAreaIndex { get; set; }

    /// <summary>Is it waiting in the hidden area?</summary>
    public bool IsInHideArea => !HasFlag(ECharacterFlag.Active);

    public override bool IsRobotPlayer() => true;
    public override bool IsRemotePlayer() => true;
    public override bool SelfLODUpdateEnabled() => !IsInHideArea;
    public override bool EnableHudUpdate() => HasFlag(ECharacterFlag.HUDEnable);
    public override int GetCharacterType() => (int)CharacterType.RobotEntity;

    public override bool SetupStateAutomat()
    {
        m_actionController = null;
        AddStates(new SA_Idle(), new SA_Move(), new SA_SceneJump());
        return true;
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        base.InitializeCustom(baseInfo);
        characterSkin?.SetupComponents(ModelComponent.FastShadow | ModelComponent.VFXPlayer, true);
        UserModelLOD = RenderSelfLOD = GameSceneManager.Instance.GetRPCharacterLOD(this);
        SyncRenderSelfLOD();
        SyncFollowObject();
        EnsureController();
        QueueActionCmdController!.Clear();
        InitPlayerDirection();
        InitStateAutomat();
        return true;
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.PlayerInitInfo record) return;
        if (GameDataManager.Instance.GetCharacterAmbitData(record.m_dataId, record.m_quality) is not { } row) return;
        SyncRobotPlayerInfo(record);
        SyncFashion(record);
        UpdateFlag((EServerFlag)record.m_flagState);
        // Its record has no health, which would leave the bar over its head empty.
        MaxHP = 1;
        SetBattleHP(1, HPUpdateType.Normal);
        _life.WalkSpeed = row.SpeedWalk / 100f;
        NetCmdUtils.InitStartPose(this, record.m_x, record.m_z);
    }

    /// <summary>Applies a record from the server, at creation and for every newer one.</summary>
    public void SyncRobotPlayerInfo(CharacterUtils.PlayerInitInfo initInfo)
    {
        if (props == null) return;
        m_code = props.id = initInfo.m_id;
        SetBaseProp(CharacterBaseAttribute.ID, initInfo.m_id);
        SyncTitles(initInfo);
        SetBaseProp(CharacterBaseAttribute.MountId, initInfo.m_mountID);
        SetBaseProp(CharacterBaseAttribute.MountStar, initInfo.m_mountStar);
        SetBaseProp(CharacterBaseAttribute.WingId, initInfo.m_wingID);
        MaxHolyShield = (long)initInfo.m_maxHolyShield;
        SetBattleHolyShield((long)initInfo.m_holyShield);
        Speed = (int)initInfo.m_speed;
        SyncMountData();
        SyncMountState(initInfo.m_mountID != 0 ? 1 : 0);
        SyncEquipment(initInfo);
        EquipWithGodWeapon(initInfo.m_godWeaponID, initInfo.m_godWeaponLevel, initInfo.m_godWeaponStar, initInfo.m_godWeaponState != 0);
        IsFly = initInfo.m_isFly;
        SyncFollowers(initInfo);
        SyncFollowObject();
    }

    public override void SetBattleHolyShield(long value)
    {
        base.SetBattleHolyShield(value);
        ReCreateHolyShield();
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo info)
    {
        base.OnEquipVisualChanged(info);
        if (info.lod == ModelLODLevel.Default && !IsInHideArea) HUDManager.Instance.AddHUD(this);
        else HUDManager.Instance.RemoveHUD(this);
    }

    public override void Update(float dt)
    {
        UpdateSkin(dt);
        if (IsInHideArea) return;
        UpdateAction(dt);
        UpdateAutomat(dt);
        UpdateRotation(dt);
        UpdateBodyScale(dt);
        UpdateSkinEffect(dt);
        UpdateWingState(dt);
        UpdateGodWeaponState(dt);
        Relics?.Update(dt);
    }

    /// <summary>Activates or deactivates the robot; false when nothing changes.</summary>
    public bool EnableAction(bool enableUpdate)
    {
        if (m_skin == null || HasFlag(ECharacterFlag.Active) == enableUpdate) return false;
        SetActive(enableUpdate);
        QueueActionCmdController?.Clear();
        HUDManager.Instance.RemoveHUD(this);
        if (enableUpdate && RenderSelfLOD == ModelLODLevel.Default) HUDManager.Instance.AddHUD(this);
        return true;
    }

    /// <summary>Starts walking to a position; false when there is no path.</summary>
    public bool FindTargetPos(Vector2 position, int findCount) => findCount > 1 && WalkTo(position.GetTerrainPosition());

    /// <summary>Makes the robot jump the next time it stands at the start position.</summary>
    public void SetJumpInfo(Vector2 start, Vector3 target) => (m_jumpStartPosition, m_jumpTargetPosition) = (start, target);

    public void ResetJumpInfo() => SetJumpInfo(Vector2.Zero, Vector3.Zero);

    public bool TryJump()
    {
        if (m_jumpStartPosition == Vector2.Zero || m_jumpTargetPosition == Vector3.Zero) return false;
        if (IsMoveState() || Vector2.Distance(position2d, m_jumpStartPosition) > JumpReach) return false;
        JumpTo(m_jumpTargetPosition);
        ResetJumpInfo();
        return true;
    }

    public override void Uninitialize()
    {
        AutoRobotManager.Instance.Forget(this);
        ResetJumpInfo();
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushRobotPlayer(this);
    }
}
