namespace Mirad.Devices;

/// <summary>An invisible window. Tests push its input events.</summary>
public sealed class HeadlessWindow(int width, int height) : IWindow
{
    private readonly List<InputEvent> _events = [];

    public string Title { get; set; } = "";

    public int Width { get; private set; } = width;

    public int Height { get; private set; } = height;

    public float Dpi => 96;

    public bool FullScreen { get; set; }

    public bool HasFocus => true;

    public string Clipboard { get; set; } = "";

    /// <summary>True while the game expects text input.</summary>
    public bool IsTyping { get; private set; }

    public void Resize(int width, int height)
    {
        (Width, Height) = (width, height);
        Push(new InputEvent(InputEventKind.Resized));
    }

    /// <summary>The event is handled in the next frame.</summary>
    public void Push(InputEvent inputEvent) => _events.Add(inputEvent);

    public void TakeEvents(List<InputEvent> into)
    {
        into.AddRange(_events);
        _events.Clear();
    }

    public void StartTyping(Rect area) => IsTyping = true;

    public void StopTyping() => IsTyping = false;

    public void Present() { }
}
