using OBB = Math3d.OBB;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>An element that acts when somebody comes into its volume. The physics report who comes and goes.</summary>
public abstract partial class VolumeElement : SceneObject
{
    // Turns nearer than this count as none.
    private const float SameRotation = 0.999999f;

    protected TriggerVolume? m_triggerVolume;
    protected Messenger? m_msger;
    protected Entity? m_localPlayer;

    // The box as it is turned, where the axes of the world would not do.
    private OBB? m_obb;

    public Messenger? msger { set => m_msger = value; }
    public Entity? localPlayer { set => m_localPlayer = value; }

    protected virtual TriggerVolume.VolumeType Shape { get; set; } = TriggerVolume.VolumeType.Box;

    /// <summary>It takes the collider that the map gives it also when that is a solid one; the others look for one that is a trigger.</summary>
    protected virtual bool TakesAnyCollider => false;

    protected static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void OnCreated() => GameObject.Layer = LayerUtils.Trigger;

    /// <summary>Makes the volume in the shape that the element has now, and drops the one of another shape.</summary>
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

    /// <summary>A map that names no shape means a box, and one that names an unknown shape a ball.</summary>
    protected void InitBoxOrSphere()
    {
        bool box = Shape is TriggerVolume.VolumeType.None or TriggerVolume.VolumeType.Box;
        Shape = box ? TriggerVolume.VolumeType.Box : TriggerVolume.VolumeType.Sphere;
        InitCollider();
    }

    /// <summary>Does the element have a collider of the shape that it names?</summary>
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

    // The shape may change while the map is open.
    protected override void OnFrame() => InitCollider();

    /// <summary>False for a kind that only the physics tell who is inside.</summary>
    protected virtual bool IsChecked => true;

    public override bool IsInTrigger(Vector3 position, out float range)
    {
        range = 0;
        return IsChecked && m_triggerVolume != null && m_triggerVolume.Intersect(position, out range);
    }

    public override void OnTriggerCheck(Character character)
    {
        if (m_colliderIntersecCharacters is not { } inside || !IsChecked || !Watches(character)) return;
        if (character.Controller.OrNull() is not { } body) return;
        bool isIn = m_useBoundsCheck ? m_obb!.Intersects(character.GetBodyOBB()) : Holds(character);
        if (isIn == inside.Contains(character)) return;
        if (isIn)
        {
            inside.Add(character);
            OnTriggerEnter(body);
        }
        else
        {
            inside.Remove(character);
            OnTriggerExit(body);
        }
    }

    protected virtual bool Watches(Character character) => true;

    private bool m_useBoundsCheck => m_obb != null;

    /// <summary>For a volume that lies along the axes of the world.</summary>
    protected virtual bool Holds(Character character) => IsInTrigger(character.position, out _);

    protected bool IsLocalPlayer(Collider collider) => m_localPlayer?.Controller is { } body && body == collider;

    /// <summary>Reads the values of the element's message once; the message stays undefined when that fails.</summary>
    protected static MessageId Resolve(string name, Message.Params values, string text)
    {
        try
        {
            return Message.Parse(ref values, name, text);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return MessageId.UnDefine;
        }
    }
}
