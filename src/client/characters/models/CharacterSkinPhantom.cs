using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>What a fast character leaves behind: a frozen, shining copy of its look that fades within a few frames.</summary>
public sealed class CharacterSkinPhantom : Character
{
    public const float MaxFadeAlphaValue = 0.2f;
    // It adds its light to what lies behind it, and only its front shows.
    const int BlendByAlpha = 5, BlendFully = 1, CullBack = 2;

    static uint m_phantomID = 1;

    Material? _light;
    int m_fadeFrame;

    public static uint GenPhantomID() => m_phantomID++;

    /// <summary>False when the target shows nothing.</summary>
    public bool Create(Character? target)
    {
        if (target?.MoveTransform.OrNull() is not { } body) return false;
        m_code = GenPhantomID();
        m_gameObject = new GameObject("Phantom");
        ImplementRimLightMaterial(RawCloneSkin(target, body));
        return true;
    }

    // A copy only: with a skin of its own it would load and play what its original does.
    Transform RawCloneSkin(Character target, Transform body)
    {
        var copy = EngineObject.Clone(body.GameObject).Transform;
        copy.SetParent(m_gameObject!.Transform, false);
        copy.SetPositionAndRotation(body.Position, body.Rotation);
        copy.LocalScale = body.WorldScale;
        KivoUtils.SetLayer(copy, target.Layer, recursive: true);
        foreach (var clips in copy.GetAllInChildren<ClipPlayer>(true)) clips.Enabled = false;
        // The copy of the local player would set off the map's triggers.
        foreach (var shape in copy.GetAllInChildren<Collider>(true)) shape.Enabled = false;
        return copy;
    }

    void ImplementRimLightMaterial(Transform copy)
    {
        _light = MaterialManager.Instance.Get(MaterialManager.ShaderTransparentRimLight);
        if (_light == null) return;
        var config = GameConfigManager.Instance;
        _light.Set(MaterialManager.ShaderPropId_RimColor, config.m_rimColor);
        _light.Set(MaterialManager.ShaderPropId_RimIntensity, config.m_rimLightIntensity);
        _light.Set(MaterialManager.ShaderPropId_RimPower, config.m_rimLightPower);
        _light.Set(MaterialManager.ShaderPropId_SrcBlend, BlendByAlpha);
        _light.Set(MaterialManager.ShaderPropId_DstBlend, BlendFully);
        _light.Set(MaterialManager.ShaderPropId_ZCull, CullBack);
        SetMaterialColorAlpha(MaxFadeAlphaValue);
        foreach (var renderer in copy.GetAllInChildren<Renderer>(false))
            renderer.SharedMaterials = [.. Enumerable.Repeat(_light, renderer.SharedMaterials.Length)];
    }

    void SetMaterialColorAlpha(float alpha) => _light.OrNull()?.Set(MaterialManager.ShaderPropId_Color, new Color(1, 1, 1, alpha));

    public override void Update(float elapsedTime)
    {
        int frames = GameConfigManager.Instance.MaxFadeFrame;
        if (m_fadeFrame++ < frames) SetMaterialColorAlpha((float)(frames - m_fadeFrame) / frames * MaxFadeAlphaValue);
        else GameSceneManager.Instance.entities?.Remove(m_code);
    }

    void ResetMaterial() => MaterialManager.Instance.Free(ref _light);

    public override void Uninitialize()
    {
        // It would show for the rest of the frame, in a material that is somebody else's by then.
        m_gameObject.OrNull()?.SetActive(false);
        ResetMaterial();
        base.Uninitialize();
    }
}
