/*
 * Passes script calls about weddings and dating actions on to the DatingActionManager singleton.
 */
namespace Mirad;

/// <summary>The player's partner, and their common activities.</summary>
public static partial class LuaCallCS
{
    public static void SetWeddingInfo(ulong playerid, string plaeyrName, int state) =>
        DatingActionManager.Instance.SetWeddingInfo(playerid, plaeyrName, state);

    public static void ActiveDatingAction(int mapid, int actionid, ulong remotePlayerId)
    {
        // StartDatingAction isn't told who takes part, so the pair must be set first.
        DatingActionManager.Instance.SetTarget(Scene.localPlayer, remotePlayerId);
        DatingActionManager.Instance.StartDatingAction(mapid, actionid);
    }
}
