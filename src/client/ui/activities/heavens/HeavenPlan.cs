namespace Mirad;

public enum BattleHeavenType { nullHeaven = -1, FirstHeaven = 0, SecondHeaven = 1, ThirdHeaven = 2 }

/// <summary>The type of this map among the three heavens, and its timetable from the design tables. All times are in seconds.</summary>
/// <param name="m_readyConfigTime">From the start of the activity to the start of the fight.</param>
/// <param name="m_bossConfigTime">From the start of the fight, like <paramref name="NextHeaven"/>.</param>
/// <param name="m_endConfigTime">From the start of the activity.</param>
/// <param name="m_collectionSurviveConfigTime">How long collection points exist.</param>
/// <param name="m_collectionIntervalConfigTime">How long before their removal the player is notified.</param>
internal sealed record HeavenPlan(
    BattleHeavenType m_currentType, int m_readyConfigTime, int m_bossConfigTime, int NextHeaven, int m_endConfigTime,
    int m_collectionSurviveConfigTime, int m_collectionIntervalConfigTime)
{
    public static HeavenPlan OfThisMap()
    {
        List<int> dungeons = [.. globalSetupTextData.Get("HeavenMapID")?.Param2?.Select(pair => pair.ElementAtOrDefault(1)) ?? []];
        var here = Math.Max(dungeons.IndexOf(BattleManager.Instance.GetBaseData()?.ID ?? 0), 0);
        return new HeavenPlan(
            (BattleHeavenType)here,
            m_readyConfigTime: LuaCallCS.GetGlobalSetupParam("Heaven_Pretime"),
            // The second heaven's row has the boss's time for all three.
            m_bossConfigTime: RowOf((int)BattleHeavenType.SecondHeaven)?.BossBorn is [[_, _, _, _, var born, ..]] ? born : 0,
            NextHeaven: RowOf(here + 1)?.EntryCond is [var opens, _] ? opens : 0,
            m_endConfigTime: globalSetupTextData.Get("HeavenOpenTime")?.Param2 is [[var start, var end], ..] ? end - start : 0,
            m_collectionSurviveConfigTime: RowOf(here)?.CollectionBornTime is [[_, var life, _, _], ..] ? life : 0,
            m_collectionIntervalConfigTime: LuaCallCS.GetGlobalSetupParam("Heaven_DeleteWarn"));

        HeavenBaseData? RowOf(int heaven) =>
            DungeonBaseNewData.Get(dungeons.ElementAtOrDefault(heaven)) is { } dungeon ? HeavenBaseData.Get(dungeon.MapID) : null;
    }
}
