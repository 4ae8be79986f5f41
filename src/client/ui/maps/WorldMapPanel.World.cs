/*
 * Fills the grid of maps and handles a tap on one of them. InitWorldMap rebuilds the grid whenever
 * one of the two travel tabs is switched on, and names each entry after its map's ID.
 * UpdateMapInfo finds entries by that name, so owners can only be shown after the grid was built,
 * and are lost when it is rebuilt. A tap runs through a chain of refusals, and only if none
 * applies does ChangeMap get the map and the way to enter it.
 */
using Network.Messages;
using VeRazov;

namespace Mirad;

// The page with all maps. Tapping one asks for confirmation to travel there.
public sealed partial class WorldMapPanel
{
    private const int FreeMap = 0, GuildMap = 1, FirstOmenMap = 5, AtWar = 2, NeedsLevel = 1, NeedsVip = 4;

    [Child(Box + "World/Grid")] private readonly Transform m_worldMapGrid = null!;
    [Child(Box + "World/Grid/mapItem")] private readonly GameObject m_worldMapItem = null!;

    /// <summary>Shows the owners of the open world.</summary>
    public void UpdateMapInfo(List<WildMapInfo>? maps)
    {
        foreach (var map in maps ?? [])
        {
            // A map that isn't on the page now, such as one of the other tab, is skipped.
            if (m_worldMapGrid.Find($"{map.m_dataID}") is not { } entry) continue;
            entry.At("Image/grid/GuildName").Show(!string.IsNullOrEmpty(map.m_guildName));
            entry.Write("Image/grid/GuildName/Text", LuaCallCS.String1("WildAuto_Desc33", map.m_guildName));
            entry.Write("Image/grid/GuildNnmber/Text", LuaCallCS.String1("WildAuto_Desc32", map.m_guildNum));
            if (map.m_pkType != AtWar || entry.Find("maskImg")?.Get<Image>() is not { } mask) continue;
            SpriteLoader.SetSprite(mask, "UI/Atlas/OboneTextures/YW_duiz2");
            mask.SetNativeSize();
        }
    }

    /// <param name="isNormal">If true, the maps of the world, otherwise those of the omen.</param>
    private void InitWorldMap(bool isNormal)
    {
        ScriptTables.Tell("StormDCManager", "OpenStormDCWorldMapPanel");
        ClearGroup(m_worldMapGrid);
        foreach (var key in WorldMapData.Keys() ?? [])
        {
            // Types below 5 belong to the world and the rest to the omen: type 5 is added only if
            // isNormal is false.
            if (WorldMapData.Get(key) is { } map && map.MapType < FirstOmenMap == isNormal) AddWorldEntry(map);
        }
        ShowPage(true);
    }

    private void AddWorldEntry(WorldMapData map)
    {
        var entry = AddCopy(m_worldMapItem, m_worldMapGrid).Transform;
        entry.Name = $"{map.ID}";
        entry.Write("Image/MapName", LuaCallCS.String0(map.Name));
        SetMaskImage(map, entry);
        // Only the first pair is used. Without one, the entry stays where the template was.
        if (map.ImagePosition is [[var x, var y, ..], ..])
            ((RectTransform)entry).AnchoredPosition = new Vector2(x, y);
        entry.Get<Button>()!.Clicked.Add(() => OnClickWorldMapObject(map));
    }

    private static void SetMaskImage(WorldMapData map, Transform entry)
    {
        if (map.MapType == FreeMap) entry.At("maskImg").Show(false);
        if (map.MapType == GuildMap) entry.At("Image/grid/GuildNnmber").Show(true);
    }

    private static void OnClickWorldMapObject(WorldMapData data)
    {
        // Whether the player may leave is checked before anything about the target, so this
        // refusal also appears for maps that can't be entered by a tap.
        if (Local is not { } player || !CanTravel() || Refuses(LeaveRefusal(data, player))) return;
        if (data.MapType <= FreeMap || MapsettingData.Get(data.ID) is not { } map) return;
        if (Refuses(player.Level < map.Level_min ? LuaCallCS.String1("joinMapLevelLimet", map.Level_min) : null))
            return;
        // The scripts can veto the journey. An empty result counts as consent; a first value of
        // null or false does not.
        if (LuaScriptManager.GetInstance().CallPushWithArrays("FBManager.isCanEnterMap", data.ID) is [var allowed, ..] && !Convert.ToBoolean(allowed))
            return;
        // The guard of the omen's case also shows the message, and a refusal then falls through to
        // null, so nothing is opened.
        ExitType? way = (EMapAI)map.MapAi switch
        {
            EMapAI.TranslateTheOmen or EMapAI.Expedition or EMapAI.GoldHouseTheOmen or EMapAI.WorldGoldHouseTheOmen
                when DemonData.Get(data.ID) is { } omen && !Refuses(EntryRefusal(omen, player)) => ExitType.TheOmen,
            EMapAI.WildMap => ExitType.WildMap,
            EMapAI.MainCity => ExitType.EnterMain,
            _ => null,
        };
        if (way != null) BattleUIManager.Instance.ChangeMap(way.Value, (uint)data.ID);
    }

    /// <summary>
    /// The first reason that applies wins, so a target closed to everyone is reported before the
    /// player's own state.
    /// </summary>
    private static string? LeaveRefusal(WorldMapData target, LocalPlayer player) =>
        target.EnterLimit == 0 ? Text("cantJionThisMap")
        : Scene.IsGuildCampScene ? Text("Guild_Limit_Text1")
        : player.IsOnConvoyCar() || MarryCruiseManager.Instance.IsLocalPlayerCurising() ? Text("NoRoad1")
        : null;

    /// <summary>
    /// Conditions are tested in the order of the table, up to the first that fails: [4, 3] refuses
    /// a player whose Vip is 2. Conditions of any other kind are ignored.
    /// </summary>
    private static string? EntryRefusal(DemonData omen, LocalPlayer player) => (omen.Entry ?? []).Select(condition => condition switch
    {
        [NeedsVip, var rank, ..] when player.Vip < rank => LuaCallCS.String1("Demon_Desc4", rank),
        [NeedsLevel, var level, ..] when player.Level < level => LuaCallCS.String1("Demon_Desc1", level),
        _ => null,
    }).FirstOrDefault(static reason => reason != null);

    /// <summary>Shows the reason, if there is one.</summary>
    private static bool Refuses(string? reason)
    {
        if (reason != null) LuaConfigManager.Instance.ShowPopupText(reason);
        return reason != null;
    }
}
