using Network.Messages;
using VeRazov;

namespace Mirad;

// The map panels, and the way out.
public sealed partial class BattleUIManager
{
    private OpenMaps Maps => new(m_worldMap.Get(), m_miniMap.Get(), null);

    /// <summary>Asks the player before this map is left.</summary>
    public void ExitBattle()
    {
        if (m_exit.Get() is not { } exit) return;
        if (WaitsAfterFight()) NetSender.Instance.SendSkipFinishWait();
        else exit.ExitBattle();
    }

    public void DoExitBattle() => m_exit.Get()?.DoExitBattle();

    /// <summary>Asks the player before another map or line is entered.</summary>
    public void ChangeMap(ExitType type, uint id) => m_exit.Get()?.ChangeMap(type, id);

    public void CloseExitBattle() => m_exit.Get()?.NormalCancel();

    public void QuitWildBoss(byte lifeBossLine, uint integral, string killBossName, uint killPlayerCount) => m_exit.Get()?.ExitWildBossResult(lifeBossLine);

    public void OpenWorldMap(bool normal) => m_worldMap.Get()?.OpenWorldMap();
    public void CloseWorldMap() => m_worldMap.Get()?.CloseWorldMap();

    /// <summary>Draws the player's way on the map.</summary>
    public void UpdateWorldMap(List<Vector2> paths) => m_worldMap.Get()?.UpdateMapPoint(paths);

    public void ClearMapPoint() => m_worldMap.Get()?.ClearMapPoint();

    public void FillMapObject(List<MapObject>? list)
    {
        if (!TooEarly(() => FillMapObject(list))) m_worldMap.Get()?.FillMapObject(list);
    }

    /// <summary>Shows who holds an area that is fought over.</summary>
    public void FillMapFightArea(int id, Vector2 pos, int owner) => Unbuilt.Report();

    public void CharacterCampChange(Character character)
    {
        foreach (var map in Maps) map.ResetPlayer(character);
    }

    public void SetLine(int line) => BattleManager.Instance.MapLine = line;

    public void ShowPKType() => m_battleTipPanel.Get()?.RefreshPKTip();

    /// <summary>The tip comes with <see cref="ShowPKType"/>.</summary>
    public void ChangePKMode(PKFlag pKFlag) { }

    /// <summary>Two dungeons wait after their fight. There the way out skips the wait.</summary>
    private static bool WaitsAfterFight()
    {
        var table = Scene.currentMapAI switch { EMapAI.Dwarf => "DwarfDungeonManager", EMapAI.Sprite => "SpriteDungeonManager", _ => null };
        return table != null && ScriptTables.Call(table, "OnClickRightLeaveInWaitTime") is [true, ..];
    }
}
