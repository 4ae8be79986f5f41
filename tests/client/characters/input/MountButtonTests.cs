/*
 * Checks when the mount button of the input panel is shown and when it can be pressed.
 * ArriveOwning writes the allowed map and a Lua answer about owning a mount before the map is
 * entered, and calls ChangeScene on the pad only afterwards. Both tests then read the button from
 * the one shared panel.
 */
using Mirad.Engine;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class MountButtonTests : MapScreenTest
{
    private const string Path = "InputControlPanel/Button_Mount";

    private static ControlPadInput Pad => SinglePanelManger.Instance.inputControlPanel!;
    private static MountButton Mount => (MountButton)Pad.GetControlButton(ControlPadInput.ESlotType.Mount)!;

    private void ArriveOwning(string answer, int allowed = (int)EMapAI.WildMap)
    {
        Settings("globalSetupText", $"mount_map,{allowed}");
        Script($"MountManagerNew = {{ GetMountHaveBattle = function() return {answer} end }}");
        Arrive();
        Pad.ChangeScene();
    }

    [Theory]
    [InlineData("1", 105, true)]
    [InlineData("1", 104, false)]
    [InlineData("0", 105, false)]
    [InlineData("'yes'", 105, false)]
    public void The_mount_button_comes_back_only_where_the_player_can_ride(string owns, int allowed, bool shown)
    {
        ArriveOwning(owns, allowed);
        Assert.Equal(shown, Mount.IsActive);
        Mount.MountButtonSetActive(false);
        Assert.False(Mount.IsActive);
        // Asking to show the button is not enough: after hiding, it returns only in the row with 1
        // and 105.
        Pad.SetMountButtonShow(true);
        Assert.Equal(shown, Mount.IsActive);
    }

    [Fact]
    public void A_rider_who_gets_off_for_a_fight_can_press_the_mount_button_again()
    {
        ArriveOwning("1");
        // As for a rider who casts a skill.
        Mount.SetMountState(true);
        // The button starts grey and locked, so the final checks prove that UpdateButtonEffect
        // unlocks it.
        Mount.SetImageState(grey: true, interactable: false);
        Me.IsBattleState = true;
        Mount.UpdateButtonEffect();
        Assert.True(At(Path).Get<Button>()!.Interactable);
        Assert.EndsWith("ShangMa", At(Path).Get<Image>()!.Sprite!.Name);
    }
}
