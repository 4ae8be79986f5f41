namespace Mirad;

/// <summary>Which of the three heavens this map is, and the timetable that the design tables give it. All times are seconds.</summary>
/// <param name="Ready">From the start of the activity to that of the fight.</param>
/// <param name="Boss">From the start of the fight, like <paramref name="NextHeaven"/>.</param>
/// <param name="End">From the start of the activity.</param>
/// <param name="CollectionLife">How long things to collect stay.</param>
/// <param name="CollectionWarning">So long before they vanish the player is told.</param>
internal sealed record HeavenPlan(BattleHeavenType Heaven, int Ready, int Boss, int NextHeaven, int End, int CollectionLife, int CollectionWarning)
{
    public static HeavenPlan OfThisMap()
    {
        List<int> dungeons = [.. globalSetupTextData.Get("HeavenMapID")?.Param2?.Select(pair => pair.ElementAtOrDefault(1)) ?? []];
        var here = Math.Max(dungeons.IndexOf(BattleManager.Instance.GetBaseData()?.ID ?? 0), 0);
        return new HeavenPlan(
            (BattleHeavenType)here,
            Ready: LuaCallCS.GetGlobalSetupParam("Heaven_Pretime"),
            // The second heaven's row holds the boss's time for all three.
            Boss: RowOf((int)BattleHeavenType.SecondHeaven)?.BossBorn is [[_, _, _, _, var born, ..]] ? born : 0,
            NextHeaven: RowOf(here + 1)?.EntryCond is [var opens, _] ? opens : 0,
            End: globalSetupTextData.Get("HeavenOpenTime")?.Param2 is [[var start, var end], ..] ? end - start : 0,
            CollectionLife: RowOf(here)?.CollectionBornTime is [[_, var life, _, _], ..] ? life : 0,
            CollectionWarning: LuaCallCS.GetGlobalSetupParam("Heaven_DeleteWarn"));

        HeavenBaseData? RowOf(int heaven) => DungeonBaseNewData.Get(dungeons.ElementAtOrDefault(heaven)) is { } dungeon ? HeavenBaseData.Get(dungeon.MapID) : null;
    }
}
