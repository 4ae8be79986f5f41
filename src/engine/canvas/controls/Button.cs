namespace Mirad.Engine;

public class Button : Selectable, IPointerClick, ISubmit
{
    /// <summary>Plays the sound of every button that has <see cref="PlayClickAudio"/> on. Null keeps buttons silent.</summary>
    public static Action? ClickAudioCall;

    public bool PlayClickAudio { get; set; } = true;

    public UiEvent Clicked { get; } = new();

    public virtual void OnPointerClick(PointerEvent e)
    {
        Press();
        // A button that is switched off sounds too: the player hears that the finger met it.
        if (PlayClickAudio) ClickAudioCall?.Invoke();
    }

    public virtual void OnSubmit() => Press();

    private void Press()
    {
        if (IsActiveAndEnabled && IsInteractable) Clicked.Invoke();
    }
}
