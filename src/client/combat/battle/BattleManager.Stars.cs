/*
 * Measures and judges the conditions for a dungeon's stars. InitStarCondition makes one star for
 * each table row of three values, and fight events then pass through UpdateStarCondition, which
 * refreshes the measured value of the stars of that type. IsStarFinish compares a star with the
 * row's last value, GetStarInfo collects the stars earned, and GetStarText fills in the text for
 * the player. Stars and rows are matched by position, through RowOf.
 */
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>What a star of a dungeon is given for.</summary>
public enum EStarType
{
    /// <summary>
    /// The numbers are matched with the first value of the table rows, so they must not be
    /// renumbered.
    /// </summary>
    TotalTime = 1, HP = 2, FriendNum = 3, FriendLowHp = 4, BossEarlyHit = 5, DungeonHit = 6, SelfScore = 7, FriendHP = 9, BossTime = 12,
    LocalPlayerHP = 13, UseLocalID = 14, BeforeThePoint = 15,
}

// The conditions for a dungeon's stars. Each has a row [type, first value, second value].
public sealed partial class BattleManager
{
    private sealed partial class OfMap
    {
        public readonly List<AdditionStar> Stars = [];
        public List<List<int>>? StarRows;
    }

    /// <summary>
    /// Needs the dungeon row, so InitBaseData has to run first. Without a dungeon there are no
    /// stars.
    /// </summary>
    private void InitStarCondition()
    {
        _map.StarRows = _map.Dungeon?.EvalCond;
        foreach (var row in _map.StarRows ?? [])
            if (row is [var type, _, _]) _map.Stars.Add(new AdditionStar { m_addType = (byte)type });
    }

    private static float HealthShare => ShareOfHealth(Scene.localPlayer);

    // Single precision is intended: it makes 29 of 100 exactly 29 percent.
    private static float ShareOfHealth(Character? who) => who is { MaxHP: > 0 } ? (float)who.BattleHp / who.MaxHP : 0;

    /// <summary>An event that counts towards stars of one type.</summary>
    public void UpdateStarCondition(EStarType type, long value)
    {
        // Once the game has an end reason, later events no longer change the values.
        if (_map.StarRows == null || FBEndType != ECopySuccessType.None) return;
        // Called for every hit, so texts are only rebuilt for the stars concerned, and when the clock changes.
        var shows = type == EStarType.TotalTime;
        for (var i = 0; i < _map.Stars.Count; i++)
        {
            var star = _map.Stars[i];
            // Several stars may share a type, so the loop goes on after a match.
            if (star.m_addType != (byte)type || RowOf(i) is not [_, var first, _]) continue;
            shows = true;
            // Most types are measured afresh and ignore the passed value. BossEarlyHit and
            // UseLocalID count only events whose value equals the row's first value; the remaining
            // types count every event. Without friends, the lowest health is taken as full (10000)
            // and the highest as 0. The score is the player's kills minus those of friends, but at
            // least 0: 5 and 2 give 3.
            star.m_addValue = type switch
            {
                EStarType.TotalTime => CombatUtils.ToDamage(_map.CountDown * 1000),
                EStarType.BossTime => CombatUtils.ToDamage(_map.BossCountDown * 1000),
                EStarType.HP => (uint)(HealthShare * 100),
                EStarType.LocalPlayerHP => (uint)(HealthShare * Whole),
                EStarType.FriendNum => (uint)Scene.monsters.Count(monster => CombatUtils.IsFriendMonster(monster) && !monster.IsDead()),
                EStarType.FriendLowHp => Friends().DefaultIfEmpty(10000u).Min(),
                EStarType.FriendHP => Friends().DefaultIfEmpty(0u).Max(),
                EStarType.SelfScore => (uint)Math.Max(
                    _map.Damages.Values.Sum(record => record.m_isSelf ? record.KillNum : record.m_isFriend ? -record.KillNum : 0), 0),
                EStarType.BossEarlyHit or EStarType.UseLocalID => star.m_addValue + (value == first ? 1u : 0),
                _ => star.m_addValue + 1,
            };
        }
        if (shows) BattleUIManager.Instance.UpdateStarInfo();

        // The health of each friend, in ten-thousandths.
        static IEnumerable<uint> Friends() =>
            Scene.monsters.Where(CombatUtils.IsFriendMonster).Select(monster => (uint)(ShareOfHealth(monster) * Whole));
    }

