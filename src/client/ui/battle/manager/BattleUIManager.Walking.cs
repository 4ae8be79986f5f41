using Network.Messages;
using VeRazov;

namespace Mirad;

// Moving the player to characters and to the named points of the map.
public sealed partial class BattleUIManager
{
    private const float PositionUnit = 100, TalkingDistance = 1;

    /// <summary>Moves to a character, even if only the server knows its position.</summary>
    public void MoveToTarget(ulong code)
    {
        if (Scene.FindEntity(code) is Character character) character.OnSelect(true);
        else NetSender.Instance.SendGetObjectPos(code);
    }

    /// <summary>The server's answer to <see cref="MoveToTarget"/>. If it is a player, it is revived.</summary>
    public void GetObjectPos(ulong id, PosInfo posInfo) =>
        Scene.localPlayer?.SetMoveTarget(new Vector2(posInfo.m_x, posInfo.m_y) / PositionUnit,
            () => (Scene.FindEntity(id) as RemotePlayer)?.HelpPlayer());

    /// <summary>The first point of a group; 0 if the map has none.</summary>
    public int GetLocalMoveTargetByType(int type) => MapPoint.Of(Scene.mapId).FirstOrDefault(point => point.Group == type).Id;

    /// <param name="call">Called on arrival.</param>
    public void SetLocalMoveTarget(int id, Action? call = null)
    {
        if (MapPoint.Find(Scene.mapId, id) is { } point) Scene.localPlayer?.SetMoveTarget(point.Position, call);
    }

    /// <param name="luaf">Called if the player has reached the point.</param>
    public void MoveToSeaFightNPC(int npc, LuaFunction? luaf) => SetLocalMoveTarget(npc, () =>
    {
        if (MapPoint.Find(Scene.mapId, npc) is { } point && IsNear(point.Position, TalkingDistance)) luaf?.Tell();
    });

    /// <param name="luaf">Called at the end of the path, with true if the player is within the range.</param>
    public void MoveToHolyWarRelicsTargetByPos(int x, int y, LuaFunction? luaf, float range)
    {
        var point = new Vector2(x, y);
        Scene.localPlayer?.SetMoveTarget(point, () => luaf?.Tell(IsNear(point, range)));
    }

    private static bool IsNear(Vector2 point, float range) => Scene.localPlayer is { } player && Vector2.Distance(player.position2d, point) <= range;
}
