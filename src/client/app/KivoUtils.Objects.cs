using Mirad;

namespace Common;

public static partial class KivoUtils
{
    /// <summary>The object's component, added when it has none.</summary>
    public static T RequireComponent<T>(GameObject target) where T : Component, new() => target.GetOrAdd<T>();

    /// <summary>Back to the parent's own place: no move, no turn, no scale.</summary>
    public static void Reset(Transform? transform)
    {
        if (transform == null) return;
        transform.LocalScale = Vector3.One;
        transform.LocalRotation = Quaternion.Identity;
        transform.LocalPosition = Vector3.Zero;
    }

    /// <summary>Stops at everything that already has the layer, and leaves what hangs below it alone.</summary>
    public static void SetLayer(Transform? transform, int layer, bool recursive, int depth = 100)
    {
        if (transform == null || depth < 1 || transform.GameObject.Layer == layer) return;
        transform.GameObject.Layer = layer;
        if (!recursive) return;
        for (var i = 0; i < transform.ChildCount; i++) SetLayer(transform.Child(i), layer, true, depth - 1);
    }

    public static void SetActiveSelf(GameObject? target, bool state)
    {
        if (target != null && target.ActiveSelf != state) target.SetActive(state);
    }

    public static void DestroyObject(EngineObject? target) => EngineObject.Destroy(target);
}
