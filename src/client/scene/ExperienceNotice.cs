/*
 * Turns a message about gained experience into on-screen text and passes the gain on according to
 * its reason. Show is the entry point: it drops empty gains, prints what TextOf builds, and then
 * adds only kill and dungeon gains to the running total before calling Lua.
 */
using Network.Messages;

namespace Mirad;

/// <summary>Shows the experience that the player has gained, and its bonuses.</summary>
internal static class ExperienceNotice
{
    private enum Reason { Kill = 1, Dungeon = 2, Wedding = 3, GuildStation = 4 }

    private const CharacterBattleAttribute WorldLevelExpAddCorr = (CharacterBattleAttribute)313;

    public static void Show(GS2U_AddExp msg)
    {
        if (msg.m_exp == 0) return;
        var reason = (Reason)msg.m_reason;
        if (reason == Reason.Wedding && MarryManager.Instance.GetCurWeddingState() > MarryManager.NoWedding)
            BattleUIManager.Instance.MarryAddExp(msg);
        BattleUIManager.Instance.ShowLocalInfoText(TextOf(msg));
        if (reason is not (Reason.Kill or Reason.Dungeon)) return;
        BattleManager.Instance.TotalGainExp += msg.m_exp;
        if (reason == Reason.Kill) LuaScriptManager.GetInstance().CallPushWithVoid("FBProg.KillMonsterExpAddBack", (float)msg.m_exp);
        else LuaScriptManager.GetInstance().CallPushWithVoid("FBProg.OnTotalExpChange");
    }

    public static string TextOf(GS2U_AddExp msg)
    {
        var gain = $"{LuaCallCS.String0("MainGetExp")}+{LuaCallCS.GetExpAdditionNumberString(msg.m_exp)}";
        // A kill with an addition of 50 and a multiplier of 2 shows 50 + 2 * 100 = 250%. A station
        // bonus of 2550 shows 125%, as the whole-number division drops the rest. Without a
        // positive addition or bonus, no percentage appears.
        float? percent = (Reason)msg.m_reason switch
        {
            Reason.Kill when BattleManager.Instance.GetExpAddition(msg.m_reason) is > 0 and var addition => addition + msg.m_add_multi * 100,
            Reason.GuildStation when StationBonus() is > 0 and var bonus => bonus / 100 + 100,
            _ => null,
        };
        return percent == null ? gain : FormattableString.Invariant($"{gain} ({percent}%)");
    }

    // In 1/10000.
    private static long StationBonus() => Math.Max(LuaScriptManager.GetInstance().CallPushBInt("GuildStationManager.GetTotalAddExp"), 0)
        + (GameSceneManager.Instance.localPlayer?.GetBattleProp(WorldLevelExpAddCorr) ?? 0);
}
