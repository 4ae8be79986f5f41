/*
 * Simulates a crowd around one player by sending its client the messages a server would send. The
 * constructor announces the players and wolves, which has to happen before Act refers to their
 * codes. Act is then called with a rising frame number, from which positions, targets and damage
 * are computed, so runs are repeatable.
 */
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;

namespace Mirad.Benchmarks;

/// <summary>Players and wolves that walk in circles around one real player, who attacks the wolves. They only exist as messages to its
/// client.</summary>
internal sealed class Bystanders
{
    private const int Players = 24, Wolves = 12, All = Players + Wolves;
    private const uint Wolf = 3001, Blow = 1001, FirstId = 50_000;
    private const int FramesBetweenMoves = 9;

    private readonly Player _onlooker;
    private readonly Vector2 _middle;

    public Bystanders(Player onlooker)
    {
        _onlooker = onlooker;
        _middle = new(onlooker.X, onlooker.Z + 4);
        Send(new GS2U_PlayerList { m_info_list = [.. Enumerable.Range(0, Players).Select(PlayerLook)] });
        Send(new GS2U_MonsterList { m_info_list = [.. Enumerable.Range(Players, Wolves).Select(WolfLook)] });
    }

    /// <summary>Everybody sends a step three times a second, and a damage number appears in every frame.</summary>
    public void Act(int frame)
    {
        // Takes every ninth figure, starting at another one in each frame, so 4 of the 36 send a
        // step per frame.
        for (var i = frame % FramesBetweenMoves; i < All; i += FramesBetweenMoves)
        {
            // The target is 30 frames ahead but the next step comes after 9, so nobody runs out of
            // path.
            PosInfo from = Point(i, frame), to = Point(i, frame + 30);
            Send(new GS2U_MoveInfo { m_id = Code(i), m_posX = from.m_x, m_posY = from.m_y, m_posInfos = [from, to] });
        }
        Send(new GS2U_SKillHitRet
        {
            m_skillid = Blow, m_attackerid = _onlooker.Code,
            m_damageList = [new() { m_objectId = Code(Players + frame % Wolves), m_type = 1, m_value = (uint)(100 + frame * 37 % 400) }],
        });
    }

    private static ulong Code(int i) => i < Players ? Codes.Player(FirstId + (uint)i) : Codes.Monster(FirstId + (uint)i);

    private Vector2 Place(int i, int frame)
    {
        // Three circles with radii 2, 4 and 6, and 12 figures on each. Dividing the angular speed
        // by the radius gives them the same pace, 2 units in 30 frames.
        var radius = 2 + i % 3 * 2;
        var (z, x) = MathF.SinCos(i / 3 * MathF.Tau / 12 + i % 3 + frame / 30f * 2 / radius);
        return _middle + new Vector2(x, z) * radius;
    }

    private PosInfo Point(int i, int frame) => Actor.Point(Place(i, frame).x, Place(i, frame).y);

    private LookInfoPlayer PlayerLook(int i)
    {
        var look = _onlooker.Look();
        (look.m_id, look.m_name, look.m_x, look.m_y, look.m_move_speed) = (Code(i), $"Walker {i + 1}", Place(i, 0).x, Place(i, 0).y, 200);
        return look;
    }

    private LookInfoMonster WolfLook(int i) => Monster.Create(FirstId + (uint)i, new(Wolf, Place(i, 0).x, Place(i, 0).y) { Speed = 2 }).Look();

    private void Send(BaseMessage message) => _onlooker.Peer!.Send(message);
}
