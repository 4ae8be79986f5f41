/*
 * Creates the copies of a map, lists them with their player counts and moves players between them.
 * CreateLines numbers them from 1, and a client picks a line of its current map by that number.
 */
using Network.Messages;

namespace Mirad.Sample;

/// <summary>Maps with monsters run in several copies, called lines, so that players find one with monsters left.</summary>
public sealed partial class GameServer
{
    private const int LinesPerMap = 2;

    private GameMap City => _maps[_plan.City][0];

    private GameMap[] CreateLines(MapPlan map)
    {
        // The city gets a single line, so City can take index 0.
        var count = map.ClientRun || map.Id == _plan.City ? 1 : LinesPerMap;
        // The maps draw their numbers from the same _lastId counter that Drop uses.
        return [.. Enumerable.Range(1, count).Select(line => new GameMap(map, (byte)line, () => ++_lastId))];
    }

    private void RegisterLines()
    {
        _requests.On<U2GS_GetMapLineInfo>((client, request) => client.Peer.Send(new GS2U_GetMapLineInfoRet
        {
            m_line_list = [.. _maps.GetValueOrDefault(request.m_map_id, [])
                .Select(map => new MapLineInfo { m_line = map.Line, m_player_num = (byte)Math.Min(map.Players.Count(), 255) })],
        }));
        _requests.On<U2GS_ChangeMapLine>((client, request) =>
        {
            if (client.Player is not { IsDead: false } player) return;
            // Lines share one plan, so the player keeps its position. An unknown number or the
            // current line is refused.
            if (_maps[player.Map.Plan.Id].FirstOrDefault(map => map.Line == request.m_line) is { } line && line != player.Map)
                MoveToMap(player, line, player.X, player.Z);
            else client.Peer.Send(new GS2U_ChangeMapLineRet { m_err_code = RefusedEntry });
        });
    }
}
