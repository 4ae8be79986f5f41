/*
 * Changes a skill prototype in place by rows of the correction table. SkillFix first collects the
 * rows that exist, then goes through the prototype's columns one after another. FixRows handles
 * the columns that are lists of entries, where a row may append an entry or add to one; the single
 * values and flat lists are handled in SkillFix and can only be added to. Sums pile up, so a
 * second call with the same fixes adds them again.
 */
namespace Mirad;

// The server's corrections of the player's skills, for example from talents.
public sealed partial class SkillManager
{
    private const int AppendWay = 2, AddWay = 3;

    /// <summary>Applies corrections to a prototype that isn't shared.</summary>
    public void SkillFix(SkillProtoClient? proto, List<uint>? fixes)
    {
        if (proto == null || fixes == null) return;
        var rows = new List<(uint Id, SkillCorrData Row)>();
        foreach (var fix in fixes)
            if (SkillCorrData.Get((int)fix) is { } row) rows.Add((fix, row));

        // In this order, because later corrections of a kind refer to entries that earlier ones have added.
        proto.TrigPara = FixRows("TrigPara", proto.TrigPara, rows, row => row.TrigPara, 1);
        proto.Target = FixRows("Target", proto.Target, rows, row => row.Target, 3);
        foreach (var (_, row) in rows)
        {
            if (row.CorrWay != AddWay) continue;
            // Needs at least four values; the first is ignored. Times are in milliseconds: 500
            // lengthens the cool-down by 0.5 s.
            if (row.CDPara is [_, var coolDown, var initial, var uses, ..])
            {
                proto.m_coolDown += coolDown / 1000f;
                proto.m_initCD += initial / 1000f;
                proto.m_useTime += uses;
            }
            if (row.SkillEffect is not [_, var ratio, var value, ..]) continue;
            proto.m_skillRatio += ratio;
            proto.m_skillValue += value;
        }
        proto.AttrPara = FixRows("AttrPara", proto.AttrPara, rows, row => row.AttrPara, 2, 3);
        foreach (var (_, row) in rows)
        {
            if (row.CorrWay != AddWay) continue;
            if (row.OtherEffect is { Count: > 2 } other && proto.OtherEffect is { Count: > 2 } others)
                others[2] += other[2];
            // The sum of two shorts is an int and has to be cast back.
            if (row.OthEffLimit is { Count: > 2 } limit && proto.OthEffLimit is { Count: > 2 } limits)
                limits[2] = (short)(limits[2] + limit[2]);
        }
        proto.ActivateEffect = FixRows("ActivateEffect", proto.ActivateEffect, rows, row => row.ActivateEffect, 1);
        foreach (var (_, row) in rows)
        {
            if (row.CorrWay != AddWay) continue;
            // Flat lists have no entry index: the value is added at the same position, and only if
            // both lists reach that far.
            if (row.Displacement is { Count: > 1 } push && proto.Displacement is { Count: > 1 } pushes)
                pushes[1] += push[1];
            if (row.CombPara is { Count: > 1 } combo && proto.m_combSkills is { Count: > 1 } combos)
                combos[1] += combo[1];
        }
    }

    /// <param name="added">Indices of the values that are added to. A correction's first value is the index, from 1, of the entry it changes.</param>
    private static List<List<int>>? FixRows(string name, List<List<int>>? entries, List<(uint Id, SkillCorrData Row)> fixes,
        Func<SkillCorrData, List<List<int>>?> column, params ReadOnlySpan<int> added)
    {
        foreach (var (id, row) in fixes)
        {
            foreach (var fix in column(row) ?? [])
            {
                if (fix is not { Count: > 0 }) continue;
                // Appends a copy, because a later row may add to this entry and would otherwise
                // change the table's own list. A missing column is created here, which is why
                // callers assign the result.
                if (row.CorrWay == AppendWay) (entries ??= []).Add([.. fix]);
                if (row.CorrWay != AddWay || entries == null) continue;
                // With 1 as the added index, a fix of [2, 50] adds 50 to the second value of the
                // second entry.
                var place = fix[0] - 1;
                if (place < 0 || place >= entries.Count)
                {
                    Log.Error($"FixID = {id},the {name} Index Error!!!");
                    continue;
                }
                // Positions that the fix or the entry is too short for are passed over.
                foreach (var value in added)
                    if (value < fix.Count && value < entries[place].Count) entries[place][value] += fix[value];
            }
        }
        return entries;
    }
}
