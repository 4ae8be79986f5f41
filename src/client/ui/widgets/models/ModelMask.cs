using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// A mask that also clips the models and effects below it. Their shaders get its rectangle on the screen. Objects that are
/// added later need a call of <see cref="CheckMask()"/> or <see cref="AddVfxChild"/>.
/// </summary>
public abstract class ModelMask : RectMask
{
    private const float Clips = 1, ShowsAll = -1;

    private bool _hasStarted;

    /// <summary>Left, bottom, right and top, each from -1 to 1 across the screen.</summary>
    public Vector4 m_uiMaskRange { get; private set; } = Vector4.One;

    public void CheckMask()
    {
        m_uiMaskRange = Measure();
        if (VFXManager.IsCreated)
            foreach (var effect in EffectsBelow(Transform)) effect.KeepMaterials();
        foreach (var renderer in GetAllInChildren<Renderer>(true)) Clip(renderer);
    }

    public void AddVfxChild(VFXBase? vfx)
    {
        if (vfx?.gameObject is not { } effect) return;
        vfx.KeepMaterials();
        foreach (var renderer in effect.GetAllInChildren<Renderer>())
        {
            // Particles without a material are drawn with the plain shader.
            if (!renderer.Enabled || renderer is not ParticleRenderer && renderer.SharedMaterial == null) continue;
            SwapPlainShader(renderer);
            Clip(renderer);
        }
    }

    /// <summary>Clips the effects on a character.</summary>
    public void AddCharModelVfx(Character? character)
    {
        if (character?.transform is not { } root) return;
        foreach (var effect in EffectsBelow(root)) AddVfxChild(effect);
    }

    /// <summary>True if the character has anything that can be clipped.</summary>
    public bool AddCharModelChild(Character? character) => character is { MaterialRenderers.Count: > 0 };

    public abstract void ClearMask();

    protected virtual void Clip(Renderer renderer)
    {
        if (ClippingMaterial(renderer) is not { } material) return;
        material.Set(MaterialManager.ShaderPropId_VFXType, Clips);
        material.Set(MaterialManager.ShaderPropId_UIMaskRect, m_uiMaskRange);
    }

    protected static void Unclip(Renderer renderer) => ClippingMaterial(renderer)?.Set(MaterialManager.ShaderPropId_VFXType, ShowsAll);

    protected override void OnFirstFrame()
    {
        _hasStarted = true;
        CheckMask();
    }

    protected override void OnLateFrame()
    {
        // The mask, the list or the panel may have been moved or resized.
        if (!Measure().Equals(m_uiMaskRange)) CheckMask();
    }

    protected override void OnParentChanged()
    {
        if (_hasStarted) CheckMask();
    }

    private static List<VFXBase> EffectsBelow(Transform root) =>
        VFXManager.Instance.FindAll(vfx => vfx.transform != null && vfx.transform.IsChildOf(root));

    private Vector4 Measure()
    {
        if (UIManager.Instance.GetCameraUI(0) is not { } camera) return m_uiMaskRange;
        var (rect, toScreen) = (RectTransform.Rect, camera.Projection * camera.View * Transform.LocalToWorld);
        var (min, max) = (toScreen.MultiplyPoint(rect.Min), toScreen.MultiplyPoint(rect.Max));
        return new Vector4(min.x, min.y, max.x, max.y);
    }

    // Reading Renderer.Material creates a copy, so that is only done if the shader supports clipping.
    private static Material? ClippingMaterial(Renderer renderer) =>
        renderer.SharedMaterial is { } shared && shared.HasProperty(MaterialManager.ShaderPropId_VFXType) ? renderer.Material : null;

    private static void SwapPlainShader(Renderer renderer)
    {
        var plain = renderer.SharedMaterial;
        if (plain != null && plain.Shader.Name != MaterialManager.ShaderVFXBase) return;
        if (MaterialManager.Instance.Get(MaterialManager.ShaderVFXBaseMask) is not { } masking) return;
        if (plain != null) masking.CopyFrom(plain);
        renderer.Material = masking;
    }
}
