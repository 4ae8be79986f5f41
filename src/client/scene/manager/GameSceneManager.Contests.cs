/*
 * Binds war and contest messages, most of which only pass values to BattleManager or
 * BattleUIManager. The rescue reply needs more: it drives the rescuer's character and, through
 * HelperID, the progress display of a local player who is being helped up.
 */
using Common;
using Network.Messages;
using VeRazov;

namespace Mirad;

// The server's messages about wars and contests that aren't handled by their panels.
public partial class GameSceneManager
{
    private sealed partial class OfMap
    {
        /// <summary>Who is helping the local player up; 0 for nobody.</summary>
        public ulong HelperID;
    }

    /// <summary>
    /// Any other state is handled as the end of a rescue.
    /// </summary>
    private const int RescueBegins = 1;

    private void BindContests()
    {
        Bind<GS2U_ManorWarPlayerRelation>(static msg => BattleManager.Instance.SetManorData(msg.m_manorWarID, msg.m_fightManorWarID,
            msg.m_defenceManorWarID));
        Bind<GS2U_ManorWarMonsterRefresh>(OnNetMessage);
        Bind<GS2U_ManorGuildScore>(static _ => BattleManager.Instance.IsFighting = true);
        Bind<GS2U_enterDemonAreaResult>(static msg => BattleManager.Instance.CurBossAreaIDServer = (int)msg.m_bossID);
        Bind<GS2U_MapBattleValue>(static msg => BattleUIManager.Instance.ShowMapBattleValue(msg.m_battleValue));
        Bind<GS2U_CoupleFightOfficeChange>(static msg => BattleUIManager.Instance.CoupleFightOfficeChange(msg));
        Bind<GS2U_ThreeHeavenRescueEventRet>(static msg => msg.m_objectId, OnNetMessage);
        Bind<GS2U_dragon_city_info>(OnNetMessage);
    }

    private static void OnNetMessage(GS2U_ManorWarMonsterRefresh msg)
    {
        if (msg.m_refreshTime == 0) BattleUIManager.Instance.CloseCreateBossTime();
        else BattleUIManager.Instance.SetCreateBossTime((int)msg.m_refreshTime);
    }

    private void OnNetMessage(GS2U_ThreeHeavenRescueEventRet msg)
    {
        // This check comes before the character lookup, so the display is hidden even if that
        // lookup fails.
        var granted = msg.m_result == 0;
        // The helper may be out of sight by now.
        if (granted && msg.m_state != RescueBegins && msg.m_objectId == _map.HelperID)
        {
            _map.HelperID = 0;
            BattleUIManager.Instance.HideCollectionProcess();
        }
        if (FindCharacter(msg.m_objectId) is not { } rescuer) return;
        if (!granted && rescuer.IsLocalPlayer() && rescuer.AI is { } ai) ai.Operation = false;
        // An ending breaks the help state even when the result isn't 0; a beginning needs result
        // 0.
        if (msg.m_state != RescueBegins) rescuer.BreakHelpState();
        else if (granted)
        {
            rescuer.StartHelpPlayer(msg.m_targetId);
            // Only a rescue of the local player sets HelperID. If rescuer 50 begins, HelperID
            // becomes 50, and a granted end from 60 leaves the display open.
            if (msg.m_targetId != localPlayer?.code) return;
            _map.HelperID = rescuer.code;
            BattleUIManager.Instance.ShowCollectionProcess(LuaCallCS.GetGlobalSetupParam("OpenTomb"), false, rescuer.Name ?? "");
        }
    }
}
