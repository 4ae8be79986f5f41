using CharacterBT;
using Common;
using Mirad;

namespace VeRazov;

public partial class Character
{
    protected partial class Life
    {
        public AIState? AI;
        public AIManager? AIManager;
        public BehaviorTree? BT;
        public DataTable? BTData;
    }

    protected AIState? AIControl { get => _life.AI; set => _life.AI = value; }

    /// <summary>The AI of characters that fight by themselves; null for the others.</summary>
    public AIState? AI => AIControl;
    public AIManager? AIManager => _life.AIManager;
    public BehaviorTree? BT => _life.BT;
    public DataTable? BTData => _life.BTData;

    protected void InitAIManager()
    {
        if (!IsPlayer() || IsPatternEntity() || _life.AIManager != null) return;
        _life.AIManager = new AIManager(this);
        _life.AIManager.Initialize();
    }

    /// <summary>For kinds that run a behaviour tree.</summary>
    public virtual void InitBehaviorTree() { }

    /// <summary>Acts by the tree with that id from now on, or not at all if its file is damaged.</summary>
    protected void FollowTree(int id)
    {
        (_life.BT, _life.BTData) = (null, new DataTable());
        try
        {
            _life.BT = new BehaviorTree(this, id);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Log.Error($"AIConfig/{id}.bin is damaged, so nobody acts by it: {e.Message}");
        }
    }

    protected void UpdateAI(float dt)
    {
        if (AIControl == null) return;
        AIControl.NormalUpdate(dt);
        if (!AIControl.Run) return;
        AIControl.Update(dt);
        if (AIControl.Current is { } action && !action(dt)) AIControl.MoveNext();
    }

    protected void UpdateAIManager(float dt) => _life.AIManager?.Update(dt);

    /// <summary>Restarts or stops the AI. Either way the character's current action is cancelled.</summary>
    public virtual void SetAIControl(bool open)
    {
        if (AIControl != null)
        {
            AIControl.Reset();
            AIControl.Run = open;
        }
        m_actionController?.StopAction();
    }

    public void SetAILevel(int level)
    {
        if (AIControl != null) AIControl.Level = level;
    }

    public bool IsCanRunAI() => m_stateAutomat?.currentState != null && !IsDead() && !GameSceneManager.Instance.IsCombatWait;
}
