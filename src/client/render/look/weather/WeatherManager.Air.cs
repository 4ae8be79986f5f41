using Common;
using VisualEffect;
using VisualEffect.PostProcessing;
using ZuzOzidi;

namespace Mirad;

// Fog, light, sky and colours of the weather.
public sealed partial class WeatherManager
{
    private sealed partial class Shown
    {
        public VFXBase? Effect;
        public GameObject? Sky;
        public Material? SkyMaterial;
        /// <summary>The tint that the sky had at first. Other maps may use the same material.</summary>
        public Color? SkyTint;
        public Air? OfScene, BeforeLoan;
    }

    /// <summary>What the scene itself has set. It comes back with the next map, which may have the same scene and no weather.</summary>
    private sealed record Air(bool Fog, Color FogColor, float Start, float End, AmbientMode Mode, Color Ambient, Color Background, float Far)
    {
        public static Air? Of(Camera? camera) => camera == null ? null : new(RenderSettings.Fog, RenderSettings.FogColor,
            RenderSettings.FogStart, RenderSettings.FogEnd, RenderSettings.AmbientMode, RenderSettings.AmbientColor, camera.Background, camera.Far);

        public (Color, float, float) Haze => (FogColor, Start, End);
    }

    /// <summary>What the map's first weather leaves out is as in the scene, also when it comes back. Any other one leaves it unchanged.</summary>
    private bool IsOfMap(MapWeatherData row) => row.ID == m_sceneDefaultWeatherID;

    private static (Color, float, float)? FogOf(MapWeatherData row) =>
        row.FrogParam is [var start, var end, ..] && KivoUtils.ParseColor(row.FrogRGB) is { } fog ? (fog, start, end) : null;

    private static Color? LightOf(MapWeatherData row) => KivoUtils.ParseColor(row.EvironmentRGB) is { } light ? light * row.EvironmentParam : null;

    /// <summary>Black leaves the sky as it is.</summary>
    private static Color? SkyOf(MapWeatherData row) => KivoUtils.ParseColor(row.skyboxRGB) is { } sky && !IsBlack(sky) ? sky : null;

    private static bool IsBlack(Color color) => color is { r: < 0.001f, g: < 0.001f, b: < 0.001f };

    private void BringBackAir()
    {
        if (_now.SkyTint is { } tint) SetSceneSkyboxTintColor(tint);
        if (_now.OfScene is not { } air) return;
        BringBack(air);
        SetSceneColorCorrection(0, 0);
    }

    private void BringBack(Air air)
    {
        BringBackFog(air);
        SetSceneAmbient(air.Ambient, 1, (int)air.Mode);
    }

    private void BringBackFog(Air air)
    {
        SetSceneFog(air.FogColor, air.Start, air.End, air.Fog);
        CameraManager.Instance.SetCameraBackgroundColor(air.Background);
        CameraManager.Instance.SetCameraFarClipPlane(air.Far);
    }

    /// <summary>Lets other scenery set fog and light, until they are taken back.</summary>
    public void LendAir() => _now.BeforeLoan ??= Air.Of(CameraManager.Instance.mainCamera);

    public void TakeAirBack()
    {
        if (_now.BeforeLoan is { } air) BringBack(air);
        _now.BeforeLoan = null;
    }

    public void InitSceneWeatherEnvironmentSetting()
    {
        if (_now.Row is not { } row) return;
        InitSceneWeatherFogSetting();
        if (LightOf(row) is { } light) SetSceneAmbient(light, 1, (int)AmbientMode.Flat);
        if (SkyOf(row) is { } sky) SetSceneSkyboxTintColor(sky);
        SetSceneColorCorrection(row.ColorCorrection, _now.ChangeSeconds);
        LightingManager.Instance.SwitchSceneLightmapInfo(Scene.levelName, row.Lightmap, 0);
    }

    public void InitSceneWeatherFogSetting()
    {
        if (_now.Row is not { } row) return;
        if (FogOf(row) is var (fog, start, end)) SetSceneFog(fog, start, end, row.OPENFROG > 0);
        else if (IsOfMap(row) && _now.OfScene is { } air) BringBackFog(air);
    }

