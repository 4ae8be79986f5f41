/*
 * Sets up the scene shared by the interface tests: a simulated device, a camera, an event system
 * and a canvas with a hit tester. The xUnit runner creates a new instance for each test case, so
 * the constructor builds all of this afresh. Tests add widgets with Put and play input with the
 * touch and typing helpers, which push an event and advance one frame.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Tests;

/// <summary>A canvas with an orthographic camera on a screen of 1920 x 1080, and simulated touches.</summary>
public abstract class InterfaceTest : AssetTest
{
    protected InterfaceTest()
    {
        Device = HeadlessDevice.Use();
        Camera = AddCamera("camera", 0, 1);
        new GameObject("events").Add<EventSystem>();
        Canvas = AddCanvas("canvas", Camera);
        Canvas.GameObject.Add<HitTester>();
    }

    protected HeadlessDevice Device { get; }

    protected Camera Camera { get; }

    protected Canvas Canvas { get; }

    protected static Camera AddCamera(string name, float depth, int mask)
    {
        // The mask has one bit per layer: 1 shows layer 0, and 2 shows layer 1. The size of 1
        // makes the view 2 world units high.
        var camera = new GameObject(name).Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.Depth, camera.CullingMask) = (true, 1, depth, mask);
        return camera;
    }

    protected static Canvas AddCanvas(string name, Camera camera)
    {
        var canvas = new GameObject(name, typeof(RectTransform), typeof(CanvasScaler)).Add<Canvas>();
        canvas.Camera = camera;
        return canvas;
    }

    /// <summary>Adds a widget centred at a point, in units from the centre of the reference screen.</summary>
    protected T Put<T>(string name, Vector2 place, Vector2 size, Component? parent = null) where T : Component, new()
    {
        // Created with a RectTransform, which the cast below needs. The component comes last, so
        // it starts out with its parent, place and size already set.
        var thing = new GameObject(name, typeof(RectTransform));
        thing.Transform.SetParent((parent ?? Canvas).Transform, false);
        var rect = (RectTransform)thing.Transform;
        (rect.AnchoredPosition, rect.SizeDelta) = (place, size);
        return thing.Add<T>();
    }

    /// <summary>In units from the centre of the reference screen.</summary>
    protected void Finger(InputEventKind kind, float x, float y)
    {
        // Converts units to pixels. At 1920 x 1080 the scale is 1.5, so (100, 0) becomes (960 +
        // 150, 540).
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        Device.Window.Push(new InputEvent(kind) { Position = middle + new Vector2(x, y) * Canvas.ScaleFactor });
        Step();
    }

    protected void Press(float x, float y) => Finger(InputEventKind.FingerDown, x, y);

    protected void MoveTo(float x, float y) => Finger(InputEventKind.FingerMove, x, y);

    protected void Release(float x, float y) => Finger(InputEventKind.FingerUp, x, y);

    protected void Tap(float x, float y)
    {
        // Press and release each take a frame, so a tap lasts two.
        Press(x, y);
        Release(x, y);
    }

    protected void Type(string text, InputEventKind kind = InputEventKind.Text)
    {
        Device.Window.Push(new InputEvent(kind) { Text = text });
        Step();
    }
}
