/*
 * Forms the part of the weather manager that deals with sky, fog, ambient light and scene setup.
 * Its members each make a single call to Unbuilt.Report and leave the effect lists of the class
 * alone; those are filled and updated by the part that handles the rain boxes.
 */
namespace Mirad;

/// <summary>Rain, snow, wind and the sky.</summary>
public partial class WeatherManager : Singleton<WeatherManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Unload(bool unloadMesh) => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void InitWeatherEffect() => Unbuilt.Report();
    public void InitSceneWeatherFogSetting() => Unbuilt.Report();
    public void InitSceneWeatherEnvironmentSetting() => Unbuilt.Report();
    public void EnableSceneWeather(bool enable) => Unbuilt.Report();
    public void EnableSkyBox(bool enable) => Unbuilt.Report();
    public void SetSceneAmbient(Color light, float intensity, int mode) => Unbuilt.Report();
    public void SetSceneFog(Color color, float start, float end, bool enable) => Unbuilt.Report();
    public void CreateRain(Transform parent, string mesh, float height, float speed, Bounds box) => Unbuilt.Report();
    public void CreateRainDrop(Transform parent, string mesh, Bounds box) => Unbuilt.Report();
    /// <summary>
    /// Calls Report at each read, as nothing is cached.
    /// </summary>
    public MapWeatherData? MapWeatherInfo => Unbuilt.Report<MapWeatherData?>();
}