    /// <summary>Everything beyond the fog's end distance is culled.</summary>
    public void SetSceneFog(Color fogColor, float startDistance, float endDistance, bool fog)
    {
        RenderSettings.Fog = fog;
        (RenderSettings.FogColor, RenderSettings.FogStart, RenderSettings.FogEnd) = (fogColor, startDistance, endDistance);
        CameraManager.Instance.SetCameraBackgroundColor(fogColor);
        CameraManager.Instance.SetCameraFarClipPlane(endDistance + 1);
        if (fog) Shader.EnableKeyword(MaterialManager.GlobalLinearFog);
        else Shader.DisableKeyword(MaterialManager.GlobalLinearFog);
    }

    public void SetSceneAmbient(Color ambientColor, float ambientIntensity, int mode)
    {
        RenderSettings.AmbientMode = (AmbientMode)mode;
        RenderSettings.AmbientColor = ambientColor * ambientIntensity;
    }

    /// <summary>Black leaves the sky as it is.</summary>
    public void SetSceneSkyboxTintColor(Color tintColor)
    {
        if (IsBlack(tintColor)) return;
        _now.SkyTint ??= GetSkyboxTintColor();
        SkyMaterial.OrNull()?.Set(MaterialManager.ShaderPropId_Color, tintColor);
    }

    public Color? GetSkyboxTintColor() => SkyMaterial.OrNull() is { } sky && sky.HasProperty(MaterialManager.ShaderPropId_Color) ? sky.Color : null;

    public void EnableSkyBox(bool enable)
    {
        if (FindSky() is { } sky) KivoUtils.SetActiveSelf(sky, enable);
    }

    private Material? SkyMaterial => _now.SkyMaterial = _now.SkyMaterial.OrNull() ?? FindSky()?.Get<MeshRenderer>()?.SharedMaterial;

    private GameObject? FindSky()
    {
        if (_now.Sky == null) _now.Sky = GameObject.Find("skybox_" + Scene.levelName);
        return _now.Sky != null ? _now.Sky : null;
    }

    /// <summary>Gives the picture the colours of the weather, after somebody else has changed them.</summary>
    public void ShowColors()
    {
        if (_now.Row is { ColorCorrection: > 0 } row) SetSceneColorCorrection(row.ColorCorrection, 0);
    }

    /// <param name="lutTexID">The id of the colour lookup texture; below 1 for none.</param>
    public void SetSceneColorCorrection(int lutTexID, float changeTime)
    {
        const int Type = (int)CVisualEffectType.ColorCorrection;
        var effects = VisualEffectManager.Instance;
        if (lutTexID < 1)
        {
            if (effects.IsEffectComponentEnabled(Type))
                (effects.GetVisualEffect(Type) as LUTColorCorrectionComponent)?.RevertLut();
            return;
        }
        if (TextureLoader.SyncloadTexture($"Textures/png/ColorCorrection/{lutTexID}", AssetsUtils.m_extPng) is not { } colors)
            return;
        (colors.Wrap, colors.Filter) = (TextureWrap.Clamp, TextureFilter.Bilinear);
        (effects.EnableVisualEffect(CVisualEffectType.ColorCorrection, true) as LUTColorCorrectionComponent)?.SetLUT(colors, changeTime);
    }

    /// <summary>The weather effect that follows the camera, such as snow.</summary>
    public void SetSceneWeatherVFX(string? vfxPath)
    {
        if (_now.Effect != null) VFXManager.Instance.Remove(_now.Effect.id);
        _now.Effect = null;
        var camera = CameraManager.Instance.mainCamera;
        if (string.IsNullOrEmpty(vfxPath) || camera == null || VFXManager.Instance.Load(vfxPath) is not { transform: { } place } effect)
            return;
        _now.Effect = effect;
        place.SetParent(camera.Transform);
        KivoUtils.Reset(place);
        KivoUtils.SetLayer(place, LayerUtils.Default, recursive: true);
        effect.Play(false);
    }
}
