using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// Each map's weather: a row of the weather table defines fog, light, sky, rain and thunder. This file selects the row and blends
/// to it; its values are applied in WeatherManager.Air.cs, rain and thunder in separate files.
/// </summary>
public sealed partial class WeatherManager : Singleton<WeatherManager>
{
    public enum WeatherType { Normal, Rain, Snow, Thunder, ThunderRain }

    /// <summary>A gradual change first waits for its lightmaps, then blends.</summary>
    public enum MapWeatherState { WeatherInitChange, WeatherChanging, WeatherNormal }

    private const int WeatherChangeType_Level = 0, WeatherChangeType_Task = 1;
    private const int NoWeather = -1;

    /// <summary>The weather that is shown now. The map's plan for it outlives an unloading for want of memory.</summary>
    private sealed partial class Shown
    {
        public WeatherType Type;
        public bool Enabled;
        public MapWeatherState State = MapWeatherState.WeatherNormal;
        public MapWeatherData? Row;
        public float ChangeSeconds;
        public int ChangedFrames;
    }

    private Shown _now = new();
    private int m_sceneWeatherChangeType = -1, m_sceneDefaultWeatherID = NoWeather, m_taskChanageWeatherID = NoWeather;
    private int m_taskIDStart = -1, m_taskIDEnd = -1;
    private float m_taskChanageWeatherTime;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>Null on maps whose scene has its own settings for fog and light.</summary>
    public MapWeatherData? MapWeatherInfo => _now.Row;
    public WeatherType CurWeatherType => _now.Type;
    private bool HasMeshes => _now.Type is WeatherType.Rain or WeatherType.Snow or WeatherType.ThunderRain;
    private bool Thunders => _now.Type is WeatherType.Thunder or WeatherType.ThunderRain;

    /// <summary>Selects the weather of a newly loaded map: by the player's level, or the one that tasks change later.</summary>
    public void InitWeatherEffect()
    {
        if (Scene.mapsettingData is not { } map) return;
        m_sceneDefaultWeatherID = m_taskChanageWeatherID = NoWeather;
        m_sceneWeatherChangeType = map.WeatherType;
        if (m_sceneWeatherChangeType == WeatherChangeType_Task
            && (map.WeatherChange, map.WeatherID) is ([var start, var end, ..], [var first, var then, var seconds, ..]))
        {
            (m_taskIDStart, m_taskIDEnd) = (start, end);
            (m_sceneDefaultWeatherID, m_taskChanageWeatherID, m_taskChanageWeatherTime) = (first, then, seconds);
        }
        else if (m_sceneWeatherChangeType == WeatherChangeType_Level && (map.WeatherChange, map.WeatherID) is ([var level, ..], { Count: > 0 } rows))
        {
            m_sceneDefaultWeatherID = Scene.localPlayer?.Level > level ? rows[Dice.Range(0, rows.Count)] : rows[0];
        }
        ImpWeahterEffect(m_sceneDefaultWeatherID, 0);
        // The last map may have had the same scene, and its own light.
        if (_now.Row == null && !OptimizeManager.Instance.OnLowMemory()) LightingManager.Instance.ReleaseLightmaps();
    }

    public void OnTaskComplete(int taskID)
    {
        if (m_sceneWeatherChangeType != WeatherChangeType_Task) return;
        if (taskID == m_taskIDEnd) ImpWeahterEffect(m_sceneDefaultWeatherID, m_taskChanageWeatherTime);
        else if (taskID == m_taskIDStart) ImpWeahterEffect(m_taskChanageWeatherID, m_taskChanageWeatherTime);
    }

    public void ImpWeahterEffect(int mapWeatherID, float changeTime)
    {
        if (mapWeatherID >= 0 && MapWeatherData.Get(mapWeatherID) is { } row) SetSceneWeather(row, changeTime);
    }

    /// <param name="weatherChangeTime">Seconds; 0 for immediately.</param>
    public void SetSceneWeather(MapWeatherData mapWeatherData, float weatherChangeTime)
    {
        if (mapWeatherData == _now.Row) return;
        var atOnce = weatherChangeTime <= 0;
        EndFlash();
        _now.OfScene ??= _now.BeforeLoan ?? Air.Of(CameraManager.Instance.mainCamera);
        _now.Enabled = true;
        _now.ChangedFrames = 0;
        _now.Row = mapWeatherData;
        _now.State = atOnce ? MapWeatherState.WeatherNormal : MapWeatherState.WeatherInitChange;
        _now.Type = (WeatherType)mapWeatherData.Weather;
        _now.ChangeSeconds = weatherChangeTime;
        if (atOnce)
        {
            ShowEffects(mapWeatherData);
            if (IsOfMap(mapWeatherData)) BringBackAir();
            InitSceneWeatherEnvironmentSetting();
        }
        LightingManager.Instance.LoadLightmapInfo(Scene.levelName, mapWeatherData.Lightmap, atOnce);
        if (Thunders) LightingManager.Instance.LoadLightmapInfo(Scene.levelName, DefaultThunderLightmapIndex);
        if (atOnce || !HasMeshes) EnableWeatherEffect(HasMeshes);
    }

