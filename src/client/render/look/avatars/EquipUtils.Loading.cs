using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>Loads models and hangs them on bodies.</summary>
public static partial class EquipUtils
{
    private const string SlotEffectTag = "VFX";

    public static ResHolder LoadModelOrPlaceholder(string? path)
    {
        var body = path == null ? default : GameAssetsLoader.LoadModelFromFile(path);
        return body.IsNull() ? GameAssetsLoader.LoadModelFromFile(VeRazov.CharacterUtils.EntityInfo.Placeholder) : body;
    }

    public static ResHolder LoadModelSync(string modelPath, bool enablePlacehoder, ModelLODLevel userLod, EquipmentType type)
    {
        var lod = ModelLODLevel.Default;
        if (enablePlacehoder) modelPath = AssetsPathManager.GetPlaceHolderPath(modelPath, out lod, userLod, (int)type);
        return GameAssetsLoader.LoadModelFromFile(modelPath) with { lod = lod, userLod = userLod };
    }

    /// <summary>Calls back with the model once it is loaded. A placeholder is returned at once, and then the real model isn't loaded.</summary>
    public static void LoadModelAsync(string path, bool enablePlacehoder, ModelLODLevel userLod, EquipmentType type, Action<ResHolder> asyncCallback,
        Action<GameObject, string>? loaded = null)
    {
        var lod = ModelLODLevel.Default;
        if (enablePlacehoder) path = AssetsPathManager.GetPlaceHolderPath(path, out lod, userLod, (int)type);
        if (lod != ModelLODLevel.Default) asyncCallback(GameAssetsLoader.LoadModelFromFile(path) with { lod = lod, userLod = userLod });
        else GameAssetsLoader.LoadResHolderFromFileAsync(path, holder => asyncCallback(holder with { lod = lod, userLod = userLod }), loaded);
    }

    /// <summary>Attaches a model to a slot of the body.</summary>
    /// <param name="reset">Resets its local transform.</param>
    public static bool AddEquip(Transform body, Transform? equip, SlotTool.Slot slot, bool reset)
    {
        var place = equip == null ? null : SlotTool.FindSlotTransform(body, slot);
        if (place == null) return false;
        KivoUtils.SetLayer(equip, body.GameObject.Layer, recursive: true);
        equip!.SetParent(place);
        if (reset) equip.Reset();
        return true;
    }

    public static bool UnloadEquip(ref Transform? equip, bool trimPool)
    {
        if (equip == null) return false;
        try
        {
            GameAssetsLoader.Unload(ref equip, trimPool);
            return true;
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
            return false;
        }
    }

    /// <summary>Attaches an effect to a model's slot once it is loaded, if the model still exists.</summary>
    /// <param name="isWanted">Checked when the effect has loaded, since its owner may have requested another one meanwhile.</param>
    public static void AsyncLoadSlotVFX(Transform model, string path, string slot, List<uint> vfxids, bool useHighQuality, Func<bool> isWanted)
    {
        var place = SlotTool.FindSlotTransform(model, slot);
        if (place == null) return;
        VFXManager.Instance.AsyncRequireLoad<VFXffect>(path, effect =>
        {
            if (effect == null) return;
            if (effect.transform == null || place == null || model == null || !isWanted())
            {
                VFXManager.Instance.Remove(effect);
                return;
            }
            effect.transform.SetParent(place);
            effect.transform.Reset();
            effect.SetScaleSize(1);
            effect.SetTag(SlotEffectTag);
            if (!useHighQuality) effect.SetMaxEmitParticleCount(GameConfigManager.Instance.CharacterSlotParticle);
            effect.Play(false, true);
            KivoUtils.SetLayer(effect.transform, model.GameObject.Layer, recursive: true);
            vfxids.Add(effect.id);
        });
    }
}
