/*
 * Server corrections are stored by buff type, and a buff's InitMember passes its row's times,
 * attributes and auras through the Fix methods. These return the row's own list when the type has
 * no corrections, and a changed copy otherwise, so the shared table stays intact. FixBuffLifeTime
 * builds on the corrected time and adds the attributes of caster and holder. SetShieldValue
 * computes a shield's strength, which DeductShieldValue then drains from the buffs.
 */
using Network.Messages;
using VeRazov;

using Attribute = Mirad.CharacterBattleAttribute;

namespace Mirad;

// The player's corrections of buffs, and the formulas for their duration and shields.
public sealed partial class BuffManager
{
    private const int AppendWay = 2, AddWay = 3, PercentWay = 4, Whole = 10000;

    // Corrections by the type of buff that they change.
    private readonly Dictionary<int, List<int>> m_buffCorr = [];

    /// <summary>Stores the server's corrections. They only affect new buffs.</summary>
    public void FixBuff(GS2U_MyBuffFix msg)
    {
        // Each message replaces the whole set; a null list leaves no corrections.
        m_buffCorr.Clear();
        foreach (var fix in msg.m_fix_list ?? [])
        {
            if (fix.m_fix_type != 1) continue;
            if (!m_buffCorr.TryGetValue(fix.m_fix_param, out var fixes)) m_buffCorr[fix.m_fix_param] = fixes = [];
            fixes.Add((int)fix.m_fix_id);
        }
    }

    /// <summary>Duration, maximum duration, number of layers, and maximum number of layers.</summary>
    public List<int>? FixTimePara(int fixType, List<int>? timePara)
    {
        if (timePara == null || !m_buffCorr.TryGetValue(fixType, out var fixes)) return timePara;
        var fixedTimes = new List<int>(timePara);
        foreach (var fix in fixes)
        {
            // Corrections apply in list order, each to the result of the one before, so adding and
            // then scaling differs from the reverse.
            if (BuffCorrData.Get(fix) is not { TimePara: { } change } row) continue;
            for (var i = 0; i < fixedTimes.Count && i < change.Count; i++)
                fixedTimes[i] = Change(row.CorrWay, fixedTimes[i], change[i]);
        }
        return fixedTimes;
    }

    /// <summary>
    /// With value 5000 and change 2000, AddWay gives 7000 and PercentWay 5000 * 12000 / 10000 =
    /// 6000. The long keeps the product from overflowing before the division. Other ways leave the
    /// value as it is.
    /// </summary>
    private static int Change(int way, int value, int change) =>
        way == AddWay ? value + change : way == PercentWay ? (int)((long)value * (change + Whole) / Whole) : value;

    public List<List<int>>? FixAttrPara(int fixType, List<List<int>>? rows) =>
        FixRows("AttrPara", fixType, rows, static row => row.AttrPara, static (way, row, change) =>
    {
        if (row.Count < 4 || change.Count < 4) return;
        // A percentage is read from change[3] for both columns, whereas an addition has its own
        // number for each.
        row[2] = Change(way, row[2], way == PercentWay ? change[3] : change[2]);
        row[3] = Change(way, row[3], change[3]);
    });

    public List<List<int>>? FixActivateEffect(int fixType, List<List<int>>? rows) =>
        FixRows("ActivateEffect", fixType, rows, static row => row.ActivateEffect, static (way, row, change) =>
    {
        if (row.Count > 1 && change.Count > 1) row[1] = Change(way, row[1], change[1]);
    });

    private List<List<int>>? FixRows(string name, int fixType, List<List<int>>? rows, Func<BuffCorrData, List<List<int>>?> column,
        Action<int, List<int>, List<int>> apply)
    {
        if (!m_buffCorr.TryGetValue(fixType, out var fixes)) return rows;
        // Null rows are dropped before positions are counted, so a correction's position refers to
        // the remaining rows.
        var copy = rows?.Where(row => row != null).Select(row => new List<int>(row)).ToList();
        foreach (var fix in fixes)
        {
            if (BuffCorrData.Get(fix) is not { } correction) continue;
            foreach (var change in column(correction) ?? [])
            {
                if (change is not { Count: > 0 }) continue;
                // Appending also works when the table has no rows, and later corrections can
                // address the appended row.
                if (correction.CorrWay == AppendWay) (copy ??= []).Add([.. change]);
                if (correction.CorrWay is not (AddWay or PercentWay) || copy == null) continue;
                // The first number is a position counted from 1: 2 means copy[1], and 0 ends in
                // the error below.
                var place = change[0] - 1;
                if (place >= 0 && place < copy.Count) apply(correction.CorrWay, copy[place], change);
                else Log.Error($"BuffFixID = {fix},the {name} Index Error!!!");
            }
        }
        return copy;
    }

