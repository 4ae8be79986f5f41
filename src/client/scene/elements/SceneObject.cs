using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace MapElement;

/// <summary>Something that a map file places in the world. The public fields are set by name from that file.</summary>
public abstract class SceneObject : Behaviour
{
    public bool m_debugDraw = true;
    public string m_name = "";
    /// <summary>The element's row in a table that depends on its kind.</summary>
    public int m_dataId = -1;
    /// <summary>The id by which other elements, messages and rules refer to the element.</summary>
    public int m_id = -1;
    public bool m_isActive = true;

    /// <summary>The characters inside at the last check.</summary>
    protected List<Character>? m_colliderIntersecCharacters;

    public virtual ESceneElementType GetElementType() => ESceneElementType.Undefined;

    /// <summary>Called when the map is ready for the element.</summary>
    public void Initlaize()
    {
        m_colliderIntersecCharacters ??= ListPool<Character>.Get();
        OnInitilaize();
    }

    /// <summary>Called when the map is left. Can be called twice.</summary>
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

    /// <param name="range">The size of the element, if it has a volume.</param>
    public virtual bool IsInTrigger(Vector3 position, out float range)
    {
        range = 0;
        return false;
    }

    /// <summary>Checks whether a character has entered or left since the last check.</summary>
    public virtual void OnTriggerCheck(Character character) { }

    /// <summary>The name in the element's record; null for the object's own name.</summary>
    protected virtual string? RecordName => null;

    /// <summary>Writes the element's record, for the map editor.</summary>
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

    /// <summary>The element's direction, in degrees as the server uses them.</summary>
    internal float Facing
    {
        get
        {
            Transform.Rotation.ToAngleAxis(out var angle, out var axis);
            return axis.y < 0 ? 360 - angle : angle;
        }
    }

    /// <summary>The element's id as a sender of messages.</summary>
    protected ulong Sender => m_id < 1 ? 0 : (ulong)m_id;

    protected bool Post(Messenger? bus, MessageId id, Message.Params values, float delay = 0, ulong receiver = 0, bool isRepeated = false)
    {
        if (bus?.PostMessage(id, delay) is not { } message) return false;
        message.fromId = Sender;
        message.toId = receiver;
        message.IsRepeated = isRepeated;
        Message.SendParams(message, values);
        return true;
    }

    /// <summary>The folder of the effects. By itself it means that no effect is set.</summary>
    protected const string Effects = "Prefabs/VFX/";

    // Generated maps include the folder in effect names; hand-written ones may omit it.
    protected static string EffectName(string path) => path.StartsWith(Effects) ? path[Effects.Length..] : path;

    protected static VFXBase? LoadVFX(string path)
    {
        var name = EffectName(path);
        if (name.Length == 0 || VFXManager.Instance.Load(name) is not { } effect) return null;
        effect.SetMaxEmitParticleCount(GameConfigManager.Instance.DynamicBlockerParticle);
        return effect;
    }

    /// <summary>Moves an effect under the scene's effects, and to the terrain's effect layer.</summary>
    internal static void LieOnTerrain(Transform effect, Transform? root)
    {
        KivoUtils.SetLayer(effect, LayerUtils.OnTerrainObjs, recursive: true);
        effect.SetParent(root);
    }

    // For the map editor: shows the model of what an element stands for.

    /// <summary>Replaces the element's children with a model.</summary>
    public GameObject? LoadPrefab(string path)
    {
        if (FindTemplate(path) is not { } template) return null;
        while (Transform.ChildCount > 0) DestroyNow(Transform.Child(0).GameObject);
        Transform.LocalScale = Vector3.One;
        var model = Clone(template);
        model.Transform.SetParent(Transform, false);
        (model.Transform.LocalPosition, model.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        return model;
    }

    /// <summary>Puts a weapon into the right hand of the element's model.</summary>
    public bool LoadWeaponPrefab(string path)
    {
        if (FindTemplate(path) is not { } template || SlotTool.FindSlotTransform(Transform, SlotTool.Slot.weaponr) is not { } hand)
            return false;
        var weapon = Clone(template).Transform;
        weapon.SetParent(hand);
        weapon.Reset();
        return true;
    }

    private GameObject? FindTemplate(string path)
    {
        if (path.Length == 0 || m_name.Length == 0) return null;
        var template = AssetsLoader.LoadPrefab(path) as GameObject;
        if (template == null) Log.Error("Prefab not found: " + path);
        return template;
    }

    /// <summary>False when the model doesn't exist.</summary>
    protected bool ShowModel(string? model, string? weapon, float scale)
    {
        if (string.IsNullOrEmpty(model) || LoadPrefab("Prefabs/" + model) == null) return false;
        Transform.LocalScale = Vector3.One * scale;
        if (!string.IsNullOrEmpty(weapon)) LoadWeaponPrefab("Prefabs/" + weapon);
        return true;
    }

    /// <summary>Objects that aren't above any ground stay where they are.</summary>
    public static void AdjustPosOnTerrain(GameObject o)
    {
        var place = o.Transform.Position;
        if (place.GetHeightOnTerrain() > 0) o.Transform.Position = place.GetTerrainPosition();
    }
}
