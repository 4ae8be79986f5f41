/*
 * Handles the local player's crossing into or out of an area around a boss. PassBossArea asks
 * BossOf which boss the table for the current kind of map assigns to the area, then records it in
 * BattleManager, notifies the server and may show a tip. An area without a boss skips these steps,
 * but on a normal main map with the PvP guide PassGuideArea runs in either case.
 */
using Network;

namespace Mirad;

// Areas around bosses: a player inside takes part in the fight.
internal sealed partial class SceneMessageHandler
{
    private const int BossOfGuide = 1305004, BorderTreasuryMapId = 2109002;

    private void PassBossArea(int area, bool enters)
    {
        if (BossOf(area) is { } boss)
        {
            BattleManager.Instance.CurBossAreaIDClient = enters ? boss : 0;
            if (enters) NetSender.Instance.EnterDemonArea((uint)scene.mapId, (uint)boss);
            else NetSender.Instance.ExitDemonArea((uint)scene.mapId, (uint)boss);
            // The tip needs the boss's monster in the scene, for its name too; the server has been
            // told by then regardless.
            if (scene.monsters.Find(monster => monster.dataId == boss) is { } monster && !scene.IsMyOrTeamBorder())
                Panels.ShowSpecTips(enters ? LuaCallCS.String0("Demon_Desc39")
                    : LuaCallCS.String2("Demon_Desc77", StayOutSeconds, monster.Name ?? ""));
        }
        if (scene.currentMapAI == EMapAI.NormalMain && scene.IsPvPGuide) PassGuideArea(enters);
    }

    // How long the player may stay outside before its damage is forgotten.
    private int StayOutSeconds =>
        globalSetupData.Get(scene.currentMapAI == EMapAI.ExorcismTheOmen ? "DemonSword_CleanDamage" : "Demon_OutMap")?.Param ?? 0;

    private int? BossOf(int area)
    {
        var map = scene.mapId;
        // Two kinds of map look up a fixed map id instead of the current one, and kinds not listed
        // fall back to DemonData.
        var rows = scene.currentMapAI switch
        {
            EMapAI.BorderDuoBao => BorderTreasuryBaseData.Get(BorderTreasuryMapId)?.Monster,
            EMapAI.ExorcismTheOmen => DemonLimitData.Get(map)?.MonsterBorn,
            EMapAI.GoldHouseTheOmen or EMapAI.WorldGoldHouseTheOmen => PantheonIslandData.Get(map)?.BossBorn,
            EMapAI.BorderCity => BorderBattleBaseData.Get(GameSceneManager.BorderMapId)?.Monster,
            EMapAI.HolyWarRelics => HolyWarRelicData.Get(map)?.BossBorn,
            _ => DemonData.Get(map)?.MonsterBorn,
        };
        // A row starts with the area and then the boss: with rows [3, 70] and [4, 80], area 4
        // gives 80. Shorter rows are skipped, and a missing table or row gives null.
        return rows?.Find(row => row.Count > 1 && row[0] == area)?[1];
    }

    private void PassGuideArea(bool enters)
    {
        if (enters)
        {
            Panels.ShowSpecTips(LuaCallCS.String0("Demon_Desc39"));
            return;
        }
        // On leaving, the player is led back to the guide's boss, provided that the map has a
        // point for it.
        if (MapPoint.Find(scene.mapId, BossOfGuide) is { } boss) scene.localPlayer?.LeadTo(boss.Position);
    }
}
