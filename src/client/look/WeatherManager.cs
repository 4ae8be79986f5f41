namespace Mirad;

/// <summary>Rain, snow, wind and the sky.</summary>
public partial class WeatherManager : Singleton<WeatherManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Unload(bool unloadMesh) => Unbuilt.Report();
}
