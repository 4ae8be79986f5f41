namespace Mirad;

public enum BattleHeavenType { nullHeaven = -1, FirstHeaven = 0, SecondHeaven = 1, ThirdHeaven = 2 }

/// <summary>Which of the three heavens this map is, and the timetable that the design tables give it. All times are seconds.</summary>
/// <param name="m_readyConfigTime">From the start of the activity to that of the fight.</param>
/// <param name="m_bossConfigTime">From the start of the fight, like <paramref name="NextHeaven"/>.</param>
/// <param name="m_endConfigTime">From the start of the activity.</param>
/// <param name="m_collectionSurviveConfigTime">How long things to collect stay.</param>
/// <param name="m_collectionIntervalConfigTime">So long before they vanish the player is told.</param>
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
            // The second heaven's row holds the boss's time for all three.
            m_bossConfigTime: RowOf((int)BattleHeavenType.SecondHeaven)?.BossBorn is [[_, _, _, _, var born, ..]] ? born : 0,
            NextHeaven: RowOf(here + 1)?.EntryCond is [var opens, _] ? opens : 0,
            m_endConfigTime: globalSetupTextData.Get("HeavenOpenTime")?.Param2 is [[var start, var end], ..] ? end - start : 0,
            m_collectionSurviveConfigTime: RowOf(here)?.CollectionBornTime is [[_, var life, _, _], ..] ? life : 0,
            m_collectionIntervalConfigTime: LuaCallCS.GetGlobalSetupParam("Heaven_DeleteWarn"));

        HeavenBaseData? RowOf(int heaven) =>
            DungeonBaseNewData.Get(dungeons.ElementAtOrDefault(heaven)) is { } dungeon ? HeavenBaseData.Get(dungeon.MapID) : null;
    }
}
