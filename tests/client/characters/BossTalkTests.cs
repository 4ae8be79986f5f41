/*
 * Plays the announcements of monsters and bosses on a running map screen and reads what the player
 * would see: the line in the talk panel in one test, floating text in the other. Each test fills
 * its tables before it creates the creature, then lets time pass before it looks.
 */
using Xunit;

namespace Mirad.Tests;

public sealed class BossTalkTests : MapScreenTest
{
    /// <summary>
    /// Both the open panel and its visible button are needed; otherwise the answer is empty, so a
    /// hidden line counts as silence.
    /// </summary>
    private static string Said => IsOpen("BossTalkPanel") && Shows("BossTalkPanel/Back/Button") ? Line("BossTalkPanel/Back/GameObject") : "";

    [Fact]
    public void A_monster_says_its_line_at_every_cast_of_a_skill()
    {
        Table("MonsterTalk", $"ID,StringID,Time,PlayType,PlayParam\n11,NpcGuardSays,1000,{(int)BossTalkType.UseSkill},31 {Bite}");
        Kind(EMapAI.WildMap, "MonsterTalk", "11");
        var (player, wolf) = (Arrive(), Wolf(1, 12, 10));
        wolf.InitSkillList([(int)Bite]);
        for (var cast = 0; cast < 2; cast++)
        {
            // Three seconds outlast the line's Time of 1000, so the second cast starts from
            // silence too.
            Pass(3);
            Assert.Equal("", Said);
            wolf.UseSkill(Bite, player);
            Pass(0.3);
            Assert.Equal(Say("NpcGuardSays"), Said);
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_boss_announces_its_rage_as_long_as_it_lives(bool diesBefore)
    {
        const int Chief = 32;
        Table("MonsterBase", $"ID,Name,MonsterType,MonsterAI,Model,ModelScal,DieEffect,AttrBase\n{Chief},chief,4,2,1,1,999,1 1000");
        Table("DieEffect", "ID,DeadVFXDelay\n999,3");
        Table("BossAi", $"ID,KB_AI,KB_time,KB_cd,KB_last\n{Chief},1,7000,9000,1000");
        Arrive();
        var chief = Wolf(1, 12, 10, fights: true, kind: Chief);
        if (diesBefore) chief.HandleDeadMsg(new());
        Pass(1.5);
        Assert.Equal(!diesBefore, Floating.Contains("rage in 5 s"));
    }
}
