using Mirad;

namespace VisualEffect;

/// <summary>Animates the waves of a water surface and, depending on the player's settings, renders its reflection and refraction.</summary>
public sealed class WaterHelper : MirrorSurface
{
    private const string Setting = "Water";
    private const float One = 1, Zero = 0, SourceAlpha = 5, OneMinusSourceAlpha = 10;
    private const double SecondsOfAWave = 20;

    private static readonly int s_flow = Shader.PropertyId("_FlowParams"), s_water = Shader.PropertyId("_WaterParams"),
        s_offset = Shader.PropertyId("_WaveOffset"), s_scale = Shader.PropertyId("_WaveScale");

    /// <summary>A bit for each layer that is visible in the water.</summary>
    public int m_reflectionMask = -1;

    private Quality m_quality = Quality.High;
    private RenderTexture? m_reflectTexture, m_refractTexture;

    /// <summary>Each level renders the scene once more.</summary>
    public enum Quality { Low = 0, Medium = 1, High = 2 }

    public int ReflectionMask => m_reflectionMask & ~LayerUtils.Hide_Mask;
    public bool UseReflection => m_quality > Quality.Low;
    public bool UseRefraction => m_quality > Quality.Medium;

    public static Quality GetQuality() => (Quality)StoredSettings.GetInt(Setting, (int)Quality.High);

    /// <summary>Applies to the water of this scene; if there is none, to all water created later.</summary>
    public static void SetQuality(Quality quality)
    {
        var surfaces = FindAllOfType<WaterHelper>();
        foreach (var surface in surfaces) surface.m_quality = quality;
        if (!surfaces.Any()) StoredSettings.SetInt(Setting, (int)quality);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_quality = GetQuality();
    }

    protected override void OnDisabled()
    {
        RTCameraUtils.Release(m_reflectTexture);
        RTCameraUtils.Release(m_refractTexture);
        m_reflectTexture = m_refractTexture = null;
        if (m_render.OrNull()?.SharedMaterial.OrNull() is { } material) Blend(material, opaque: false);
    }

    protected override void OnFrame()
    {
        if (m_render.OrNull()?.Material.OrNull() is not { } material) return;
        var flow = material.GetVector(s_flow);
        var scale = new Vector4(1, 1, 0.4f, 0.45f) * material.GetVector(s_water).x;
        material.Set(s_scale, scale);
        material.Set(s_offset, new Vector4(Drift(flow.x * scale.x), Drift(flow.y * scale.y), Drift(flow.z * scale.z), Drift(flow.w * scale.w)));

        // The waves repeat, so only the fraction is used; a large offset would lose precision.
        static float Drift(float speed) => (float)Math.IEEERemainder(Clock.LevelTime / SecondsOfAWave * speed, 1);
    }

    protected override void Prepare(Material material, Camera viewer)
    {
        Blend(material, opaque: UseRefraction);
        if (!UseReflection) return;
        RTCameraUtils.Fit(ref m_reflectTexture, viewer.PixelWidth, viewer.PixelHeight);
        RTCameraUtils.ReflectionRender(m_reflectTexture, viewer, Transform.Position, Transform.Up, 0, ReflectionMask);
        material.EnableKeyword(MaterialManager.RelflectionKeyWords);
        material.Set(MaterialManager.ShaderPropId_ReflectionTex, m_reflectTexture);
        if (!UseRefraction) return;
        RTCameraUtils.Fit(ref m_refractTexture, viewer.PixelWidth, viewer.PixelHeight);
        RTCameraUtils.RefractionRender(m_refractTexture, viewer, Transform.Position, Transform.Up, ReflectionMask);
        material.EnableKeyword(MaterialManager.RelfractionKeyWords);
        material.Set(MaterialManager.ShaderPropId_RefractionTex, m_refractTexture);
    }

    /// <param name="opaque">The surface draws what is under it itself.</param>
    private static void Blend(Material material, bool opaque)
    {
        material.ClearKeywords();
        material.Set(MaterialManager.ShaderPropId_SrcBlend, opaque ? One : SourceAlpha);
        material.Set(MaterialManager.ShaderPropId_DstBlend, opaque ? Zero : OneMinusSourceAlpha);
    }
}
