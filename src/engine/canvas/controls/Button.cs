namespace Mirad.Engine;

public class Button : Selectable, IPointerClick, ISubmit
{
    /// <summary>Called for each click on a button with <see cref="PlayClickAudio"/>. Null for silence.</summary>
    public static Action? ClickAudioCall;

    public bool PlayClickAudio { get; set; } = true;

    public UiEvent Clicked { get; } = new();

    public virtual void OnPointerClick(PointerEvent e)
    {
        Press();
        // Disabled buttons play the sound too, so that the player knows the touch arrived.
        if (PlayClickAudio) ClickAudioCall?.Invoke();
    }

    public virtual void OnSubmit() => Press();

    private void Press()
    {
        if (IsActiveAndEnabled && IsInteractable) Clicked.Invoke();
    }
}
