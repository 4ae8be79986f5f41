/*
 * Creates the servants and sends them with plates to occupied seats. CallServants collects the
 * standing places and sets how many servants are due; each CreateActorEntity call then requests
 * one, and AddActor positions and registers it. ElemeByTudi runs on a timer and passes a sliding
 * window of seats to Serve, which takes servants in turn and starts their walk through Eleme. The
 * lists and counters live in _map, so the places must be known before a servant is added.
 */
using VeRazov;

namespace Mirad;

// The three servants around the fire, and whom they serve next.
public sealed partial class GuildCampAiManager
{
    private const int MAXACTORCOUNT = 3, IdAfterServants = 1001, SeatsPerPass = 3;
    private const float FirstPass = 10, SecondsBetweenPasses = 8, ShareOfSpeed = 0.3f;
    private const string Models = "Shaokao_tudi_modle";

    // In front of the seated player, to the left and to the right.
    private static readonly Vector3 sendPos1 = new(-1, 0, 1), sendPos2 = new(1, 0, 1);

    private sealed partial class OfMap
    {
        public readonly List<GuildActor> Servants = [];
        public readonly List<Vector3> Places = [];
        /// <summary>
        /// Holds indexes into Places, not positions.
        /// </summary>
        public readonly List<int> FreePlaces = [];
        public int ServantsToCome, NextServant, NextSeat;
        public float NextPassIn = FirstPass;
    }

    public int Shaokao_tudi_modle_Monster => LuaCallCS.GetGlobalSetupTextParam2ByIndexIJ(Models, 0, 0);
    public int Shaokao_tudi_modle_BBQ => LuaCallCS.GetGlobalSetupTextParam2ByIndexIJ(Models, 0, 1);
    public int Shaokao_tudi_modle_Plate => LuaCallCS.GetGlobalSetupTextParam2ByIndexIJ(Models, 0, 2);

    private void CallServants()
    {
        // The first number of a row is the point's id. Unknown points and repeated positions are
        // skipped, so each entry in Places is distinct.
        foreach (var row in LuaCallCS.GetGlobalSetupTextParam2("Shaokao_tudi_born") ?? [])
            if (row is [var point, ..] && AutoRobotManager.Instance.placeInfos.TryGetValue(point, out var place) && !_map.Places.Contains(place))
                _map.Places.Add(place);
        _map.ServantsToCome = _map.Places.Count > 0 ? MAXACTORCOUNT : 0;
    }

    private void CreateActorEntity()
    {
        if (_map.ServantsToCome <= 0) return;
        // Three servants get the ids 998, 999 and 1000, as the counter goes 3, 2, 1. It drops
        // before the monster row is looked up, so a missing row uses up the attempt instead of
        // being retried forever.
        var code = CharacterUtils.GenerateCode(IdAfterServants - _map.ServantsToCome--, ObjectType.Monster);
        if (MonsterBaseData.Get(Shaokao_tudi_modle_Monster) is not { } row) return;
        Scene.LoadGuildActor(new CharacterUtils.MonsterInitInfo
        {
            m_id = code, m_dataId = row.ID, m_hp = 1, m_maxHP = 1, m_speed = (uint)(row.SpeedRadius * ShareOfSpeed), m_camp = (uint)row.Camp,
        });
    }

    public void AddActor(GuildActor actor)
    {
        actor.SetBirthPositionIndex(GetBirthPostionIndex());
        _map.Servants.Add(actor);
    }

    /// <summary>Picks a random free position. When all are taken, all become free again.</summary>
    public int GetBirthPostionIndex()
    {
        if (_map.FreePlaces.Count == 0) _map.FreePlaces.AddRange(Enumerable.Range(0, _map.Places.Count));
        // Still empty after the refill means that the map has no places. GetBirthPosition then
        // logs an error for index 0 and returns the zero vector.
        if (_map.FreePlaces.Count == 0) return 0;
        var index = _map.FreePlaces[Dice.Range(0, _map.FreePlaces.Count)];
        _map.FreePlaces.Remove(index);
        return index;
    }

    public void BackBirthPosition(int index)
    {
        // The list may have been refilled while the servant stood there, so its index can already
        // be in it. A duplicate would make that place more likely to be drawn.
        if (!_map.FreePlaces.Contains(index)) _map.FreePlaces.Add(index);
    }

    public Vector3 GetBirthPosition(int index)
    {
        if (index < _map.Places.Count) return _map.Places[index];
        Log.Error($"GetBirthPosition Error index:{index} count:{_map.Places.Count}");
        return Vector3.Zero;
    }

    /// <summary>A servant's position at a seat: index 1 for the left side, otherwise the right. Null when nobody sits there.</summary>
    public Vector3? GetTudiStandPos(int sit, int index) =>
        _map.Seats.TryGetValue(sit, out var seat) && (FindPlayer(seat.m_playerId1) ?? FindPlayer(seat.m_playerId2))?.transform is { } guest
            ? guest.TransformPoint(index == 1 ? sendPos1 : sendPos2)
            : null;

    /// <summary>Calls back the servant who is on the way to a seat.</summary>
    public void CancleBBQ(int sit) => _map.Servants.Find(actor => actor.ElemeSit == sit)?.CancleEleme();

    private void ElemeByTudi(float dt)
    {
        // The first pass comes after 10 seconds, later ones every 8. The timer restarts even if
        // the pass finds nothing to do.
        _map.NextPassIn -= dt;
        if (_map.NextPassIn > 0) return;
        _map.NextPassIn = SecondsBetweenPasses;
        if (_map.Seats.Count == 0 || _map.Servants.Count == 0 || Scene.localPlayer is not { } player) return;
        // The list can't be empty here, which the modulo relies on. Consecutive windows overlap by
        // a seat: with 7 seats, the passes cover indexes 0 to 2, 2 to 5, 5 to 6, and then 1 to 4,
        // because 9 % 7 is 2.
        _map.NextSeat %= _map.Seats.Count;
        Serve(Math.Max(_map.NextSeat - 1, 0), Math.Min(_map.NextSeat + SeatsPerPass, _map.Seats.Count), player);
        _map.NextSeat += SeatsPerPass;
    }

    // The last servant is reserved for the local player, who is therefore always served.
    private void Serve(int from, int to, Player player)
    {
        var served = 0;
        var isPlayerServed = false;
        for (var i = from; i < to; i++)
        {
            var seat = _map.Seats.GetAt(i).Value;
            if (!Serve(seat)) continue;
            isPlayerServed |= seat.Holds(player.code);
            // Decides once two seats have been served. If neither holds the local player, who is
            // sitting, the last servant in the list goes there and the pass ends. Otherwise the
            // loop goes on to the remaining seats of the window.
            if (++served != MAXACTORCOUNT - 1 || isPlayerServed || player.BBQSate is not { } sitting) continue;
            _map.Servants[^1].Eleme(sitting.CurPoint);
            return;
        }
    }

    private bool Serve(SitInfo seat)
    {
        // Waits until everyone assigned to the seat has really sat down; a free second place
        // doesn't hold it up.
        if (!HasSatDown(seat.m_playerId1) || seat.m_playerId2 != 0 && !HasSatDown(seat.m_playerId2)) return false;
        // The turn advances even if the chosen servant is still delivering. The seat is then
        // skipped in this pass, and the next seat tries the next servant.
        var actor = _map.Servants[_map.NextServant++ % _map.Servants.Count];
        return !actor.IsDelivering && actor.Eleme(seat.m_sit);
    }

    private bool HasSatDown(ulong player) => GetPlayerBBQState(player) != null;
}
