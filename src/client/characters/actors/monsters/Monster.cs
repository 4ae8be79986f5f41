/*
 * Creates, updates and recycles the fighting characters of a map. InitRelatedAttributes applies
 * the server's record through SyncMonsterInfo, places the monster and then calls InitCommon, which
 * adds the AI and the entrance cinematic. In local mode the health and skills come from the
 * tables, otherwise the health comes from the record. Uninitialize resets the object and returns
 * it to the scene's pool, so code that runs later has to compare m_code before it touches the
 * monster. What belongs to a single life is kept in _monsterLife, which Reset replaces.
 */
using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Any fighting character that isn't a player. Its kind is defined by its row in the monster table.</summary>
public partial class Monster : Character
{
    private const int FightTree = 4;
    // The server's states for a monster that is being moved to another map.
    private const int Leaving = 3, Arriving = 4;

    /// <summary>
    /// Holds what must not pass to the next monster that uses the pooled object. A field added here
    /// is reset without further code.
    /// </summary>
    private sealed class MonsterLife
    {
        /// <summary>
        /// Filled at the first use of MonsterBaseData. A missing row isn't remembered, so it is
        /// looked up again at each use.
        /// </summary>
        public MonsterBaseData? Row;
        public BossRage? Rage;
        /// <summary>The minimum of the monster's health.</summary>
        public long GiveUpHP;
        /// <summary>
        /// Ids of the waypoints in order; the last one is the end of the route.
        /// </summary>
        public List<int>? WayPoint;
        public bool CanDrop = true, EntersInCinematic, AwaitsFall;
        public float CollideRadius;
        public Vector3 Start;
    }

    private MonsterLife _monsterLife = new();

    /// <summary>Null when the table has no such monster.</summary>
    public MonsterBaseData? MonsterBaseData => _monsterLife.Row ??= Mirad.MonsterBaseData.Get(dataId);

    /// <summary>Its body stays for a cinematic that is still to come.</summary>
    public bool AwaitsFall => _monsterLife.AwaitsFall;

    /// <summary>
    /// Without a row the kind is the enum's value 0.
    /// </summary>
    private EMonsterType Kind => (EMonsterType)(MonsterBaseData?.MonsterType ?? 0);

    public override bool IsMonster() => true;
    public override bool IsMonsterBoss() => CharacterUtils.IsMonsterBoss(MonsterBaseData);
    /// <summary>Does its death count for the map's fight?</summary>
    protected virtual bool BelongsToMap => true;
    public bool IsMonsterGoblin => Kind is EMonsterType.Goblin or EMonsterType.FieldElite;
    public override int GetCharacterType() => (int)CharacterType.Monster;
    public override float CollideRadius => _monsterLife.CollideRadius;
    /// <summary>
    /// Created at the first request and kept until Reset; other monsters than bosses get null.
    /// </summary>
    public BossRage? Rage => IsMonsterBoss() ? _monsterLife.Rage ??= new BossRage(this) : null;

    protected override EntitySkin? LoadSkin(EntityInitInfo info) => info is CharacterUtils.MonsterInitInfo ? LoadModelSkin(info) : null;

    // Conditions are checked in the order of registration, which decides what a monster does first.
    public override bool SetupStateAutomat()
    {
        AddStates(new SA_Birth(), new SA_MonsterIdle(), new SA_Move(), new SA_BeAttacked(), new SA_Dead(), new SA_UseSkill(),
            new SA_MoveWithSkill(), new SA_HardControl());
        return true;
    }

    public override bool InitializeCustom(EntityInitInfo info)
    {
        var done = base.InitializeCustom(info);
        // Without a skin there are no components to set up, and the result of the base class
        // stands.
        if (characterSkin is not { } skin) return done;
        var parts = ModelComponent.FastShadow | ModelComponent.VFXPlayer;
        // It isn't in anybody's list of friends yet, so the relation has to be worked out.
        if (CombatUtils.GetRelation(GameSceneManager.Instance.localPlayer, this) == (int)Force.Friend)
            parts |= ModelComponent.Collider;
        skin.SetupComponents(parts, true);
        skin.UserModelLOD = GameSettingManager.Instance.HideNormalMonster && !GameSceneManager.Instance.IsOnHookShown
            ? ModelLODLevel.Hide : ModelLODLevel.Default;
        return done;
    }

