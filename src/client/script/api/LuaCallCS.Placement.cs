namespace Mirad;

/// <summary>Positions, drawing order and sizes of objects.</summary>
public static partial class LuaCallCS
{
    public static void SetAsLastSibling(Transform? obj)
    {
        if (obj != null) obj.SetAsLastSibling();
    }

    public static void SetAsLastSibling(GameObject? obj) => SetAsLastSibling(GetTranformType(obj));

    public static void SetAsFirstSibling(Transform? obj)
    {
        if (obj != null) obj.SetAsFirstSibling();
    }

    public static void SetAsFirstSibling(GameObject? obj) => SetAsFirstSibling(GetTranformType(obj));

    public static void SetSiblingIndex(Transform? obj, int index)
    {
        if (obj != null) obj.SiblingIndex = index;
    }

    public static void SetSiblingIndex(GameObject? obj, int index) => SetSiblingIndex(GetTranformType(obj), index);

    /// <summary>Sets the object's layer; with <paramref name="recursive"/> also that of its children.</summary>
    public static void SetLayer(Transform? trans, string name, bool recursive = false)
    {
        var layer = Layers.IndexOf(name);
        if (layer >= 0) Common.KivoUtils.SetLayer(trans, layer, recursive);
    }

    /// <summary>Sets the order of a UI object above its panel, or of an effect's renderers.</summary>
    /// <param name="layerName">Unused: canvases are sorted by their order alone.</param>
    public static void SetDepth(GameObject? go, bool isUI, int order, string layerName = "")
    {
        if (go == null) return;
        if (isUI) MakeCanvas(go, order);
        else
            foreach (var renderer in go.GetAllInChildren<Renderer>())
                renderer.SortingOrder = order;
    }

    /// <summary>The same for an object that takes touches. The name is an object layer here.</summary>
    public static void SetUIAsCanvas(GameObject? go, int order, string layerName = "")
    {
        if (go == null) return;
        MakeCanvas(go, order);
        go.GetOrAdd<HitTester>();
        if (layerName.Length > 0 && Layers.IndexOf(layerName) is >= 0 and var layer) go.Layer = layer;
    }

    private static void MakeCanvas(GameObject go, int order)
    {
        // The panel's canvas draws its parts whatever their layer is. One with its own canvas has to be on a layer that a camera draws.
        if (go.Get<Canvas>() == null && go.GetInParent<Canvas>(true) is { } panel) go.Layer = panel.GameObject.Layer;
        var canvas = go.GetOrAdd<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingOrder = order;
    }

    private static Vector3 LocalPosition(EngineObject? obj) => GetTranformType(obj)?.LocalPosition ?? default;
    private static Vector3 Position(EngineObject? obj) => GetTranformType(obj)?.Position ?? default;

    public static void SetPosition(EngineObject? obj, float x, float y, float z)
    {
        var transform = GetTranformType(obj);
        if (transform != null) transform.LocalPosition = new Vector3(x, y, z);
    }

    public static float GetLocalPosX(EngineObject? obj) => LocalPosition(obj).x;
    public static float GetLocalPosY(EngineObject? obj) => LocalPosition(obj).y;
    public static void SetLocalPosX(EngineObject? obj, float posX) => SetPosition(obj, posX, LocalPosition(obj).y, LocalPosition(obj).z);
    public static void SetLocalPosY(EngineObject? obj, float posY) => SetPosition(obj, LocalPosition(obj).x, posY, LocalPosition(obj).z);
    public static float GetPositonX(EngineObject? obj) => Position(obj).x;
    public static float GetPositonY(EngineObject? obj) => Position(obj).y;

    public static void SetPositionWithObject(EngineObject? set, EngineObject? by)
    {
        var from = GetTranformType(by);
        if (from != null) SetWorldPosition(set, from.Position.x, from.Position.y, from.Position.z);
    }

    public static void SetWorldPosition(EngineObject? set, float x, float y, float z)
    {
        var transform = GetTranformType(set);
        if (transform != null) transform.Position = new Vector3(x, y, z);
    }

    public static Vector3 GetWorldPosition(Transform? trans, Vector3 localPosition) => trans == null ? default : trans.TransformPoint(localPosition);

    public static void SetLocalScale(EngineObject? obj, float x, float y, float z)
    {
        var transform = GetTranformType(obj);
        if (transform != null) transform.LocalScale = new Vector3(x, y, z);
    }

    /// <summary>Angles in degrees.</summary>
    public static void SetLocalRotation(EngineObject? obj, float x, float y, float z)
    {
        var transform = GetTranformType(obj);
        if (transform != null) transform.LocalEulerAngles = new Vector3(x, y, z);
    }

