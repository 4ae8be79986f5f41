/*
 * Drives three kinds of effect on UI images through their materials: frame animation, a swelling
 * or sweeping title, and grey. For a title, GetUISpriteEffect registers the image and returns a
 * material for the caller to put on it, UpdateEffect writes new shader values to the registered
 * entries, and FreeUISpriteEffect undoes both. Grey copies are kept in one table from source to
 * copy, and in another from copy to source for the way back.
 */
using System.Runtime.CompilerServices;

namespace Mirad;

// UI images that glow, move or turn grey.
public partial class MaterialManager
{
    private const float SweepPerSecond = 100, SwellPerUnit = 100;

    private enum TitleEffectType { None, Scale, Light }

    private struct MaterialEffect
    {
        public Image grahic;
        public Sprite? sprite;
        public Material materaial;
        public TitleEffectType effectType;
        public RectTransform rectTransform;
        /// <summary>How far the light has run.</summary>
        public float param;
    }

    /// <summary>The scale and alpha of a title's second image.</summary>
    public static Vector2 GlobalAchiTitleScaleParams { get; private set; }

    private readonly Dictionary<string, Material> uiFramMaterial = [];
    private readonly List<MaterialEffect> m_titleEffectImage = new(20);
    private readonly Dictionary<Material, Material> m_cachedGrayMaterials = [];

    // Persistent panels may still use grey copies after the cache was cleared, so their originals are stored here.
    private readonly ConditionalWeakTable<Material, Material> _graySources = [];
    private float m_effectTime;

    /// <summary>Plays the frames of an image. Its row in the setup texts has columns, rows, frames and speed.</summary>
    public Material? GetUIFramMaterial(string name)
    {
        // The first row needs at least four values; further ones are ignored.
        if (globalSetupTextData.Get(name)?.Param2 is not [[var a, var b, var c, var d, ..], ..])
        {
            Log.Warning($"找不到帧动画配置{name}"); // "No configuration for frame animation"
            return null;
        }
        // The key is made of the numbers, not the name: two names with 4, 2, 8 and 10 share the
        // material 4_2_8_10.
        var key = $"{a}_{b}_{c}_{d}";
        if (uiFramMaterial.TryGetValue(key, out var known)) return known;
        if (Get(UISpriteFrame) is not { } material) return null;
        material.Set(ShaderGlobalPropId_UIFrameParam, new Vector4(a, b, c, d));
        return uiFramMaterial[key] = material;
    }

    /// <summary>A material that lets a title's image grow and fade. For any other effect the image keeps its own.</summary>
    public Material? GetUISpriteEffect(Image? image, int effectType)
    {
        if (image == null) return null;
        // An image that is already registered keeps the material it has; a second entry would
        // remain after RemoveGraphic, which takes out one.
        if (HasContainGraphic(image) || (TitleEffectType)effectType != TitleEffectType.Scale) return image.Material;
        if (Get(UISpriteEffectScale) is not { } material) return image.Material;
        var plain = MaterialOf(image);
        material.CopyFrom(plain);
        // Starts without keywords, then turns on the one that matches the shader the image had
        // before, so none is left from a previous user.
        material.ClearKeywords();
        material.SetPass(ShaderPass_UISpriteScale, true);
        if (plain.Shader.Name == UISpriteHorizontal) material.EnableKeyword(HorizonalKeyWords);
        if (plain.Shader.Name == UISpriteVerticall) material.EnableKeyword(VerticalKeyWords);
        if (plain.Shader.Name == UISpriteMask) material.EnableKeyword(AlphaMaskKeyWords);
        m_titleEffectImage.Add(new()
        {
            grahic = image, sprite = image.Sprite, materaial = material, effectType = TitleEffectType.Scale, rectTransform = image.RectTransform,
        });
        return material;
    }

    public void FreeUISpriteEffect(Image? image)
    {
        // RemoveGraphic returns false for an image that isn't registered, which keeps that image's
        // own material out of the pool.
        if (image == null || !RemoveGraphic(image) || image.Material is not { } material) return;
        // Get hands out pooled materials with their old values, so the pass and the mask are reset
        // before Free.
        material.SetPass(ShaderPass_UISpriteScale, false);
        material.Set(ShaderPropId_MaskTex, (Texture?)null);
        Free(material);
        image.Material = null;
    }

