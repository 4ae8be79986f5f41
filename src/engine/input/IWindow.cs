namespace Mirad.Engine;

/// <summary>The game's window; headless ones are invisible.</summary>
public interface IWindow
{
    string Title { get; set; }

    /// <summary>In pixels.</summary>
    int Width { get; }

    int Height { get; }

    float Dpi { get; }

    bool FullScreen { get; set; }

    bool HasFocus { get; }

    string Clipboard { get; set; }

    void Resize(int width, int height);

    /// <summary>Moves the events since the last call into the list.</summary>
    void TakeEvents(List<InputEvent> into);

    /// <summary>Starts text input. The area, in pixels from the lower left, tells the input method where to place its candidate list.</summary>
    void StartTyping(Rect area);

    void StopTyping();

    /// <summary>Swaps the buffers.</summary>
    void Present();
}
