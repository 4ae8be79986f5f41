using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// The handle of one effect in the scene. A new one is created for each play and lives until its manager finds it finished; the object
/// that it plays comes from a pool and returns there.
/// </summary>
public abstract class VFXBase
{
    public const uint InvalidId = 0;
    private static uint _InstanceIdGen;

    /// <summary>Stopping the effect also destroys it.</summary>
    protected bool m_playOnce = true;

    private IVFXStateListener? m_listener;
    private int m_startFrame;

    /// <summary>What its renderers were drawn with before somebody changed that for this play.</summary>
    private List<(Renderer Renderer, Material?[] Materials)>? _pooledMaterials;

    /// <summary>The hit of a skill that the effect belongs to.</summary>
    public int m_hitCount;

    public uint id { get; private set; }
    public VFXState State { get; private set; }
    public Transform? transform { get; private set; }
    public GameObject? gameObject => transform != null ? transform.GameObject : null;

    /// <summary>Also valid after the manager has removed the effect.</summary>
    public bool IsFinished => State is VFXState.Finished or VFXState.Invalid;

    public float SpeedScale { get; private set; } = 1;
    public float ScaleSize { get; private set; } = 1;

    /// <summary>It is the empty effect, because its own template is missing or its character shows none.</summary>
    internal bool IsStandIn { get; set; }

    /// <summary>It strikes, or warns of a blow, and so stands still while casts do.</summary>
    internal bool RestsWithCasts { get; set; }

    protected bool IsAtRest => RestsWithCasts && GameSceneManager.Instance.AreCastsAtRest;

    /// <summary>The template is unloaded together with the effect.</summary>
    public bool Trim { get; set; }

    /// <summary>Called when the effect has ended, for whatever reason.</summary>
    public Action<VFXBase>? OnFinish { get; set; }

    public IVFXStateListener? Listener
    {
        get => m_listener;
        set
        {
            m_listener?.VFX_OnUnlink(id);
            m_listener = value;
            value?.VFX_OnLink(id);
        }
    }

    protected int CurFrame => GameTime.CurFrame - m_startFrame;
    protected float RunTime => GameTime.GetFrameRunTime(CurFrame);

    public void Init(GameObject o)
    {
        transform = o.Transform;
        m_startFrame = GameTime.CurFrame - 1;
    }

    public void OnSpawned(bool useVFXHighQuality)
    {
        if (State == VFXState.New) return;
        State = VFXState.New;
        m_playOnce = true;
        ReGenInstId();
        OnCreate(useVFXHighQuality);
    }

    public void OnDespawned()
    {
        if (State == VFXState.Invalid) return;
        OnRelease();
        State = VFXState.Invalid;
        id = InvalidId;
        m_listener = null;
        OnFinish = null;
        foreach (var (renderer, materials) in _pooledMaterials ?? [])
            if (renderer != null) renderer.SharedMaterials = materials;
        _pooledMaterials = null;
        // The pooled object will soon belong to another effect, which an old handle must not change.
        transform = null;
    }

    /// <summary>From now on its materials may be changed: the effect returns to its pool with those that it has now.</summary>
    public void KeepMaterials()
    {
        if (_pooledMaterials != null || gameObject.OrNull() is not { } root) return;
        _pooledMaterials = [.. root.GetAllInChildren<Renderer>(true).Select(static renderer => (renderer, renderer.SharedMaterials))];
        // Whoever asks for a material of the renderer alone gets a copy, even where it has one.
        foreach (var (renderer, materials) in _pooledMaterials) renderer.SharedMaterials = materials;
    }

    public void ReGenInstId() => id = ++_InstanceIdGen;

    /// <summary>False when it already was in that state.</summary>
    protected bool ChangeState(VFXState state, bool notify)
    {
        if (state == State) return false;
        var before = State;
        State = state;
        if (notify) m_listener?.VFX_StateChanged(id, state, before);
        if (State == VFXState.Finished) OnFinish?.Invoke(this);
        return true;
    }

    protected virtual void OnCreate(bool useVFXHighQuality) { }
    public virtual void OnRelease() { }

    /// <param name="playOnce">The effect is removed when it ends; otherwise it can be played again.</param>
    public abstract bool Play(bool playOnce = true, bool notify = true);
    /// <summary>Restarts without a change of state. Only supported by UI effects.</summary>
    public virtual bool RePlay() => true;

    public abstract bool Stop(bool notify);
    public abstract bool Finish(bool notify);
    public virtual void Tick(double time) { }

    /// <summary>The manager also calls Tick with 0 when it only wants to remove finished effects.</summary>
    protected static bool IsNewStep(double time) => time != 0;

    public virtual void SetSpeedScale(float speed) => SpeedScale = speed;
    public virtual void SetScaleSize(float size) => ScaleSize = size > 0 ? size : 1;
    /// <summary>Applies the last size to the particles.</summary>
    public virtual void UpdateScaleSize() { }

    public virtual void AdaptCanvasScale(float factor) { }

    public virtual void SetMaxEmitParticleCount(int count) { }
    public virtual int GetParticleCount() => 0;

    public void SetPosition(Vector3 position)
    {
        if (transform != null) transform.Position = position;
    }

    public void SetTag(string tag)
    {
        if (gameObject != null) gameObject.Tag = tag;
    }

    /// <summary>Turns the effect towards a point.</summary>
    public void SetDir(Vector3 target)
    {
        if (transform != null && transform.Position != target) transform.LookAt(target);
    }
}