    // Conditions are only created from rows with three values.
    private List<int>? RowOf(int condition)
    {
        // Must skip the same rows as InitStarCondition, or stars would be judged by another's row.
        // The index is only lowered at valid rows: if the second of three rows is malformed, index
        // 1 gives the third.
        foreach (var row in _map.StarRows ?? [])
            if (row is [_, _, _] && condition-- == 0) return row;
        return null;
    }

    /// <summary>
    /// More than a query: for clock and health stars it measures now and, on success, stores the
    /// result in the star.
    /// </summary>
    public bool IsStarFinish(int index)
    {
        if (index < 0 || index >= _map.Stars.Count || RowOf(index) is not [var type, _, var needed]) return false;
        var star = _map.Stars[index];
        switch ((EStarType)type)
        {
            // This is the property, which may return the boss clock, depending on the map's
            // failure reasons.
            case EStarType.TotalTime or EStarType.BossTime: return Reached(CombatUtils.ToDamage(CountDown));
            case EStarType.HP or EStarType.LocalPlayerHP: return Reached((uint)(HealthShare * Whole));
            case EStarType.FriendNum or EStarType.FriendLowHp or EStarType.FriendHP or EStarType.SelfScore: return star.m_addValue >= needed;
            // These count something to avoid: with a limit of 3, two events keep the star and the
            // third loses it.
            case EStarType.BossEarlyHit or EStarType.DungeonHit or EStarType.BeforeThePoint: return star.m_addValue < needed;
            // One matching event is enough; the needed value is not a threshold here.
            case EStarType.UseLocalID: return star.m_addValue != 0;
            default: return false;
        }

        bool Reached(uint value)
        {
            // A failed attempt leaves the stored value as it was.
            if (value < needed) return false;
            star.m_addValue = value;
            return true;
        }
    }

    private List<AdditionStar> GetStarInfo() => [.. _map.Stars.Where((_, index) => IsStarFinish(index))];

    public string GetStarText(int index)
    {
        if (index < 0 || index >= _map.Stars.Count || RowOf(index) is not [var type, var first, var needed])
            return "";
        var value = _map.Stars[index].m_addValue;
        // Read at this moment, not from the star, so the text shows the present health.
        var health = (int)(HealthShare * 100);
        // The order must fit the placeholders of each text; LocalPlayerHP has the needed share
        // first, unlike HP. Shares in the table are in ten-thousandths, so 5000 is shown as 50.
        object[] values = (EStarType)type switch
        {
            EStarType.TotalTime => [SecondsLeft(_map.CountDown), needed],
            EStarType.BossTime => [SecondsLeft(_map.BossCountDown), needed],
            EStarType.HP => [health, needed / 100],
            EStarType.LocalPlayerHP => [needed / 100, health],
            EStarType.FriendNum or EStarType.DungeonHit => [value, needed],
            EStarType.FriendLowHp or EStarType.FriendHP => [value / 100, needed / 100],
            EStarType.BossEarlyHit => [LuaCallCS.GetSkillSkillNameString(first, ""), value, needed],
            EStarType.SelfScore => [Map?.FriendId is [var friend, ..] ? Text(MonsterBaseData.Get(friend)?.Name) : "", needed],
            EStarType.UseLocalID => [Text(DragonBaseNewData.Get(needed)?.Name)],
            _ => [needed],
        };
        return LuaCallCS.Fill(Text($"Havo_Int_text{type}"), values);

        // The clocks continue below zero.
        static int SecondsLeft(float clock) => Math.Max((int)clock, 0);
        static string Text(string? key) => string.IsNullOrEmpty(key) ? "" : TextManager.Instance.GetStringByName(key);
    }
}
