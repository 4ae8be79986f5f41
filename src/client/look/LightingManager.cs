namespace Mirad;

/// <summary>Lightmaps and lights of the scene.</summary>
public partial class LightingManager : Singleton<LightingManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Unload() => Unbuilt.Report();
    public void ApplyDefaultLightmaps() => Unbuilt.Report();
}