    public bool HasContainGraphic(Graphic graphic) => m_titleEffectImage.FindIndex(effect => ReferenceEquals(effect.grahic, graphic)) >= 0;

    public bool RemoveGraphic(Graphic graphic)
    {
        var at = m_titleEffectImage.FindIndex(effect => ReferenceEquals(effect.grahic, graphic));
        if (at >= 0) m_titleEffectImage.RemoveAt(at);
        return at >= 0;
    }

    public void UpdateEffect(float dt)
    {
        if (m_titleEffectImage.Count == 0) return;
        m_effectTime += dt;
        // Wraps the phase of the curves: 0.75 + 0.5 becomes 0.25. One phase serves the whole list,
        // so the titles swell in step.
        if (m_effectTime > 1) m_effectTime -= 1;
        var config = GameConfigManager.Instance;
        GlobalAchiTitleScaleParams = new(config.AchiTitleOffset.Evaluate(m_effectTime) * SwellPerUnit, config.AchiTitleAlpha.Evaluate(m_effectTime));
        var camera = UIManager.Instance.GetCameraUI(0);
        // The shared scale and alpha are already updated here, even when there is no camera to
        // place the images.
        if (camera == null) return;
        for (var i = 0; i < m_titleEffectImage.Count; i++)
        {
            var effect = m_titleEffectImage[i];
            if (effect.grahic == null) continue;
            var place = camera.WorldToScreen(effect.rectTransform.TransformPoint(effect.rectTransform.Rect.Center));
            if (effect.effectType == TitleEffectType.Scale)
            {
                effect.materaial.Set(ShaderPropID_VertexEffectParams,
                    new Vector4(place.x, place.y, GlobalAchiTitleScaleParams.x, GlobalAchiTitleScaleParams.y));
                continue;
            }
            effect.param += dt * SweepPerSecond;
            effect.materaial.Set(ShaderPropID_VertexEffectColor, new Color(0.5f, 0.5f, 0.5f, 1));
            // The light runs 100 units a second and starts again at the image's width: a param of
            // 250 on a width of 200 gives 50.
            effect.materaial.Set(ShaderPropID_VertexEffectParams, new Vector4(place.x, effect.param % effect.rectTransform.Rect.Width, 0, 0));
            // The entry is a struct copy, so without this the advanced param would be lost.
            m_titleEffectImage[i] = effect;
        }
    }

    public bool IsGraphicGrey(Graphic? graphic) => graphic?.Material is { } material && material.IsKeywordEnabled(GrayColorKeyWord);

    /// <summary>Widgets with the same material share its grey copy.</summary>
    public void TryModifyMaskableGraphicMaterialGrey(Graphic? graphic)
    {
        // A grey copy must not become a source itself, or the way back would end at a grey
        // material.
        if (graphic == null || IsGraphicGrey(graphic)) return;
        var source = MaterialOf(graphic);
        if (!m_cachedGrayMaterials.TryGetValue(source, out var grey))
        {
            m_cachedGrayMaterials.Add(source, grey = new Material(source));
            grey.EnableKeyword(GrayColorKeyWord);
            _graySources.Add(grey, source);
        }
        graphic.Material = grey;
    }

    public void TryModifyMaskableGraphicMaterialDefault(Graphic? graphic)
    {
        if (graphic?.Material is not { } shown) return;
        // Copies made above lead back to their source. MaterialOf used the default material for
        // null, so that one becomes null again. A material that isn't in the table only has its
        // keyword turned off.
        if (_graySources.TryGetValue(shown, out var source))
            graphic.Material = ReferenceEquals(source, CanvasPicture.DefaultMaterial) ? null : source;
        else shown.DisableKeyword(GrayColorKeyWord);
    }

    private static Material MaterialOf(Graphic graphic) => graphic.Material is { } own ? own : CanvasPicture.DefaultMaterial;
}
