/*
 * Keeps another player's character in step with server records and lets the local player approach
 * and rescue it. InitRelatedAttributes applies the first record through SyncRemotePlayerInfo and
 * then sets walking speed and start pose, while InitializeCustom prepares the skin's detail level,
 * the controller and the AI. Objects are pooled: Uninitialize resets one and hands it back, so
 * m_code, rewritten by each applied record, tells which player the object currently stands for.
 * OnSelect sends the local player to a point nearby, and HelpPlayer checks on arrival whether a
 * rescue is allowed.
 */
using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Another player, who is moved by the server.</summary>
public class RemotePlayer : Player
{
    // The distance at which the local player stops, and the one from which it can help.
    private const float TalkDistance = 2, HelpDistance = 1;

    /// <summary>
    /// RobotPlayer also answers true without deriving from this class, so a true result does not
    /// justify a cast to RemotePlayer. GetCharacterType tells the two apart.
    /// </summary>
    public override bool IsRemotePlayer() => true;

    public override bool SelfLODUpdateEnabled() => true;

    public override int GetCharacterType() => (int)CharacterType.RemotePlayer;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        var done = base.InitializeCustom(baseInfo);
        // Without a skin only the visual setup is skipped; controller, AI, direction and animation
        // are still prepared.
        if (characterSkin is { } skin)
        {
            skin.SetupComponents(ModelComponent.FastShadow | ModelComponent.VFXPlayer, true);
            // A character for which IsCreateCharacter holds gets the default detail; for others
            // the scene manager decides.
            var lod = IsCreateCharacter() ? ModelLODLevel.Default : GameSceneManager.Instance.GetRPCharacterLOD(this);
            skin.UserModelLOD = RenderSelfLOD = lod;
            SyncRenderSelfLOD();
            SyncFollowObject();
        }
        EnsureController();
        // The AI is built only from a player record, and m_openAI decides whether it starts
        // switched on.
        if (baseInfo is CharacterUtils.PlayerInitInfo record) InitAI(record.m_openAI);
        InitPlayerDirection();
        PlayAnimation("idle", WrapMode.Loop);
        ShowMarryInfo = false;
        return done;
    }

    protected void InitAI(bool open)
    {
        // A new PlayerAI replaces the former one at each call, so no AI state carries over when a
        // pooled object is used again.
        AIControl = new PlayerAI(this);
        SetAIControl(open);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        if (baseInfo is not CharacterUtils.PlayerInitInfo record) return;
        // Without a table row for this id and quality the record is not applied at all, so the
        // object gets no identity, speed or start pose here.
        if (GameDataManager.Instance.GetCharacterAmbitData(record.m_dataId, record.m_quality) is not { } row) return;
        SyncRemotePlayerInfo(record);
        // SyncRemotePlayerInfo sets the flags too, but it returns early without props; here they
        // are applied in either case.
        UpdateFlag((EServerFlag)record.m_flagState);
        // The table holds hundredths: 250 becomes a walking speed of 2.5.
        _life.WalkSpeed = row.SpeedWalk / 100f;
        NetCmdUtils.InitStartPose(this, record.m_x, record.m_z);
        if (UserModelLOD == ModelLODLevel.Hide) SkipBirthEffect();
    }

    public override void Uninitialize()
    {
        // The reset must precede the push, since an object in the pool can be handed out again and
        // would otherwise show its former player's state.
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
        // Runs on every call, even for an unchanged value, so each applied record recreates the
        // shield.
        ReCreateHolyShield();
    }

    public override void OnBasePropertyChanged(CharacterBaseAttribute id)
    {
        // These three properties bear on who is friend or foe, so the scene is told before the
        // base class reacts.
        if (id is CharacterBaseAttribute.GuildID or CharacterBaseAttribute.Camp or CharacterBaseAttribute.TeamID)
            GameSceneManager.Instance.CampChange(this);
        base.OnBasePropertyChanged(id);
    }

    // It stands and walks differently with a drawn weapon.
    protected override void BattleStateChange(bool oldState, bool newState) => RefreshMoveAndIdle(true);

    /// <summary>The followers stay with a dead player.</summary>
    public override void Dead()
    {
        Listeners.Tell(_listeners.Dead);
        SetFlag(ECharacterFlag.DeadFinish, true);
        // Where the map keeps corpses, the body stays visible and CharacterDeadFinish is not
        // emitted. Missing map settings count as a map without corpses.
        if (GameSceneManager.Instance.mapsettingData is { CorpseRemain: not 0 })
        {
            EnableWingVisual(false);
            EndShape();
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
        // The mark set above stays, but the local player neither targets nor approaches this one.
        if (HasMoveBreak(EMoveBreakType.HelpPlayer)) return;
        if (CombatUtils.IsEnemy(local, this)) local.AI?.SetSuperTarget(m_code);
        // On arrival the pooled object may be another player.
        var tapped = m_code;
        // The point lies on the line between the two players, 2 from this one. With this player at
        // (0, 0) and the local one at (10, 0) it is (2, 0). It is fixed now and does not follow
        // later movement.
        var beside = position2d + (local.position2d - position2d).Normalized * TalkDistance;
        local.SetMoveTarget(beside, () =>
        {
            // The distance is measured to the chosen point, not to this player: ending 0.9 away
            // allows the rescue, exactly 1 does not.
            if (m_code == tapped && Vector2.Distance(local.position2d, beside) < HelpDistance) HelpPlayer();
        });
    }

    public override void OnDeselect() => PlayerController.Unmark();

    public void HelpPlayer()
    {
        // The conditions are tested here rather than at selection, because the player may have
        // been revived or changed team during the walk.
        if (GameSceneManager.Instance.currentMapAI != EMapAI.Heavy || !IsDead()) return;
        if (GameSceneManager.Instance.localPlayer is not { } local || CombatUtils.GetRelation(local, this) != (int)Force.Team)
            return;
        // Only a request goes out; this method does not change the dead player's own state.
        NetSender.Instance.SendThreeHeavenRescueEvent(local.code, 1, m_code);
        local.AI?.SetOperationTime(3);
    }

    /// <summary>Applies a record from the server, at creation and for every newer one.</summary>
    public void SyncRemotePlayerInfo(CharacterUtils.PlayerInitInfo record)
    {
        if (props == null) return;
        // The identity comes first because the charm and cherish checks below compare m_code,
        // which on a pooled object may still belong to someone else.
        m_code = props.id = record.m_id;
        MaxHP = (long)record.m_maxHP;
        SetBattleHP((long)record.m_hp, HPUpdateType.Normal);
        MaxHolyShield = (long)record.m_maxHolyShield;
        SetBattleHolyShield((long)record.m_holyShield);
        TeamId = record.m_teamID;
        SetTeamID(record.m_teamID);

        SyncTitles(record);
        SetBaseProp(CharacterBaseAttribute.Quality, (uint)record.m_quality);
        // This property takes an unsigned 32-bit number, while SetBattleHP above receives the
        // health as a long.
        SetBaseProp(CharacterBaseAttribute.Hp, (uint)record.m_hp);
        SetBaseProp(CharacterBaseAttribute.Mp, record.m_mp);
        SetBaseProp(CharacterBaseAttribute.ID, record.m_id);
        SetBaseProp(CharacterBaseAttribute.Level, (uint)record.m_level);
        SetBaseProp(CharacterBaseAttribute.HpPercent, (float)record.m_hpPer);
        SetBaseProp(CharacterBaseAttribute.ServerID, record.m_serverID);
        SetBaseProp(CharacterBaseAttribute.PKMode, (uint)record.m_pkMode);
        SetBaseProp(CharacterBaseAttribute.Camp, (uint)record.m_camp);
        SetBaseProp(CharacterBaseAttribute.Enchantlevel, (uint)record.m_enchantlevel);
        SetBaseProp(CharacterBaseAttribute.RefineLevel, (uint)record.m_refineLevel);
        SetBaseProp(CharacterBaseAttribute.SuitChara, (uint)record.m_suitCharaLevel);
        SetBaseProp(CharacterBaseAttribute.MountId, record.m_mountID);
        SetBaseProp(CharacterBaseAttribute.MountStar, record.m_mountStar);
        SetBaseProp(CharacterBaseAttribute.WingId, record.m_wingID);
        SetBaseProp(CharacterBaseAttribute.CountryId, record.m_nationality_id);
        SetBaseProp(CharacterBaseAttribute.BattleValue, record.m_battleValue);
        SetBaseProp(CharacterBaseAttribute.HeadID, record.m_headID);
        SetBaseProp(CharacterBaseAttribute.MeleeQuality, (uint)record.m_meleeQuality);
        SetBaseProp(CharacterBaseAttribute.CampMark, record.m_guildCamp);
        SetBaseProp(CharacterBaseAttribute.ServerName, record.m_serverName);
        SetBaseProp(CharacterBaseAttribute.HonourLevel, record.m_honorLevel);
        SetBaseProp(CharacterBaseAttribute.WeddingState, (uint)record.m_weddingState);
        SetBaseProp(CharacterBaseAttribute.WeddingPlayerName, record.m_weddingPlayerName);
        SetBaseProp(CharacterBaseAttribute.Sex, (uint)record.m_sex);
        SetBaseProp(CharacterBaseAttribute.AutoDungeonID, record.m_dungeonID);

        HudVipHide = !record.m_showFateLevel;
        TransformID = record.m_transformID;
        Speed = (int)record.m_speed;
        if (record.m_carrierActionState == DefaultOnCarrierAttributeState) TryOnConvoyCar(true);
        _life.IsCreate = record.m_isCreate;
        // Flags are set before equipment, mount and fashion, so those steps run with the state of
        // this record.
        UpdateFlag((EServerFlag)record.m_flagState);

        SyncEquipment(record);
        SyncMountData();
        SyncMountState(record.m_mountState);
        EquipWithGodWeapon(record.m_godWeaponID, record.m_godWeaponLevel, record.m_godWeaponStar, record.m_godWeaponState != 0);
        SyncFashion(record);
        IsFly = record.m_isFly;
        if (m_code == BattleManager.Instance.m_charmPlayerID) SetVFXFlag(ECharacterVFXFlag.Charm, true);
        if (m_code == BattleManager.Instance.m_cherishPlayerID) SetVFXFlag(ECharacterVFXFlag.Cherish, true);

        SyncFollowers(record);
        RedValue = record.m_redValue;
        // Battle state comes last, when equipment and mount are in place; BattleStateChange
        // refreshes the standing and walking animations, which depend on a drawn weapon.
        IsBattleState = record.m_isBattleState;
    }
}