    private void ShowEffects(MapWeatherData row)
    {
        SetSceneWeatherVFX(row.WeatherVFX);
        Scene.EnableImplementWiggle(true);
    }

    /// <summary>Pauses or resumes the weather.</summary>
    public void EnableSceneWeather(bool enabled)
    {
        _now.Enabled = enabled;
        if (HasMeshes) EnableWeatherEffect(enabled);
        EndFlash();
        if (enabled && _now.Row != null)
            LightingManager.Instance.SwitchSceneLightmapInfo(Scene.levelName, _now.Row.Lightmap, 0);
    }

    public void Update(float dt)
    {
        if (!_now.Enabled || OptimizeManager.Instance.OnLowMemory()) return;
        if (HasMeshes) UpdateWeatherEffect(dt);
        switch (_now.State)
        {
            case MapWeatherState.WeatherInitChange: BeginChange(); break;
            case MapWeatherState.WeatherChanging: Change(Scene.UsualFrames(dt)); break;
            default:
                if (Thunders) UpdateThunder(dt);
                break;
        }
    }

    private void BeginChange()
    {
        var row = _now.Row!;
        // Without lightmaps there is nothing to wait for.
        if (row.Lightmap >= 0 && RenderSettings.Lightmaps.Count > 0)
        {
            if (!LightingManager.Instance.GetLightmapInfo(Scene.levelName).dicLightmapDatas.TryGetValue(row.Lightmap, out var set)) return;
            if (set.Count > 0) LightingManager.Instance.SwitchSceneLightmapInfo(Scene.levelName, row.Lightmap, _now.ChangeSeconds);
        }
        SetSceneColorCorrection(row.ColorCorrection, _now.ChangeSeconds);
        _now.State = MapWeatherState.WeatherChanging;
    }

    /// <summary>Each frame changes by an equal step, so that the last one reaches the target.</summary>
    /// <param name="passed">The frames since the last step.</param>
    private void Change(int passed)
    {
        var row = _now.Row!;
        var frames = _now.ChangeSeconds * Scene.GameFPS;
        var rest = IsOfMap(row) ? _now.OfScene : null;
        if (_now.ChangedFrames >= frames)
        {
            if (FogOf(row) == null && rest != null) BringBackFog(rest);
            EnableWeatherEffect(HasMeshes);
            ShowEffects(row);
            _now.State = MapWeatherState.WeatherNormal;
            return;
        }
        var part = Math.Min(passed / (frames - _now.ChangedFrames), 1);
        _now.ChangedFrames += passed;
        if ((FogOf(row) ?? rest?.Haze) is var (fog, start, end))
        {
            SetSceneFog(Color.Lerp(RenderSettings.FogColor, fog, part), RenderSettings.FogStart + (start - RenderSettings.FogStart) * part,
                RenderSettings.FogEnd + (end - RenderSettings.FogEnd) * part, true);
        }
        if ((LightOf(row) ?? rest?.Ambient) is { } light)
            SetSceneAmbient(Color.Lerp(RenderSettings.AmbientColor, light, part), 1, (int)AmbientMode.Flat);
        if ((SkyOf(row) ?? (rest == null ? null : _now.SkyTint)) is { } sky && GetSkyboxTintColor() is { } tint)
            SetSceneSkyboxTintColor(Color.Lerp(tint, sky, part));
    }

    /// <param name="unloadMesh">Also unload the meshes of the rain.</param>
    public void Unload(bool unloadMesh)
    {
        // A broken effect must not prevent the map from being unloaded.
        try
        {
            EnableSceneWeather(false);
            if (_now.Effect != null) VFXManager.Instance.RemoveImmediate(_now.Effect.id);
            foreach (var effect in _now.Rains) effect.Unload(unloadMesh);
            EnableSkyBox(true);
            TakeAirBack();
            BringBackAir();
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
        _now = new();
    }
}
