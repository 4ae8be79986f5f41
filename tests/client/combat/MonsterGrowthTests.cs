using Xunit;

namespace Mirad.Tests;

/// <summary>Monsters in a dungeon are as strong as its rows say for their level. The player's is 17.</summary>
public sealed class MonsterGrowthTests() : FightTest(clientRun: true)
{
    [Theory]
    [InlineData("1 0 0 0 0 15 1", 15, 1500, 150, 2)]
    [InlineData("1 0 0 0 0 5 1", 5, 1000, 100, 2)]
    [InlineData("1 0 0 0 0 25 1", 25, 2000, 200, 4)]
    [InlineData("1 0 0 0 1 4 1", 16, 1600, 160, 2)]                   // follows the player in steps
    [InlineData("1 0 9 0 0 15 1; 2 0 3 0 0 20 2", 20, 8000, 9, 9)]   // the first row for its type
    [InlineData("1 0 9 0 0 15 2", 1, 1000, 100, 2)]
    [InlineData("", 6, 70, 7, 3)]
    public void A_monster_grows_with_its_level(string rows, int level, int health, int strength, int bars)
    {
        Table("MonsterBase", "ID,Type,Level,AttrBase,MonsterPara\n31,3 1,6,1 70,7 3");
        Table("MonsterAttr", "ID,AttrBase1,MonsterPara1,AttrBase2,MonsterPara2\n10,1 1000,100 2,1 7000,8 8\n20,1 2000,200 4,1 8000,9 9");
        Table("DungeonBaseNew", $"ID,MonsterAttr\n{Field},{rows}");
        Fighter().Level = 17;
        Assert.Equal((level, health, strength, bars), (CombatUtils.GetMonsterLevel(31), CombatUtils.GetMonsterAttr(31)![0][1],
            CombatUtils.GetMonsterBattleValue(31), CombatUtils.GetMonsterHpFold(31)));
    }
}
