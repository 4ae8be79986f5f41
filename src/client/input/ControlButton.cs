/*
 * Pairs a button with its slot; UpdateButtonEffect returns false here, and subclasses such as
 * MountButton override it to refresh the look.
 */
namespace Mirad;

/// <summary>A button beside the stick.</summary>
public class ControlButton(Button button, ControlPadInput.ESlotType slot)
{
    public Button button { get; } = button;
    public ControlPadInput.ESlotType slotType { get; } = slot;

    public virtual void SetActive(bool active) => button.GameObject.SetActive(active);

    public virtual bool UpdateButtonEffect(float dt) => false;
}
