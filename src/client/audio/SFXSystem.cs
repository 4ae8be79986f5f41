namespace Mirad;

/// <summary>The pool of sound sources. Its own transform is the listener's position.</summary>
public sealed class SFXSystem : Behaviour
{
    private static SFXSystem? _instance;

    // Parent of the sources that play at a fixed point of the world.
    private static Transform? parent;

    private readonly List<SoundSource> m_sourceList = [];
    // The sources that wait for a clip, with their requests.
    private readonly Dictionary<SoundSource, object> _reserved = [];
    private readonly Dictionary<SoundSource, int> _plays = [];
    private int _sourceID, _lastPlay;

    public static SFXSystem Instance
    {
        get
        {
            if (_instance != null) return _instance;
            var root = new GameObject("[SFXRoot]");
            if (!ClientProxy.UseSkillEditor) EngineObject.KeepAcrossLoads(root);
            parent = Child("[SFXNode]");
            var system = Child("[SFXSystem]").GameObject;
            system.Add<SoundListener>();
            return _instance = system.Add<SFXSystem>();

            Transform Child(string name)
            {
                var child = new GameObject(name).Transform;
                child.SetParent(root.Transform, false);
                return child;
            }
        }
    }

    public IReadOnlyList<SoundSource> Sources => m_sourceList;

    /// <summary>A source at the listener.</summary>
    public SoundSource GetFreeSource() => GetFreeSource(Transform);

    /// <summary>A source that follows the object.</summary>
    public SoundSource GetFreeSource(Transform holder)
    {
        var source = FindFree();
        _plays[source] = ++_lastPlay;
        source.Transform.SetParent(holder, false);
        source.Transform.LocalPosition = Vector3.Zero;
        return source;
    }

    public SoundSource GetFreeSource(Vector3 position)
    {
        var source = GetFreeSource(parent!);
        source.Transform.Position = position;
        return source;
    }

    public int GetSourceID() => _sourceID++;

    /// <summary>Incremented whenever the source is reused, so that callers can check if it is still theirs.</summary>
    public int PlayOf(SoundSource source) => _plays.GetValueOrDefault(source);

    /// <summary>Reserves a source for a clip that is still loading.</summary>
    public void Reserve(SoundSource source, object request) => _reserved[source] = request;

    /// <summary>False if the sound was stopped meanwhile; its source may already wait for another one.</summary>
    public bool EndReservation(SoundSource source, object request) =>
        _reserved.TryGetValue(source, out var waiting) && waiting == request && _reserved.Remove(source);

    /// <summary>Frees a source whose sound is no longer wanted.</summary>
    public void CancelReservation(SoundSource source) => _reserved.Remove(source);

    protected override void OnQuit() => _instance = null;

    private SoundSource FindFree()
    {
        // Sources attached to objects of the old scene were destroyed with them.
        m_sourceList.RemoveAll(source => source == null);
        foreach (var source in m_sourceList)
        {
            if (!source.IsPlaying && !source.Loop && !_reserved.ContainsKey(source) && source != SFXManager.Instance.MusicSource)
                return source;
        }
        var made = new GameObject($"{GetSourceID()}_Source").Add<SoundSource>();
        made.PlayOnWake = false;
        m_sourceList.Add(made);
        return made;
    }

    /// <summary>Destroys all sources but one.</summary>
    public void Release(SoundSource? kept)
    {
        foreach (var source in m_sourceList)
        {
            if (source != null && source != kept) EngineObject.Destroy(source.GameObject);
        }
        m_sourceList.RemoveAll(source => source == null || source != kept);
        _reserved.Clear();
        _plays.Clear();
    }
}
