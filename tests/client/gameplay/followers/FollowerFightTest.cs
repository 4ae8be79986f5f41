/*
 * Lays the ground for fights of pets and relics: the constructor writes the models, followers and
 * skills, and Keeper makes a player at (6, 6) who knows those skills. A derived test adds its
 * trees, followers and enemies and chooses through clientRun how the fight is run.
 */
using CharacterBT;
using Mirad.Engine;
using Network.Messages;
using VeRazov;

namespace Mirad.Tests;

/// <summary>A player with a pet and relics of the first three elements, and skills for them.</summary>
public abstract class FollowerFightTest : FightTest
{
    protected const uint Scratch = 3001, Pounce = 3002, Flame = 4001;

    protected FollowerFightTest(bool clientRun) : base(clientRun)
    {
        LoadDice();
        Rules("Success,Show", "2,1 1 1 1");
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Something,Something");
        Table("PetBase", "ID,Model,BaseModel\n3,1,1");
        Table("HallowsBaseNew", "ID,Model,BaseModel,Element\n11,1,1,1\n12,1,1,2\n13,1,1,3");
        // Fabao_interval2 gives a relic's turn 1000, which is one second in the tests of the
        // turns.
        Table("globalSetup", "Index,Param\nFabao_interval2,1000\nHero_WatchRadius,12");
        // The 10000, 30000 and 20000 near the end of a row make 100 damage for Scratch, 300 for
        // Pounce and 200 for Flame.
        Skills($"""
            1001,1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Scratch},2001,0 0 12,2 0 0 1,0 9000 0 1 0,0 2,1 10000 0,10000,1,1,,
            {Pounce},2001,0 0 4,2 0 0 1,0 20000 0 1 0,0 2,1 30000 0,10000,1,1,,
            {Flame},1001,0 0 11,2 0 0 1,0 9000 0 1 0,0 3,1 20000 0,10000,1,1,,
            """);
    }

    /// <summary>
    /// Built anew at each call, so players share no skill objects. Flame is placed for the first
    /// element alone, so relics 12 and 13 have nothing to cast.
    /// </summary>
    protected static List<SkillBase> Book =>
        [At(SkillIndex.Base, Slash), At(SkillIndex.PetBase, Scratch), At(SkillIndex.PetHelp, Pounce), At(SkillIndex.Holy1Base, Flame)];

    protected LocalPlayer Keeper()
    {
        var player = Fighter(6, 6);
        player.InitSkillList(Book, []);
        return player;
    }

    protected static SkillBase At(SkillIndex place, uint skill) => new() { m_skill_id = skill, m_index = (byte)place, m_skill_level = 1 };
}