    /// <summary>The buff's duration in milliseconds, including bonuses and resistances for its class.</summary>
    public float FixBuffLifeTime(BuffBaseData row, Character caster, Character holder)
    {
        var (kind, fixType) = row.BuffType is [_, var second, var third, ..] ? (second, third) : ((sbyte)0, (sbyte)0);
        float time = FixTimePara(fixType, row.TimePara) is [var first, ..] ? first : 0;
        (Attribute, Attribute)? against = kind switch
        {
            1 => (Attribute.RuanKongQH, Attribute.RuanKongDK),
            2 => (Attribute.YingKongQH, Attribute.YingKongDK),
            3 => (Attribute.ChiXuQH, Attribute.ChiXuDK),
            4 => (Attribute.BossLeiQH, Attribute.BossLeiDK),
            _ => null,
        };
        // For 4000 ms, a bonus of 1000 and a resistance of 3000 leave 4000 * 8000 / 10000 = 3200
        // ms. A resistance that exceeds the bonus by 10000 or more gives 0, and AddLocalBuff then
        // gives no buff.
        return against is var (strengthens, resists)
            ? Math.Max(time * (Whole + caster.GetBattleProp(strengthens) - holder.GetBattleProp(resists)) / Whole, 0) : time;
    }

    /// <summary>How much damage a new shield takes.</summary>
    public ulong SetShieldValue(ulong actor, ulong caster, int buffid)
    {
        if (Find(actor) is not { } holder || Find(caster) is not { } giver
            || BuffBaseData.Get(buffid) is not { BuffEffect: [_, var rate, var value, ..] } row) return 0;
        // The attack is the holder's, not the caster's: attack 2000, rate 5000 and value 300 make
        // 1300, plus BuffAddValue. The result is 0 if either character or the row isn't found.
        return CombatUtils.ToDamage(BuffAddValue(giver, holder, row) + ((float)(holder.GetBattleProp(Attribute.Attack) * rate) / Whole + value));
    }

    public static double BuffAddValue(Character attacker, Character target, BuffBaseData row) =>
        CombatUtils.AddedValue(attacker, target, row.OtherEffect, row.OthEffLimit);

    /// <summary>Lets the holder's shields absorb damage, the least important one first.</summary>
    /// <returns>The remaining damage.</returns>
    public uint DeductShieldValue(Character holder, uint finalDamage)
    {
        // Each pass empties a shield or uses up the damage, so the loop ends. Shields of 300 at
        // priority 1 and 500 at priority 2 against 400 damage end at 0 and 400, and nothing
        // remains.
        while (finalDamage > 0)
        {
            BuffInstance? first = null;
            // At equal priority the earlier buff in the list goes first.
            foreach (var buff in holder.BuffList)
                if (buff.m_shieldValue > 0 && (first == null || buff.m_priority < first.m_priority)) first = buff;
            if (first == null) break;
            // The minimum never exceeds finalDamage, so the cast to uint loses nothing.
            var taken = (uint)Math.Min(first.m_shieldValue, finalDamage);
            first.m_shieldValue -= taken;
            finalDamage -= taken;
        }
        return finalDamage;
    }

    public void HolyShieldRecovery(ulong actor, ulong caster, int buffid)
    {
        if (Find(actor) is not { } holder || Find(caster) == null || BuffBaseData.Get(buffid) is not { BuffEffect: [_, var rate, var value, ..] })
            return;
        var added = CombatUtils.ToDamage((float)(holder.MaxHolyShield * rate) / Whole + value);
        // Recovery stops at the maximum: with 10000 at most, rate 500 and value 50 add 550, but a
        // holder at 9800 gains only 200.
        holder.SetBattleHolyShield(Math.Min(holder.MaxHolyShield, holder.BattleHolyShield + added));
    }
}
