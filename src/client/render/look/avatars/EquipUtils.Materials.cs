/*
 * Writes the flow, swipe and rim light values of an EquipStreamerNewData row into a material, and
 * finds the effect path for a weapon's order. It also swaps the materials of skinned renderers for
 * plain ones that keep the texture, with Repaint doing the work for both public methods. No state
 * is kept between calls: the results are in the material or renderer, and null or an empty string
 * means that nothing was applied or found.
 */
using Common;
using static Mirad.CharacterDefine;

namespace Mirad;

/// <summary>The moving glow on enhanced equipment.</summary>
public static partial class EquipUtils
{
    private const int MaxOrders = 30;
    internal const string SwipeTexture = "Textures/tga/liuguangTexture";

    public static SkinnedRenderer[] GetSkinMeshRenders(Transform? transform, int depth) =>
        KivoUtils.GetComponentsInChildren<SkinnedRenderer>(transform, depth);
    public static MeshRenderer[] GetMeshRenders(Transform? transform, int depth) => KivoUtils.GetComponentsInChildren<MeshRenderer>(transform, depth);

    /// <summary>Replaces the material of the first skinned renderer that has one by one with this shader and the same texture.</summary>
    public static Material? ModifyCharacterMatieral(Transform? root, string shaderName)
    {
        if (Array.Find(GetSkinMeshRenders(root, -1), part => part.SharedMaterial != null) is not { } render)
            return null;
        return Repaint(render, shaderName);
    }

    /// <summary>Releases the materials of all skinned renderers, and replaces them by plain ones with the same textures.</summary>
    public static void UnloadCharacterMatieral(Transform? root)
    {
        foreach (var render in GetSkinMeshRenders(root, -1))
        {
            if (render.SharedMaterial == null) continue;
            // Read before Repaint replaces it, and freed only if that worked; otherwise the
            // renderer goes on using it.
            var used = render.Material;
            if (Repaint(render, MaterialManager.UnlitTexture) != null) MaterialManager.Instance.Free(used);
        }
    }

    private static Material? Repaint(Renderer render, string shaderName)
    {
        if (MaterialManager.Instance.GetPlain(shaderName) is not { } material) return null;
        // Callers must have checked that the renderer has a material, since its texture is taken
        // over before the swap.
        material.MainTexture = render.SharedMaterial!.MainTexture;
        return render.SharedMaterial = material;
    }

    public static EquipStreamerNewData? LoadMaterialStreamerParams(Material? material, int dataID) =>
        LoadMaterialStreamerParams(material, EquipStreamerNewData.Get(dataID));

    public static EquipStreamerNewData? LoadMaterialStreamerParams(Material? material, EquipStreamerNewData? streamerData)
    {
        if (material == null || streamerData == null) return null;
        // The branches below only switch keywords on. Without this, a material that had a swipe
        // would keep it after a row whose SwipeIntensity is 0.
        material.ClearKeywords();
        material.Set(MaterialManager.ShaderPropId_FlowParam, new Vector4(streamerData.FlowSpeed, streamerData.FlowIntensity, 0, 0));
        if (streamerData.SwipeIntensity > 0)
        {
            material.EnableKeyword(MaterialManager.SwipeLightKeyWords);
            material.Set(MaterialManager.ShaderPropId_SwipeParam,
                new Vector4(streamerData.SwipeSpeed, streamerData.SwipeRange, streamerData.SwipeIntensity, 0));
            material.Set(MaterialManager.ShaderPropId_SwipeCurveIndex, (int)streamerData.SwipeCurveIndex);
            var light = TextureLoader.SyncloadTexture(SwipeTexture);
            // If the texture can't be loaded, the other swipe values still apply.
            if (light != null) material.Set(MaterialManager.ShaderPropId_SwipeDirTex, light);
        }
        if (streamerData.RimIntensiry > 0)
        {
            material.EnableKeyword(MaterialManager.RimLightKeyWords);
            material.Set(MaterialManager.ShaderPropId_RimPower, streamerData.RimPower);
            material.Set(MaterialManager.ShaderPropId_RimIntensity, streamerData.RimIntensiry);
        }
        return streamerData;
    }

    /// <summary>The effect for a weapon's order; empty for none.</summary>
    public static string GetWeaponSlotVFX(int careerID, EquipmentType type, int order, Transform? weapon, EquipStreamerNewData? streamerData)
    {
        // Orders 1 to 30 pass, 0 and 31 don't. The weapon itself is only checked for being there.
        if (streamerData == null || weapon == null || order is < 1 or > MaxOrders) return "";
        var effect = careerID switch
        {
            Sword => streamerData.SwordEffect,
            Staff => streamerData.StaffEffect,
            Bow => streamerData.BowEffect,
            Killer => streamerData.DoubleSwordsEffect,
            _ => 0,
        };
        // Another career, or a row without an effect for this one, gives 0 and so ends in an empty
        // string.
        var row = effect > 0 ? WeaponEffectData.Get(effect) : null;
        // The column depends on hand and order: order 3 reads slot_handR01_3 for
        // EquipmentType.Weapon and slot_handL01_3 for other types.
        return row?.GetString($"slot_hand{(type == EquipmentType.Weapon ? 'R' : 'L')}01_{order}") ?? "";
    }
}
