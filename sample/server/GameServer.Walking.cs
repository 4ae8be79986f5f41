using Network.Messages;

namespace Mirad.Sample;

/// <summary>Map changes, gates and movement.</summary>
public sealed partial class GameServer
{
    private const uint MainCity = 2000000; // The client's fallback when it has to leave a map.
    private const float GateRange = 8;
    private const float MaxSpeed = 15; // Metres per second.
    private const float Tolerance = 5; // Metres that a report may exceed that by.
    private const float RingSpacing = 1.6f, MinSpacing = 1.2f;

    private void RegisterWalking()
    {
        _requests.On<U2GS_RequestEnterMap>((client, request) =>
        {
            if (client.Player is not { } player) return;
            var id = request.m_mapDataID is 0 or MainCity ? _plan.City : request.m_mapDataID;
            if (_maps.TryGetValue(id, out var lines)) MoveToMap(player, lines[0], lines[0].Plan.Start[0], lines[0].Plan.Start[1]);
            else client.Peer.Send(new GS2U_RequestEnterMapResult { m_result = RefusedEntry, m_id = player.Code, m_mapDataID = id });
        });
        _requests.On<U2GS_UseTeleporter>((client, request) =>
        {
            if (client.Player is not { } player) return;
            var gates = player.Map.Plan.Gates;
            var gate = gates.Where((_, index) => Codes.Teleporter((uint)index + 1) == request.m_id).FirstOrDefault();
            // On the way into a map the player can't use its gates: the request was meant for the last one, and comes a second time.
            if (gate != null && player is { IsDead: false, IsLoading: false } && IsNear(player, gate.X, gate.Z, GateRange))
                MoveToMap(player, _maps[gate.Target][0], gate.Arrival[0], gate.Arrival[1]);
            else client.Peer.Send(new GS2U_UseTeleporter { m_playerID = player.Code, m_id = request.m_id, m_errorCode = RefusedEntry });
        });
        _requests.On<U2GS_EnterMap>((client, _) =>
        {
            if (client.Player is { } player) ConfirmEntry(player);
        });
        _requests.On<U2GS_SyncView>((client, _) =>
        {
            if (client.Player is not { IsLoading: false } player) return;
            player.IsEntering = player.IsNewlyLoggedIn = false;
            player.Map.SendObjects(player);
            client.Peer.Send(Outfit(player));
            // The player list revives the client's own character, whatever its health.
            if (player.IsDead)
                client.Peer.Send(new GS2U_Dead { m_deadActorCode = player.Code, m_killerName = player.SlainBy });
            if (player.Map.Plan.Id == _plan.City) client.Peer.Send(Champion());
        });
        _requests.On<U2GS_MoveTo>((client, move) =>
        {
            if (client.Player is not { IsDead: false, IsLoading: false } player || move.m_id != player.Code) return;
            if (!TryMove(player, move.m_posX / 100f, move.m_posY / 100f)) return;
            player.Map.Send(new GS2U_MoveInfo { m_id = player.Code, m_posX = move.m_posX, m_posY = move.m_posY, m_posInfos = move.m_posInfos },
                except: player);
        });
        _requests.On<U2GS_FlyMoveTo>((client, jump) =>
        {
            if (client.Player is not { IsDead: false, IsLoading: false } player || jump.m_id != player.Code) return;
            // The player's client has already played the jump; only the others need it.
            if (player.Map.Plan.Pads.Find(pad => player.DistanceTo(pad.X, pad.Z) <= GateRange) is not { } pad) return;
            (player.X, player.Z, player.MovedAt) = (pad.ToX, pad.ToZ, _loop.Now);
            player.Map.Send(new GS2U_FlyMoveTo { m_id = player.Code, m_posX = pad.ToX, m_posY = pad.ToZ }, except: player);
        });
        _requests.On<U2GS_StopMove>((client, stop) =>
        {
            if (client.Player is not { IsDead: false, IsLoading: false } player || stop.m_id != player.Code) return;
            if (!TryMove(player, stop.m_posX / 100f, stop.m_posY / 100f)) return;
            player.Map.Send(new GS2U_StopMove
            {
                m_id = player.Code, m_posX = stop.m_posX, m_posY = stop.m_posY, m_angleX = stop.m_angleX, m_angleY = stop.m_angleY,
            }, except: player);
        });
    }

    // Where the client runs the fight, it doesn't tell where the player is.
    private static bool IsNear(Player player, float x, float z, float range) => player.Map.Plan.ClientRun || player.DistanceTo(x, z) <= range;

    /// <summary>Accepts the reported position, or moves the character back if it went faster than possible.</summary>
    private bool TryMove(Player player, float x, float z)
    {
        var now = _loop.Now;
        var maxDistance = (float)(now - player.MovedAt) * MaxSpeed + Tolerance;
        player.MovedAt = now;
        if (player.DistanceTo(x, z) > maxDistance)
        {
            player.Map.Send(new GS2U_FlyMoveTo { m_id = player.Code, m_posX = player.X, m_posY = player.Z });
            return false;
        }
        (player.X, player.Z) = (x, z);
        return true;
    }

    /// <summary>Moves a player to a map and tells its client to load it.</summary>
    private void MoveToMap(Player player, GameMap map, float x, float z)
    {
        EnterMap(player, map, x, z);
        SendLoadMap(player);
    }

    private void EnterMap(Player player, GameMap map, float x, float z)
    {
        SetRiding(player, false);
        // Entering the city heals.
        if (player.IsDead || map == City) player.Hp = player.MaxHp;
        player.Map?.Leave(player);
        player.Map = map;
        PlaceNear(player, x, z);
    }

    /// <summary>Moves a player to a point, or beside it if somebody stands there.</summary>
    private void PlaceNear(Player player, float x, float z)
    {
        // Includes players whose client is still loading the map.
        var others = _players.Values.Where(other => other != player && other.Map == player.Map).ToList();
        (player.X, player.Z) = PointsAround(player.Map.Plan, x, z)
            .FirstOrDefault(place => others.TrueForAll(other => other.DistanceTo(place.X, place.Z) > MinSpacing), (X: x, Z: z));
        player.MovedAt = _loop.Now;
    }

    /// <summary>The point itself, then those on growing rings around it that can be reached in a straight line.</summary>
    private static IEnumerable<(float X, float Z)> PointsAround(MapPlan map, float x, float z)
    {
        const int Rings = 5, PointsPerRing = 6, StepsPerRing = 4;
        yield return (x, z);
        for (var ring = 1; ring <= Rings; ring++)
        {
            for (var i = 0; i < ring * PointsPerRing; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / (ring * PointsPerRing));
                var (wayX, wayZ) = (cos * ring * RingSpacing, sin * ring * RingSpacing);
                var steps = ring * StepsPerRing;
                if (Enumerable.Range(1, steps).All(step => map.IsWalkable(x + wayX * step / steps, z + wayZ * step / steps)))
                    yield return (x + wayX, z + wayZ);
            }
        }
    }

    private static void SendLoadMap(Player player)
    {
        player.IsEntering = player.IsLoading = true;
        player.Peer?.Send(new GS2U_RequestEnterMapResult { m_id = player.Code, m_mapDataID = player.Map.Plan.Id, m_x = player.X, m_y = player.Z });
    }

    private static void ConfirmEntry(Player player)
    {
        if (player.IsLoading) player.Settlement = null;
        player.IsLoading = false;
        player.Peer?.Send(new GS2U_EnterMapResult { m_mapDataID = player.Map.Plan.Id, m_line = player.Map.Line, m_x = player.X, m_y = player.Z });
    }
}
