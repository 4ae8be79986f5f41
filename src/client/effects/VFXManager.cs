using Mirad;

namespace ZuzOzidi;

/// <summary>The live effects of the scene.</summary>
public partial class VFXManager : Singleton<VFXManager>
{
    public override void Initialize() => Unbuilt.Report();
    public Action<VFXBase>? vfxRemoveCall;
    public void Update(float time) => Unbuilt.Report();
    public void RemoveAllVFX(bool ignoreLocalPlayerVFX) => Unbuilt.Report();
    public void TrimUnusedPrefabPools() => Unbuilt.Report();
}
