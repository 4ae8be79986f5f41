using Mirad;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Where a message makes a monster of the client's own.</summary>
public sealed class MonsterStub : SceneObject
{
    public int m_reviveTime;
    public int m_waypointId = -1;

    public override ESceneElementType GetElementType() => ESceneElementType.MonsterStub;

    protected override void OnCreated() => GameObject.SetActive(m_isActive);

    protected override string? RecordName => MonsterBaseData.Get(m_dataId) is { } row ? TextManager.Instance.GetStringByName(row.Name ?? "") : null;

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(m_reviveTime);
        writer.Write(m_waypointId);
    }
}

/// <summary>Gives way to its person when the map is entered.</summary>
public sealed class NpcStub : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.NpcStub;

    protected override string? RecordName => NpcData.Get(m_dataId)?.name;
}

/// <summary>Gives way to its door when the map is entered.</summary>
public sealed class TransferDoorTrap : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.TransferDoorTrap;
}

/// <summary>How the camera stands and shakes when a message asks for it.</summary>
public sealed class CameraStub : SceneObject
{
    public float m_cameraPitch, m_cameraYaw, m_cameraDistance = 10, m_cameraChangeSpeed = 30;
    /// <summary>-1 for no shake.</summary>
    public int m_cameraShakeCurveID = -1;
    public float m_cameraShakeTime;
    public int m_maxShakeCount = 1;
    public float m_intervalTime;
    public string m_shakeSound = "";

    public override ESceneElementType GetElementType() => ESceneElementType.CameraStub;
}

public sealed class SpawnPoint : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.SpawnPoint;
}

/// <summary>A place that the city's robots know.</summary>
public sealed class PlacePoint : SceneObject
{
    public override ESceneElementType GetElementType() => ESceneElementType.PlacePoint;
}

public sealed class UseableObjStub : SceneObject;

/// <summary>Makes something, once, when the player comes near.</summary>
public abstract class NearStub : SceneObject
{
    public Entity? localPlayer { get; set; }
    /// <summary>The square of the distance on the ground.</summary>
    public float validDistance { get; set; }

    protected override void OnFrame()
    {
        if (localPlayer == null || !MayCreate() || localPlayer.GetSqrDistance2d(Transform.Position) > validDistance) return;
        Create();
        Retire();
    }

    protected virtual bool MayCreate() => true;

    internal abstract void Create();

    protected void Retire()
    {
        m_isActive = Enabled = false;
        GameObject.SetActive(false);
    }

    /// <summary>Makes it wait for the player once more.</summary>
    internal void Rearm()
    {
        m_isActive = Enabled = true;
        GameObject.SetActive(true);
    }
}

public sealed class CollectionStub : NearStub
{
    public override ESceneElementType GetElementType() => ESceneElementType.CollectionStub;

    protected override string? RecordName => CollectionData.Get(m_dataId)?.Name;

    internal override void Create()
    {
        var place = Transform.LocalPosition;
        var look = new LookInfoCollection
        {
            m_id = CharacterUtils.GenerateCode(m_id, ObjectType.Collection), m_dataID = unchecked((ushort)m_dataId),
            m_x = place.x, m_y = place.z, m_rotw = Facing,
        };
        GameSceneManager.Instance.LoadCollection(new CharacterUtils.CollectionInitInfo(look) { m_isClient = true });
    }
}
