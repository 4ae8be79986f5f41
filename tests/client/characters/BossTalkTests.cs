using Xunit;

namespace Mirad.Tests;

public sealed class BossTalkTests : MapScreenTest
{
    private static string Said => IsOpen("BossTalkPanel") && Shows("BossTalkPanel/Back/Button") ? Line("BossTalkPanel/Back/GameObject") : "";

    [Fact]
    public void A_monster_says_its_line_at_every_cast_of_a_skill()
    {
        Table("MonsterTalk", $"ID,StringID,Time,PlayType,PlayParam\n11,NpcGuardSays,1000,{(int)BossTalkType.UseSkill},31 {Bite}");
        Kind(EMapAI.WildMap, "MonsterTalk", "11");
        var (player, wolf) = (Arrive(), Wolf(1, 12, 10));
        wolf.InitSkillList([(int)Bite]);
        for (int cast = 0; cast < 2; cast++)
        {
            Pass(3);
            Assert.Equal("", Said);
            wolf.UseSkill(Bite, player);
            Pass(0.3);
            Assert.Equal(Say("NpcGuardSays"), Said);
        }
    }
}
