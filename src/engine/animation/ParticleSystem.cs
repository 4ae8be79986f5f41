namespace Mirad.Engine;

/// <summary>Start position and direction of particles: outwards from a sphere, up a cone, or up from a box.</summary>
public enum ParticleShape { Point, Sphere, Cone, Box }

/// <summary>Emits and simulates particles. Changed settings only affect new particles.</summary>
[Needs(typeof(ParticleRenderer))]
public sealed class ParticleSystem : Behaviour, IAnimated
{
    private struct Body
    {
        public Vector3 Position, Velocity;
        public float Age, Life, Size, Rotation, Spin;
        public Color Color;
    }

    private enum State { Stopped, Playing, Paused }

    private Body[] _bodies = [];
    private int _count;
    private State _state;
    private float _time;
    private float _due;
    private ParticleRenderer? _renderer;

    /// <summary>How long it emits, in seconds; a looping system then restarts.</summary>
    public float Duration { get; set; } = 5f;

    public bool Looping { get; set; } = true;

    /// <summary>Plays when its object becomes active.</summary>
    public bool PlaysAutomatically { get; set; } = true;

    public float SimulationSpeed { get; set; } = 1f;

    public int MaxParticles { get; set; } = 1000;

    /// <summary>When off, no new particles are emitted.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>New particles per second.</summary>
    public float Rate { get; set; } = 10f;

    /// <summary>Particles that are emitted at once at the start of each run.</summary>
    public int Burst { get; set; }

    /// <summary>In seconds.</summary>
    public ValueRange Lifetime { get; set; } = 5f;

    /// <summary>Metres per second.</summary>
    public ValueRange StartSpeed { get; set; } = 5f;

    public float StartSpeedMultiplier { get; set; } = 1f;

    /// <summary>Metres.</summary>
    public ValueRange StartSize { get; set; } = 1f;

    public float StartSizeMultiplier { get; set; } = 1f;

    /// <summary>Degrees.</summary>
    public ValueRange StartRotation { get; set; }

    /// <summary>Degrees per second.</summary>
    public ValueRange Spin { get; set; }

    public Color StartColor { get; set; } = Color.White;

    public ParticleShape Shape { get; set; } = ParticleShape.Cone;

    /// <summary>The radius of the sphere or of the cone's base.</summary>
    public float Radius { get; set; } = 0.2f;

    /// <summary>Half the cone's opening angle, in degrees. Its axis is the object's y.</summary>
    public float Angle { get; set; } = 25f;

    public Vector3 BoxSize { get; set; } = Vector3.One;

    /// <summary>Acceleration in world space.</summary>
    public Vector3 Force { get; set; }

    /// <summary>The fraction of the speed that is lost per second.</summary>
    public float Drag { get; set; }

    /// <summary>Multiplies the start size, over the life from 0 to 1.</summary>
    public Curve? SizeOverLife { get; set; }

    /// <summary>Multiplies the start colour, over the life from 0 to 1.</summary>
    public Gradient? ColorOverLife { get; set; }

    /// <summary>Columns and rows of the texture's frames, which are played once over the life.</summary>
    public Vector2 Sheet { get; set; } = Vector2.One;

    /// <summary>Stretches a particle to the length of its path over this many seconds; 0 draws squares.</summary>
    public float Stretch { get; set; }

    /// <summary>When on, particles don't follow the object.</summary>
    public bool InWorld { get; set; }

    /// <summary>The number of live particles.</summary>
    public int Count => _count;

    public bool IsPlaying => _state == State.Playing;
    public bool IsPaused => _state == State.Paused;

    /// <summary>Also true after a system that doesn't loop has ended.</summary>
    public bool IsStopped => _state == State.Stopped;

    /// <summary>True while particles are alive or still to be emitted.</summary>
    public bool IsAlive => _count > 0 || _state != State.Stopped;

