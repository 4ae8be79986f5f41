using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The trail of a fast character: a frozen, glowing copy of its model that fades within a few frames.</summary>
public sealed class CharacterSkinPhantom : Character
{
    public const float MaxFadeAlphaValue = 0.2f;
    // Blended additively, with back faces culled.
    private const int BlendByAlpha = 5, BlendFully = 1, CullBack = 2;

    private static uint m_phantomID = 1;

    private Material? _light;
    private int m_fadeFrame;

    public static uint GenPhantomID() => m_phantomID++;

    /// <summary>False when the target has no visible model.</summary>
    public bool Create(Character? target)
    {
        if (target?.MoveTransform.OrNull() is not { } body) return false;
        m_code = GenPhantomID();
        m_gameObject = new GameObject("Phantom");
        ImplementRimLightMaterial(RawCloneSkin(target, body));
        return true;
    }

    // Copies only the objects: with a real skin the copy would load and play everything that the original does.
    private Transform RawCloneSkin(Character target, Transform body)
    {
        var copy = EngineObject.Clone(body.GameObject).Transform;
        copy.SetParent(m_gameObject!.Transform, false);
        copy.SetPositionAndRotation(body.Position, body.Rotation);
        copy.LocalScale = body.WorldScale;
        KivoUtils.SetLayer(copy, target.Layer, recursive: true);
        foreach (var clips in copy.GetAllInChildren<ClipPlayer>(true)) clips.Enabled = false;
        // Otherwise the copy of the local player would fire the map's triggers.
        foreach (var shape in copy.GetAllInChildren<Collider>(true)) shape.Enabled = false;
        return copy;
    }

    private void ImplementRimLightMaterial(Transform copy)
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

    private void SetMaterialColorAlpha(float alpha) => _light.OrNull()?.Set(MaterialManager.ShaderPropId_Color, new Color(1, 1, 1, alpha));

    public override void Update(float elapsedTime) => UpdateSkinEffect(elapsedTime);

    /// <summary>Fades, also while the scene is paused.</summary>
    public override void UpdateSkinEffect(float dt)
    {
        var frames = GameConfigManager.Instance.MaxFadeFrame;
        if (m_fadeFrame >= frames)
        {
            GameSceneManager.Instance.entities?.Remove(m_code);
            return;
        }
        m_fadeFrame = Math.Min(m_fadeFrame + GameSceneManager.Instance.UsualFrames(dt), frames);
        SetMaterialColorAlpha((float)(frames - m_fadeFrame) / frames * MaxFadeAlphaValue);
    }

    private void ResetMaterial() => MaterialManager.Instance.Free(ref _light);

    public override void Uninitialize()
    {
        // Otherwise it would still be drawn in this frame, with a material that another phantom may be using by then.
        m_gameObject.OrNull()?.SetActive(false);
        ResetMaterial();
        base.Uninitialize();
    }
}
