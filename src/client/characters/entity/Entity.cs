using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;

namespace ZuzOzidi;

/// <summary>
/// An object that the scene shows and updates: its code, its model, its command queue and its states.
/// Derived classes override the steps of its lifecycle: <see cref="Initialize"/>, <see cref="Update"/>, then
/// <see cref="Reset"/> before it returns to a pool, or <see cref="Uninitialize"/>.
/// </summary>
public abstract partial class Entity : IActionCmdTranslator, IComparable<Entity>, IEntitySkinPlugin, IStateAutomatCallBack
{
    public const float BaseMoveSpeed = 5;
    /// <summary>The number of frames that a move may stay blocked, for entities controlled by this client and for others.</summary>
    public const int Max_BlockFrame = 30, Max_Remoter_BlockFrame = 60;

    protected ulong m_code;
    protected StateAutomat? m_stateAutomat;
    protected uint m_lodWeight;
    protected VFXLODLevel m_vfxLODLevel = VFXLODLevel.ShowIfYouCan;
    protected GameObject? m_gameObject;
    protected ActionCmdController? m_actionController;
    protected EntityPropertySet? m_props;
    protected EntitySkin? m_skin;
    protected BodyInfo m_bodyInfo;
    /// <summary>A factor for the body's height, for example while riding.</summary>
    protected float m_bodyInfoHeightScale = 1;
    /// <summary>A minimum radius set by the kind of entity; -1 for none.</summary>
    protected float m_bodyInfoRadius = -1;
    protected AvatarController? m_avatarController;
    protected internal SkillComponent? m_skillComponent;
    protected float m_updateTime;
    private int m_frameFreeze;
    private float m_timeScale = 1;

    /// <summary>The object code; 0 while the entity is not in use.</summary>
    public ulong code { get => m_code; set => m_code = value; }
    public GameObject? gameObject => m_gameObject;
    public EntitySkin? skin => m_skin;
    public StateAutomat? stateAutomat => m_stateAutomat;
    public ActionCmdController? actionCmdController { get => m_actionController; set => m_actionController = value; }
    public BodyInfo BodyInfo { get => m_bodyInfo; set => m_bodyInfo = value; }
    public uint lodWeight { get => m_lodWeight; set => m_lodWeight = value; }
    public VFXLODLevel vfxLOD { get => m_vfxLODLevel; set => m_vfxLODLevel = value; }
    public int FrameFreeze { get => m_frameFreeze; set => m_frameFreeze = value; }

    public override string ToString() => $"{GetType().Name}:{m_code}";

    public int CompareTo(Entity? other) => m_code.CompareTo(other?.m_code ?? 0);

    public bool Initialize(EntityInitInfo info) => InitializeBase(LoadSkin(info), info);

    protected bool InitializeBase(EntitySkin? skin, EntityInitInfo info)
    {
        if (skin == null || !skin.IsUsable) return false;
        m_code = info.m_id;
        try
        {
            ResetYaw();
            m_gameObject = new GameObject(m_code.ToString());
            m_skin = skin;
            skin.Root!.SetParent(m_gameObject.Transform);
            SetPosition(FuncExtend.GetTerrainPosition(new Vector2(info.m_x, info.m_z)), true);
            return InitializeComponent() && SetupStateAutomat() && InitializeCustom(info);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
            return false;
        }
    }

    /// <summary>Every kind loads its own skin; without one the entity can't be created.</summary>
    protected virtual EntitySkin? LoadSkin(EntityInitInfo info) => null;

    public virtual bool InitializeComponent() => true;

    public virtual bool SetupStateAutomat()
    {
        m_stateAutomat = new StateAutomat(this);
        return true;
    }

    /// <summary>Also called when a pooled entity is reused.</summary>
    public virtual bool InitializeCustom(EntityInitInfo info) => true;

    /// <summary>Ends the entity. The kind itself has to remove its object from the scene.</summary>
    public virtual void Uninitialize()
    {
        m_stateAutomat?.Exit();
        m_stateAutomat = null;
        m_actionController?.Uninitialize();
        m_actionController = null;
        m_skin?.Destroy(false);
        m_skin = null;
        m_code = 0;
    }

    /// <summary>Resets the entity before it returns to its pool, with a placeholder as its model.</summary>
    public virtual void Reset(string placeHolderPath)
    {
        m_skin?.Reset(false, placeHolderPath);
        m_stateAutomat?.Reset();
        m_stateAutomat?.SetEnterState((uint)EntityState.Idle);
        m_code = 0;
    }

    /// <summary>Updates with the frame's time, scaled by the entity's own time scale.</summary>
    public virtual void FrameUpdate(float dt)
    {
        dt *= m_timeScale;
        m_updateTime += dt;
        Update(dt);
    }

    // The queue runs first, since the states read its control command in the same frame.
    public virtual void Update(float elapsedTime)
    {
        m_skin?.Update();
        UpdateSkill(elapsedTime);
        UpdateAction(elapsedTime);
        UpdateAutomat(elapsedTime);
        UpdateRotation(elapsedTime);
    }

    public virtual void UpdateSkin(float dt) => m_skin?.Update();

    public void UpdateSkill(float dt) => m_skillComponent?.Tick(dt);

    public void UpdateAction(float elapsedTime) => m_actionController?.Update(elapsedTime);

    public void UpdateAutomat(float dt)
    {
        if (m_stateAutomat == null) return;
        if (!m_stateAutomat.IsEntered()) m_stateAutomat.Enter();
        m_stateAutomat.Update(dt);
    }

    public float TimeScale
    {
        get => m_timeScale;
        set
        {
            m_timeScale = value;
            animation?.SetSpeed(value, true);
            VfxPlayer?.SetSpeed(value);
        }
    }

    public virtual bool IsDead() => false;

    /// <summary>Is the entity controlled by this client, rather than by the server or another client?</summary>
    public virtual bool IsLocal() => false;

    /// <summary>May the server remove it?</summary>
    public virtual bool IsDelete() => true;

    /// <summary>Is it a model shown inside a panel?</summary>
    public virtual bool IsPatternEntity() => false;

    public virtual bool IsRobotEntity() => false;

    public virtual bool SelfLODUpdateEnabled() => false;

    public virtual bool EnableHudUpdate() => true;

    /// <summary>Handles a scene message for this entity.</summary>
    public virtual bool HandleGameMessage(Message msg) => true;

    public virtual void Dead() { }

    public virtual void OnTrap() { }

    public virtual void OnSelect(bool set) { }

    public virtual void OnDeselect() { }

    public virtual bool ActionCmd_HandlePopFront(ActionCmd frontAction, ActionCmd lastAction) => false;

    public virtual bool ActionCmd_Translate(ActionCmd action, CtrCmd cmd) => false;

    public virtual void ActionCmd_StateChange(ActionCmd action, ActionCmdState state) { }

    public virtual bool SA_CheckCondition(StateAutomatState state, int condition) => false;

    public virtual void SA_OnFocusGain(StateAutomatState state) => state.SA_OnFocusGain(state, this);

    public virtual void SA_OnUpdate(StateAutomatState state, float dt) => state.Update(dt);

    public virtual void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => state.SA_OnFocusLost(state, nextState);
}