    protected override void InitRelatedAttributes(EntityInitInfo info)
    {
        base.InitRelatedAttributes(info);
        if (info is CharacterUtils.MonsterInitInfo record)
        {
            // The record is applied first, because what follows relies on the id and attributes it
            // sets.
            SyncMonsterInfo(record, true);
            ResetDirection(record.m_rotw * Numbers.DegreesToRadians);
            NetCmdUtils.InitStartPose(this, record.m_x, record.m_z);
            // Has to follow InitStartPose, which sets the position that is remembered here.
            _monsterLife.Start = position;
        }
        InitCommon(info);
    }

    protected virtual void InitCommon(EntityInitInfo info)
    {
        EnsureController();
        // Only a monster's own record says whether the AI is open. With other infos no AI is
        // created here, and CurAI may be null.
        if (info is CharacterUtils.MonsterInitInfo record) InitAI(record.m_openAI);
        BirthEnd += BirthFinish;
        // Plays no entrance cinematic while the player has a panel open, since it would close that. The monster then appears like any other.
        _monsterLife.EntersInCinematic = MonsterBaseData is { BornCinematicsPath.Length: > 0 } && !UIManager.Instance.IsHaveStopTaskPanel();
        // The row and its path can't be null here, since EntersInCinematic is only true for a row
        // with a path that isn't empty.
        if (_monsterLife.EntersInCinematic) Root.coro!.StartTask(TryPlayBornCinematicEffect(MonsterBaseData!.BornCinematicsPath!));
    }

    protected void InitAI(bool open)
    {
        AIControl = new MonsterAI(this);
        SetAIControl(open);
    }

    public MonsterAI? CurAI => AIControl as MonsterAI;

    public override void SetAIControl(bool open)
    {
        base.SetAIControl(open);
        // In the guide scene a running skill is broken off both when the AI is switched on and
        // when it is switched off.
        if (GameSceneManager.Instance.IsGuideScene) BreakSkill();
    }

    public override void InitBehaviorTree() => FollowTree(FightTree);

    protected override void InitSkillComponent(EntityInitInfo info)
    {
        if (MonsterBaseData is not { } row) return;
        // A pooled object keeps its component, so only the owner is set again.
        m_skillComponent ??= new SkillComponent();
        m_skillComponent.SetOwner(this);
        // The row's skills are only used in local mode. Ids without a skill prototype are filtered
        // out before the list is passed on.
        if (!GameSceneManager.Instance.isLocalMode || row.ActiveSkills is not { Count: > 0 } skills) return;
        InitSkillList(skills.FindAll(skill => SkillManager.Instance.GetSkillProto((uint)skill) != null));
    }

    protected override Vector3 RimColor => WhiteRimColor;

    protected override float GetBodyScale() => MonsterBaseData?.ModelScal ?? DefaultBodyScaleValue;

    protected override float GetHitParameter() => MonsterBaseData?.HitParameter ?? DefaultHitParameter;

    /// <summary>Applies a record from the server.</summary>
    /// <param name="create">The monster is being created.</param>
    public void SyncMonsterInfo(CharacterUtils.MonsterInitInfo info, bool create)
    {
        // Without props there is nowhere to store the attributes, so the whole record is skipped.
        if (props == null) return;
        m_code = props.id = info.m_id;
        SetBaseProp(CharacterBaseAttribute.ID, info.m_id);
        SetBaseProp(CharacterBaseAttribute.Career, (uint)info.m_dataId);
        SetBaseProp(CharacterBaseAttribute.Camp, info.m_camp);
        SetBaseProp(CharacterBaseAttribute.BattleValue, info.m_battleValue);
        SetBaseProp(CharacterBaseAttribute.Level, info.m_level);
        SetBaseProp(CharacterBaseAttribute.GuildName, info.m_guildName);
        SetBaseProp(CharacterBaseAttribute.GuildID, info.m_guildID);
        SetBaseProp(CharacterBaseAttribute.ServerID, info.m_ownerID);
        // Must come before the health is set. In local mode the maximum worked out here is also
        // the starting health; otherwise the record's maximum replaces it below.
        InitBattleProp();
        Speed = info.m_speed;
        TransformID = info.m_transformID;
        FoldCount = info.m_fold;
        _life.IsCreate = info.m_isCreate;
        if (GameSceneManager.Instance.isLocalMode)
        {
            SetBattleHP(MaxHP, HPUpdateType.Normal);
        }
        else
        {
            // The maximum is set before the current health, so that the health is never set
            // against the maximum from the tables.
            MaxHP = (long)info.m_maxHP;
            SetBattleHP((long)info.m_hp, HPUpdateType.Normal);
            if (info.m_status is Leaving or Arriving) SetHardControl(EHardControlType.Transfer, true);
        }
        UpdateFlag((EServerFlag)info.m_flagState);
        // Later records for a living monster leave its name, walking speed, radius and route
        // alone.
        if (create && MonsterBaseData is { } row) TakeRow(row);
    }

