/*
 * Closes the film shown for a skill and checks that a pet's or a pursuit's film tells the scripts
 * to hide the next ones, while an active skill's film changes no setting.
 */
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class FilmButtonTests() : MapScreenTest(clientRun: true)
{
    [Theory]
    [InlineData(SkillShowType.ReforceSkill, "pet")]
    [InlineData(SkillShowType.XPSkill, "pursuit")]
    [InlineData(SkillShowType.ActiveSkill, null)]
    public void Who_closes_the_film_of_a_skill_is_spared_the_next_ones(SkillShowType kind, string? spared)
    {
        Script("GameSettingData = { SetHidePetTrue = function() spared = 'pet' end, SetHidePursuitTrue = function() spared = 'pursuit' end }");
        Settings("globalSetup", "ToggleForceSkillShowMinLv,1");
        Arrive();
        Manager.ShowBattleUI(false);
        Manager.ShowSpecSkillUI(Me, Slash, kind);
        Pass(0.1);
        Tap("CloseReforcePanel/Button");
        // Besides the setting, the button itself must be gone after the tap.
        Assert.Equal((spared, false), (Global("spared"), Shows("CloseReforcePanel/Button")));
    }
}
