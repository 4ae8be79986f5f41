using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>An object placed on the map that can only be used or removed.</summary>
public abstract class PlacedObject : Character
{
    /// <summary>Tables give sizes in ten-thousandths.</summary>
    protected const float TableScale = 10000;

    protected static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>Wraps a loaded model, with an animation player for its effects; null without a model.</summary>
    protected EntitySkin? MakeSkinWithEffects(EntityInitInfo info, ResHolder model)
    {
        var made = MakeSkin(info, model);
        made?.SetupComponents(ModelComponent.VFXPlayer, true);
        return made;
    }

    /// <summary>Loads the record's own model at once.</summary>
    protected EntitySkin? LoadOwnSkin(EntityInitInfo info) => info.GetResourcePath() is { Length: > 0 } path
        ? MakeSkinWithEffects(info, EquipUtils.LoadModelSync(path, false, ModelLODLevel.Default, EquipmentType.Clothing))
        : null;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_SpecialIdle(), new SA_SpecialDead());
        return true;
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        EnsureController();
        return base.InitializeCustom(baseInfo);
    }

    /// <summary>Parses "effect" or "effect|node". Without such a node the effect is attached to the model's root.</summary>
    protected (string Effect, Transform? Anchor) EffectAt(string text, bool ignoreCase)
    {
        var parts = text.Split('|');
        var node = parts.Length > 1 ? Common.KivoUtils.SearchHierarchy(transform, parts[1], ignoreCase) : null;
        return (parts[0], node != null ? node : transform);
    }

    protected static void RemoveEffect(ref uint id)
    {
        if (id != 0) VFXManager.Instance.Remove(id);
        id = 0;
    }
}
