/*
 * Keeps the pad's buttons in a list where a button's index has to equal its slot number.
 * CreateButtonInstance appends to the list, and the lookup by slot checks the match. The mount
 * methods go through that lookup and do nothing, or report false, when there is no mount button.
 */
using Common;

namespace Mirad;

/// <summary>The buttons beside the control pad.</summary>
public sealed partial class ControlPadInput
{
    public enum ESlotType { Undefined = -1, Mount = 0, Count = 1 }

    private readonly List<ControlButton> m_controlButtons = [];

    private MountButton? Mount => GetControlButton(ESlotType.Mount) as MountButton;

    private void CreateButtonInstance(Button? button, ESlotType slot)
    {
        // Appends without looking at the index, so buttons must be created in slot order; a null
        // button or another slot adds nothing.
        if (button != null && slot == ESlotType.Mount) m_controlButtons.Add(new MountButton(button, slot));
    }

    public ControlButton? GetControlButton(GameObject? pressed) =>
        pressed == null ? null : m_controlButtons.Find(button => button.gameObject == pressed);

    public ControlButton? GetControlButton(ESlotType slot)
    {
        // Undefined (-1) and slots past the end give null without a log entry, so asking before
        // the buttons exist is allowed.
        if (slot < 0 || (int)slot >= m_controlButtons.Count) return null;
        if (m_controlButtons[(int)slot].buttonType == slot) return m_controlButtons[(int)slot];
        // "Check that the positions in ControlButtons match!"
        ULogFile.sharedInstance.LogErrorEx(LogFile.Exception, "请检查ControlButtons的位置是否对应！");
        return null;
    }

    public void ResetMountButton() => Mount?.CheckDisplayCondition();

    public void ChangeScene() => ResetMountButton();

    public void SetMountButtonShow(bool show)
    {
        // A button whose isDisplay is false is left as it is, whatever show says.
        if (Mount is { isDisplay: true } mount) mount.SetActive(show);
    }

    public bool IsMountButtonActive() => Mount?.IsActive == true;

    public void ChangeRollSprite(bool mounted) => BattleUIManager.Instance.ChangeRollSprite(mounted);

    public void UpdateButtonEffect(float dt)
    {
        foreach (var button in m_controlButtons)
        {
            // Hidden buttons are skipped, so their effects don't advance until they are shown
            // again.
            if (button.IsActive) button.UpdateButtonEffect();
        }
    }
}
