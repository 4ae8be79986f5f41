using Mirad;
using ZuzOzidi;

namespace MapElement;

// For the map editor: shows the model of what an element stands for.
public abstract partial class SceneObject
{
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
