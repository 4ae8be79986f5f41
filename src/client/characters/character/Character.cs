using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// Every character of the scene: players, monsters, NPCs, drops, cars and the models in panels. This file has its lifecycle;
/// each concern has a file of its own, and Character.Fields.cs the data.
/// </summary>
public partial class Character : Entity
{
    public const float DefaultBodyScaleValue = 1, DefaultBodyRadius = 0.6f, DefaultBodyHeight = 2.4f, DefaultHitParameter = 1;
    public static readonly Vector3 DefaultBodyCenter = new(0, 1.2f, 0);

    public override bool InitializeComponent()
    {
        if (m_props == null)
        {
            var own = new RolePropertyComponent();
            own.SetOwner(this);
            m_props = own;
        }
        CreateTargetLists();
        return base.InitializeComponent();
    }

    /// <summary>Derived classes with other states add those instead.</summary>
    public override bool SetupStateAutomat()
    {
        AddStates(new SA_Idle(), new SA_Move(), new SA_MoveWithSkill(), new SA_UseSkill(), new SA_BeAttacked(), new SA_Dead());
        return true;
    }

    protected void AddStates(params ReadOnlySpan<StateAutomatState> states)
    {
        ResetDirection(0);
        m_stateAutomat = new StateAutomat(this);
        foreach (var state in states) m_stateAutomat.AddState(state);
        // The default, unless an entrance or a cinematic sets another one.
        m_stateAutomat.SetEnterState((uint)EntityState.Idle);
    }

    /// <summary>Starts the states over, with this one.</summary>
    public void InitStateAutomat(uint stateID = (uint)EntityState.Idle)
    {
        if (m_stateAutomat == null) return;
        m_stateAutomat.Exit();
        m_stateAutomat.SetEnterState(stateID);
        m_stateAutomat.Enter();
        m_stateAutomat.Update(0);
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        // A pooled character has lost its old code.
        m_code = baseInfo.m_id;
        m_bodyInfo = new BodyInfo(DefaultBodyCenter, DefaultBodyRadius, DefaultBodyHeight);
        InitAIManager();
        SetRender(true, -1);
        SetActive(true);
        InitRelatedAttributes(baseInfo);
        InitSkillComponent(baseInfo);
        BodyScale = GetBodyScale();
        hitParameter = GetHitParameter();
        m_finalBodyScale = BodyScale;
        FitShadow();
        SetFlag(ECharacterFlag.HUDEnable, true);
        m_deleteCall = null;
        return true;
    }

    /// <summary>Copies the kind's record into the character.</summary>
    protected virtual void InitRelatedAttributes(EntityInitInfo baseInfo) { }

    /// <summary>Creates the character's command queue, unless it already has one from a previous use.</summary>
    protected void EnsureController()
    {
        if (m_actionController != null) return;
        m_actionController = CreateController();
        m_actionController.SetActionCmdTranslator(this);
        m_actionController.Initialize();
    }

    protected virtual QActionCmdController CreateController() => new(this);

    /// <summary>The player has entered a map.</summary>
    public virtual void EnterSceneInit() { }

    public override void Update(float dt)
    {
        if (!HasFlag(ECharacterFlag.Active)) return;
        UpdateConcerns(dt);
        base.Update(dt);
    }

    /// <summary>What a character updates in addition to other entities.</summary>
    protected void UpdateConcerns(float dt)
    {
        UpdateCinematic(dt);
        UpdateAI(dt);
        UpdateAIManager(dt);
        UpdateBodyScale(dt);
        UpdateBuff(dt);
        UpdateStun(dt);
        UpdateCacheBaseSkill(dt);
        UpdateSkinEffect(dt);
    }

    public override void Reset(string placeHolderPath)
    {
        ClearBuff();
        Release();
        m_actionController?.StopAction();
        if (AIControl != null) AIControl.Run = false;
        ClearTargetList();
        m_fightBackList.Clear();
        m_fightBackShowList.Clear();
        m_dropObject.Clear();
        m_slots.Clear();
        m_dicSlotsVfxs.Clear();
        PositionOffset = 0;
        m_curCarrier = null;
        m_wingPlayer = m_godWeaponPlayer = m_godOffHandPlayer = m_mountPlayer = null;

        m_flag = 0;
        m_serverFlag = 0;
        m_hardControl = 0;
        m_softControl = 0;
        m_moveBreak = 0;
        m_vfxFlag = 0;
        m_curCareer = 0;
        m_isCinematicCharacter = m_isRemotePlayerRobot = false;

        m_curVisualType = 1;
        m_blinkTime = -1;
        m_blinkPower = m_blinkIntensity = m_configBlinkTime = 1;
        m_blinkColor = Vector3.One;
        m_curTransparency = 1;
        m_bodyScaleTime = m_bodyScaleValue = m_scaletime = 0;
        m_finalBodyScale = m_curBodyScale = 1;
        m_hudHeightScale = 1;
        m_modelName = "";
        m_modelLod = 0;
        m_isModelInitFinish = false;

        m_baseSpeed = 1;
        m_walkSpeed = 0;
        m_currentSkill = null;
        m_curSelectedTargetId = 0;
        ForgetFight();
        ForgetListeners();
        base.Reset(placeHolderPath);
    }

    // Clears how the previous character died and what it was about to do, before the object is reused.
    private void ForgetFight()
    {
        m_specDead = m_isFly = m_isBattleState = false;
        (m_attackCode, m_killerName, m_beAttackDir, m_beAttackedHP) = (0, "", Vector3.Zero, 0);
        (m_cacheBaseSkill, m_cacheSkillTime, m_curCollectID, _stunLeft) = (0, 0, 0, 0);
        m_buffReduce.Clear();
    }

    public override void Uninitialize() => UninitializeObject();

    protected void UninitializeObject()
    {
        Release();
        if (AIControl != null)
        {
            AIControl.Run = false;
            AIControl.Destroy();
            AIControl = null;
        }
        m_slots.Clear();
        m_renderSelfLOD = ModelLODLevel.Default;
        m_vfxLODLevel = VFXLODLevel.ShowIfYouCan;
        m_swipeCurve = null;
        base.Uninitialize();
        Mirad.Engine.EngineObject.Destroy(m_gameObject);
        m_gameObject = null;
    }

    // What has to be released both when a character is destroyed and before it returns to its pool.
    private void Release()
    {
        ResetCamera();
        DisposeCinematic();
        AbandonAvatarModelEffects();
        ClearSkillComponent();
        props?.Clear();
        DeleteAllQueueAnimation();
        RemoveHitEffects();
        RemoveSpecVFX();
        UnloadMaterials();
        StopAllBindVfxs();
        UnEquipAll();
        m_materialRenderers.Clear();
        m_cacheAttribute = null;
    }

    /// <summary>Set while the character has its flying form; whether it actually flies also depends on the map.</summary>
    public bool IsFly
    {
        get => m_isFly && TransformID == 0 && GameSceneManager.Instance.IsDisplay(GameSceneManager.DisplayFlagWing)
               && !BattleManager.Instance.LimitFly;
        set
        {
            m_isFly = value;
            // On a mount and in another shape the dimensions are not those of the body alone.
            if (!IsOnMount() && TransformID == 0) UpdateBodyInfo(0, 1, 0);
            UpdateSpecVFX();
        }
    }

    public virtual bool IsInFlyState() => false;
}
