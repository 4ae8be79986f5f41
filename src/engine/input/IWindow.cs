namespace Mirad.Engine;

/// <summary>The game's window, also when nobody can see it.</summary>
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

    /// <summary>Hands over what happened since the last call.</summary>
    void TakeEvents(List<InputEvent> into);

    /// <summary>Lets the player type. The area, in pixels from the lower left, is where lists of Chinese characters may open beside.</summary>
    void StartTyping(Rect area);

    void StopTyping();

    /// <summary>Shows what was drawn.</summary>
    void Present();
}
