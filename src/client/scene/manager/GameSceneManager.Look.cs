using Common;
using VisualEffect;
using VisualEffect.PostProcessing;
using VeRazov;
using ZuzOzidi.VFX;

namespace Mirad;

// The scene's light, colours and sounds.
public partial class GameSceneManager
{
    /// <summary>What makes the light of a map change.</summary>
    public const int MapChangeTriggerType_MonsterBorn = 1, MapChangeTriggerType_MonsterDead = 2;

    // Indices in the entries of the map columns "MapChange" and "MapChangeParam".
    private const int MapChangeTriggerTypeIndex = 0, MapChangeMonsterIDIndex = 1;
    private const int MapChangeParamsLightmapSwitchTime = 0, MapChangeParamsLightmapIndex = 1, MapChangeParamsSceneSaturationIndex = 2,
        MapChangeParamsSceneContrastIndex = 3, MapChangeParamsSceneBrightnessIndex = 4;

    private const int FramesBeforeMusic = 15;

    private sealed partial class OfMap
    {
        public string WantedMusic = "";
        /// <summary>Null for the map's own.</summary>
        public MapLight? Light;
    }

    private int m_gameFPS = -1;
    private Text? m_glFontText;

    private sealed record MapLight(float Saturation, float Contrast, float Brightness, VisualEffectAction? Reached);

    /// <summary>The target frame rate.</summary>
    public int GameFPS => m_gameFPS;

    /// <summary>How many frames of the usual length this one counts for, at least one. What is timed in frames would last ten times as long on a
    /// slow machine.</summary>
    internal int UsualFrames(float dt) => Math.Max((int)MathF.Round(dt * m_gameFPS), 1);

    public void SettingGameFPS(bool paused = false)
    {
        var config = GameConfigManager.Instance;
        if (!paused)
        {
            var strong = Root.SupportFeatureHighPerformance;
            if (m_sceneModelLod == SceneModelL0D.LOD1) m_gameFPS = strong ? config.m_targetLod1FPS : config.m_lowPerformaceLod1TargetFPS;
            else m_gameFPS = strong ? config.m_targetFPS : config.m_lowPerformaceTargetFPS;
        }
        App.TargetFrameRate = paused ? config.m_applicationPausedTargetFPS : m_gameFPS;
    }

    /// <summary>Does nothing, since the screen is never dimmed.</summary>
    public void ResetAppBrightness() { }

    /// <summary>Does nothing: a desktop dims its screen itself.</summary>
    public void ImplementAppBrightness(int idleFrames) { }

    /// <param name="music">Empty for the level's own.</param>
    public void TryPlaySceneMusicAndAmbient(string music)
    {
        if (music.Length == 0) music = m_levelBGMusic;
        _map.WantedMusic = music;
        if (music.Length == 0 || !ResourcesUtils.ExistBundleAsset(ResourcesUtils.GetAssetFullPath(music, ".mp3"), out var entry))
            return;
        if (DownLoadAssetHelper.IsAssetsExistOrDownloadImmediate(entry, PlayLate)) ChangeMusic(music);

        void PlayLate()
        {
            if (music == _map.WantedMusic) ChangeMusic(music);
        }
    }

    private static void ChangeMusic(string music)
    {
        SFXManager.Instance.StopMusic();
        Root.AssetLoadingCoro.OrNull()?.StopAllTasks();
        Root.AssetLoadingCoro.OrNull()?.StartTask(PlaySceneMusic(music, FramesBeforeMusic));
    }

    private static System.Collections.IEnumerator PlaySceneMusic(string music, int frames)
    {
        for (var frame = 0; frame < frames; frame++) yield return Wait.EndOfFrame;
        if (!SFXManager.Instance.IsPlayMusic(music)) SFXManager.Instance.PlayMusic(music, true);
    }

    public void EnableImplementGlow(bool enable)
    {
        var effects = VisualEffectManager.Instance;
        effects.EnableVisualEffect(CVisualEffectType.Glow, false);
        if (enable && MapGlow is { } look)
        {
            (effects.EnableVisualEffect(CVisualEffectType.Glow, true) as GlowComponent)?
                .Set(look.Glow_Intensity, look.Glow_PixelOffset, (int)look.BlurIterations, true, LayerUtils.GlowEffect_Mask);
        }
        VFXHelper.UpdateGlow();
    }

    /// <summary>Null where the map doesn't glow, or the device can't afford it.</summary>
    private ArtData? MapGlow
    {
        get
        {
            if (m_mapSettingData is not { } map || m_sceneVFXLod == SceneModelL0D.LOD1 || !CanAffordEffects) return null;
            if (m_mapAIGVGIDs?.Contains(map.MapAi) == true && !IsMainScene) return null;
            return ArtData.Get(map.MapRes) is { Glow_Intensity: > 0 } look ? look : null;
        }
    }

