/*
 * Measures one update of the entity manager while 200 characters walk. All enters the sample's
 * field on a headless device, then SetOff sends the looks of 100 players and 100 wolves, followed
 * by one path for each. The measured action calls only the entity update, so no messages or other
 * frame work are counted. Code gives the id by which an index is announced, moved and found again.
 */
using Mirad.Devices;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;

namespace Mirad.Benchmarks;

/// <summary>Players and wolves on long paths across the sample's field.</summary>
internal static class WalkSpeed
{
    private const int Walkers = 200, Legs = 24;
    private const uint Wolf = 3001, FirstId = 50_000;
    private const float Speed = 2;
    // Slow enough that nobody arrives within thousands of frames.
    private const float FrameSeconds = 0.0005f;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        // The visit stays open while the caller enumerates, so the action has to be measured
        // before the enumeration ends.
        using var visit = new Visit(new HeadlessDevice());
        visit.EnterCity();
        visit.Enter(Visit.Field);
        Vector2[][] ways = [.. Enumerable.Range(0, Walkers).Select(Way)];
        SetOff(visit, ways);

        yield return ($"{Walkers} characters walk for a frame", () => GameSceneManager.Instance.entities!.Update(FrameSeconds), Comparison.None);
        // Runs when the caller asks for the next item, which is after the measurement. A character
        // that stopped on the way would have made the update cheaper.
        if (!AllWalk()) throw new InvalidOperationException("Some stood still while they were measured.");
    }

    /// <summary>
    /// Gives 25 points, half a radian apart, on a circle with a radius from 8 to 27. Walker 0 has
    /// the shortest way: 24 legs of about 3.96, or 95 in all.
    /// </summary>
    private static Vector2[] Way(int walker) => [.. Enumerable.Range(0, Legs + 1).Select(leg =>
    {
        var (z, x) = MathF.SinCos(walker + leg * 0.5f);
        return MapSource.Middle + new Vector2(x, z) * (8 + walker % 20);
    })];

    private static void SetOff(Visit visit, Vector2[][] ways)
    {
        var onlooker = visit.Settle();
        Send(new GS2U_PlayerList { m_info_list = [.. Enumerable.Range(0, Walkers / 2).Select(i => PlayerLook(onlooker, i, ways[i][0]))] });
        Send(new GS2U_MonsterList { m_info_list = [.. Enumerable.Range(Walkers / 2, Walkers / 2).Select(i => WolfLook(i, ways[i][0]))] });
        // The moves name characters by id, so all of them must exist and be dressed first.
        visit.Until(() => Enumerable.Range(0, Walkers).All(i => Find(i) is { skinAllRefreshDone: true }));
        for (var i = 0; i < Walkers; i++)
        {
            List<PosInfo> points = [.. ways[i].Select(point => Actor.Point(point.x, point.y))];
            Send(new GS2U_MoveInfo { m_id = Code(i), m_posX = points[0].m_x, m_posY = points[0].m_y, m_posInfos = points });
        }
        visit.Until(AllWalk);

        void Send(BaseMessage message) => visit.Servers.Tell(_ => onlooker.Peer!.Send(message));
    }

    /// <summary>
    /// Indexes 0 to 99 are players and 100 to 199 are monsters. WolfLook must use the same number,
    /// FirstId + i, or Find misses the wolves.
    /// </summary>
    private static ulong Code(int i) => i < Walkers / 2 ? Codes.Player(FirstId + (uint)i) : Codes.Monster(FirstId + (uint)i);

    private static VeRazov.Character? Find(int i) => GameSceneManager.Instance.FindEntity(Code(i)) as VeRazov.Character;

    /// <summary>
    /// A character that is not found counts as standing, because null == true is false.
    /// </summary>
    private static bool AllWalk() => Enumerable.Range(0, Walkers).All(i => Find(i)?.IsEntityState((uint)EntityState.Move) == true);

    private static LookInfoPlayer PlayerLook(Player model, int i, Vector2 at)
    {
        var look = model.Look();
        (look.m_id, look.m_x, look.m_y, look.m_move_speed) = (Code(i), at.x, at.y, (uint)(Speed * 100));
        return look;
    }

    private static LookInfoMonster WolfLook(int i, Vector2 at) => Monster.Create(FirstId + (uint)i, new(Wolf, at.x, at.y) { Speed = Speed }).Look();
}
