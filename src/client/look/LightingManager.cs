/*
 * Gives callers one shared entry point for the scene's lightmaps and lights. Each method is a
 * single call to Unbuilt.Report that passes none of its arguments on, and
 * SetLightmapIndexScaleOffset returns whatever that call yields.
 */
namespace Mirad;

/// <summary>Lightmaps and lights of the scene.</summary>
public partial class LightingManager : Singleton<LightingManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Unload() => Unbuilt.Report();
    public void ApplyDefaultLightmaps() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void LoadSceneLightingInfos() => Unbuilt.Report();
    public void EnableScenePointLight(bool enable) => Unbuilt.Report();
    public void KeepLightmaps(string level) => Unbuilt.Report();
    public void SwitchSceneLightmapInfo(string level, int index, float seconds) => Unbuilt.Report();
    public bool SetLightmapIndexScaleOffset(string levelName, string objName, MeshRenderer renderer) => Unbuilt.Report<bool>();
    public void LoadLightmapInfo(string level, int index) => Unbuilt.Report();
}
