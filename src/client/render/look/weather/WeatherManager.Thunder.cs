/*
 * Alternates between a pause and a flash, in which a curve drives the strength of a lightmap mixed
 * into the scenery and the ambient light of the characters. UpdateThunder runs this cycle,
 * StartFlash and EndFlash mark its borders, and a curve that isn't null means that a flash is in
 * progress. Changing or pausing the weather also calls EndFlash, so a flash doesn't outlast
 * either.
 */
using Common;
using VeRazov;

namespace Mirad;

// Every few seconds the sky lights up.
public sealed partial class WeatherManager
{
    private const int DefaultThunderLightmapIndex = 10, ThunderCurves = 2;
    private const float DefaultThunderTime = 1, ShortestPause = 3, LongestPause = 6;

    private float m_thunderInternalTime = 5, m_thunderCurrentTime, m_thunderTotalTime;
    /// <summary>The curve of the current flash; null between flashes.</summary>
    private Curve? m_thunderIntensityCurve;

    private static List<MeshRenderer> Scenery => SceneLoader.Instance.ListSceneMeshRenders;

    /// <summary>
    /// A curve without keys counts as one second long, as does having no curve.
    /// </summary>
    public float ThunderIntensityCurveTime => m_thunderIntensityCurve is { Keys.Count: > 0 } curve ? curve.Length : DefaultThunderTime;

    private void UpdateThunder(float dt)
    {
        // The pause runs down only between flashes. Once it is used up, StartFlash must succeed,
        // which guarantees the curve that the next line reads.
        if (m_thunderIntensityCurve == null && ((m_thunderInternalTime -= dt) > 0 || !StartFlash())) return;
        var strength = m_thunderIntensityCurve!.Evaluate(m_thunderCurrentTime);
        UpdateLightmapIntensity(strength);
        m_thunderCurrentTime += dt;
        // Strength 0 gives an intensity of 1, the same value that EndFlash restores, and 0.5 gives
        // 2.
        if (m_thunderCurrentTime < m_thunderTotalTime) UpdateEntityAmbientLightIntensity(2 * strength + 1);
        else EndFlash();
    }

    private bool StartFlash()
    {
        m_thunderIntensityCurve = GameConfigManager.Instance.GetThunderIntensityCurve(Dice.Range(0, ThunderCurves));
        if (m_thunderIntensityCurve == null)
        {
            // No lightning curves are configured, so the weather continues without it.
            _now.Type = _now.Type == WeatherType.ThunderRain ? WeatherType.Rain : WeatherType.Normal;
            // With this type Update no longer calls UpdateThunder, until SetSceneWeather sets a
            // thunder type again.
            return false;
        }
        (m_thunderCurrentTime, m_thunderTotalTime) = (0, ThunderIntensityCurveTime);
        EnableThunderEffect(true);
        return true;
    }

    private void EndFlash()
    {
        // Without this check, a call between flashes would draw a new pause and reset the shadow
        // strength.
        if (m_thunderIntensityCurve == null) return;
        m_thunderIntensityCurve = null;
        m_thunderInternalTime = Dice.Range(ShortestPause, LongestPause);
        UpdateEntityAmbientLightIntensity(1);
        EnableThunderEffect(false);
    }

    public void EnableThunderEffect(bool enable)
    {
        var flash = LightingManager.Instance.GetLightmapDatasTexture(DefaultThunderLightmapIndex, 0);
        if (flash != null)
        {
            foreach (var renderer in Scenery)
                if (renderer != null)
                    renderer.SharedMaterial?.Set(MaterialManager.ShaderPropId_MixLightmap, enable ? flash : null);
        }
        // The keyword is enabled only if there is a texture to mix in. Without one, the flash
        // still has its sound and lights up the characters.
        EnableLightmapIntensity(enable && flash != null);
        if (enable) SFXManager.Instance.Play2DSound("Sounds/speech/thunder1");
        else ShadowManager.Instance.SetShawdowValue(GameConfigManager.Instance.shadowValue);
    }

    public void EnableLightmapIntensity(bool enable)
    {
        foreach (var renderer in Scenery)
        {
            if (renderer == null || renderer.SharedMaterial is not { } material) continue;
            if (enable) material.EnableKeyword(MaterialManager.MixLightmapKeyWords);
            else material.DisableKeyword(MaterialManager.MixLightmapKeyWords);
        }
    }

    public void UpdateLightmapIntensity(float value)
    {
        foreach (var renderer in Scenery)
            if (renderer != null)
                renderer.SharedMaterial?.Set(MaterialManager.ShaderGlobalPropId_MixlightmapIntensity, value);
    }

    public void UpdateEntityAmbientLightIntensity(float intensity)
    {
        foreach (var entity in Scene.entities?.GetAll() ?? [])
            if (entity is Character character && !character.IsPatternEntity())
                character.SetAmbientLightIntensity(intensity);
    }
}
