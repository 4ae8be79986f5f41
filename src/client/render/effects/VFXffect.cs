using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>Plays the layers of its object, or otherwise its particles, animators and clips, and ends when all of them have finished.</summary>
public class VFXffect : VFXBase
{
    protected const float MinFactor = 0.001f;
    private const float StandInSeconds = 0.5f;

    // In seconds. Layers have no pose at 0 s yet.
    private const float FirstMoment = 0.00001f;

    private ParticleSystem[] m_effectSystems = [];
    private PSController[] m_psControllers = [];
    private Animator[] m_animator = [];
    private ClipPlayer[] m_animation = [];
    private VFXLayerEffect? m_vfxLayerEffect;

    // A stopped animator loses its state, so the initial one is stored.
    private int[] _firstStates = [];
    private double _playedAt;
    private bool _lasts, _rests;

    /// <summary>The template's values of a particle system.</summary>
    private readonly record struct PSController(float initParticleStartSpeed, float initParticleStartSize, int MaxParticles);

    public IReadOnlyList<ParticleSystem> effectSystems => m_effectSystems;

    /// <summary>
    /// Whether it ends when its layers, or its particles, animators and clips, have finished. With other lasting content it needs to be removed,
    /// like the empty effect, which stands in for a missing one.
    /// </summary>
    public virtual bool HasEnd => HasLayers || HasParts && !_lasts;

    protected bool HasLayers => m_vfxLayerEffect != null;

    private bool HasParts => m_effectSystems.Length + m_animator.Length + m_animation.Length > 0;

    protected override void OnCreate(bool useVFXHighQuality)
    {
        m_vfxLayerEffect = gameObject.OrNull()?.Get<VFXLayerEffect>();
        m_vfxLayerEffect.OrNull()?.OnCreate(useVFXHighQuality && !OptimizeManager.Instance.OnLowMemory());
        CachedVFXComponents();
    }

    public void CachedVFXComponents()
    {
        if (HasParts || gameObject.OrNull() is not { } o) return;
        m_effectSystems = PartsOf<ParticleSystem>(o);
        m_psControllers = Map(m_effectSystems, static system =>
            new PSController(system.StartSpeedMultiplier, system.StartSizeMultiplier, system.MaxParticles));
        // Layers play their clips themselves.
        if (m_vfxLayerEffect != null) return;
        (m_animator, m_animation) = (PartsOf<Animator>(o), PartsOf<ClipPlayer>(o));
        if (_firstStates.Length != m_animator.Length)
            _firstStates = Map(m_animator, static animator => animator.StateHash);
        _lasts = m_animator.Length + m_animation.Length == 0 && ShowsMoreThanParticles(o);
    }

    // There is no way to tell when a mesh or a text without a clip would be finished.
    private static bool ShowsMoreThanParticles(GameObject o)
    {
        var renderers = ListPool<Renderer>.Get();
        o.GetAllInChildren(renderers, true);
        var does = renderers.Exists(static renderer => renderer is not ParticleRenderer);
        ListPool<Renderer>.Release(renderers);
        return does || o.GetInChildren<Graphic>(true) != null;
    }

    private static TTo[] Map<TFrom, TTo>(TFrom[] parts, Converter<TFrom, TTo> convert) => parts.Length == 0 ? [] : Array.ConvertAll(parts, convert);

    private static T[] PartsOf<T>(GameObject o) where T : class
    {
        var found = ListPool<T>.Get();
        o.GetAllInChildren(found, true);
        var parts = found.ToArray();
        ListPool<T>.Release(found);
        return parts;
    }

    public override void OnRelease()
    {
        Silence();
        (m_effectSystems, m_psControllers, m_animator, m_animation) = ([], [], [], []);
    }

    public override bool Play(bool playOnce = true, bool notify = true)
    {
        if (IsFinished) return false;
        if (State == VFXState.Playing) Stop(notify);
        CachedVFXComponents();
        m_playOnce = playOnce;
        ChangeState(Restart() ? VFXState.Playing : VFXState.Finished, notify);
        PoseLayers();
        return true;
    }

    /// <summary>Restarts all parts. False when there is nothing to play.</summary>
    protected bool Restart()
    {
        _playedAt = GameTime.CurTime;
        UpdateScaleSize();
        SetSpeedScale(SpeedScale);
        foreach (var system in Alive(m_effectSystems)) system.Play(withChildren: false);
        for (var i = 0; i < m_animator.Length; i++)
            if (m_animator[i].OrNull() is { } animator)
                animator.Play(animator.StateHash != 0 ? animator.StateHash : _firstStates[i]);
        foreach (var player in Alive(m_animation))
            if (player.DefaultClip != null) player.Play();
        return m_vfxLayerEffect == null || m_vfxLayerEffect.PlayStart();
    }

    /// <summary>The first picture may come before the first step, and must not show them as in the template.</summary>
    protected void PoseLayers()
    {
        // Nobody would restore those of an effect that is over.
        if (State != VFXState.Playing || m_vfxLayerEffect == null) return;
        m_vfxLayerEffect.Play(FirstMoment, 1);
        Run();
    }

    public override bool Stop(bool notify)
    {
        if (State != VFXState.Playing) return false;
        m_vfxLayerEffect.OrNull()?.Deactive();
        if (m_playOnce) OnRelease();
        else Silence();
        ChangeState(m_playOnce ? VFXState.Finished : VFXState.Stoped, notify);
        return true;
    }

