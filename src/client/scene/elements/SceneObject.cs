using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Something that a map's data places in the world. The public fields come from the map file, by their names.</summary>
public abstract partial class SceneObject : Behaviour
{
    public bool m_debugDraw = true;
    public string m_name = "";
    /// <summary>The row that the element stands for, in a table that its kind tells.</summary>
    public int m_dataId = -1;
    /// <summary>Other elements, messages and rules name the element by this.</summary>
    public int m_id = -1;
    public bool m_isActive = true;

    /// <summary>Who was inside at the last check.</summary>
    protected List<Character>? m_colliderIntersecCharacters;

    public virtual ESceneElementType GetElementType() => ESceneElementType.Undefined;

    /// <summary>The map is ready for the element.</summary>
    public void Initlaize()
    {
        m_colliderIntersecCharacters ??= ListPool<Character>.Get();
        OnInitilaize();
    }

    /// <summary>The map is left. May come twice.</summary>
    public void Uninitialize()
    {
        OnUninitialize();
        if (m_colliderIntersecCharacters is not { } inside) return;
        m_colliderIntersecCharacters = null;
        ListPool<Character>.Release(inside);
    }

    protected virtual void OnInitilaize() { }

    protected virtual void OnUninitialize() { }

    protected override void OnDestroyed() => Uninitialize();

    /// <param name="range">How far the element reaches, when it has a volume.</param>
    public virtual bool IsInTrigger(Vector3 position, out float range)
    {
        range = 0;
        return false;
    }

    /// <summary>Finds out whether a character has come or gone since the last check.</summary>
    public virtual void OnTriggerCheck(Character character) { }

    /// <summary>What the element is called in its record; null for the name that it has.</summary>
    protected virtual string? RecordName => null;

    /// <summary>Writes the element's record for the tools that make maps.</summary>
    public virtual void Serialize(BinaryWriter writer)
    {
        Transform.Rotation.ToAngleAxis(out _, out var axis);
        m_name = RecordName ?? m_name;
        writer.Write(Transform.Position);
        writer.Write(axis.y < 0 ? -axis : axis);
        writer.Write(Facing);
        writer.WriteName(m_name);
        writer.Write(m_id);
        writer.Write(m_dataId);
        writer.Write(m_isActive);
    }

    public virtual void Deserialize(BinaryReader reader)
    {
        Transform.Position = reader.ReadVector();
        var axis = reader.ReadVector();
        Transform.Rotation = Quaternion.AngleAxis(reader.ReadSingle(), axis);
        m_name = reader.ReadName();
        m_id = reader.ReadInt32();
        m_dataId = reader.ReadInt32();
        m_isActive = reader.ReadBoolean();
    }

    /// <summary>The way the element faces, in degrees as the server counts them.</summary>
    internal float Facing
    {
        get
        {
            Transform.Rotation.ToAngleAxis(out float angle, out var axis);
            return axis.y < 0 ? 360 - angle : angle;
        }
    }

    /// <summary>Who the element is as a sender of messages.</summary>
    protected ulong Sender => m_id < 1 ? 0 : (ulong)m_id;

    protected bool Post(Messenger? bus, MessageId id, Message.Params values, float delay = 0, ulong receiver = 0)
    {
        if (bus?.PostMessage(id, delay) is not { } message) return false;
        message.fromId = Sender;
        message.toId = receiver;
        Message.SendParams(message, values);
        return true;
    }

    /// <summary>Where effects lie. Without the name of one this stands for none.</summary>
    protected const string Effects = "Prefabs/VFX/";

    // Maps name effects with their folder; what has been written by hand may leave it out.
    protected static string EffectName(string path) => path.StartsWith(Effects) ? path[Effects.Length..] : path;

    protected static VFXBase? LoadVFX(string path)
    {
        string name = EffectName(path);
        if (name.Length == 0 || VFXManager.Instance.Load(name) is not { } effect) return null;
        effect.SetMaxEmitParticleCount(GameConfigManager.Instance.DynamicBlockerParticle);
        return effect;
    }

    /// <summary>Puts an effect under the scene's effects, on the layer of what lies on the ground.</summary>
    internal static void LieOnTerrain(Transform effect, Transform? root)
    {
        KivoUtils.SetLayer(effect, LayerUtils.OnTerrainObjs, recursive: true);
        effect.SetParent(root);
    }
}
