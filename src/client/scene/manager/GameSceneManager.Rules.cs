/*
 * Applies the server's messages about triggers, guild land, fighting modes and rewards. BindRules
 * connects each message type to a handler, either an OnNetMessage overload or a direct call to the
 * battle UI. Handlers store the new state first and then refresh what depends on it, such as
 * relations, HUDs and the scripts.
 */
using MapElement;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The server's messages about the rules of the map.
public partial class GameSceneManager
{
    private const int OnlyBossTip = 13;

    private void BindRules()
    {
        Bind<GS2U_Trigger>(OnNetMessage);
        Bind<GS2U_WildMapInfo>(OnNetMessage);
        Bind<GS2U_pk_mode_change>(OnNetMessage);
        Bind<GS2U_red_value>(static msg => msg.m_player_id, OnNetMessage);
        // No record tells of attacks.
        Bind<GS2U_fight_back_status>(msg => Tell(msg.m_target_player_id, OnNetMessage, msg, isInRecord: false));
        Bind<GS2U_CopyMapAwardList>(OnNetMessage);
        Bind<GS2U_AllMapObjectsInfoResult>(static msg => BattleUIManager.Instance.FillMapObject(msg.m_infoList, msg.m_otherInfoList));
        Bind<GS2U_GetMapInfoRet>(static msg => BattleUIManager.Instance.UpdateMapInfo(msg.m_mapList));
        Bind<GS2U_ObjectPos>(static msg =>
        {
            if (msg.m_posInfo != null) BattleUIManager.Instance.GetObjectPos(msg.m_objectID, msg.m_posInfo);
        });
    }

    // The server has set off a trigger.
    private void OnNetMessage(GS2U_Trigger msg)
    {
        // Ids below 1 name no trigger. For the others the boss tip is started whatever the
        // operation is, and operation 13 stops after it.
        if (msg.m_id < 1) return;
        StartBossTip(msg.m_id, null);
        if (msg.m_op == OnlyBossTip) return;
        // Operation 0 activates the map object and the remaining ones deactivate it. The
        // parameters are filled in only if a message was obtained.
        if (m_msger.PostMessage(msg.m_op == 0 ? MessageId.ActiveMapObject : MessageId.DeActiveMapObject, 0) is not { } message)
            return;
        message.fromId = msg.m_fromObjectid;
        message.toId = 0;
        Message.SendParams(message, [(Message.DataType.Integer, msg.m_id)]);
    }

    // The wild manor belongs to a guild, and so do its machines.
    private void OnNetMessage(GS2U_WildMapInfo msg)
    {
        // The new data must be in place before machines and relations are worked out again.
        BattleManager.Instance.SetWildMapData(msg);
        BattleUIManager.Instance.ShowPKType();
        UpdateMachineTrap();
        OnGuildTeamChanged();
    }

    /// <summary>Removes the machines of the map's own file, and lets their markers create new ones. The server's stay.</summary>
    public void UpdateMachineTrap()
    {
        foreach (var trap in MapObjects.OfType<MachineTrap>())
        {
            // The pending entry and the existing machine both go before the marker is rearmed, so
            // that old and new don't stand side by side.
            _map.ComingMachines.Remove(trap.Code);
            if (FindEntity(trap.Code) is PassiveDungeon machine) PostRemove(machine.code);
            trap.Rearm();
        }
    }

    private void OnNetMessage(GS2U_pk_mode_change msg)
    {
        // Only the local player's own mode is kept here; messages about others are ignored.
        if (localPlayer is not { } player || player.code != msg.m_player_id) return;
        // Compared before the field is overwritten, because afterwards the two would always be
        // equal.
        if (msg.m_mode != (byte)m_currentPKType) HUDManager.Instance.AddHudChangedCharacters(player);
        m_currentPKType = (PKFlag)msg.m_mode;
        m_currentPKNum = msg.m_mode;
        BattleUIManager.Instance.ChangePKMode(m_currentPKType);
        // Comes after the mode is stored, so that relations are rebuilt under the new one.
        CampChange(player);
        LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("MainMenuManager.ChangePlayerPKMMode", (double)msg.m_mode);
    }

    private void OnNetMessage(GS2U_red_value msg)
    {
        if (FindCharacter(msg.m_player_id) is not { } character) return;
        character.RedValue = msg.m_red_value;
        // The HUD is marked as changed only if the name is red under the value just set.
        if (character.IsRedName()) HUDManager.Instance.AddHudChangedCharacters(character);
        if (character.IsLocalPlayer())
            LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("PlayerInfo.SetRedValue", (double)msg.m_red_value);
    }

    private void OnNetMessage(GS2U_fight_back_status msg)
    {
        // Status 1 adds the player to the list, and any other value removes it.
        if (msg.m_status == 1) localPlayer?.AddToFightBackList(msg.m_target_player_id);
        else localPlayer?.RemoveFromFightBackList(msg.m_target_player_id);
    }

    private void OnNetMessage(GS2U_CopyMapAwardList msg) => CopyMapAwardList(msg.m_itemList, msg.m_coinList, msg.m_objectID);
}
