using Network.Messages;
using VeRazov;

namespace Mirad;

// The map panels and the exit.
public sealed partial class BattleUIManager
{
    private OpenMaps Maps => new(m_worldMap.Get(), m_miniMap.Get(), m_ghostMapPanel.Get());

    /// <summary>Asks for confirmation before this map is left.</summary>
    public void ExitBattle()
    {
        if (m_exit.Get() is not { } exit) return;
        if (WaitsAfterFight()) NetSender.Instance.SendSkipFinishWait();
        else exit.ExitBattle();
    }

    public void DoExitBattle() => m_exit.Get()?.DoExitBattle();

    /// <summary>Asks for confirmation before another map or line is entered.</summary>
    public void ChangeMap(ExitType type, uint id) => m_exit.Get()?.ChangeMap(type, id);

    public void CloseTheOmenPanel() => ScriptTables.Tell("TheOmenManager", "CloseTheOmenPanel");

    public void CloseExitBattle() => m_exit.Get()?.NormalCancel();

    public void QuitWildBoss(byte lifeBossLine, uint integral, string killBossName, uint killPlayerCount) =>
        m_exit.Get()?.ExitWildBossResult(lifeBossLine);

    /// <param name="normal">If true, opens the tab of this map, otherwise that of the world.</param>
    public void OpenWorldMap(bool normal)
    {
        if (Scene.currentMapAI == EMapAI.Tower) m_ghostMapPanel.Get()?.OpenMap();
        else m_worldMap.Get()?.OpenWorldMap(normal);
    }

    public void CloseWorldMap()
    {
        m_worldMap.Get()?.CloseWorldMap();
        m_ghostMapPanel.Get()?.CloseWorldMap();
    }

    /// <summary>Draws the player's path on the map.</summary>
    public void UpdateWorldMap(List<Vector2> paths)
    {
        m_worldMap.Get()?.UpdateMapPoint(paths);
        m_ghostMapPanel.Get()?.UpdateMapPoint(paths);
    }

    public void ClearMapPoint()
    {
        m_worldMap.Get()?.ClearMapPoint();
        m_ghostMapPanel.Get()?.ClearMapPoint();
    }

    public void UpdateMapInfo(List<WildMapInfo>? maps) => m_worldMap.Get()?.UpdateMapInfo(maps);

    public void FillMapObject(List<MapObject>? list, List<OtherMapObject>? otherList)
    {
        if (QueueIfNotReady(() => FillMapObject(list, otherList))) return;
        foreach (var map in Maps)
        {
            if (map is not LargeMapPanel large) continue;
            large.FillMapObject(list);
            large.FillOtherMapObject(otherList);
        }
    }

    public void SetManorState(uint state, uint time, uint curManor)
    {
        Tell(m_worldMap, panel => panel.SetCurManor(curManor));
        Tell(m_miniMap, panel => panel.SetCurManor(curManor));
    }

    /// <summary>Shows the stations of the player's escort, which may become known on the map.</summary>
    public void ShowConvoyNpcs() => m_miniMap.Get()?.FillPlaces();

    /// <summary>Shows the owner of a contested area.</summary>
    public void FillMapFightArea(int id, Vector2 pos, int owner)
    {
        m_miniMap.Get()?.FillFightArea(id, pos, owner);
        m_worldMap.Get()?.FillFightArea(id, pos, owner);
    }

    public void CharacterCampChange(Character character)
    {
        foreach (var map in Maps) map.ResetPlayer(character);
    }

    public void SetLine(int line) => BattleManager.Instance.MapLine = line;

    public void SetMapLineInfo(List<MapLineInfo> data, byte myLine) => m_mapNamePanel.Get()?.ShowLine(data, myLine);

    public void ShowPKType()
    {
        m_battleTipPanel.Get()?.RefreshPKTip();
        m_mapNamePanel.Get()?.InitLine();
    }

    /// <summary>Does nothing: <see cref="ShowPKType"/> shows the tip.</summary>
    public void ChangePKMode(PKFlag pKFlag) { }

    /// <summary>True in two dungeons with a waiting time after the fight, which the exit button skips.</summary>
    private static bool WaitsAfterFight()
    {
        var table = Scene.currentMapAI switch { EMapAI.Dwarf => "DwarfDungeonManager", EMapAI.Sprite => "SpriteDungeonManager", _ => null };
        return table != null && ScriptTables.Ask(table, "OnClickRightLeaveInWaitTime", false);
    }
}
