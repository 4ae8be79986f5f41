using Network.Messages;
using VeRazov;

namespace Mirad;

// What several parts of the game want to know of a map: whose it is, which boss's area the player is in, what it does by itself.
public sealed partial class BattleManager
{
    private bool m_holyWarAltarInStauggle, m_autoBuyHP;
    private int m_heavyScore;

    public int AttackManorId { get; private set; }
    public int DefenceManorId { get; private set; }
    public int CurrentManorId { get; private set; }
    public GS2U_WildMapInfo? WildMapInfo { get; set; }
    public ulong m_charmPlayerID, m_cherishPlayerID;
    /// <summary>Of the guild that holds the wild.</summary>
    public int m_guildIcon => (int)(WildMapInfo?.m_headIcon ?? 0);
    public string m_guildName => WildMapInfo?.m_guildName ?? "";

    /// <summary>The boss whose area the player is in, and the one that the server knows of.</summary>
    public int CurBossAreaIDClient { get; set; }
    public int CurBossAreaIDServer { get; set; }

    /// <summary>No more rewards, or no more curses, can be had here today.</summary>
    public bool IsRewardFull { get; set; }
    public bool IsCurseFull { get; set; }
    public bool IsLastOpenMapID { get; set; }
    public void UpdateRewardStateForLua(bool isFull) => IsRewardFull = isFull;

    /// <summary>Which of the copies of a full map this is.</summary>
    public int MapLine { get; set; }

    public bool AutoUseHP { get; set; }
    public bool AutoReborn { get; set; }

    public bool AutoBuyHP
    {
        get => m_autoBuyHP;
        set
        {
            m_autoBuyHP = value;
            Tell("ShopManager", "setBuyNotOpenStatus", value);
        }
    }

    private void InitState()
    {
        WildMapInfo = null;
        CurBossAreaIDClient = CurBossAreaIDServer = 0;
        m_attackMe.Clear();
        m_localEnemy.Clear();
        var settings = GameSettingManager.Instance;
        (AutoUseHP, AutoBuyHP, AutoReborn) = (settings.AutoUseHPItem, settings.AutoUseHPItem, settings.AutoReborn);
        if (LuaConfigManager.Instance.GetCfg("TheOmenManager") is not { } omen) return;
        IsLastOpenMapID = omen.Get<LuaFunction>("IsLastOpenMapID")?.CallVoid_Bool() ?? IsLastOpenMapID;
        IsRewardFull = omen.Get<LuaFunction>("GetAwardTimesState")?.CallVoid_Bool() ?? IsRewardFull;
    }

    public void SetManorData(uint current, uint attacking, uint defending) =>
        (CurrentManorId, AttackManorId, DefenceManorId) = ((int)current, (int)attacking, (int)defending);

    /// <summary>The altar is being fought over: nobody's friend, and everybody's enemy.</summary>
    public bool HolyWarAltarInStruggle
    {
        get => m_holyWarAltarInStauggle;
        set
        {
            if (value == m_holyWarAltarInStauggle) return;
            m_holyWarAltarInStauggle = value;
            if (Scene.monsters.Find(monster => (monster as Monster)?.IsHolyWarAltar() == true) is not Monster altar) return;
            Scene.CampChange(altar);
            BattleUIManager.Instance.ShowTargetBlood(altar);
            altar.RefreshHolyAltarManorPillarVfx();
        }
    }

    /// <summary>The player's points in the heavens. Enough of them open the next one, which is said once.</summary>
    public int HeavyScore
    {
        get => m_heavyScore;
        set
        {
            const int Herald = 70058;
            var keys = HeavenBaseData.Keys();
            int here = keys?.FindIndex(key => HeavenBaseData.Get(key)?.ID == Scene.mapId) ?? -1;
            if (here >= 0 && here + 1 < keys!.Count && HeavenBaseData.Get(keys[here + 1]) is { EntryCond: [_, >= 0 and var needed, ..] } next
                && value >= needed && m_heavyScore < needed)
                BattleUIManager.Instance.SystemTip(string.Format(LuaCallCS.String0("BranchAuto1447"), needed, next.Stage), Herald);
            m_heavyScore = value;
        }
    }

    /// <summary>Tells the server which boss's area the player is in, where the two may differ after a reconnect.</summary>
    public void CheakAreaWhenReConnet()
    {
        if (Scene.currentMapAI is < EMapAI.TranslateTheOmen or > EMapAI.WorldGoldHouseTheOmen || CurBossAreaIDClient == CurBossAreaIDServer) return;
        if (CurBossAreaIDClient != 0) NetSender.Instance.EnterDemonArea((uint)Scene.mapId, (uint)CurBossAreaIDClient);
        else NetSender.Instance.ExitDemonArea((uint)Scene.mapId, (uint)CurBossAreaIDServer);
    }
}
