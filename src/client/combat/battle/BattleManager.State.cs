using Network.Messages;
using VeRazov;

namespace Mirad;

// State of the map that several features need: its owner, the current boss area, and automatic actions.
public sealed partial class BattleManager
{
    private sealed partial class OfMap
    {
        public bool AltarInStruggle, AutoUseHP, AutoBuyHP, AutoReborn;
        public bool KnowsWildManor;
        public ulong WildGuild;
        public string WildGuildName = "";
        public int WildGuildIcon;
        public int BossAreaIDClient, BossAreaIDServer;
        public int Line;
    }

    private sealed partial class OfLogin
    {
        public uint AttackID, DefenceID, ManorID;
        public ulong CharmPlayerID, CherishPlayerID;
        public bool IsRewardFull, IsCurseFull, IsLastOpenMapID;
        public int HeavyScore;
    }

    /// <summary>In a manor war: the manor that the player attacks, the one it defends, and the one it is in.</summary>
    public uint m_attackID => _login.AttackID;
    public uint m_defenceID => _login.DefenceID;
    public uint m_curManorID => _login.ManorID;
    public ulong m_charmPlayerID { get => _login.CharmPlayerID; set => _login.CharmPlayerID = value; }
    public ulong m_cherishPlayerID { get => _login.CherishPlayerID; set => _login.CherishPlayerID = value; }

    /// <summary>The server has sent which guild owns the wild manor; 0 is none.</summary>
    public bool m_wildStateInit => _map.KnowsWildManor;
    public ulong m_guildID => _map.WildGuild;
    public string m_guildName => _map.WildGuildName;
    public int m_guildIcon => _map.WildGuildIcon;

    /// <summary>The boss area in which the player is, and the one that was last reported to the server.</summary>
    public int CurBossAreaIDClient { get => _map.BossAreaIDClient; set => _map.BossAreaIDClient = value; }
    public int CurBossAreaIDServer { get => _map.BossAreaIDServer; set => _map.BossAreaIDServer = value; }

    /// <summary>Has the player reached today's limit of rewards, or of curses, on this map?</summary>
    public bool IsRewardFull { get => _login.IsRewardFull; set => _login.IsRewardFull = value; }
    public bool IsCurseFull { get => _login.IsCurseFull; set => _login.IsCurseFull = value; }
    public bool IsLastOpenMapID { get => _login.IsLastOpenMapID; set => _login.IsLastOpenMapID = value; }
    public void UpdateRewardStateForLua(bool isFull) => IsRewardFull = isFull;

    /// <summary>The number of the map's copy, when a full map has several.</summary>
    public int MapLine { get => _map.Line; set => _map.Line = value; }

    public bool AutoUseHP { get => _map.AutoUseHP; set => _map.AutoUseHP = value; }
    public bool AutoReborn { get => _map.AutoReborn; set => _map.AutoReborn = value; }

    public bool AutoBuyHP
    {
        get => _map.AutoBuyHP;
        set
        {
            _map.AutoBuyHP = value;
            Tell("ShopManager", "setBuyNotOpenStatus", value);
        }
    }

    public void SetWildMapData(GS2U_WildMapInfo info)
    {
        _map.KnowsWildManor = true;
        _map.WildGuild = info.m_guildID;
        _map.WildGuildName = info.m_guildName ?? "";
        _map.WildGuildIcon = (int)info.m_headIcon;
    }

    private void InitAutoSetting()
    {
        var settings = GameSettingManager.Instance;
        (_map.AutoUseHP, AutoBuyHP, _map.AutoReborn) = (settings.AutoUseHPItem, settings.AutoUseHPItem, settings.AutoReborn);
    }

    private const string Omen = "TheOmenManager";

    private void UpdateTheOmenData() => IsLastOpenMapID = ScriptTables.Ask(Omen, "IsLastOpenMapID", IsLastOpenMapID);

    private void UpdateRewardState() => IsRewardFull = ScriptTables.Ask(Omen, "GetAwardTimesState", IsRewardFull);

    public void SetManorData(uint current, uint attacking, uint defending) =>
        (_login.ManorID, _login.AttackID, _login.DefenceID) = (current, attacking, defending);

    /// <summary>While the altar is fought over, it is everybody's enemy.</summary>
    public bool HolyWarAltarInStruggle
    {
        get => _map.AltarInStruggle;
        set
        {
            if (value == _map.AltarInStruggle) return;
            _map.AltarInStruggle = value;
            HolyWarRefreshAltarRelation();
        }
    }

    public void HolyWarRefreshAltarRelation()
    {
        if (Scene.monsters.Find(monster => (monster as Monster)?.IsHolyWarAltar() == true) is not Monster altar) return;
        Scene.CampChange(altar);
        BattleUIManager.Instance.ShowTargetBlood(altar);
        altar.RefreshHolyAltarManorPillarVfx();
    }

    /// <summary>The player's points in the heavens. Reaching a limit unlocks the next heaven, with a single notice.</summary>
    public int HeavyScore
    {
        get => _login.HeavyScore;
        set
        {
            const int Herald = 70058;
            var keys = HeavenBaseData.Keys();
            var here = keys?.FindIndex(key => HeavenBaseData.Get(key)?.ID == Scene.mapId) ?? -1;
            if (here >= 0 && here + 1 < keys!.Count && HeavenBaseData.Get(keys[here + 1]) is { EntryCond: [_, >= 0 and var needed, ..] } next
                && value >= needed && _login.HeavyScore < needed)
                BattleUIManager.Instance.SystemTip(LuaCallCS.String2("BranchAuto1447", needed, next.Stage), Herald);
            _login.HeavyScore = value;
        }
    }

    /// <summary>Reports the current boss area to the server, which may have missed a change during a disconnection.</summary>
    public void CheakAreaWhenReConnet()
    {
        if (Scene.currentMapAI is < EMapAI.TranslateTheOmen or > EMapAI.WorldGoldHouseTheOmen || CurBossAreaIDClient == CurBossAreaIDServer)
            return;
        if (CurBossAreaIDClient != 0) NetSender.Instance.EnterDemonArea((uint)Scene.mapId, (uint)CurBossAreaIDClient);
        else NetSender.Instance.ExitDemonArea((uint)Scene.mapId, (uint)CurBossAreaIDServer);
    }
}