    private void TakeRow(MonsterBaseData row)
    {
        // The table holds hundredths: 350 becomes a walking speed of 3.5.
        _life.WalkSpeed = row.SpeedRadius / 100f;
        Name = LuaCallCS.String0(row.Name);
        // Without model data the radius stays 0. A semidiameter of 0.5 at a scale of 2 gives a
        // radius of 1.
        if (ModelData.Get(ModelId) is { } model) _monsterLife.CollideRadius = model.Semidiameter * row.ModelScal;
        _monsterLife.WayPoint = row.WayPoint;
    }

    /// <summary>Sets the attributes from the tables.</summary>
    protected virtual void InitBattleProp()
    {
        // At least 1, because the shares of health are worked out by dividing by MaxHP. Without a
        // row or attributes MaxHP stays as it was.
        if (MonsterBaseData != null && CombatUtils.GetMonsterAttr(dataId) is { } attributes)
            MaxHP = Math.Max(TakeAttributes(attributes), 1);
    }

    /// <returns>The resulting health.</returns>
    protected long TakeAttributes(List<List<int>> attributes)
    {
        // Health is held back until the loop is over, because the correction that scales it may
        // come later in the list. If health is listed twice, the last value counts.
        var health = 0;
        foreach (var pair in attributes)
        {
            // An entry is an attribute and its value; entries of another length are skipped.
            if (pair.Count != 2) continue;
            if (pair[0] == (int)CharacterBattleAttribute.Hp) health = pair[1];
            else SetBattleProp((CharacterBattleAttribute)pair[0], (long)pair[1]);
        }
        // The correction is in ten-thousandths: 5000 gives a rate of 1.5, so a health of 2000
        // becomes 3000 before BattleRepress is applied.
        var rate = (GetBattleProp(CharacterBattleAttribute.MaxHpCorr) + 10000) / 10000f;
        return (long)(health * rate * GameSceneManager.Instance.BattleRepress);
    }

    /// <summary>
    /// Keeps the health from falling below the amount at which the monster gives up. That amount is
    /// 0 unless GiveUpAt has set it, so other monsters can still reach 0.
    /// </summary>
    public override void SetBattleHP(long value, HPUpdateType type) => base.SetBattleHP(Math.Max(value, _monsterLife.GiveUpHP), type);

    public override bool PlayBirthEffect()
    {
        if (GameSceneManager.Instance.mapsettingData is not { } map || MonsterBaseData == null) return false;
        // The birth state is only for a monster that has just been created and has no entrance
        // cinematic; the others start idle.
        if (map.Type == (int)ESceneMapType.GamePlay)
            InitStateAutomat((uint)(_life.IsCreate && !_monsterLife.EntersInCinematic ? EntityState.Begin : EntityState.Idle));
        if (!IsEntityState((uint)EntityState.Begin))
            SetAnimationCullingType(IsMonsterBoss() ? CullingType.AlwaysAnimate : CullingType.OnlyWhenSeen);
        return true;
    }

    private void BirthFinish()
    {
        // Only the birth of a friendly monster is reported, and only when a server runs the map.
        if (CombatUtils.IsFriend(GameSceneManager.Instance.localPlayer, this) && !GameSceneManager.Instance.isLocalMode)
            NetSender.Instance.SendRequestMonsterBornFinish(m_code);
    }

