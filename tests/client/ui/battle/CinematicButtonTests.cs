/*
 * Checks how cinematics end and when they are left out, with the client running. One test closes a
 * skill's cinematic by its button and reads which setting the scripts were told to change; the
 * other loads a boss and follows the pause and the end of its birth.
 */
using Mirad.Engine;
using Mirad.Sample;
using UniCinematic;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class CinematicButtonTests() : MapScreenTest(clientRun: true)
{
    [Theory]
    [InlineData(SkillShowType.ReforceSkill, "pet")]
    [InlineData(SkillShowType.XPSkill, "pursuit")]
    [InlineData(SkillShowType.ActiveSkill, null)]
    public void Closing_the_cinematic_of_a_skill_disables_the_next_ones(SkillShowType kind, string? spared)
    {
        // The variable spared stays nil unless a stub runs, which is what the ActiveSkill case
        // expects.
        Script("GameSettingData = { SetHidePetTrue = function() spared = 'pet' end, SetHidePursuitTrue = function() spared = 'pursuit' end }");
        Settings("globalSetup", "ToggleForceSkillShowMinLv,1");
        Arrive();
        Manager.ShowBattleUI(false);
        Manager.ShowSpecSkillUI(Me, Slash, kind);
        Pass(0.1);
        Tap("CloseReforcePanel/Button");
        Assert.Equal((spared, false), (Global("spared"), Shows("CloseReforcePanel/Button")));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_boss_appears_without_a_cinematic_while_a_panel_blocks_tasks(bool isShopping)
    {
        // The trait stops-tasks makes the open shop hold back the cinematic. The file has to be
        // written before the resources are refreshed and the table is loaded again.
        Write("PrefabsInfo/UIPrefabPath.bin", PanelTable.FromCsv("panels.csv", "panel,template,traits,with\nShop,,stops-tasks,"));
        Write("resources/Shop.ui.xml", "<Node a=\"fill\"/>");
        Write("resources/Prefabs/Somebody.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        Table("Model", "ID,Model\n1,Somebody");
        Table("MonsterBase",
            "ID,Name,Type,MonsterType,Model,ModelScal,Camp,DieEffect,AttrBase,BornCinematicsPath\n31,boss,0 0,4,1,1,2,999,1 1000,Enter");
        Arrive();
        var cinematic = new PrivateCinematic();
        cinematic.LoadCinematic(CinematicTest.Cinematic("map", "clip Enter\ncamera\n20 place 0 1 4"));
        // Cached under the monster's data id 31, the same id the record below carries.
        PrivateCinematic.CachePrivateCinematic(31, cinematic);
        if (isShopping) UIManager.Instance.OpenScene<UIScene>("Shop");
        Pass(0.5);
        var births = 0;
        var record = new CharacterUtils.MonsterInitInfo
        {
            m_id = MonsterCode(1), m_dataId = 31, m_x = 12, m_z = 10, m_hp = 1000, m_maxHP = 1000,
            m_isCreate = true
        };
        Scene.LoadMonster(record)!.BirthEnd += () => births++;
        Pass(0.3);
        // The battle pauses only while the cinematic plays. Three seconds later it runs again in
        // both cases, and the birth has ended exactly once, with or without a cinematic.
        Assert.Equal(!isShopping, BattleManager.Instance.Pause);
        Pass(3);
        Assert.Equal((false, 1), (BattleManager.Instance.Pause, births));
    }
}