    public override bool Finish(bool notify)
    {
        if (State == VFXState.Invalid) return false;
        Stop(notify);
        OnRelease();
        return ChangeState(VFXState.Finished, notify);
    }

    public override void Tick(double time)
    {
        if (_rests != IsAtRest)
        {
            _rests = !_rests;
            Run();
        }
        UpdateVFX(time);
    }

    /// <summary>Stops it when it has finished, or when its object was destroyed. An effect without any parts lasts until it is removed.</summary>
    protected void UpdateVFX(double time)
    {
        if (State != VFXState.Playing) return;
        var plays = m_vfxLayerEffect != null ? PlayLayers(m_vfxLayerEffect, time) : !HasEnd || IsAlive();
        if (transform == null || HasEnd && !plays || IsOver(time)) Stop(true);
    }

    // Most effects are only played, since they end by themselves, so what stands in for them has to do so too.
    private bool IsOver(double time) => IsStandIn && GetType() == typeof(VFXffect) && time > _playedAt + StandInSeconds;

    private bool PlayLayers(VFXLayerEffect layers, double time)
    {
        if (IsNewStep(time)) layers.Play(Math.Max((float)(time - _playedAt), FirstMoment), Pace);
        return !layers.IsFinished();
    }

    private bool IsAlive()
    {
        foreach (var system in Alive(m_effectSystems))
            if (system.Count > 0 || (system.IsStopped ? system.Looping && WillGoOn(system) : system.Looping || system.Emits))
                return true;
        foreach (var player in Alive(m_animation))
            if (player.IsPlayingAny) return true;
        foreach (var animator in Alive(m_animator))
            if (animator.StateHash != 0 && (animator.IsLooping || animator.IsActiveAndEnabled && animator.NormalizedTime < 1))
                return true;
        return false;
    }

    // An inactive system that starts automatically will continue once its panel or body is active again.
    private static bool WillGoOn(ParticleSystem system) => system.PlaysAutomatically && !system.GameObject.ActiveInHierarchy;

    private void Silence()
    {
        ReleaseAnimation();
        ReleaseAnimator();
        ReleaseParticleSystem();
    }

    private void ReleaseAnimation()
    {
        foreach (var player in Alive(m_animation)) player.Stop();
    }

    private void ReleaseAnimator()
    {
        foreach (var animator in Alive(m_animator))
        {
            animator.Stop();
            animator.Speed = 1;
        }
    }

    // Restores the template's values before the object returns to its pool.
    private void ReleaseParticleSystem()
    {
        for (var i = 0; i < m_effectSystems.Length; i++)
        {
            if (m_effectSystems[i].OrNull() is not { } system) continue;
            (system.StartSpeedMultiplier, system.StartSizeMultiplier, system.MaxParticles) = m_psControllers[i];
            system.SimulationSpeed = 1;
            system.Stop(withChildren: false);
            system.Clear(withChildren: false);
        }
    }

    public override void SetSpeedScale(float speed)
    {
        base.SetSpeedScale(speed);
        Run();
    }

    private float Pace => _rests ? 0 : SpeedScale;

    private void Run()
    {
        foreach (var system in Alive(m_effectSystems)) system.SimulationSpeed = Pace;
        foreach (var animator in Alive(m_animator)) animator.Speed = Pace;
        foreach (var player in Alive(m_animation))
            if (player.DefaultClip != null && player[player.DefaultClip.Name] is { } clip) clip.Speed = Pace;
    }

    public override void SetScaleSize(float size)
    {
        base.SetScaleSize(size);
        UpdateScaleSize();
    }

    /// <summary>The size that scripts give an effect.</summary>
    public virtual void SetScaleSizeInLua(float factor) => SetScaleSize(Math.Max(factor, MinFactor));

    /// <summary>The scale of the particles relative to the template, in addition to their object's scale.</summary>
    protected virtual float ParticleScale => ScaleSize;

    public override void UpdateScaleSize()
    {
        for (var i = 0; i < m_effectSystems.Length; i++)
        {
            if (m_effectSystems[i].OrNull() is not { } system) continue;
            system.StartSpeedMultiplier = m_psControllers[i].initParticleStartSpeed * ParticleScale;
            system.StartSizeMultiplier = m_psControllers[i].initParticleStartSize * ParticleScale;
        }
    }

    public override void SetMaxEmitParticleCount(int count)
    {
        if (count < 1) return;
        foreach (var system in Alive(m_effectSystems)) system.MaxParticles = Math.Min(system.MaxParticles, count);
    }

    public override int GetParticleCount()
    {
        var count = 0;
        foreach (var system in Alive(m_effectSystems)) count += system.Count;
        return count;
    }

    private static Living<T> Alive<T>(T[] parts) where T : Component => new(parts);

    /// <summary>Iterates over the parts that still exist, without allocating.</summary>
    private struct Living<T>(T[] parts) where T : Component
    {
        private int _at = -1;

        public readonly T Current => parts[_at];

        public readonly Living<T> GetEnumerator() => this;

        public bool MoveNext()
        {
            while (++_at < parts.Length)
                if (parts[_at] != null) return true;
            return false;
        }
    }
}