    // Unlike other characters it acts before its AI thinks: the AI needs the positions of this frame.
    public override void Update(float dt)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateAction(dt);
        UpdateSkin(dt);
        UpdateAutomat(dt);
        UpdateSkill(dt);
        UpdateRotation(dt);
        UpdateConcerns(dt);
        BT?.Tick(dt);
    }

    public override void OnBasePropertyChanged(CharacterBaseAttribute id)
    {
        // Without a skin no change is handled, including the one that refreshes the title.
        if (characterSkin is not { } skin) return;
        switch (id)
        {
            case CharacterBaseAttribute.TransformID: UpdateTransformBody(); break;
            case CharacterBaseAttribute.ServerID: HolyWarUpdateTitleHUD(); break;
            case CharacterBaseAttribute.Career:
                skin.EquipWithType(EquipmentType.Clothing, -1);
                skin.EquipWithType(EquipmentType.Offhand, -1);
                skin.EquipWithType(EquipmentType.Weapon, -1);
                break;
        }
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        base.OnEquipVisualChanged(e);
        TryEnableSimpleShadow(GameSettingManager.Instance.HideNormalMonster || !GameSettingManager.Instance.HideFastShadow);
    }

    public override void HandleDeadMsg(Network.Messages.GS2U_Dead deadMsg)
    {
        base.HandleDeadMsg(deadMsg);
        // Monsters outside the map's fight neither count as kills nor drop anything here.
        if (!BelongsToMap) return;
        var battle = BattleManager.Instance;
        battle.UpdateKillNumInfo(deadMsg.m_killerCode);
        battle.WaveKillMonsterNum++;
        // A boss with a death cinematic drops its items when that ends.
        MonsterDrop();
    }

    public override bool SetDead()
    {
        base.SetDead();
        // Stands before the check below, so that the pillar's effect also goes when the death
        // doesn't count for the map.
        ClearManorPillarVFX();
        if (!BelongsToMap) return true;
        var scene = GameSceneManager.Instance;
        // On the normal main map each counted death is passed on. On other maps it needs an
        // attacker, so a monster that is removed without one doesn't set off the end effect.
        if (scene.currentMapAI == EMapAI.NormalMain || _life.Attacker != 0) scene.TryImplementGameEndEffect(this);
        if (scene.IsPvPGuide) ScriptTables.Tell("TheOmenManager", "RefreCurMapFatigueIsFull");
        return true;
    }

    /// <param name="set">Walk to the monster and fight it.</param>
    public override void OnSelect(bool set)
    {
        if (set && GameSceneManager.Instance.localPlayer is { } local)
        {
            PlayerController.Mark(this, false);
            // On arrival the pooled object may be another monster.
            var tapped = m_code;
            // The callback runs on arrival, when the monster may also be dead or no longer an
            // enemy.
            local.SetMoveTarget(position2d, () =>
            {
                if (m_code == tapped && !IsDead() && CombatUtils.IsEnemy(local, this)) local.AI?.SetSuperTarget(m_code);
            });
        }
        // Stands outside the condition, so a tower is reported even when the player isn't to walk
        // there.
        if (Kind == EMonsterType.Tower) GhostGoManager.Instance.OnMonsterSelect(m_code);
    }

    public override void OnDeselect() => PlayerController.Unmark();

    /// <summary>Has it reached the end of its route, or been removed from the map?</summary>
    public bool IsReachEndPoint()
    {
        const float Near = 0.1f;
        // A removed monster is put at the origin, as EndFlight does, so a place within 0.1 of it
        // counts as the end.
        if (position2d.Length <= Near) return true;
        // Without a route, or when its last waypoint isn't on the map, the answer is false.
        return _monsterLife.WayPoint is { Count: > 0 } way && GameSceneManager.Instance.FindMonsterWayPointById(way[^1]) is { } end
               && GetDistance2d(end.pos) <= Near;
    }

    public override void Uninitialize()
    {
        TriggerColliderManager.Instance.RemoveColliderCharacter(this);
        // The object is reset before it goes to the pool, so that the pool can't hand out one that
        // still carries the old life.
        Reset(CharacterUtils.EntityInfo.Placeholder);
        GameSceneManager.Instance.PushMonster(this);
    }

    public override void Reset(string placeHolderPath)
    {
        // The effect is removed through its id, which a reused object would otherwise keep and so
        // block the loading of a new one.
        ClearManorPillarVFX();
        base.Reset(placeHolderPath);
        // A GiveUpHP that stayed behind would hold up the health of the next monster.
        _monsterLife = new();
    }
}
