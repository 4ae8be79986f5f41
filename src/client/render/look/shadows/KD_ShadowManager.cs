namespace Mirad;

/// <summary>Combines the shadows of all characters into one mesh per material and layer, and a separate one for static shadows.</summary>
public sealed class KD_ShadowManager : Behaviour
{
    private const string ObjectName = "KD_ShadowManager";
    private static KD_ShadowManager? _manager;

    private const int StaticOnes = -1;

    // By layer, since a camera draws a shadow if it draws the owner: in a cinematic the actors', and not the players'.
    private readonly Dictionary<(Material, int Layer), KD_ShadowManagerMesh> shadowMeshes = [];

    /// <summary>Its parent is the program's root, so it persists across maps.</summary>
    public static KD_ShadowManager Manager()
    {
        var root = Common.Root.ProgramRoot;
        if (_manager != null && (root == null || _manager.Transform.Parent == root)) return _manager;
        _manager = root == null ? null : root.Find(ObjectName)?.Get<KD_ShadowManager>();
        if (_manager != null) return _manager;
        _manager = new GameObject(ObjectName).Add<KD_ShadowManager>();
        if (root != null) _manager.Transform.SetParent(root);
        return _manager;
    }

    public void RegisterGeometry(KD_ShadowSimple shadow, KD_MeshKey key)
    {
        if (key.mat.OrNull() is not { } material) return;
        var layer = key.isStatic ? StaticOnes : KD_ShadowSimple.LayerOf(shadow.transform!);
        if (!shadowMeshes.TryGetValue((material, layer), out var mesh) || mesh == null)
        {
            mesh = new GameObject((key.isStatic ? "ShadowMeshStatic_" : "ShadowMesh_") + material.Name).Add<KD_ShadowManagerMesh>();
            mesh.Transform.SetParent(Transform, false);
            (mesh.shadowMaterial, mesh.isStatic) = (shadow.shadowMaterial, key.isStatic);
            shadowMeshes[(material, layer)] = mesh;
        }
        mesh.registerGeometry(shadow);
        if (key.isStatic) mesh._CreateGeometry();
    }

    /// <param name="shadow">The shadow to remove from the mesh; null only rebuilds the others.</param>
    public static void RecalculateStaticGeometry(KD_ShadowSimple? shadow, KD_MeshKey? key)
    {
        if (_manager == null || key?.mat is not { } material) return;
        if (!_manager.shadowMeshes.TryGetValue((material, StaticOnes), out var mesh) || mesh == null) return;
        if (shadow != null) mesh.removeShadow(shadow);
        mesh._CreateGeometry();
    }
}