    public void Play(bool withChildren = true)
    {
        if (_state == State.Stopped) (_time, _due) = (0f, ScaleByQuality(Burst));
        _state = State.Playing;
        if (withChildren)
            foreach (var child in Below()) child.Play(false);
    }

    public void Pause(bool withChildren = true)
    {
        if (_state == State.Playing) _state = State.Paused;
        if (withChildren)
            foreach (var child in Below()) child.Pause(false);
    }

    /// <summary>Stops emitting; live particles play to their end.</summary>
    public void Stop(bool withChildren = true)
    {
        _state = State.Stopped;
        if (withChildren)
            foreach (var child in Below()) child.Stop(false);
    }

    /// <summary>Removes all particles; a playing system keeps emitting.</summary>
    public void Clear(bool withChildren = true)
    {
        _count = 0;
        UpdateRenderer();
        if (withChildren)
            foreach (var child in Below()) child.Clear(false);
    }

    /// <summary>Advances it by these seconds at once, then pauses.</summary>
    public void Simulate(float seconds, bool withChildren = true, bool restart = true)
    {
        if (restart)
        {
            Stop(false);
            Clear(false);
        }
        Play(false);
        AdvanceInSteps(seconds);
        Pause(false);
        UpdateRenderer();
        if (withChildren)
            foreach (var child in Below()) child.Simulate(seconds, false, restart);
    }

    private ParticleSystem[] Below() =>
        Transform.ChildCount == 0 ? [] : [.. GameObject.GetAllInChildren<ParticleSystem>(inactiveToo: true).Where(system => system != this)];

    protected override void OnEnabled()
    {
        if (PlaysAutomatically) Play(false);
    }

    protected override void OnDisabled()
    {
        (_state, _count) = (State.Stopped, 0);
        UpdateRenderer();
    }

    void IAnimated.Animate()
    {
        if (_state == State.Paused || _state == State.Stopped && _count == 0) return;
        AdvanceInSteps(Clock.Delta * SimulationSpeed);
        UpdateRenderer();
    }

    private void AdvanceInSteps(float seconds)
    {
        var longest = MathF.Max(Clock.MaxParticleDelta, 0.001f);
        do Advance(MathF.Min(seconds, longest));
        while ((seconds -= longest) > 0f);
    }

    private void Advance(float seconds)
    {
        Move(seconds);
        if (_state != State.Playing) return;
        if (_time < Duration || Looping) _due += QualityRate * seconds;
        _time += seconds;
        if (Emits)
            Emit();
        else
            _due = 0f;
        if (_time < Duration) return;
        if (Looping)
            (_time, _due) = (_time % MathF.Max(Duration, 0.01f), _due + ScaleByQuality(Burst));
        else if (_count == 0)
            _state = State.Stopped;
    }

    private void Move(float seconds)
    {
        var force = InWorld ? Force : Transform.InverseTransformDirection(Force);
        var kept = MathF.Max(0f, 1f - Drag * seconds);
        for (var i = _count - 1; i >= 0; i--)
        {
            ref var body = ref _bodies[i];
            body.Age += seconds;
            if (body.Age >= body.Life)
            {
                body = _bodies[--_count];
                continue;
            }
            body.Velocity = (body.Velocity + force * seconds) * kept;
            body.Position += body.Velocity * seconds;
            body.Rotation += body.Spin * seconds;
        }
    }

    private void Emit()
    {
        // Ten float steps of 0.1 add up to slightly less than 1.
        var whole = (int)(_due + 0.001f);
        _due -= whole;
        var number = Math.Min(whole, ScaleByQuality(MaxParticles) - _count);
        if (number <= 0) return;
        if (_bodies.Length < _count + number)
            Array.Resize(ref _bodies, Math.Max(_count + number, Math.Min(MaxParticles, _bodies.Length * 2)));
        for (var i = 0; i < number; i++) _bodies[_count++] = NewBody();
    }

