/*
 * Runs an effect in one of two ways: through a VFXLayerEffect on its object, which then decides
 * when it is over, or through the particles, animators and clips found below the object. OnCreate
 * finds these parts, Play starts them, and Tick stops the effect when they are done. Stop keeps
 * the parts of an effect that may play again and gives up those of one that plays once. The
 * particles and their template values lie in two arrays with the same order, which must be filled
 * and emptied together.
 */
using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>Plays the layers of its object, or else its particles, animators and clips, and ends when none of them is alive any more.</summary>
public class VFXffect : VFXBase
{
    private ParticleSystem[] _particles = [];
    private (float Speed, float Size, int Most)[] _asMade = [];
    private Animator[] _animators = [];
    private ClipPlayer[] _clips = [];
    private VFXLayerEffect? m_vfxLayerEffect;
    private float _playedAt;

    private bool HasParts => _particles.Length + _animators.Length + _clips.Length > 0;

    public IReadOnlyList<ParticleSystem> effectSystems => _particles;

    protected override void OnCreate(bool useVFXHighQuality)
    {
        m_vfxLayerEffect = gameObject.OrNull()?.Get<VFXLayerEffect>();
        // High quality needs both the wish of the caller and enough memory.
        m_vfxLayerEffect.OrNull()?.OnCreate(useVFXHighQuality && !OptimizeManager.Instance.OnLowMemory());
        CachedVFXComponents();
    }

    public void CachedVFXComponents()
    {
        // Parts already found are kept until OnRelease. Searching again would take scaled values
        // for those of the template: a size of 2 scaled by 1.5 would be noted as 3.
        if (HasParts || gameObject.OrNull() is not { } o) return;
        _particles = PartsOf<ParticleSystem>(o);
        _asMade = Array.ConvertAll(_particles, system => (system.StartSpeedMultiplier, system.StartSizeMultiplier, system.MaxParticles));
        // Layers play their own clips.
        if (m_vfxLayerEffect == null) (_animators, _clips) = (PartsOf<Animator>(o), PartsOf<ClipPlayer>(o));
    }

    private static T[] PartsOf<T>(GameObject o) where T : class
    {
        var found = ListPool<T>.Get();
        o.GetAllInChildren(found, true);
        // Copied out before the list goes back to the pool, where others may fill it.
        var parts = found.ToArray();
        ListPool<T>.Release(found);
        return parts;
    }

    public override void OnRelease()
    {
        // Must come before the arrays are emptied, since it walks them to restore the particles.
        Silence();
        (_particles, _asMade, _animators, _clips) = ([], [], [], []);
    }

    public override bool Play(bool playOnce, bool notify = false)
    {
        if (State == VFXState.Finished) return false;
        // If the last run was to play once, this also gives up the parts, hence the new search
        // below.
        if (State == VFXState.Playing) Stop(notify);
        CachedVFXComponents();
        (PlaysOnce, _playedAt) = (playOnce, GameTime.CurTime);
        Restart();
        // Layers with nothing to play send the effect straight to Finished, and Play still answers
        // true.
        bool starts = m_vfxLayerEffect == null || m_vfxLayerEffect.PlayStart();
        ChangeState(starts ? VFXState.Playing : VFXState.Finished, notify);
        return true;
    }

    /// <summary>Lets all parts begin anew.</summary>
    protected void Restart()
    {
        foreach (var system in Alive(_particles))
        {
            system.SimulationSpeed = SpeedScale;
            system.Play(withChildren: false);
        }
        foreach (var animator in Alive(_animators))
        {
            animator.Speed = SpeedScale;
            animator.Play(animator.StateHash);
        }
        foreach (var player in Alive(_clips))
        {
            if (player.DefaultClip == null) continue;
            player[player.DefaultClip.Name]!.Speed = SpeedScale;
            player.Play();
        }
    }

    /// <summary>The size that scripts give an effect.</summary>
    public virtual void SetScaleSizeInLua(float factor) => SetScaleSize(Math.Max(factor, 0.001f));

    public override bool Stop(bool notify)
    {
        if (State != VFXState.Playing) return false;
        m_vfxLayerEffect.OrNull()?.Deactive();
        Silence();
        // Released before the state changes, so whoever is notified finds the parts already given
        // up.
        if (PlaysOnce) OnRelease();
        ChangeState(PlaysOnce ? VFXState.Finished : VFXState.Stoped, notify);
        return true;
    }

