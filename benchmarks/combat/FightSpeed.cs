/*
 * Measures the target search of one area skill against a plain distance filter, then the frame
 * time of a fight with many casts at once. All enters the trial, lets it settle, places the wolves
 * around the player and yields the search. The casts are measured when the caller asks for the
 * next figure, so their row is printed directly, after that of the search. They come last because
 * they change the camps and health that the search relies on.
 */
using System.Diagnostics;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;

namespace Mirad.Benchmarks;

/// <summary>Two packs of wolves in the sample's trial, where the client computes every hit. Headless.</summary>
internal static class FightSpeed
{
    private const uint Trial = 1003, Whirl = 1002;
    private const int Wolf = 3001, Wolves = 200, Casters = 60, InRow = 15;
    private const int FramesOfRound = 60, WarmUp = 4, Rounds = 10;
    private const float FrameSeconds = 1f / 30, Gap = 1.3f, Reach = 3.4f;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        using var visit = new Visit(new HeadlessDevice());
        visit.EnterCity();
        visit.Enter(Trial);
        for (var i = 0; i < FramesOfRound; i++) visit.Step();
        var wolves = Enumerable.Range(0, Wolves).Select(Place).ToArray();
        yield return Search(visit.Game, wolves);
        MeasureCasts(visit.Game, wolves);
    }

    /// <summary>
    /// A grid of 15 columns around the player's current position. Wolf 0 stands at (-7, -7) * 1.3 =
    /// (-9.1, -9.1) from the player, and wolf 112, in column 7 of row 7, exactly on it.
    /// </summary>
    private static Vector2 PlaceOf(int wolf) => Scene.localPlayer!.position2d + new Vector2(wolf % InRow - InRow / 2, wolf / InRow - InRow / 2) * Gap;

    private static Character Place(int i)
    {
        var wolf = Scene.LoadMonster(new()
        {
            m_id = CharacterUtils.GenerateCode(1000 + i, ObjectType.Monster), m_dataId = Wolf, m_x = PlaceOf(i).x, m_z = PlaceOf(i).y,
            m_isCreate = false,
        })!;
        wolf.InitSkillList([(int)Whirl]);
        MakeTough(wolf);
        return wolf;
    }

    /// <summary>
    /// The largest health an int can hold keeps fighters alive through the rounds, so the number of
    /// targets doesn't shrink.
    /// </summary>
    private static void MakeTough(Character fighter)
    {
        fighter.MaxHP = int.MaxValue;
        fighter.SetBattleHP(fighter.MaxHP, HPUpdateType.Normal);
    }

    // All of them are the player's enemies, and its cast doesn't move in the first frames.
    private static (string, Action, Action) Search(Game game, Character[] wolves)
    {
        var player = Scene.localPlayer!;
        player.UseSkill(Whirl, null, 0);
        while (player.CurrentSkill == null) game.Step(FrameSeconds);
        var (cast, found) = (player.CurrentSkill, new List<ulong>());
        // Reads the state of the running cast on each call. The game isn't stepped while this is
        // measured, so the state stays the same.
        int Ours() => CombatUtils.GetSkillTarget(player, cast.SkillDef, true, cast.CurState!.HitTest(player)).Count;
        int Peer()
        {
            found.Clear();
            var middle = player.position2d;
            foreach (var wolf in wolves)
                if ((wolf.position2d - middle).LengthSquared <= (Reach + wolf.CollideRadius) * (Reach + wolf.CollideRadius))
                    found.Add(wolf.code);
            return found.Count;
        }

        // Reach is a constant of this benchmark and has to agree with the skill's own area. If the
        // two counts differ, the comparison would be meaningless, so it stops here.
        if (Ours() != Peer())
            throw new InvalidOperationException($"The search finds {Ours()}, the plain filter {Peer()}.");
        return ($"{Peer()} targets among {Wolves}, and a plain filter", () => Ours(), () => Peer());
    }

    private static void MeasureCasts(Game game, Character[] wolves)
    {
        MakeTough(Scene.localPlayer!);
        // Wolves with an even index join the player's camp, which gives two mixed sides that can
        // hit each other.
        for (var i = 0; i < Wolves; i += 2)
            wolves[i].SetBaseProp(CharacterBaseAttribute.Camp, (uint)Scene.localPlayer!.CampId);
        foreach (var wolf in wolves)
            foreach (var other in wolves) wolf.CheckCamp(other);
        // Both measurements follow a run whose result is dropped, so first-time costs stay out of
        // them. The quiet one has to come before any wolf casts.
        Play(game, wolves, 0, 1);
        var quiet = Play(game, wolves, 0, Rounds);
        Play(game, wolves, Casters, WarmUp);
        var fight = Play(game, wolves, Casters, Rounds);
        // The quiet frame takes the place of the peer, so the ratio says how many times longer a
        // frame with casts takes.
        Comparison.PrintRow($"frame with {Casters} casts at once among {Wolves}, and without", fight.Seconds, quiet.Seconds, fight.Garbage);
    }

    private static (double Seconds, double Garbage) Play(Game game, Character[] wolves, int casters, int rounds)
    {
        double frames = rounds * FramesOfRound;
        var (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        for (var round = 0; round < rounds; round++)
        {
            // Back to the grid, so that rounds start from the same formation however the last one
            // ended.
            for (var i = 0; i < Wolves; i++) wolves[i].SetPosition(PlaceOf(i).GetTerrainPosition(), true);
            for (var i = 0; i < casters; i++)
            {
                // Spreads the casters over the pack: 0, 3, 6, 10 and so on up to 196. Odd and even
                // indices occur, so both camps cast.
                var caster = wolves[i * Wolves / Casters];
                caster.skillComponent!.ClearSkillCD();
                if (caster.UseSkill(Whirl, null, 0) == 0)
                    throw new InvalidOperationException($"Wolf {i} does not cast: {caster.skillComponent.IsCanUseSkill(Whirl)}.");
            }
            for (var frame = 0; frame < FramesOfRound; frame++) game.Step(FrameSeconds);
        }
        return (Stopwatch.GetElapsedTime(start).TotalSeconds / frames, (GC.GetAllocatedBytesForCurrentThread() - allocated) / frames);
    }
}
