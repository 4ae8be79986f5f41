/*
 * Shows a name and a health bar that follow a character across the screen. Make builds the objects
 * under a common root canvas, using Part for text and images, and gives the new component its
 * target, camera and root. From then on OnLateFrame projects a point above the target and moves
 * the label there.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>A name and a health bar above a character's head. Each is a separate canvas, so that moving it rebuilds nothing.</summary>
internal sealed class Label : Behaviour
{
    /// <summary>
    /// These three are null until Make sets them, and OnLateFrame needs them all, so a label must
    /// come from Make.
    /// </summary>
    private Transform? _target;
    private Camera? _camera;
    private Canvas? _root;

    public static Label Make(Canvas root, Camera camera, Transform target, string name, float health)
    {
        var made = new GameObject("label " + name, typeof(RectTransform), typeof(Canvas));
        made.Transform.SetParent(root.Transform, false);
        ((RectTransform)made.Transform).SizeDelta = new Vector2(120, 30);
        var text = Part<Text>(made.Transform, new Vector2(0, 8), new Vector2(160, 22));
        (text.Value, text.Size, text.Anchor, text.Color) = (name, 15, TextAnchor.MiddleCenter, new Color(1, 0.98f, 0.9f));
        text.GameObject.Add<Outline>();
        Part<Image>(made.Transform, new Vector2(0, -6), new Vector2(62, 7)).Color = new Color(0.1f, 0.12f, 0.16f, 0.75f);
        // The bar shrinks towards its left end: at health 0.25 it is 15 wide and centred at -22.5,
        // which keeps the edge at -30. Health must lie between 0 and 1.
        Part<Image>(made.Transform, new Vector2(-30 * (1 - health), -6), new Vector2(60 * health, 5)).Color =
            Color.Lerp(new Color(0.9f, 0.35f, 0.3f), new Color(0.45f, 0.82f, 0.42f), health);
        var label = made.Add<Label>();
        (label._target, label._camera, label._root) = (target, camera, root);
        return label;
    }

    protected override void OnLateFrame()
    {
        // Pixels become an offset from the screen's centre in canvas units: x = 960 on a screen
        // 1280 wide, at scale 2, gives 160.
        var screen = _camera!.WorldToScreen(_target!.Position + Vector3.Up * 1.85f);
        ((RectTransform)Transform).AnchoredPosition = new Vector2(screen.x - Screen.Width / 2f, screen.y - Screen.Height / 2f) / _root!.ScaleFactor;
    }

    private static T Part<T>(Transform parent, Vector2 at, Vector2 size) where T : Component, new()
    {
        var made = new GameObject(typeof(T).Name, typeof(RectTransform));
        made.Transform.SetParent(parent, false);
        var place = (RectTransform)made.Transform;
        (place.AnchoredPosition, place.SizeDelta) = (at, size);
        return made.Add<T>();
    }
}