    public static void AddLocalEulerAnglesY(Transform? go, float y)
    {
        if (go != null) go.LocalEulerAngles += new Vector3(0, y, 0);
    }

    /// <param name="num">0 rotates around the world's axes, anything else around the object's own.</param>
    public static void Rotation(Transform? trans, Vector3 vec, short num = -1)
    {
        if (trans != null) trans.Rotate(vec, num == 0 ? Space.World : Space.Self);
    }

    /// <summary>Converts an object's world position to UI space, as seen by a camera.</summary>
    public static Vector3 WorldToLocalUIPosition(Transform? wTrans, Transform? wCameraTrans, int layerIndex = 0)
    {
        var camera = TargetComponent<Camera>(wCameraTrans);
        var chain = UIManager.Instance.GetCanvasChain(layerIndex);
        if (wTrans == null || camera == null || chain?.chainObject is not { } root) return default;
        return ScreenPointToLocal((RectTransform)root.Transform, camera.WorldToScreen(wTrans.Position), chain.cameraUI, out var local)
            ? new Vector3(local.x, local.y, 0)
            : default;
    }

    public static Vector2 GetLocakUIPosition(Transform? trans, RectTransform? rt)
    {
        if (trans == null || rt == null) return default;
        var camera = trans.GameObject.Get<Camera>();
        var point = camera == null ? trans.Position : camera.WorldToScreen(trans.Position);
        return ScreenPointToLocal(rt, point, rt.GameObject.Get<Camera>(), out var local) ? new Vector2(local.x, local.y) : default;
    }

    /// <summary>Converts a screen point to a rectangle's local space. Without a camera, screen coordinates are used.</summary>
    internal static bool ScreenPointToLocal(RectTransform rect, Vector3 screenPoint, Camera? camera, out Vector3 local)
    {
        local = default;
        var ray = camera == null
            ? new Ray(new Vector3(screenPoint.x, screenPoint.y, rect.Position.z - 1000), Vector3.Forward)
            : camera.ScreenToRay(screenPoint);
        if (!new Plane(rect.Forward, rect.Position).Cast(ray, out var distance)) return false;
        local = rect.InverseTransformPoint(ray.GetPoint(distance));
        return true;
    }

    /// <summary>The object under the pointer, as seen by another object's camera.</summary>
    public static GameObject? GetRaycastHitGameObject(GameObject? obj)
    {
        const float reach = 100;
        var camera = obj == null ? null : obj.Get<Camera>();
        if (camera == null) return null;
        return Physics.Cast(camera.ScreenToRay(Input.MousePosition), reach, ~(1 << Layers.IndexOf("Default")), out var hit) ? hit.Collider.GameObject
            : null;
    }

    /// <summary>The widths of the characters from space to "~", in panel units.</summary>
    /// <param name="fontStyle">Unused: the widths are those of the regular style.</param>
    public static List<float> GetCharWidth(string font, int size, int fontStyle = 0)
    {
        var canvas = UIManager.Instance.GetCanvasChain(0)?.chainObject is { } root ? TargetComponent<Canvas>(root) : null;
        var factor = canvas == null ? 1 : canvas.ScaleFactor;
        if (canvas != null) Log.Error($"canvas.scaleFactor {DisplayFormat.Of(factor)}");
        var widths = new List<float>();
        var pixels = (int)MathF.Round(size * factor);
        for (var letter = ' '; letter <= '~'; letter++)
        {
            if (GlyphAtlas.Shared.TryGet(font, pixels, FontStyle.Normal, letter, out var glyph)) widths.Add(glyph.Advance / factor);
            // "Reading the character's width failed"
            else Common.ULogFile.sharedInstance.LogError($"{letter}Error：字符宽度读取出错!!! {(int)glyph.Advance}");
        }
        return widths;
    }

    /// <summary>The widths of the characters from space to "~". Leaves the last measured text in the component.</summary>
    public static List<float>? GetCharWidthFromText(Text? text)
    {
        if (text == null) return null;
        var widths = new List<float> { 0 };
        for (var c = '!'; c <= '~'; c++) widths.Add(Width(text, c.ToString()));
        // Trailing spaces have no width.
        widths[0] = Width(text, " !") - widths[1];
        return widths;
    }

    public static float GetSpaceWidth(EngineObject? @object)
    {
        var text = TargetComponent<Text>(@object);
        return text == null ? 0 : Width(text, "\u00a0");
    }

    private static float Width(Text text, string value)
    {
        text.Value = value;
        return text.PreferredWidth;
    }
}
