/*
 * Wraps a UI button with its slot type and an enabled flag that is mirrored in the object's tag.
 * Being enabled is separate from being active, which only shows or hides the object.
 */
namespace Mirad;

/// <summary>A button beside the control pad.</summary>
public class ControlButton(Button button, ControlPadInput.ESlotType type)
{
    protected readonly Button m_uiButton = button;
    private readonly ControlPadInput.ESlotType m_type = type;
    private bool m_isEnabled = true;

    public ControlPadInput.ESlotType buttonType => m_type;
    public GameObject gameObject => m_uiButton.GameObject;
    public bool IsActive => gameObject.ActiveSelf;

    /// <summary>Pressing an enabled button plays the click effect.</summary>
    public bool isEnabled => m_isEnabled;

    public virtual void EnableButton() => SetEnabled(true);
    public virtual void DisableButton() => SetEnabled(false);
    public virtual void SetActive(bool active) => gameObject.SetActive(active);
    public virtual bool UpdateButtonEffect() => true;

    private void SetEnabled(bool enabled)
    {
        // The flag starts as true, so enabling a new button stops here and leaves its tag
        // untouched; the tag is written only when the state changes.
        if (enabled == m_isEnabled) return;
        m_isEnabled = enabled;
        gameObject.Tag = enabled ? TagUtils.UI_ClickEffect : TagUtils.Untagged;
    }
}
