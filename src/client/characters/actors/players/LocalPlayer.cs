/*
 * Holds what sets the user's own character apart from other players: input controller, AI,
 * interface updates and messages to the server. InitializeCustom sets up the skin, then the base
 * class, then controller and AI. From then on Update drives the timers for shield recovery, the
 * end of battle and the healing cooldown, but only while the character is active. Changes of
 * health, shield, equipment, mount and properties go through overrides that pass them to the base
 * class and then, or in some cases first, to the interface. ResetAction clears state tied to a
 * map, while BackToLogin also resets the managers.
 */
using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The player controlled by the user. It is kept across maps.</summary>
public partial class LocalPlayer : Player
{
    // A longer step than this is a teleport, so the scenery there has to be loaded at once.
    private const float JumpDistance = 5;
    /// <summary>
    /// Battle time is compared with the wall clock, while the shield and potion times are compared
    /// with sums of the dt passed to Update.
    /// </summary>
    private const float BattleSeconds = 5, ShieldSeconds = 5, PotionSeconds = 5;

    /// <summary>
    /// The first counts down and rests at 0; the second counts up to ShieldSeconds and starts
    /// again.
    /// </summary>
    private float m_autoUseHPTime, m_recoveryTime;

    public override bool IsLocalPlayer() => true;
    public override bool IsLocal() => true;
    public override bool IsDelete() => false;

    /// <summary>
    /// This hides the base member instead of overriding it, so code holding a reference of a base
    /// type gets the base version.
    /// </summary>
    public new PlayerController? actionCmdController
    {
        get => m_actionController as PlayerController;
        set => m_actionController = value;
    }

