using System.Text;

namespace Mirad;

/// <summary>Converts between the ground plane (x, z), in which the game logic works, and positions in the 3-D scene.</summary>
public static class FuncExtend
{
    private const float SkyHeight = 200;
    private const float RayLength = 1000;

    public static Vector2 ToVector2(this Vector3 v) => new(v.x, v.z);
    public static Vector2 ToVector2(this Vector4 v) => new(v.x, v.z);
    public static Vector3 ToVector3(this Vector2 v) => new(v.x, 0, v.y);

    /// <summary>Height of the ground under the point, 0 where there is none.</summary>
    public static float GetHeightOnTerrain(this Vector3 p) => TryGround(p.x, p.z, out var height) ? height + 0.05f : 0;

    /// <summary>Height of the ground at a point of the plane, -100 where there is none.</summary>
    public static float GetHeightOnTerrain(this Vector2 ground) => TryGround(ground.x, ground.y, out var height) ? height + 0.03f : -100;

    /// <summary>How far the point is above the ground, 0 where there is none.</summary>
    public static float GetHeightForTerrain(this Vector3 p) => TryGround(p.x, p.z, out var height) ? p.y - height : 0;

    public static Vector3 GetTerrainPosition(this Vector3 p) => new(p.x, p.GetHeightOnTerrain(), p.z);
    public static Vector3 GetTerrainPosition(this Vector2 ground) => new(ground.x, ground.GetHeightOnTerrain(), ground.y);

    private static bool TryGround(float x, float z, out float height)
    {
        var down = new Ray(new Vector3(x, SkyHeight, z), Vector3.Down);
        var found = Physics.Cast(down, RayLength, LayerUtils.TerrainPath_Mask, out var hit);
        height = hit.Point.y;
        return found;
    }

    public static Vector2 AddX(this Vector2 v, float d) => new(v.x + d, v.y);
    public static Vector2 AddY(this Vector2 v, float d) => new(v.x, v.y + d);
    public static Vector2 Add(this Vector2 v, float dx, float dy) => new(v.x + dx, v.y + dy);
    public static Vector2 SetX(this Vector2 v, float x) => new(x, v.y);
    public static Vector2 SetY(this Vector2 v, float y) => new(v.x, y);
    public static Vector2 Change(this Vector2 v, float x, float y) => new(x, y);
    public static Vector2 SetScale(this Vector2 a, Vector2 b) => new(a.x * b.x, a.y * b.y);
    public static float Distance(this Vector2 a, Vector2 b) => Vector2.Distance(a, b);

    public static Vector3 AddX(this Vector3 v, float d) => new(v.x + d, v.y, v.z);
    public static Vector3 AddY(this Vector3 v, float d) => new(v.x, v.y + d, v.z);
    public static Vector3 AddZ(this Vector3 v, float d) => new(v.x, v.y, v.z + d);
    public static Vector3 SetX(this Vector3 v, float x) => new(x, v.y, v.z);
    public static Vector3 SetY(this Vector3 v, float y) => new(v.x, y, v.z);
    public static Vector3 SetZ(this Vector3 v, float z) => new(v.x, v.y, z);
    public static float Distance(this Vector3 a, Vector3 b) => Vector3.Distance(a, b);

    /// <summary>The object's component, added when it has none.</summary>
    public static T RequireComponent<T>(this GameObject o) where T : Component, new() => o.GetOrAdd<T>();

    public static T RequireComponent<T>(this Transform t) where T : Component, new() => t.GameObject.GetOrAdd<T>();

    /// <summary>The first such component of the object and its active descendants, added to the object when there is none.</summary>
    public static T RequireComponentInChild<T>(this GameObject o) where T : Component, new()
    {
        var found = o.GetInChildren<T>(false);
        return found != null ? found : o.Add<T>();
    }

    public static T RequireComponentInChild<T>(this Transform t) where T : Component, new() => t.GameObject.RequireComponentInChild<T>();

    public static void Reset(this Transform t)
    {
        t.LocalScale = Vector3.One;
        t.LocalRotation = Quaternion.Identity;
        t.LocalPosition = Vector3.Zero;
    }

    /// <summary>The child of exactly that name: the direct children first, then each child's tree in order.</summary>
    public static Transform? GetChildByName(this Transform? t, string name)
    {
        if (t == null) return null;
        var direct = t.Find(name);
        if (direct != null) return direct;
        for (var i = 0; i < t.ChildCount; i++)
        {
            var deeper = t.Child(i).GetChildByName(name);
            if (deeper != null) return deeper;
        }
        return null;
    }

    public static void Clear(this StringBuilder text) => text.Length = 0;

    /// <summary>Appends the line ending of the game's files, which is the same on every platform.</summary>
    public static void AppendLineEx(this StringBuilder text, string line) => text.Append(line).Append("\r\n");
}
