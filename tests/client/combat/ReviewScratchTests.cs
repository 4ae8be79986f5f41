/*
 * Measures client-run fights and prints milliseconds and bytes per call; it asserts nothing, so a
 * test here fails only by throwing. The constructor supplies a prefab and a model row before any
 * test body creates a body that may use them. Two tests time the whole fight in rounds, one with
 * wolves behind a wall and one with auto battle switched off and then on. The last test instead
 * takes single calls of one wolf's AI and skill code and reports what each allocates once it is
 * warmed up.
 */
using System.Diagnostics;
using Common;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class ReviewScratchTests : FightTest
{
    private readonly ITestOutputHelper _out;

    public ReviewScratchTests(ITestOutputHelper output) : base(clientRun: true)
    {
        _out = output;
        // The prefab must be on disk before the refresh that follows, and the model row then
        // refers to it by name.
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow,Semidiameter\n1,Something,Something,0.5");
    }

    [Theory]
    [InlineData("none", 0)]
    [InlineData("corner", 14)]
    [InlineData("closed", 20)]
    public void Pack_behind(string what, float end)
    {
        // With 0 no wall is built. Otherwise cells between x 8 and 9 are solid up to z 14 or 20,
        // which puts the wall between the player at x 4 and the wolves from x 12 on.
        if (end > 0) Walls((x, z) => x is > 8 and < 9 && z < end);
        var player = Fighter(4, 2);
        player.MaxHP = 100000000;
        player.SetBattleHP(100000000, HPUpdateType.Normal);
        // The sixty wolves form six rows of ten, 0.7 apart; i / 10 is an integer division. The
        // last one, i = 59, stands at x 12 + 9 * 0.7 = 18.3 and z 1 + 5 * 0.7 = 4.5.
        for (var i = 0; i < 60; i++) Wolf(i + 1, 12 + i % 10 * 0.7f, 1 + i / 10 * 0.7f, fights: true);
        for (var round = 0; round < 5; round++)
        {
            // The byte counter belongs to this thread, so work done on other threads adds time but
            // no bytes.
            var (start, bytes) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
            for (var i = 0; i < 5; i++) Fight(0.1);
            _out.WriteLine($"{what}: {Stopwatch.GetElapsedTime(start).TotalMilliseconds / 5:0.00} ms a frame, "
                + $"{(GC.GetAllocatedBytesForCurrentThread() - bytes) / 5} bytes");
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(8)]
    public void Auto_battle_among_many(int count)
    {
        LoadDice();
        var ids = Enumerable.Range(1001, count).Select(i => (uint)i).ToArray();
        // For a count of 8 the ids run from 1001 to 1008. They share action 1001 and differ in the
        // last number of the skill type, 1 for the first skill and 2 for the others.
        Skills(string.Join('\n', ids.Select(id => $"{id},1001,0 0 {(id == 1001 ? 1 : 2)},2 0 0 1,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,")));
        var player = Fighter(4, 2);
        Learn(player, ids);
        foreach (var id in ids) player.skillComponent!.GetSkillData(id)!.m_isAutoUse = true;
        for (var i = 0; i < 200; i++)
        {
            var wolf = Wolf(i + 1, 12 + i % 10 * 0.7f, 1 + i / 10 * 0.7f);
            wolf.MaxHP = 100000000;
            wolf.SetBattleHP(100000000, HPUpdateType.Normal);
        }
        player.SetAILevel((int)EAutoBattle.Auto);
        // The rounds without AI control come first and give the baseline for the same crowd.
        foreach (var on in (bool[])[false, true])
        {
            player.SetAIControl(on);
            for (var round = 0; round < 4; round++)
            {
                var (start, bytes) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
                for (var i = 0; i < 10; i++) Fight(0.1);
                _out.WriteLine($"{count} skills, {on}: {Stopwatch.GetElapsedTime(start).TotalMilliseconds / 10:0.00} ms a frame, "
                    + $"{(GC.GetAllocatedBytesForCurrentThread() - bytes) / 10} bytes");
            }
        }
    }

    [Fact]
    public void Who_allocates()
    {
        Walls((x, z) => x is > 8 and < 9 && z < 20);
        var player = Fighter(4, 2);
        var wolf = Wolf(1, 12, 2, fights: true);
        Fight(1);
        var ai = (MonsterAI)wolf.AI!;
        var skills = wolf.skillComponent!;
        // One list serves all the calls of "ready" and is cleared in each, so its growth falls
        // into the warm-up and not into the count.
        List<uint> ready = [];
        Measure("target list", () => wolf.GetTargetList(2));
        Measure("main target", () => CombatUtils.GetSkillMainTarget(wolf, Bite, true));
        Measure("targets", () => CombatUtils.GetSkillTarget(wolf, Bite, true));
        Measure("range", () => CombatUtils.GetSkillMaxRange(wolf, player, Bite));
        Measure("ready", () => { ready.Clear(); skills.AddReady(ready, SkillShowType.BaseSkill, SkillIndexType.Self); });
        Measure("can use", () => skills.IsCanUseSkill(Bite));
        Measure("base", () => skills.GetBaseSkillID(SkillIndexType.Self));
        // The list goes back to the pool within the measured call; kept, it would force the pool
        // to supply another one each time.
        Measure("get skills", () => ListPool<uint>.Release(skills.GetSkills(SkillShowType.BaseSkill, SkillIndexType.Self)));
        Measure("next", () => skills.GetNextSkillID(Bite));
        Measure("speed", () => wolf.GetBattleProp(CharacterBattleAttribute.Speed, false));
        Measure("can run", () => wolf.IsCanRunAI());
        Measure("update", () => ai.Update(0));
        Measure("friend", () => CombatUtils.IsFriend(Scene.localPlayer!, wolf));
        Measure("current", () => ai.Current!(0));
        Measure("wolf", () => wolf.Update(0));

        // The first hundred calls let caches and pools fill, and the second hundred are counted.
        // The average is an integer division, so 50 bytes in total are printed as 0.
        void Measure(string what, Action call)
        {
            for (var i = 0; i < 100; i++) call();
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++) call();
            _out.WriteLine($"{what}: {(GC.GetAllocatedBytesForCurrentThread() - bytes) / 100}");
        }
    }
}