    /// <summary>The AI, which also controls automatic walks.</summary>
    public LocalPlayerAI? LocalAI => AIControl as LocalPlayerAI;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        characterSkin?.SetupComponents(ModelComponent.Collider | ModelComponent.FastShadow | ModelComponent.VFXPlayer, true);
        SwitchModelLod(SceneModelL0D.LOD0);
        base.InitializeCustom(baseInfo);
        InitCommon();
        InitPlayerDirection();
        ShowMarryInfo = false;
        GameSettingManager.Instance.ApplyServerSetting(this);
        return true;
    }

    private void InitCommon()
    {
        EnsureController();
        InitAI();
    }

    /// <summary>
    /// Each initialization replaces the AI object, so nothing stored in the previous one carries
    /// over.
    /// </summary>
    private void InitAI() => AIControl = new LocalPlayerAI(this);

    /// <summary>
    /// The type matters: actionCmdController casts to PlayerController and would read as null for
    /// any other controller.
    /// </summary>
    protected override QActionCmdController CreateController() => new PlayerController(this);

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        // With any other kind of record only the base part is applied, and the walk speed stays as
        // it is.
        if (baseInfo is not CharacterUtils.LocalPlayerInitInfo record) return;
        // Applied even when the tables have no row for the career.
        SyncLocalPlayerInfo(record);
        if (BodyLOD == ModelLODLevel.Default)
        {
            InitializeModelName();
            SyncBodySlotVfxs();
        }
        // The table holds hundredths, so a SpeedWalk of 450 gives 4.5. Without a row the earlier
        // speed remains.
        if (GameDataManager.Instance.GetCharacterAmbitData(record.m_dataId, record.m_quality) is { } row)
            _life.WalkSpeed = row.SpeedWalk / 100f;
    }

    /// <param name="checkState">Interrupts collecting and rescuing.</param>
    public override void SetPosition(Vector3 position, bool checkState)
    {
        // Without a valid position the player starts at the map's start point.
        if (!(position.x > 0 && position.z > 0) && GameSceneManager.Instance.FindDefualtStartPoint() is { } start)
            position = start;
        // Must run before the base call, while this.position is still the old place. A step from
        // (10, 0, 10) to (14, 0, 13) is exactly 5 long and doesn't count as a jump.
        if (Vector3.Distance(position, this.position) > JumpDistance) SceneLoader.Instance.LoadBlocksAround(position, useAsync: true);
        // The base class gets true whatever the caller passed; checkState only decides about the
        // interruptions below.
        base.SetPosition(position, true);
        CheckSafeTrigger(position);
        if (!checkState) return;
        CheckCollectionState();
        BreakHelpState();
    }

    public override void Update(float dt)
    {
        // While the character is inactive the timers stand still, so a cooldown goes on where it
        // stopped.
        if (!HasFlag(ECharacterFlag.Active)) return;
        base.Update(dt);
        m_autoUseHPTime = Math.Max(m_autoUseHPTime - dt, 0);
        RecoverShield(dt);
        LeaveBattleState();
        UpdateLocalPointLightInfo();
    }

    /// <summary>
    /// Local maps only: restores part of the shield every ShieldSeconds. With a maximum of 2000 and
    /// a first property of 2500, the rate is 0.25 and the gain 500. In battle a second property of
    /// 5000 halves that to 250. A negative rate counts as 0, fractions of a point are dropped, and
    /// the result is capped at the maximum.
    /// </summary>
    private void RecoverShield(float dt)
    {
        if (!GameSceneManager.Instance.isLocalMode) return;
        m_recoveryTime += dt;
        if (m_recoveryTime < ShieldSeconds) return;
        m_recoveryTime = 0;
        var rate = GetBattleProp(CharacterBattleAttribute.ShengDunHFB) / 10000f;
        if (IsBattleState) rate *= GetBattleProp(CharacterBattleAttribute.ShengDunZHFB) / 10000f;
        var amount = MaxHolyShield * Math.Max(rate, 0);
        if (amount > 0) SetBattleHolyShield(Math.Min(MaxHolyShield, BattleHolyShield + (long)amount));
    }

    private void LeaveBattleState()
    {
        // On maps where the state doesn't expire, it is left alone however long ago the fight was.
        // That includes a scene without map data, for which BattleStateExpires returns false.
        if (!IsBattleState || !BattleStateExpires(GameSceneManager.Instance)) return;
        if (WallClock.SecondsSince(_life.FightsSince) > BattleSeconds) IsBattleState = false;
    }

    // Not simply the opposite of the maps entered with a drawn weapon: a sea fight is one of them, and yet the state expires there.
    private static bool BattleStateExpires(GameSceneManager scene) =>
        scene.mapsettingData is { } map && (map.Type != (int)ESceneMapType.GamePlay || scene.IsBattleFieldGuide || scene.IsGuildCampScene
            || scene.currentMapAI is EMapAI.GuildContendHegemony or EMapAI.Arena3v3 or EMapAI.XORoom or EMapAI.SeaFight);

    /// <summary>
    /// Runs for both directions: movement is interrupted and the server told on entering and on
    /// leaving, but the skill trigger fires only on entering.
    /// </summary>
    protected override void BattleStateChange(bool oldState, bool newState)
    {
        base.BattleStateChange(oldState, newState);
        SetMoveBreak(EMoveBreakType.InBattleState, true);
        NetSender.Instance.SendChangeBattleState(newState);
        if (newState) OnTriggerSkill(ETriggerSkillType.InBattle);
    }

    public override void SetBattleHP(long value, HPUpdateType type)
    {
        base.SetBattleHP(value, type);
        // Comparing with exactly 0 works because Update clamps the timer there. Param is in
        // ten-thousandths: with 3000 and a maximum of 1000, health has to be below 300.
        if (m_autoUseHPTime == 0 && CombatUtils.IsMutilMap() && BattleManager.Instance.AutoUseHP
            && globalSetupData.Get("WildAuto_Blood") is { } row && value < MaxHP * (row.Param / 10000f))
            m_autoUseHPTime = PotionSeconds;
        ScriptTables.Tell("PlayerInfo", "RefreshPlayerHP");
    }

    public override void SetBattleHolyShield(long value)
    {
        base.SetBattleHolyShield(value);
        ReCreateHolyShield();
    }

    /// <summary>
    /// The interface reacts before the base class handles the change. Properties without a case go
    /// straight to the base class.
    /// </summary>
    public override void OnBasePropertyChanged(CharacterBaseAttribute id)
    {
        switch (id)
        {
            case CharacterBaseAttribute.Level:
                DownLoadAssetHelper.TryAutoDownloadAssets(false);
                BattleUIManager.Instance.OpenSkillSlots();
                break;
            case CharacterBaseAttribute.GuildID or CharacterBaseAttribute.TeamID or CharacterBaseAttribute.Camp:
                GameSceneManager.Instance.OnGuildTeamChanged();
                if (id == CharacterBaseAttribute.Camp) ShowCamp();
                break;
            case CharacterBaseAttribute.WingId:
                BattleUIManager.Instance.InitSkill();
                break;
            case CharacterBaseAttribute.MountState:
                BattleUIManager.Instance.ChangeRollSprite(MountState > 0);
                break;
        }
        base.OnBasePropertyChanged(id);
    }

    private void ShowCamp()
    {
        if (GameSceneManager.Instance.currentMapAI == EMapAI.Arena3v3) HUDSys.RefreshHUD(this, eHUDElementType.Buff);
        if (GameSceneManager.Instance.currentMapAI != EMapAI.Melee) return;
        // The key ends in the camp's number, such as Melee_Desc2 for camp 2; a camp whose text is
        // empty shows nothing.
        var text = LuaCallCS.String0("Melee_Desc" + CampId);
        if (text.Length > 0) LuaCallCS.ShowFloatText(text);
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo equip)
    {
        base.OnEquipVisualChanged(equip);
        // Only clothing affects the camera and the collider; other equipment ends here.
        if (equip.type != EquipmentType.Clothing) return;
        if (!IsOnMount()) SyncMountCamera();
        if (Controller.OrNull() is { } body) body.Enabled = true;
    }

    /// <summary>Takes everything off, including the body.</summary>
    public override void UnEquipAll()
    {
        OnUnEquip(EquipmentType.Wing);
        OnUnEquip(EquipmentType.Weapon);
        OnUnEquip(EquipmentType.Offhand);
        _mount.Player = null;
        UnloadMaterials();
        StopAllBindVfxs();
        base.UnEquipAll();
        UserModelLOD = ModelLODLevel.Hide;
        m_skin?.Update();
    }

    public override void SyncMountState(int state)
    {
        // Only mounting is refused. State 0 has to pass, because boarding a convoy car and riding
        // in a parade both call this with 0 to dismount the player when it already counts as a
        // passenger.
        if (state >= 1 && (MarryCruiseManager.Instance.IsLocalPlayerCurising() || TransformID != 0 || IsOnConvoyCar()))
            return;
        base.SyncMountState(state);
    }

    public override void Dead()
    {
        base.Dead();
        UIVFXManager.Instance.StopPathFindingVFX();
        UnCarrier();
        BattleUIManager.Instance.LocalPlayerDead();
        // Also gives the player's own skills and speed back; the server's maps end the buff themselves.
        if (GameSceneManager.Instance.isLocalMode) DeleteBuffWithType(EBuffEffectType.ChangeShape);
        EndShape();
        DeadTransformBody();
        // Has to follow UnCarrier, which, when it ends a ride, shows the followers again, relics
        // included, if the player itself is shown.
        SetHideRelic();
    }

    public override void OnRevive()
    {
        GameSceneManager.Instance.DropLocalOrders();
        GameSceneManager.Instance.ResetPhotoSetting();
        // Otherwise the revived player could set off for the destination it had before its death.
        ClearMoveTarget();
        SetActive(true);
        SetRender(true, -1);
        InitStateAutomat();
        base.OnRevive();
        IsCinematicCharacter = false;
        BattleUIManager.Instance.LocalPlayerRevive();
        // Comes after ClearMoveTarget, so that the new target isn't cleared with the old one.
        if (GameSceneManager.Instance.currentMapAI == EMapAI.WildBoss) ReturnToChosenBoss();
    }

    private static void ReturnToChosenBoss()
    {
        // The value comes from a script table as an untyped object, so it is read through its
        // text. A missing table or field, text that isn't a whole number, and 0 all mean that no
        // boss is chosen.
        var chosen = LuaConfigManager.Instance.GetCfg("TheOmenManager")?.Get<object>("curSelectMonster");
        if (int.TryParse(chosen?.ToString(), out var boss) && boss != 0)
            BattleUIManager.Instance.SetLocalMoveTarget(boss);
    }

    /// <summary>Clears what belonged to the previous map.</summary>
    public void ResetAction()
    {
        // A new object drops the registered listeners all at once.
        _listeners = new();
        FightBackList.Clear();
        FightBackShowList.Clear();
        AIManager?.ClearTarget();
        // The next map may use the same codes for its monsters.
        AI?.SetSuperTarget(0);
        skillComponent?.EndCasts();
        ClearBuff();
        DropOwn = 0;
        StopCinematic();
    }

    public void ResetProperty() => RedBuffCount = 0;

    public void BackToLogin()
    {
        Safely.Run(ResetAction);
        // Called directly, since it passes each of its own steps to Safely.Run.
        ForgetNews();
        Safely.Run(UnloadFollowObject);
    }

    /// <summary>Forgets what the server has told of a character. It begins before the character is created.</summary>
    public static void ForgetNews()
    {
        // The method groups read their Instance while this list is built, so those managers are
        // reached before the first step runs. The two lambdas reach theirs only when called.
        ReadOnlySpan<Action> steps =
        [
            // The server only corrects the skills and buffs of this character.
            static () => SkillManager.Instance.SkillFixData = null,
            static () => BuffManager.Instance.FixBuff(new GS2U_MyBuffFix()),
            BattleManager.Instance.BackToLogin,
            TaskManager.Instance.BackToLogin,
            DatingActionManager.Instance.BackToLogin,
            GameSceneManager.Instance.BackToLogin,
            MarryManager.Instance.BackToLogin,
            BattleUIManager.Instance.BackToLogin,
            ConvoyManager.Instance.BackToLogin,
            GuildCampAiManager.Instance.BackToLogin,
            VoIPManager.Instance.BackToLogin,
            GameSettingManager.Instance.BackToLogin,
        ];
        foreach (var step in steps) Safely.Run(step);
    }

    public override void Uninitialize()
    {
        // The character leaves the trigger colliders before the base class tears it down.
        TriggerColliderManager.Instance.RemoveColliderCharacter(this);
        base.Uninitialize();
    }
}
