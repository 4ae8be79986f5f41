using Network.Messages;
using VeRazov;

namespace Mirad;

// Sending the player to characters and to the named points of the map.
public sealed partial class BattleUIManager
{
    private const float PositionUnit = 100, TalkingDistance = 1;

    /// <summary>Goes to a character, also when only the server knows where it is.</summary>
    public void MoveToTarget(ulong code)
    {
        if (Scene.FindEntity(code) is Character character) character.OnSelect(true);
        else NetSender.Instance.SendGetObjectPos(code);
    }

    /// <summary>The server's answer to <see cref="MoveToTarget"/>. A player who is found there is helped up.</summary>
    public void GetObjectPos(ulong id, PosInfo posInfo) =>
        Scene.localPlayer?.SetMoveTarget(new Vector2(posInfo.m_x, posInfo.m_y) / PositionUnit,
            () => (Scene.FindEntity(id) as RemotePlayer)?.HelpPlayer());

    /// <summary>The first point of a group; 0 when the map has none.</summary>
    public int GetLocalMoveTargetByType(int type) => MapPoint.Of(Scene.mapId).FirstOrDefault(point => point.Group == type).Id;

    /// <param name="call">Runs on arrival.</param>
    public void SetLocalMoveTarget(int id, Action? call = null)
    {
        if (MapPoint.Find(Scene.mapId, id) is { } point) Scene.localPlayer?.SetMoveTarget(point.Position, call);
    }

    /// <param name="luaf">Runs when the player has really got there.</param>
    public void MoveToSeaFightNPC(int npc, LuaFunction? luaf) => SetLocalMoveTarget(npc, () =>
    {
        if (MapPoint.Find(Scene.mapId, npc) is { } point && IsNear(point.Position, TalkingDistance)) luaf?.CallV_V();
    });

    /// <param name="luaf">Hears at the end of the way whether the player is within the range.</param>
    public void MoveToHolyWarRelicsTargetByPos(int x, int y, LuaFunction? luaf, float range)
    {
        var point = new Vector2(x, y);
        Scene.localPlayer?.SetMoveTarget(point, () => luaf?.CallWithO_V(IsNear(point, range)));
    }

    private static bool IsNear(Vector2 point, float range) => Scene.localPlayer is { } player && Vector2.Distance(player.position2d, point) <= range;
}
