/*
 * Builds the tomb's name and the time of the boss's return once, from the tomb record, and then
 * lets Update turn the remaining server time into HUD text. Which table holds the delay depends on
 * the current map's activity; the boss's line is found by its ID, directly or by way of a group.
 * Scripts get the last word on the delay.
 */
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The tomb of a boss. It names the killer and, in some activities, counts down to the boss's return.</summary>
public sealed class BossCemetery : PassiveDungeon
{
    // Column indices in the activity tables' boss entries.
    private const int Group = 0, Boss = 1, Delay = 5, SecondDelay = 6;

    // In server time, in seconds; 0 for no countdown.
    private int m_rebornTime;
    /// <summary>
    /// The second that the HUD text was last built for.
    /// </summary>
    private int _shownSeconds;

    public override MachineType GetDungeonType() => MachineType.BossCemetery;

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        // Without a tomb record or a known boss, the name set by the base stays and there is no
        // countdown.
        if (baseInfo is not CharacterUtils.MachineInitInfo { m_map_tomb: { } tomb } || MonsterBaseData.Get((int)tomb.m_bossID) is not { } boss)
            return;
        Name = $"{LuaCallCS.String0(boss.Name)}\n{KillerLine(tomb)}";
        // A death at 1000 with a delay of 300 gives 1300. A delay of 0 gives the time of death
        // itself, which leaves nothing to count down.
        if (RebornDelay(tomb) is { } delay) m_rebornTime = (int)tomb.m_deadTime + delay;
    }

    private static string KillerLine(MapTombInfo tomb)
    {
        var acrossServers = Scene.currentMapAI is EMapAI.WildBoss or EMapAI.Expedition or EMapAI.WorldGoldHouseTheOmen or EMapAI.TheSeaOfDemons
            or EMapAI.ColdWindForest or EMapAI.HolyWarRelics;
        // Only the part before the first underscore is shown: "S12_East" becomes "[S12]".
        var server = acrossServers && !string.IsNullOrEmpty(tomb.m_serverName) ? $"[{tomb.m_serverName.Split('_')[0]}]" : "";
        return LuaCallCS.String1(Scene.currentMapAI == EMapAI.WildBoss ? "DaBao_ZHJS" : "DaBao_ZHGS", server + tomb.m_killerName);
    }

    /// <summary>Seconds from the death to the return; null on maps without a countdown.</summary>
    private static int? RebornDelay(MapTombInfo tomb) => Scene.currentMapAI switch
    {
        EMapAI.TranslateTheOmen or EMapAI.Expedition => OwnDelay(DemonData.Get(Scene.mapId)?.MonsterBorn, tomb),
        EMapAI.GoldHouseTheOmen or EMapAI.WorldGoldHouseTheOmen => OwnDelay(PantheonIslandData.Get(Scene.mapId)?.BossBorn, tomb),
        EMapAI.HolyWarRelics => OwnDelay(HolyWarRelicData.Get(Scene.mapId)?.BossBorn, tomb),
        EMapAI.ExorcismTheOmen => GroupDelay(DemonLimitData.Get(Scene.mapId), tomb),
        EMapAI.TheSeaOfDemons or EMapAI.ColdWindForest => 0,
        _ => null,
    };

    /// <summary>
    /// If several lines name the boss, the last one wins; lines too short to hold an ID are
    /// skipped.
    /// </summary>
    private static List<int>? LineOf(List<List<int>>? bosses, MapTombInfo tomb) =>
        bosses?.FindLast(line => line.Count > Boss && line[Boss] == tomb.m_bossID);

    /// <summary>
    /// A line needs at least seven columns, or there is no countdown.
    /// </summary>
    private static int? OwnDelay(List<List<int>>? bosses, MapTombInfo tomb) =>
        LineOf(bosses, tomb) is { Count: > SecondDelay } line ? AskScripts(line[Delay], line[SecondDelay], tomb) : null;

    private static int? GroupDelay(DemonLimitData? row, MapTombInfo tomb)
    {
        // Two lookups: a boss line starting [3, 501] puts boss 501 in group 3, and a ResuTime line
        // [3, 600, 900] then gives the delays 600 and 900. A boss that isn't listed gets group -1.
        var group = LineOf(row?.MonsterBorn, tomb)?[Group] ?? -1;
        return row?.ResuTime?.FindLast(line => line is [var of, _, _, ..] && of == group) is { } times ? AskScripts(times[1], times[2], tomb) : null;
    }

    /// <summary>
    /// The first value that the script returns replaces the delay. Without a script manager or a
    /// result, the table's first delay is used, and the second is ignored.
    /// </summary>
    private static int AskScripts(int delay, int second, MapTombInfo tomb) =>
        LuaScriptManager.Instance.OrNull()?.CallPushWithArrays("TheOmenManager.GetBossRebornTime", Scene.mapId, delay, second, (long)tomb.m_deadTime)
            is [{ } answer, ..] ? Convert.ToInt32(answer) : delay;

    /// <summary>
    /// Skips the base's setup, so a tomb neither blocks the ground nor detects the player.
    /// </summary>
    protected override void InitDungeon(EntityInitInfo info) => LoadIdleEffect();

    public override void Update(float dt)
    {
        if (m_rebornTime > 0) ShowCountdown(m_rebornTime - (int)(LuaScriptManager.Instance.OrNull()?.serverTime ?? 0));
        base.Update(dt);
    }

    private void ShowCountdown(int seconds)
    {
        // Update calls this every frame, but the text is only rebuilt when the second changes.
        if (seconds <= 0 || seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        // 3725 seconds become 01:02:05.
        HUDExtInfo = $"{seconds / 3600:D2}:{seconds / 60 % 60:D2}:{seconds % 60:D2}";
    }

    public override void Dead()
    {
        base.Dead();
        PlayFallEffect();
    }

    public override void Uninitialize()
    {
        HUDSys.RemoveHUD(this);
        base.Uninitialize();
    }
}
