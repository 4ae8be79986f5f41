/*
 * Takes the player through the door once Update has found that it is time. GoThrough chooses by
 * door type between a request to the server, a move within the map and a journey to another map.
 * For the last, GoOtherMap checks the player's state and level and then branches by the kind of
 * the current map, since each kind has its own request and conditions. A refusal ends in a popup
 * text or in nothing at all.
 */
using Mirad;

namespace VeRazov;

// The door's destination, and the conditions for using it.
public sealed partial class TransferDoor
{
    // Door types below and above these only send a request to the server.
    private const int WithinMap = 3, OtherMap = 4, BorderGateType = 5;

    private bool IsBorderGate => m_data?.Type == BorderGateType;

    private void GoThrough(LocalPlayer player, Dungeon_TeleportData data)
    {
        // A door within the map needs at least two coordinates, x and z. Without them, or with a
        // type outside 0 to 5, nothing happens.
        switch (data.Type)
        {
            case 0 or 1 or 2:
                NetSender.Instance.SendUseTeleporter(m_code);
                break;
            case WithinMap when data.TeleportPosition is [var x, var z, ..]:
                Scene.Teleport(new Vector2(x, z).GetTerrainPosition(), true);
                break;
            case OtherMap or BorderGateType:
                GoOtherMap(player, data);
                break;
        }
    }

    private void GoOtherMap(LocalPlayer player, Dungeon_TeleportData data)
    {
        var target = data.TargetMap;
        if (player.props == null || player.IsDead()) return;
        if (player.Level < data.LVmin)
        {
            // The player is turned back even if the target has no row in the map table; only the
            // message is left out then.
            if (MapName(target) is { } map) Tell("TeleportTip", map, data.LVmin);
            return;
        }
        if (target == Scene.mapId) return;
        // Only notes the journey of the convoy. The request to enter the map is still sent below.
        if (player.IsOnConvoyCar() && ConvoyManager.Instance.IsConvoyMap(target))
        {
            player.StartConvoyTeleport();
            Scene.TeleportMapId = (uint)target;
        }
        var sender = NetSender.Instance;
        switch (Scene.currentMapAI)
        {
            case EMapAI.Heavy:
                if (ScoreThatLacks(target) is { } score) Tell("Heaven_Desc8", score);
                else sender.SendThreeHeavenEnterMap(target);
                break;
            case EMapAI.WildMap:
                sender.SendRequestEnterWilAuto((uint)target);
                break;
            case EMapAI.Manor:
                EnterManor(target);
                break;
            default:
                EnterMap(player, target);
                break;
        }
    }

    /// <summary>
    /// Finds the first row of this stage whose required score is above the player's. If the second
    /// value of EntryCond is 500, a HeavyScore of 300 gives 500, and one of 500 gives null. Null
    /// lets the player in, also when no row applies.
    /// </summary>
    private static int? ScoreThatLacks(int stage)
    {
        foreach (var key in HeavenBaseData.Keys() ?? [])
            if (HeavenBaseData.Get(key) is { } row && row.Stage == stage && row.EntryCond is [_, >= 0 and var score]
                && BattleManager.Instance.HeavyScore < score)
                return (int)score;
        return null;
    }

    // A manor can only be entered by those who attack or defend it.
    private static void EnterManor(int target)
    {
        var battle = BattleManager.Instance;
        // Target 0 stands for the manor being defended, any other for an attack, which must match
        // m_attackID. With target 3 and m_attackID 3 the request is sent; with m_attackID 5 only a
        // message appears.
        var open = (int)(target != 0 ? battle.m_attackID : battle.m_defenceID);
        if (open != 0 && (target == 0 || target == open))
        {
            NetSender.Instance.SendRequestEnterManorWar((uint)open);
            return;
        }
        var shown = (int)battle.m_curManorID;
        if (target == 0)
        {
            if (dcitywarData.Get(shown)?.Connect2 is not [var next, ..]) return;
            shown = (int)next;
        }
        if (MapName(shown) is { } map) Tell("ManorWar_MainDesc29", map);
    }

    private void EnterMap(LocalPlayer player, int target)
    {
        var door = (uint)GetTransferIndex();
        // During a cruise only the target is noted, and no request is sent.
        if (player.IsMarryCruiseState())
        {
            Scene.TeleportMapId = (uint)target;
            return;
        }
        // The first condition that holds wins. A border gate without a listed server falls through
        // to the checks by map, and in the end to the ordinary request.
        if (IsBorderGate && BorderGate.FirstServer(GetTransferIndex()) is { } server) Scene.ReqGoBorder(server, door);
        else if (target == GameSceneManager.StormDCMapId && BorderGate.IsCityOpen()) Scene.ReqGoStormDC();
        else if (target == GameSceneManager.BorderMapId && BorderGate.IsCityOpen()) Scene.ReqGoBorder((ushort)Scene.CurrBorderServerId, door);
        else if (Scene.currentMapAI == EMapAI.HolyWarRelics) NetSender.Instance.SendRequireEnterHolyWarRelicsMap((uint)target, door);
        else NetSender.Instance.SendRequestEnterMap((uint)target, door);
    }

    private static string? MapName(int map) => MapsettingData.Get(map) is { } row ? TextManager.Instance.GetStringByName(row.Name) : null;

    private static void Tell(string text, params object[] values) =>
        LuaConfigManager.Instance.ShowPopupText(LuaCallCS.Fill(TextManager.Instance.GetStringByName(text), values));
}
