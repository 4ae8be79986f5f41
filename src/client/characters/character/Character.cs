using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// Every character of the scene: players, monsters, NPCs, drops, cars and the models in panels. This file has its lifecycle;
/// each concern has a file of its own, with its part of the character's life.
/// </summary>
public partial class Character : Entity
{
    /// <summary>
    /// What belongs to one life of a pooled character. The next life has new state; fields outside of this are kept for it.
    /// </summary>
    protected sealed partial class Life
    {
        public bool IsFly;
    }

    protected Life _life = new();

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
        InitBodyScale();
        hitParameter = GetHitParameter();
        FitShadow();
        SetFlag(ECharacterFlag.HUDEnable, true);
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
        ClearTargetList();
        PositionOffset = 0;
        (_life, _listeners) = (new(), new());
        base.Reset(placeHolderPath);
    }

    public override void Uninitialize() => UninitializeObject();

    protected void UninitializeObject()
    {
        Release();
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
        AIControl?.Run = false;
        AIControl = null;
    }

    /// <summary>Set while the character has its flying form; whether it actually flies also depends on the map.</summary>
    public bool IsFly
    {
        get => _life.IsFly && TransformID == 0 && GameSceneManager.Instance.IsDisplay(GameSceneManager.DisplayFlagWing)
               && !BattleManager.Instance.LimitFly;
        set
        {
            _life.IsFly = value;
            // On a mount and in another shape the dimensions are not those of the body alone.
            if (!IsOnMount() && TransformID == 0) UpdateBodyInfo(0, 1, 0);
            UpdateSpecVFX();
        }
    }

    public virtual bool IsInFlyState() => false;
}
