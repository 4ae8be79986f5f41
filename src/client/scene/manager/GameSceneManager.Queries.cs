using MapElement;
using VeRazov;

namespace Mirad;

// Simple queries about the scene, for panels and scripts.
public partial class GameSceneManager
{
    private sealed partial class OfMap
    {
        public uint TeleportMapId;
    }

    private sealed partial class OfLogin
    {
        public bool IsOnWorldServer;
        public int TeamChapters;
    }

    // What players of unknown sex count as.
    private const int UnknownSex = 2;

    public bool IsDemonSquareGuid => MapVariant == EMapAI1.DemonSquareGuid;
    public bool IsYanMoGuide => MapVariant == EMapAI1.YanMoGuide;
    public bool IsInConvoyMap => ConvoyManager.Instance.IsConvoyMap(m_mapId);

    /// <summary>The guide of the map is done.</summary>
    public bool guideDone103101_3_1, guideDone103102_3_2, guideDone103103_3_3;

    /// <summary>Players of several servers meet here, so names include the server.</summary>
    public bool isWorldServerState { get => _login.IsOnWorldServer; set => _login.IsOnWorldServer = value; }
    /// <summary>How many chapters the list of team dungeons has.</summary>
    public int teamCount { get => _login.TeamChapters; set => _login.TeamChapters = value; }

    /// <summary>Asks the player before paying with unbound currency. Turned on by the scripts.</summary>
    public bool ShowConsumeNotBindNotice { get; set; }

    /// <summary>The map to which the player is taken after its ride.</summary>
    public uint TeleportMapId { get => _map.TeleportMapId; set => _map.TeleportMapId = value; }

    public void SetGuideDone103101(int map)
    {
        if (map == 2003101) guideDone103101_3_1 = true;
        if (map == 2003102) guideDone103102_3_2 = true;
        if (map == 2003103) guideDone103103_3_3 = true;
    }

    public void ExitGuildCampAI() => GuildCampAiManager.Instance.ExitScene();

    public void SetLocalPlayerName(string name)
    {
        if (localPlayer is { props: not null } player) player.SetBaseProp(CharacterBaseAttribute.Name, name);
    }

    public void SetGuildNameToLocalPlayer(string name) => localPlayer?.SetBaseProp(CharacterBaseAttribute.GuildName, name);

    /// <summary>An attacker has died or left, and is removed from the panel for fighting back.</summary>
    public void DeleteFightBackShowListById(ulong code)
    {
        if (localPlayer?.FightBackShowList.Remove(code) != true) return;
        BattleUIManager.Instance.ResetCurrSelect(code);
        BattleUIManager.Instance.RefeshBeatBackPanel();
    }

    /// <summary>A change of guild or team may have changed the relations.</summary>
    public void OnGuildTeamChanged()
    {
        HUDManager.Instance.BaseAttributeChangeLocked = true;
        try
        {
            // All teams are updated first, since relations depend on the teams of both players.
            foreach (var player in remotePlayers.OfType<Player>().ToList()) player.SetTeamID();
            localPlayer?.SetTeamID();
            foreach (var other in remotePlayers.Concat(carriers).ToList()) CampChange(other);
            CampChange(localPlayer);
        }
        catch (Exception e)
        {
            LogException(e);
        }
        HUDManager.Instance.BaseAttributeChangeLocked = false;
    }

    /// <summary>A setting that is saved for each of the player's characters.</summary>
    public bool DNTGAutoSet
    {
        get => StoredSettings.GetInt(AutoSetKey, 0) == 1;
        set
        {
            StoredSettings.SetInt(AutoSetKey, value ? 1 : 0);
            StoredSettings.Save();
        }
    }

    private static string AutoSetKey => $"{LuaConfigManager.Instance.GetCfg("PlayerInfo")?["id"]}DNTGAutoSet";

    /// <summary>The items that can be found on maps according to the scripts, without duplicates.</summary>
    public List<int> GetAllItemCfgId() =>
    [
        .. (Scripts()?.Get_G_Table("MapItemBaseData")?.Values() ?? []).OfType<LuaTable>().SelectMany(map => map.Values()).OfType<LuaTable>()
            .Select(item => item.RawGet("m_itemId")).Where(id => id is long or double).Select(id => (int)Convert.ToDouble(id)).Distinct(),
    ];

    public int GetPlayerSex(Player player) =>
        LuaScriptManager.Instance.OrNull()?.CallPushWithArrays("FriendsManager.GetFriendsSex", player.code) is [{ } sex, ..]
            ? Convert.ToInt32(sex) : UnknownSex;

    public Player? GetPlayerWithSex(int sex) =>
        localPlayer is { } local && GetPlayerSex(local) == sex ? local
        : remotePlayers.OfType<Player>().FirstOrDefault(player => GetPlayerSex(player) == sex);

    public void YanmoGuideRobotAddBuff(int buffId)
    {
        if (!IsYanMoGuide) return;
        foreach (var player in remotePlayers) BuffManager.Instance.AddLocalBuff(player.code, player.code, buffId);
    }

    public void OpenBattleUI() => BattleUIManager.Instance.ShowBattleUI(true);
    public void CloseBattleUI() => BattleUIManager.Instance.ShowBattleUI(false);
    public void BuyItemFail(int itemID) => BattleUIManager.Instance.BuyItemFail(itemID);

    public GameObject? GetDamgeBtnDy() => AskChatPanel("getDamageBtn");
    public GameObject? GetFriendBtnDy() => AskChatPanel("getBattleFriendBtn");

    private static GameObject? AskChatPanel(string function) =>
        (UIManager.Instance.FindUISceneByName("BattleChatBtnPanelDy") as LuaUIBaseExecutor)
            ?.GetLuaTable()?.RawGetFunction(function)?.Ask<object?>(null) switch
        {
            Component widget => widget.OrNull()?.GameObject,
            var node => node as GameObject,
        };

    public bool IsMyOrTeamBorder() => LuaScriptManager.Instance.OrNull()?.CallPushBInt("BorderInvasionManager.IsMyOrTeamBorder") != 0;

    public int BattleDragonId => ScriptTables.Ask("DragonGodPanelManager", "getBattleGodID", 0);
    public bool SpiritDragonOpen => ScriptTables.Ask("DragonGodPanelManager", "LZDFuncIsOpenCSCall", false);

    public void CloseDragon3DScene() => ScriptTables.Tell("FBManager", "CloseDragon3DScene");

    public LuaFunction? openPanel => m_messages.OpenPanel;
}