    public override bool Finish(bool notify)
    {
        // Does nothing unless the effect is playing; the release below also covers one that was
        // stopped or never played.
        Stop(notify);
        OnRelease();
        return ChangeState(VFXState.Finished, notify);
    }

    public override void Tick(float time)
    {
        // Whoever takes the object away ends the effect.
        if (State == VFXState.Playing && (transform == null || !UpdateVFX(time))) Stop(true);
    }

    /// <summary>False when it has played to its end. One without any parts lasts until it is removed.</summary>
    private bool UpdateVFX(float time)
    {
        if (m_vfxLayerEffect == null) return !HasParts || IsAlive();
        // The clock of Tick must be that of GameTime.CurTime: played at 12, a tick at 12.5 gives
        // the layers 0.5 seconds.
        if (IsNewStep(time)) m_vfxLayerEffect.Play(time - _playedAt, SpeedScale);
        return !m_vfxLayerEffect.IsFinished();
    }

    private bool IsAlive()
    {
        foreach (var system in Alive(_particles))
        {
            // A stopped system still counts while particles of it are left, so the last ones can
            // fade out.
            if (system.Looping && !system.IsStopped || system.Count > 0 || !system.IsStopped && system.Emits) return true;
        }
        foreach (var player in Alive(_clips))
        {
            if (player.IsPlayingAny) return true;
        }
        foreach (var animator in Alive(_animators))
        {
            // A looping state keeps the effect alive until someone stops it; any other is over
            // when its normalized time reaches 1.
            if (animator.IsActiveAndEnabled && animator.StateHash != 0 && (animator.IsLooping || animator.NormalizedTime < 1)) return true;
        }
        return false;
    }

    /// <summary>Stops everything and gives the particles back the size, speed and number that the template gave them.</summary>
    private void Silence()
    {
        foreach (var player in Alive(_clips)) player.Stop();
        foreach (var animator in Alive(_animators))
        {
            animator.Stop();
            animator.Speed = 1;
        }
        for (var i = 0; i < _particles.Length; i++)
        {
            // Goes by index, not through Alive, because the values in _asMade are found by the
            // same index.
            if (_particles[i] == null) continue;
            (_particles[i].StartSpeedMultiplier, _particles[i].StartSizeMultiplier, _particles[i].MaxParticles) = _asMade[i];
            _particles[i].Stop(withChildren: false);
            _particles[i].Clear(withChildren: false);
        }
    }

    /// <summary>
    /// Running particles change at once. Animators and clips take the speed at the next Restart,
    /// layers with their next step.
    /// </summary>
    public override void SetSpeedScale(float speed)
    {
        base.SetSpeedScale(speed);
        foreach (var system in Alive(_particles)) system.SimulationSpeed = speed;
    }

    public override void SetScaleSize(float size)
    {
        base.SetScaleSize(size);
        for (var i = 0; i < _particles.Length; i++)
        {
            if (_particles[i] == null) continue;
            // Starts from the template value, not the present one, so repeated calls don't add up:
            // a speed of 2 at scale 1.5 is 3 each time.
            _particles[i].StartSpeedMultiplier = _asMade[i].Speed * ScaleSize;
            _particles[i].StartSizeMultiplier = _asMade[i].Size * ScaleSize;
        }
    }

    public override void SetMaxEmitParticleCount(int count)
    {
        if (count < 1) return;
        // Only ever lowers the limit: from 100, a count of 30 gives 30, and a later 50 leaves it
        // at 30 until Silence restores the 100.
        foreach (var system in Alive(_particles)) system.MaxParticles = Math.Min(system.MaxParticles, count);
    }

    public override int GetParticleCount()
    {
        int count = 0;
        foreach (var system in Alive(_particles)) count += system.Count;
        return count;
    }

    private static Living<T> Alive<T>(T[] parts) where T : Component => new(parts);

    /// <summary>Walks past the parts that were destroyed, and makes no garbage.</summary>
    private struct Living<T>(T[] parts) where T : Component
    {
        private int _at = -1;

        public readonly T Current => parts[_at];

        /// <summary>
        /// Hands foreach a copy that still stands before the first part; as a struct used by its
        /// own type it needs no allocation.
        /// </summary>
        public readonly Living<T> GetEnumerator() => this;

        public bool MoveNext()
        {
            while (++_at < parts.Length)
                if (parts[_at] != null) return true;
            return false;
        }
    }
}
