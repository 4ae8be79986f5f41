/*
 * Puts a wolf or a loose drop into a fight run by the client and checks the health rules of a map
 * and the items left on the ground. The constructor writes the tables for money, items and effects
 * that the drop tests rely on. A test then sets the scene with the helpers of its base class,
 * changes health or loads a drop, and lets time pass with Fight before it looks. The last two
 * tests ask DropManager for places directly.
 */
using Common;
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>What a map tells its monsters to do, and what they leave behind.</summary>
public sealed class MonsterRuleTests : FightTest
{
    public MonsterRuleTests() : base(clientRun: true)
    {
        Table("DungeonBaseNew", $"""
            ID,Type,MoneyPara,CoinFlaseDrop
            {Field},1,1 500,3
            """);
        Table("ExpDistribution", """
            ID,StandardMoney
            0,10
            1,10
            """);
        Table("Item", """
            ID,Name,Character,DropGroundVFX,DropGroundLight
            1001,Gold,3,glint,1
            1002,Fur,1,,
            1003,Bow,2,glint,1
            """);
        // An item's Character number picks its ItemCharacter_DropVFX row: gold with 3 shows
        // violet, the bow with 2 shows blue.
        Table("globalSetupText", """
            Index,Param,Param2
            DungeonsMonsterGold_Low,,2 3
            DungeonsMonsterGold_Por,,2 3
            ItemCharacter_DropVFX_0,grey,
            ItemCharacter_DropVFX_2,blue,
            ItemCharacter_DropVFX_3,violet,
            """);
    }

    /// <summary>
    /// The threshold in active is a share of health in per cent, as text; param names the skill to
    /// learn and stays empty for giving up.
    /// </summary>
    private static void Rule(Monster wolf, EAITriggerType type, string active, string param) =>
        wolf.InitAITrigger([new AITrigger { m_characterID = 1, m_data = [new AITriggerData { type = type, active = active, param = param }] }]);

    /// <summary>
    /// The rule raises the maximum so that the old 8000 lie above the 20 per cent: 8000 / 0.8 =
    /// 10000, with the limit at 2000. A blow to 1000 is held at 2000, where the wolf counts as
    /// dead, joins the player's camp and drops nothing.
    /// </summary>
    [Fact]
    public void A_monster_gives_up_before_it_dies()
    {
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        wolf.MaxHP = 8000;
        wolf.SetBattleHP(8000, HPUpdateType.Normal);
        Rule(wolf, EAITriggerType.WithHpGiveUp, "20", "");
        Assert.Equal((10000L, 10000L), (wolf.MaxHP, wolf.BattleHp));
        wolf.SetBattleHP(2001, HPUpdateType.Skill);
        Assert.False(wolf.IsDead());
        wolf.SetBattleHP(1000, HPUpdateType.Skill);
        Assert.Equal((2000L, true, player.CampId), (wolf.BattleHp, wolf.IsDead(), wolf.CampId));
        Assert.Empty(Scene.dropItems);
    }

    [Theory]
    [InlineData("50", "2001", 500, true)]
    [InlineData("50", "2001", 501, false)]
    [InlineData("half", "2001", 1, false)]   // left out, and said so
    public void A_weak_monster_learns_a_skill(string share, string skill, long health, bool learns)
    {
        Fighter();
        var wolf = Wolf(1, 4, 2);
        wolf.InitSkillList(new List<int>());
        (wolf.MaxHP, var book) = (1000, wolf.skillComponent!);
        Rule(wolf, EAITriggerType.WithHpAddSkill, share, skill);
        if (share == "half") ExpectError("WithHpAddSkill");
        Assert.Null(book.FindSkillProto(2001));
        wolf.SetBattleHP(health, HPUpdateType.Skill);
        Assert.Equal(learns, book.FindSkillProto(2001) != null);
    }

    [Fact]
    public void Gold_falls_from_a_wolf_lies_there_and_comes_to_the_player()
    {
        foreach (var effect in (string[])["glint", "grey", "violet"]) Write($"resources/Prefabs/VFX/{effect}.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        var player = Fighter();
        var wolf = Wolf(1, 5, 2);
        CombatUtils.TriggerDead(wolf, player);
        Fight(0.2);
        Assert.Equal(2, Scene.dropItems.Count);
        var drop = (DropItem)Scene.dropItems[0];
        Assert.NotEqual(drop.code, Scene.dropItems[1].code);
        // The longest fall is over, and the shortest not yet picked up.
        Fight(2.1);
        Assert.Equal(DropItem.DropState.WaitPick, drop.State);
        Assert.Equal((2, 0), (Effects("violet").Count, Effects("grey").Count));
        Fight(6);
        Assert.Empty(Scene.dropItems);
    }

    /// <summary>
    /// Quality 2 takes blue_1 on the normal map and plain blue on the wild one. Gold keeps plain
    /// violet on the normal map; no violet_1 is among the effects provided.
    /// </summary>
    [Theory]
    [InlineData(1003, EMapAI.NormalMain, "blue_1", "violet")]
    [InlineData(1003, EMapAI.WildMap, "blue", "blue_1")]
    [InlineData(1001, EMapAI.NormalMain, "violet", "blue")]
    public void The_light_of_a_drop_follows_its_quality_and_the_map(int item, EMapAI kind, string light, string another)
    {
        Rules("Success,Failed,TimeLimit", "2,4,300", kind);
        HaveEffects("glint", "blue", "blue_1", "violet");
        Fighter();
        Scene.LoadDropItem(new() { m_id = CharacterUtils.GenerateCode(1, ObjectType.MonsterDrop), m_dataId = item, m_x = 8, m_z = 4 });
        Fight(0.1);
        Assert.Equal((1, 0), (Effects(light).Count, Effects(another).Count));
    }

    /// <summary>
    /// At a distance of 1 the first ring around x = 8 reaches x = 9, behind the wall that begins at
    /// 8.5.
    /// </summary>
    [Fact]
    public void Nothing_drops_into_a_wall()
    {
        Walls((x, _) => x > 8.5f);
        Fighter();
        var places = DropManager.Instance.GetDropPos(12, new Vector2(8, 5), new Vector2(0, 1), 1);
        Assert.DoesNotContain(places, place => Scene.navigator!.IsBlocked(place.x, place.y, true));
    }

    /// <summary>
    /// Rings come back whole: five drops need the 4 places of the first ring and the 8 of the
    /// second, so 12 are returned. A count of 0 still gives one ring. Places on a side are 2 apart
    /// until the corner cuts the last step short, as in -1.5, 0.5, 1.5.
    /// </summary>
    [Theory]
    [InlineData(5, 1, "1,-1 1,1 -1,1 -1,-1 2,-2 2,0 2,2 0,2 -2,2 -2,0 -2,-2 0,-2")]
    [InlineData(0, 1.5f, "1.5,-1.5 1.5,0.5 1.5,1.5 -0.5,1.5 -1.5,1.5 -1.5,-0.5 -1.5,-1.5 0.5,-1.5")]
    public void Drops_lie_in_rings(int count, float distance, string places)
    {
        var found = DropManager.Instance.GetDropPos(count, Vector2.Zero, new Vector2(0, 1), distance);
        // Adding 0f turns a rounded -0 into 0, which would otherwise be printed with its sign.
        Assert.Equal(places,
            string.Join(' ', found.Select(place => FormattableString.Invariant($"{MathF.Round(place.x, 3) + 0f},{MathF.Round(place.y, 3) + 0f}"))));
    }
}