    // Cinematics do without.
    private static bool CanAffordEffects =>
        Root.SupportFeatureHighPerformance && GameSettingManager.Instance.IsHighQualitySetting && !CameraManager.Instance.IsLent;

    public void EnableImplementWiggle(bool enable)
    {
        var effects = VisualEffectManager.Instance;
        effects.EnableVisualEffect(CVisualEffectType.Wiggle, false);
        if (!enable || !CanAffordEffects) return;
        if (WeatherManager.Instance.MapWeatherInfo is not { WiggleIntensity: > 0, WiggleCenter: [var x, var y, ..] } row)
            return;
        (effects.EnableVisualEffect(CVisualEffectType.Wiggle, true) as WiggleComponent)?
            .SetRangeWiggle(row.WiggleIntensity, row.WiggleSize, new Vector2(x, y), row.WiggleRange);
    }

    /// <summary>Preloads the lightmaps that a monster's appearance activates.</summary>
    internal void LoadMapChangeLightmapData()
    {
        if (m_mapSettingData is { MapChange.Count: > 0, MapChangeParam: { Count: > MapChangeParamsLightmapIndex } look })
            LightingManager.Instance.LoadLightmapInfo(m_levelName, (int)look[MapChangeParamsLightmapIndex]);
    }

    internal void TryDoMapChangeLightmap(int monster, int what)
    {
        if (m_mapSettingData is { MapChangeParam: { Count: > MapChangeParamsSceneBrightnessIndex } look } && ChangesLight(monster, what))
            ChangeLight(look, what == MapChangeTriggerType_MonsterBorn);
    }

    private bool ChangesLight(int monster, int what)
    {
        var changes = m_mapSettingData?.MapChange ?? [];
        for (var pair = 0; pair + 1 < changes.Count; pair += 2)
            if (changes[pair + MapChangeTriggerTypeIndex] == what && changes[pair + MapChangeMonsterIDIndex] == monster) return true;
        return false;
    }

    private void ChangeLight(List<float> look, bool born)
    {
        var seconds = look[MapChangeParamsLightmapSwitchTime];
        var weather = WeatherManager.Instance;
        weather.EnableSceneWeather(false);
        var lightmap = born ? (int)look[MapChangeParamsLightmapIndex] : weather.MapWeatherInfo?.Lightmap ?? 0;
        LightingManager.Instance.SwitchSceneLightmapInfo(m_levelName, lightmap, seconds);
        _map.Light = born
            ? new(look[MapChangeParamsSceneSaturationIndex], look[MapChangeParamsSceneContrastIndex], look[MapChangeParamsSceneBrightnessIndex], null)
            : new(1, 1, 1, BackToOwnLight);
        ShowLight(seconds);
    }

    /// <summary>Gives the picture the colours that a monster has brought, also after somebody else has changed them.</summary>
    public void ShowLight(float seconds = 0)
    {
        if (_map.Light is not { } light) return;
        if (Root.SupportFeatureHighPerformance
            && VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Screen, true) is ScreenComponent { active: true } screen)
            screen.Set(light.Saturation, light.Contrast, light.Brightness, seconds, light.Reached);
        else light.Reached?.Invoke();
    }

    /// <summary>The light that a monster has brought goes with it, unless another one of its kind is still there.</summary>
    private void TakeLightAlong(Character leaving)
    {
        if (leaving.IsMonster() && !leaving.IsDead() && ChangesLight((int)leaving.dataId, MapChangeTriggerType_MonsterBorn)
            && !monsters.Exists(other => other != leaving && other.dataId == leaving.dataId))
            TryDoMapChangeLightmap((int)leaving.dataId, MapChangeTriggerType_MonsterDead);
    }

    private void BackToOwnLight()
    {
        _map.Light = null;
        VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Screen, false);
        WeatherManager.Instance.EnableSceneWeather(true);
    }

    // Renders the used Chinese characters in advance; there are too many to add each one on first use.
    private void CreateGameStringFontTexture()
    {
        if (m_glFontText != null || GameLocalVersion.Instance.CurLanguage != LanguageType.ZH_CN) return;
        if (TextManager.Instance.GetUsedText() is not { Length: > 0 } letters || UIManager.Instance.SyncLoadUIPrefab("FontLoading") is not { } label)
            return;
        label.Transform.SetParent(Root.ProgramRoot);
        KivoUtils.Reset(label.Transform);
        m_glFontText = label.Get<Text>();
        if (m_glFontText == null) return;
        m_glFontText.Markup = true;
        Text.Generator.Generate(letters, m_glFontText.SettingsFor(Vector2.Zero));
        (m_glFontText.Value, m_glFontText.Enabled) = ("", false);
    }
}
