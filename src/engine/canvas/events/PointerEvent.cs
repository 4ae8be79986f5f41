namespace Mirad.Engine;

/// <summary>The state of one finger. The event system reuses one instance per finger.</summary>
public sealed class PointerEvent
{
    public PointerEvent(int fingerId = 0) => FingerId = fingerId;

    public int FingerId { get; }

    /// <summary>Screen pixels from the lower left.</summary>
    public Vector2 Position { get; set; }

    /// <summary>Movement since the finger's last event, in screen pixels.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>Where the finger went down.</summary>
    public Vector2 PressPosition { get; set; }

    public Vector2 ScrollDelta { get; set; }

    /// <summary>The camera that drew the pressed object; null if nothing was hit.</summary>
    public Camera? PressCamera { get; set; }

    /// <summary>The object under the finger.</summary>
    public GameObject? Current { get; set; }

    /// <summary>The object that handled the press.</summary>
    public GameObject? Pressed { get; set; }

    /// <summary>The object that is dragged, also the source of a drop.</summary>
    public GameObject? DragSource { get; set; }

    public bool Dragging { get; set; }

    /// <summary>False once the finger has moved too far for a click. Handlers may set it to true again.</summary>
    public bool EligibleForClick { get; set; }

    /// <summary>If true, a drag starts only after the finger moved too far for a click. Sliders switch this off.</summary>
    public bool UseDragThreshold { get; set; } = true;

    /// <summary>Clicks in quick succession on the same object.</summary>
    public int ClickCount { get; set; }

    internal Camera? HitCamera;
    internal (float Depth, int Order, int Number, int Item) HitFront, PressFront;
    internal int SeenRebuilds = -1;
    internal GameObject? ClickTarget;

    /// <summary>What the last tap has clicked, and its parent. Null if they stand for something else since then.</summary>
    internal GameObject? Clicked;
    internal Transform? ClickedIn;

    /// <summary>The canvas on which it was clicked.</summary>
    internal Transform? ClickedOn;

    /// <summary>Objects with a higher id were made after the last click.</summary>
    internal int LastIdAtClick;

    /// <summary>True while a finger is down that was meant for something that has gone. It hits neither what lies there now nor the world.</summary>
    internal bool IsStray;
    internal float ClickTime = float.NegativeInfinity;
    internal readonly List<GameObject> Hovered = [];
}

/// <summary>One graphic under a point, as <see cref="EventSystem.CastAll"/> finds it.</summary>
public readonly record struct UiHit(Graphic Graphic, Camera Camera)
{
    public GameObject GameObject => Graphic.GameObject;

    /// <summary>Sorting order, number among equals and index in the canvas; used to sort front to back.</summary>
    internal (float Depth, int Order, int Number, int Item) Front { get; init; }
}