    // Not so low that an effect of a single particle would be missing at times.
    private float QualityRate
    {
        get
        {
            var longestPause = Looping ? Lifetime.Min : MathF.Min(Lifetime.Min, Duration);
            return MathF.Max(Rate * QualityLevel.Current.ParticleShare, MathF.Min(Rate, 1f / longestPause));
        }
    }

    // Rounded up, since some effects are a single particle.
    private static int ScaleByQuality(int particles) => (int)MathF.Ceiling(particles * QualityLevel.Current.ParticleShare);

    private Body NewBody()
    {
        var (position, direction) = Start();
        if (InWorld)
            (position, direction) = (Transform.TransformPoint(position), Transform.TransformDirection(direction));
        return new()
        {
            Position = position,
            Velocity = direction * (StartSpeed.Pick() * StartSpeedMultiplier),
            Life = Lifetime.Pick(),
            Size = StartSize.Pick() * StartSizeMultiplier,
            Rotation = StartRotation.Pick(),
            Spin = Spin.Pick(),
            Color = StartColor,
        };
    }

    private (Vector3 Position, Vector3 Direction) Start()
    {
        switch (Shape)
        {
            case ParticleShape.Sphere:
                var outward = Dice.OnUnitSphere;
                return (outward * (Radius * MathF.Cbrt(Dice.Value)), outward);
            case ParticleShape.Cone:
                var foot = Dice.InsideUnitCircle;
                var spread = MathF.Tan(MathF.Min(Angle, 89f) * Numbers.DegreesToRadians);
                return (new Vector3(foot.x, 0f, foot.y) * Radius, new Vector3(foot.x * spread, 1f, foot.y * spread).Normalized);
            case ParticleShape.Box:
                return (Vector3.Scale(new(Dice.Value - 0.5f, Dice.Value - 0.5f, Dice.Value - 0.5f), BoxSize), Vector3.Up);
            default:
                return (Vector3.Zero, Vector3.Up);
        }
    }

    /// <summary>Copies the particles to the renderer.</summary>
    private void UpdateRenderer()
    {
        if (_renderer is null) _renderer = Get<ParticleRenderer>();
        if (_renderer is not { IsDestroyed: false, Cloud: var cloud }) return;
        cloud.Resize(_count);
        var world = Transform.LocalToWorld;
        var scale = MathF.Abs(Transform.WorldScale.x);
        Vector3 low = Vector3.PositiveInfinity, high = Vector3.NegativeInfinity;
        var largest = 0f;
        var particles = cloud.Particles;
        for (var i = 0; i < _count; i++)
        {
            ref readonly var body = ref _bodies[i];
            var life = body.Age / body.Life;
            var size = body.Size * (SizeOverLife?.Evaluate(life) ?? 1f) * scale;
            var position = InWorld ? body.Position : world.MultiplyPoint(body.Position);
            particles[i] = new()
            {
                Position = position,
                Size = size,
                Rotation = body.Rotation,
                Color = ColorOverLife == null ? body.Color : body.Color * ColorOverLife.Evaluate(life),
                Trail = Stretch == 0f ? Vector3.Zero : (InWorld ? body.Velocity : world.MultiplyVector(body.Velocity)) * Stretch,
                Uv = FrameUv(life),
            };
            low = Vector3.Min(low, position);
            high = Vector3.Max(high, position);
            largest = MathF.Max(largest, size);
        }
        var room = Vector3.One * largest;
        cloud.Bounds = _count == 0 ? new(Transform.Position, Vector3.Zero) : Bounds.FromMinMax(low - room, high + room);
    }

    private Vector4 FrameUv(float life)
    {
        int columns = Math.Max(1, (int)Sheet.x), rows = Math.Max(1, (int)Sheet.y);
        if (columns * rows == 1) return new(0f, 0f, 1f, 1f);
        var number = Math.Min((int)(life * columns * rows), columns * rows - 1);
        float width = 1f / columns, height = 1f / rows;
        var (left, top) = (number % columns * width, 1f - number / columns * height);
        return new(left, top - height, left + width, top);
    }
}
