using Common;
using ZuzOzidi;

namespace Mirad;

// Effects within the panel.
public partial class UIScene
{
    /// <summary>A canvas whose scale differs less from the reference needs no scaling.</summary>
    private const float ScaleTolerance = 0.05f;

    private readonly List<uint> m_vfxBaseIDsCache = [];
    private readonly Dictionary<Image, Material?> m_cachedAchiTitleEffectMaterials = [];

    /// <summary>The object layer of the panel's widgets.</summary>
    public int GetUILayer() => InterfaceLayer;

    /// <summary>Plays an effect in the panel. It is removed when the panel is hidden.</summary>
    /// <param name="offsetZ">The offset towards the camera; values below 0 are treated as 0.</param>
    /// <param name="layer">1, 2, 3 and 6 to 9 are layers of other panels; anything else means the panel's own.</param>
    /// <param name="isFullPath">If true, the path is relative to the root of all resources.</param>
    public VFXBase? ShowVFXModel(string vfxPath, float offsetZ = 0, Transform? transParent = null, int layer = -1,
        bool isFullPath = true, bool resetForUI = true, bool setCanverOrder = true)
    {
        if (VFXManager.Instance.LoadUIVFX(vfxPath, !isFullPath, false) is not { transform: { } root } effect)
            return null;
        if (resetForUI) effect.AdaptCanvasScale(GetVFXScaleFactor());
        if (transParent != null)
        {
            root.SetParent(transParent);
            if (setCanverOrder)
            {
                foreach (var renderer in root.GetAllInChildren<Renderer>(true)) renderer.SortingOrder = m_chainId + 1;
            }
            effect.SetTextOrder(m_chainId + 2);
        }
        PutPartOnLayer(root, EffectLayer(layer));
        root.LocalPosition = new Vector3(0, 0, Math.Max(0, offsetZ));
        m_vfxBaseIDsCache.Add(effect.id);
        effect.Play(true, true);
        return effect;
    }

    public void ReleaseVFX(VFXBase? vfx, bool bImmediate = false)
    {
        if (vfx is null) return;
        if (bImmediate) VFXManager.Instance.RemoveImmediate(vfx.id);
        else VFXManager.Instance.Remove(vfx.id);
        m_vfxBaseIDsCache.Remove(vfx.id);
    }

    /// <summary>Sets an animated material on a title's image; type 0 removes it.</summary>
    public void SetAchiTitleEffect(Image? hudAchiTitleImage, int effectType)
    {
        if (hudAchiTitleImage == null) return;
        if (effectType != 0)
        {
            // TryAdd keeps the original material when a second effect replaces the first.
            m_cachedAchiTitleEffectMaterials.TryAdd(hudAchiTitleImage, hudAchiTitleImage.Material);
            hudAchiTitleImage.Material = MaterialManager.Instance.GetUISpriteEffect(hudAchiTitleImage, effectType);
        }
        else if (m_cachedAchiTitleEffectMaterials.Remove(hudAchiTitleImage, out var material)) RemoveEffect(hudAchiTitleImage, material);
    }

    private static void RemoveEffect(Image image, Material? material)
    {
        MaterialManager.Instance.FreeUISpriteEffect(image);
        image.Material = material;
    }

    private void ReleaseAllCachedMaterials()
    {
        foreach (var (image, material) in m_cachedAchiTitleEffectMaterials)
        {
            if (image != null) RemoveEffect(image, material);
        }
        m_cachedAchiTitleEffectMaterials.Clear();
    }

    private int EffectLayer(int layer) => layer switch
    {
        1 => LayerUtils.UI,
        2 or 3 => LayerUtils.UI_2,
        6 or 8 => LayerUtils.UI_3,
        7 or 9 => LayerUtils.UI_4,
        _ => InterfaceLayer,
    };

    private static float GetVFXScaleFactor()
    {
        var factor = UIManager.Instance.GetCanvasScaleFactor();
        return MathF.Abs(1 - factor) > ScaleTolerance ? factor : 1;
    }

    private void ReleaseAllVFX()
    {
        if (m_vfxBaseIDsCache.Count == 0) return;
        foreach (var id in m_vfxBaseIDsCache) VFXManager.Instance.Remove(id);
        m_vfxBaseIDsCache.Clear();
        // Effects are removed in the next update, but the panel is destroyed before that. So the update runs now.
        VFXManager.Instance.Update(0);
    }
}
