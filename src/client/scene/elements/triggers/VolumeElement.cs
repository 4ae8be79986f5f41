using Mirad;
using VeRazov;
using ZuzOzidi;

using OBB = Math3d.OBB;

namespace MapElement;

/// <summary>An element that reacts when a character enters its volume. Physics events report entering and leaving.</summary>
public abstract class VolumeElement : SceneObject
{
    // Rotations that differ less than this count as equal.
    private const float SameRotation = 0.999999f;

    protected TriggerVolume? m_triggerVolume;
    protected Messenger? m_msger;
    protected Entity? m_localPlayer;

    // The rotated box, when an axis-aligned one isn't accurate enough.
    private OBB? m_obb;

    // Who was inside before the player had arrived.
    private readonly HashSet<Collider> _early = [];

    // The last physics step in which the player was inside.
    private float _playerSeen = float.MinValue;

    public Messenger? msger { set => m_msger = value; }
    public Entity? localPlayer { set => m_localPlayer = value; }

    protected virtual TriggerVolume.VolumeType Shape { get; set; } = TriggerVolume.VolumeType.Box;

    /// <summary>Whether it also uses a solid collider from the map; otherwise only one that is a trigger.</summary>
    protected virtual bool TakesAnyCollider => false;

    protected static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void OnCreated() => GameObject.Layer = LayerUtils.Trigger;

    /// <summary>Creates the volume in the element's current shape, and removes one of another shape.</summary>
    protected void InitCollider()
    {
        if (m_triggerVolume?.volumeType == Shape) return;
        EngineObject.DestroyNow(m_triggerVolume?.GetCollider());
        m_triggerVolume = Shape switch
        {
            TriggerVolume.VolumeType.Box => new TriggerBox(FindTrigger<BoxCollider>()),
            TriggerVolume.VolumeType.Sphere => new TriggerSphere(FindTrigger<SphereCollider>()),
            _ => null,
        };
        m_obb = m_triggerVolume?.GetCollider() is BoxCollider box && IsTurned ? TurnedBox(box) : null;
    }

    /// <summary>Without a shape in the map it is a box, and with an unknown shape a sphere.</summary>
    protected void InitBoxOrSphere()
    {
        var box = Shape is TriggerVolume.VolumeType.None or TriggerVolume.VolumeType.Box;
        Shape = box ? TriggerVolume.VolumeType.Box : TriggerVolume.VolumeType.Sphere;
        InitCollider();
    }

    /// <summary>Does the element have a collider of the right shape?</summary>
    public bool CheckCollider() => m_triggerVolume?.volumeType == Shape && m_triggerVolume.GetCollider() != null;

    private bool IsTurned => MathF.Abs(Quaternion.Dot(Transform.LocalRotation, Quaternion.Identity)) <= SameRotation;

    private T FindTrigger<T>() where T : Collider, new()
    {
        var found = Array.Find(GameObject.GetAll<T>(), collider => collider.IsTrigger || TakesAnyCollider) ?? GameObject.Add<T>();
        found.IsTrigger = true;
        return found;
    }

    private OBB TurnedBox(BoxCollider box)
    {
        var turned = new OBB();
        turned.Set(box.Center, box.Size);
        turned.Transform(Transform.LocalToWorld);
        return turned;
    }

    // The shape can change at runtime.
    protected override void OnFrame() => InitCollider();

    /// <summary>False for kinds that only rely on physics events.</summary>
    protected virtual bool IsChecked => true;

    public override bool IsInTrigger(Vector3 position, out float range)
    {
        range = 0;
        return IsChecked && m_triggerVolume != null && m_triggerVolume.Intersect(position, out range);
    }

    // While the map loads, the player still stands where it was on the last one. Whoever is inside after the arrival enters then.
    protected sealed override void OnTriggerEnter(Collider other)
    {
        // A player who changes shape inside gets a new body, and hasn't entered again.
        var wasInside = IsLocalPlayer(other) && Clock.FixedTime - _playerSeen < 1.5f * Clock.FixedDelta;
        if (!Scene.HasArrived) _early.Add(other);
        else if (!wasInside) OnEntered(other);
    }

    protected sealed override void OnTriggerStay(Collider other)
    {
        if (!Scene.HasArrived) return;
        if (IsLocalPlayer(other)) _playerSeen = Clock.FixedTime;
        if (_early.Remove(other)) OnEntered(other);
        else OnInside(other);
    }

    protected sealed override void OnTriggerExit(Collider other)
    {
        if (IsLocalPlayer(other)) _playerSeen = float.MinValue;
        if (!_early.Remove(other)) OnLeft(other);
    }

    protected virtual void OnEntered(Collider other) { }

    /// <summary>Called in each fixed step between the two others.</summary>
    protected virtual void OnInside(Collider other) { }

    protected virtual void OnLeft(Collider other) { }

    public override void OnTriggerCheck(Character character)
    {
        if (m_colliderIntersecCharacters is not { } inside || !IsChecked || !Watches(character)) return;
        if (character.Controller.OrNull() is not { } body) return;
        var isIn = m_useBoundsCheck ? m_obb!.Intersects(character.GetBodyOBB()) : Holds(character);
        if (isIn == inside.Contains(character)) return;
        if (isIn)
        {
            inside.Add(character);
            OnEntered(body);
        }
        else
        {
            inside.Remove(character);
            OnLeft(body);
        }
    }

    protected virtual bool Watches(Character character) => true;

    private bool m_useBoundsCheck => m_obb != null;

    /// <summary>For an axis-aligned volume.</summary>
    protected virtual bool Holds(Character character) => IsInTrigger(character.position, out _);

    protected bool IsLocalPlayer(Collider collider) => m_localPlayer?.Controller is { } body && body == collider;

    // The volume in an element's record: first its type, and later its dimensions.

    protected void SerializeVolumeType(BinaryWriter writer)
    {
        InitCollider();
        if (!CheckCollider()) Shape = TriggerVolume.VolumeType.None;
        writer.Write((int)Shape);
    }

    protected void DeserializeVolumeType(BinaryReader reader) => Shape = (TriggerVolume.VolumeType)reader.ReadInt32();

    protected void SerializeShape(BinaryWriter writer)
    {
        InitCollider();
        switch (m_triggerVolume?.GetCollider())
        {
            case SphereCollider ball:
                writer.Write(ball.Center);
                writer.Write(ball.Radius);
                break;
            case BoxCollider box:
                writer.Write(box.Center);
                writer.Write(box.Size);
                break;
        }
    }

    protected void DeserializeShape(BinaryReader reader)
    {
        InitCollider();
        switch (m_triggerVolume?.GetCollider())
        {
            case SphereCollider ball:
                (ball.Center, ball.Radius) = (reader.ReadVector(), reader.ReadSingle());
                break;
            case BoxCollider box:
                (box.Center, box.Size) = (reader.ReadVector(), reader.ReadVector());
                if (m_useBoundsCheck) m_obb = TurnedBox(box);
                break;
        }
    }
}
