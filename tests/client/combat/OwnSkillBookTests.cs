/*
 * Checks when skills on the client's own book fire, how cooldowns are shared and what a faulty
 * action text does. Each test writes its skill or action rows first, since Learn builds the
 * player's skills from them, and then reads health, the cooldown or the loaded skill.
 */
using Xunit;

namespace Mirad.Tests;

public sealed class OwnSkillBookTests() : SkillBookTest(clientRun: true)
{
    /// <summary>
    /// The skill heals 50 when it fires. Condition 1001 with 3000 means at most 30 per cent of
    /// health, so 300 becomes 350 while 301 stays.
    /// </summary>
    [Theory]
    [InlineData("1 10000", 900, 950)]
    [InlineData("1 10000; 1001 3000", 301, 301)]
    [InlineData("1 10000; 1001 3000", 300, 350)]
    [InlineData("1 10000; 1004 1", 900, 950)]   // of the two wolves, one is near
    [InlineData("1 10000; 1004 2", 900, 900)]
    [InlineData("1 10000; 1003 0", 900, 900)]
    [InlineData("101 10000", 900, 900)]   // waits for being hit
    public void A_passive_skill_fires_with_an_attack_when_its_conditions_hold(string trigger, long health, long after)
    {
        Skills($"""
            1001,1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            3001,2001,0 0 3,0 0 0 1,0 9000 0 1 0,0 3,2 0 50,10000,1,1,,{trigger}
            """);
        var player = Fighter();
        Learn(player, Slash, 3001);
        Wolf(1, 9.5f, 2);
        Wolf(2, 2, 10.5f);
        player.SetBattleHP(health, HPUpdateType.Normal);
        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        Assert.Equal(after, player.BattleHp);
    }

    /// <summary>
    /// Both skills are in group 4. Bite was never used, yet it shows the 8 s of Slash: 8 - 1.1 - 4
    /// = 2.9, within the tolerance around 3.
    /// </summary>
    [Fact]
    public void A_shortened_cooldown_applies_to_its_whole_group()
    {
        Skills("1001,1001,0 0 1,2 0 0 3,4 8000 0 1 0,0 3,1 10000 0,10000,1,1,,\n2001,2001,0 0 2,2 0 0 1,4 6000 0 1 0,0 2,1 10000 0,10000,1,1,,");
        var player = Fighter();
        Learn(player, Slash, Bite);
        player.UseSkill(Slash, null, 0);
        Fight(1.1);
        SkillManager.Instance.ChangeSkillCDTimeByIndex(player, (int)SkillIndex.Base, -4000);
        Assert.Equal(3, player.skillComponent!.GetSkillCD(Bite), 0.15f);
    }

    [Theory, InlineData("attack,x,1"), InlineData("attack,1,1s")]
    public void A_mistake_in_an_action_costs_only_its_own_skill(string animations)
    {
        Table("SkillActionnew", $"ID,SkillType,Animations\n1001,1,\"{animations}\"\n2001,1,\"attack,1,1\"");
        var player = Fighter();
        Learn(player, Slash, Bite);
        Assert.Equal((false, true), (player.skillComponent!.GetSkillProto(Slash, 1) != null, player.skillComponent.GetSkillProto(Bite, 1) != null));
        ExpectError("Skill 1001 has an action 1001 with an invalid text");
    }
}
