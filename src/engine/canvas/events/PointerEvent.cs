namespace Mirad.Engine;

/// <summary>What one finger does to the interface. The event system keeps one for each finger and reuses it.</summary>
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

    /// <summary>The camera that drew what the finger went down on; null while nothing was hit.</summary>
    public Camera? PressCamera { get; set; }

    /// <summary>The object now under the finger.</summary>
    public GameObject? Current { get; set; }

    /// <summary>The object that took the press.</summary>
    public GameObject? Pressed { get; set; }

    /// <summary>The object that takes the drag, and the source of a drop.</summary>
    public GameObject? DragSource { get; set; }

    public bool Dragging { get; set; }

    /// <summary>False once the finger has moved too far for a click. Handlers may set it again.</summary>
    public bool EligibleForClick { get; set; }

    /// <summary>A drag starts only after the finger has left the click distance. Sliders switch this off.</summary>
    public bool UseDragThreshold { get; set; } = true;

    /// <summary>Clicks in quick succession on the same object.</summary>
    public int ClickCount { get; set; }

    internal Camera? HitCamera;
    internal (float Depth, int Order, int Number, int Item) HitFront, PressFront;
    internal int SeenDrawn = -1;
    internal GameObject? ClickTarget;
    internal float ClickTime = float.NegativeInfinity;
    internal readonly List<GameObject> Hovered = [];
}

/// <summary>One graphic under a point, as <see cref="EventSystem.CastAll"/> finds it.</summary>
public readonly record struct UiHit(Graphic Graphic, Camera Camera)
{
    public GameObject GameObject => Graphic.GameObject;

    /// <summary>Sorting order, number among equals and place in the canvas: what decides who is in front.</summary>
    internal (float Depth, int Order, int Number, int Item) Front { get; init; }
}
