/*
 * Checks the skill buttons, the rage guide and the name above the player on the guide map. The
 * constructor sets the map, its kind and the skill tables before a test calls Arrive; each test
 * then gives the player skills and lets InitSkill or UpdateGuideSkill build the buttons, which are
 * read by their names.
 */
using Mirad.Engine;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>The map on which a new player gets its skills one by one.</summary>
public sealed class GuideMapTests : MapScreenTest
{
    private const string Sets = "UseSkillPanel/Panel/Panel/", Normal = Sets + "Normal/", Shape = Sets + "Transform/Panel";
    private const uint Whirl = 1002, Dragon = 1003, Roll = 1004, Claw = 1005, Breath = 1006;

    public GuideMapTests()
    {
        // Set before Kind and Arrive, which prepare and enter the map.
        MapId = GameSceneManager.GuideMapId;
        Kind(EMapAI.NormalMain, variant: 6);
        Table("SkillBase", """
            ID,Icon,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray,CanBreak,Cost
            1001,slash,1001,0 0 1,2 0 0 3,1 500 0 1 0,0 3,1 10000 0,10000,1
            1002,whirl,1001,0 0 2,2 0 0 3,2 5000 0 1 0,0 3,1 10000 0,10000,1
            1003,leap,1001,0 0 5,2 0 0 3,3 500 0 1 0,0 3,1 10000 0,10000,1,1 100
            1004,leap,1001,0 0 6,2 0 0 3,4 500 0 1 0,0 3,1 10000 0,10000,1
            1005,slash,1001,0 0 1,2 0 0 3,5 500 0 1 0,0 3,1 10000 0,10000,1
            1006,leap,1001,0 0 2,2 0 0 3,6 5000 0 1 0,0 3,1 10000 0,10000,1
            """);
        Table("TransformModel", "ID,Model,ModelScal,HasSkills,IsXP,ActiveSkills,MoveSpeed\n7,1,1,1,1,1005 1006,500");
        ListenToGuides();
    }

    /// <summary>
    /// Names come in the order of the children, so a comparison also checks the order of the
    /// buttons.
    /// </summary>
    private static string[] Buttons(string path) => [.. At(path).GetAllInChildren<Button>().Select(button => button.Name)];

    [Fact]
    public void Buttons_appear_with_their_skills_at_any_level()
    {
        Arrive(level: 1);
        Manager.InitSkill();
        Assert.Equal(["Button_SkillBase"], Buttons(Sets + "Normal"));
        Assert.False(Shows(Sets + "AutoAttack"));

        Learn(Me, Slash, Whirl, Roll);
        // Whirl is announced twice on purpose: it must still get a single button.
        foreach (var skill in (uint[])[Whirl, Whirl, Roll]) Manager.UpdateGuideSkill(skill);
        Assert.Equal(["Button_Skill1", "Button_SkillBase", "Button_SkillRoll"], Buttons(Sets + "Normal"));
        Pass(0.1);
        Tap(Normal + "Panel/ButtonGroup/Button_Skill1");
        Assert.Equal(Whirl, Me.CurrentSkill?.SkillID);
    }

    [Fact]
    public void The_dragon_has_two_slots_and_shows_those_with_a_skill()
    {
        Arrive().TransformID = 7;
        Me.skillComponent!.InitializeTransform([(int)Claw, (int)Breath], 0);
        Manager.InitSkill();
        // The repeated call must not add slots: there are still two children, of which only the
        // one for Breath holds a button.
        Manager.InitSkill();
        Assert.Equal(["Button_Skill1"], Buttons(Shape));
        Assert.Equal(2, At(Shape).ChildCount);
    }

    [Fact]
    public void Full_rage_starts_its_guide_once_without_a_dragon()
    {
        Learn(Arrive(level: 1), Slash, Dragon);
        Me.skillComponent!.InitSkillIndex(Dragon, SkillIndex.XP);
        Manager.InitSkill();
        Me.MaxRage = 100;
        // Rage is full twice, with a drop to 50 in between, but the guide 6130 may be heard only
        // once.
        foreach (var rage in (uint[])[100, 50, 100]) Me.CurrentRage = rage;
        Assert.Equal("6130;", Global("guides"));
        Pass(0.1);
        Tap(Normal + "Button_SkillXP");
        Assert.Equal(Dragon, Me.CurrentSkill?.SkillID);
    }

    [Fact]
    public void The_player_s_name_is_shown_without_digits()
    {
        Arrive().Name = "Hero123";
        HUDManager.Instance.ResetHUD(Me);
        // The name is read from the HUD a moment after the reset; only the displayed text loses
        // its digits.
        Pass(0.1);
        Assert.Equal("Hero", Line("TextFollowPanel/Anchor"));
    }
}
