/*
 * Single point of access to the effects of the scene, which are named by path when they are loaded
 * and by a uint id afterwards. Nearly all members go straight to Unbuilt.Report; the removal by
 * object is the exception, as it translates the effect into its id and relies on the removal by
 * id.
 */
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
    public VFXBase? Load(string path, bool withRootPath = true, bool async = false, bool useVFXHighQuality = true) => Unbuilt.Report<VFXBase?>();
    public void AsyncRequireLoad<T>(string path, Action<T?> action) where T : VFXBase => Unbuilt.Report();
    public uint Play(string path, Vector3 position) => Unbuilt.Report<uint>();
    public bool Remove(uint id) => Unbuilt.Report<bool>();
    /// <summary>
    /// A null effect becomes id 0, and the answer of the other overload is dropped, so the caller
    /// doesn't learn whether anything was removed.
    /// </summary>
    public void Remove(VFXBase? effect) => Remove(effect?.id ?? 0);
    public bool RemoveImmediate(uint id) => Unbuilt.Report<bool>();
    public void SetRemoveOnChangeScene(VFXBase effect) => Unbuilt.Report();
    public void RemoveVFXOnChangeScene() => Unbuilt.Report();
    public void SetMainCamera(Camera camera) => Unbuilt.Report();
    public void PreloadPrefab(string path, bool withRootPath, bool async, bool useVFXHighQuality, int times) => Unbuilt.Report();
}
