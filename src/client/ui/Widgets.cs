namespace Mirad;

/// <summary>
/// The widgets of rows and others that are created too late for <see cref="ChildAttribute"/>. A wrong path is an error that names it;
/// <see cref="LuaCallCS"/>, which is for scripts, ignores it.
/// </summary>
internal static class Widgets
{
    public static T At<T>(this Transform row, string path) where T : Component =>
        row.Find(path).OrNull()?.Get<T>() ?? throw new InvalidOperationException($"\"{row.Name}\" lacks {path} ({typeof(T).Name}).");

    public static Transform At(this Transform row, string path) => row.At<Transform>(path);

    public static Text Write(this Transform row, string path, string? text)
    {
        var label = row.At<Text>(path);
        label.Value = text ?? "";
        return label;
    }

    public static void Show(this Component widget, bool shown) => widget.GameObject.SetActive(shown);

    public static bool IsShown(this Component widget) => widget.GameObject.ActiveSelf;

    public static void SetX(this RectTransform widget, float x) => widget.AnchoredPosition = new Vector2(x, widget.AnchoredPosition.y);

    public static void SetY(this RectTransform widget, float y) => widget.AnchoredPosition = new Vector2(widget.AnchoredPosition.x, y);

    public static void SetWidth(this RectTransform widget, float width) => widget.SizeDelta = new Vector2(width, widget.SizeDelta.y);
}
