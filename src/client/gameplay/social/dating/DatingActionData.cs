/*
 * Turns the text and number columns of a dating row into typed lists when the object is created.
 * Both partners' clips come from brace-delimited records, while the fireworks are joined from
 * three parallel columns. Malformed entries are left out instead of failing the load, so the lists
 * may be shorter than the row or empty.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Mirad;

/// <summary>One activity of a couple, from its row of "LoveDating". Times are in seconds, rotations in degrees.</summary>
public sealed partial class DatingActionData(LoveDatingData row)
{
    public sealed record DatingActionAnim(Vector2 animPos, float animRotate, string animName, bool isLoop, float runTime);

    public sealed record DatingVfxInfo(string vfxName, Vector2 vfxPos, float vfxRotation, float vfxScale, float activeTime, float deadTime);

    public List<DatingActionAnim> maleAnimations { get; } = ParseAnim(row.MaleAnimations ?? "");
    public List<DatingActionAnim> femaleAnimations { get; } = ParseAnim(row.FemaleAnimations ?? "");
    public List<DatingVfxInfo> dateingVfxInfos { get; } = ParseVfxInfo(row.Vfxs ?? "", row.VfxPos ?? [], row.VfxParam ?? []);

    /// <summary>Null when the table has no such row.</summary>
    public static DatingActionData? LoadLoveDating(int ldid) => LoveDatingData.Get(ldid) is { } found ? new(found) : null;

    /// <summary>
    /// Matches what stands between braces, without the braces: "{1,2,90,show,1,1500}" yields
    /// "1,2,90,show,1,1500", which ParseAnim turns into position (1, 2), 90 degrees, looping, 1.5
    /// seconds.
    /// </summary>
    [GeneratedRegex("(?<={)[^{}]+(?=})")]
    private static partial Regex cch_SetText { get; }

    // {x,z,turn,clip,loops,milliseconds}
    private static List<DatingActionAnim> ParseAnim(string strinfo)
    {
        var steps = new List<DatingActionAnim>();
        // A record without exactly six fields is logged and skipped; one with an unreadable number
        // is skipped silently.
        foreach (Match record in cch_SetText.Matches(strinfo))
        {
            // "Invalid dating action"
            if (record.Value.Split(',') is not [var x, var z, var turn, var clip, var loops, var time]) Log.Error("错误的约会动作：" + strinfo);
            else if ((Number(x), Number(z), Number(turn), Number(time)) is ({ } east, { } north, { } degrees, { } milliseconds))
                steps.Add(new(new(east, north), degrees, clip, loops == "1", milliseconds / 1000));
        }
        return steps;
    }

    private static List<DatingVfxInfo> ParseVfxInfo(string vfx, List<List<float>> vfxPos, List<List<float>> vfxParam)
    {
        // Splitting an empty string would give one empty name, and the count would then not match
        // two empty number columns.
        var names = vfx.Length == 0 ? [] : vfx.Split('|');
        var effects = new List<DatingVfxInfo>();
        // Entries belong together only by their index, so with unequal counts none can be assigned
        // and the action gets no fireworks.
        if (names.Length != vfxPos.Count || names.Length != vfxParam.Count)
        {
            // "The numbers of firework entries don't match"
            Log.Error($"烟花信息数量不匹配vfx:{names.Length}  vfxPos:{vfxPos.Count} :vfxParam{vfxParam.Count}");
            return effects;
        }
        foreach (var entry in names.Zip(vfxPos, vfxParam))
        {
            // The parameters are start, scale and end: [500, 2, 3000] shows the effect at double
            // scale from 0.5 to 3 seconds. Entries with fewer than three values in either column
            // are dropped.
            if (entry is (var name, [var x, var z, var turn, ..], [var start, var scale, var end, ..]))
                effects.Add(new(name, new(x, z), turn, scale, start / 1000, end / 1000));
        }
        return effects;
    }

    /// <summary>
    /// The invariant culture keeps "1.5" readable on devices whose language writes a decimal comma.
    /// </summary>
    private static float? Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;
}
