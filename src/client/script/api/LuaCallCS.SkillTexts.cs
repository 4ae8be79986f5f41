/*
 * Builds the descriptions of skills, corrections and buffs from rows of the data tables, and looks
 * up their names, icons and attributes. DescribeSkill first works out the numbers for a level,
 * while corrections use theirs as stored; both then go through Describe, which compares, colors
 * and fills in the values. The public methods in front of them choose through greenAlone what
 * happens without a comparison. GetBuffInfoString stands apart and fills in plain numbers. A
 * missing row gives a default or an empty text.
 */
namespace Mirad;

/// <summary>Descriptions of skills, skill corrections and buffs. Numbers that are higher than those of a compared skill are green.</summary>
public static partial class LuaCallCS
{
    private const string NoDescription = "Not have this desc in Text";

    public static string GetSkillSkillNameString(int id, string defaultValue = "") => NameOr(SkillBaseData.Get(id)?.Name, defaultValue);
    public static string GetSkillSkillIcon(int id, string defaultVale = "") => SkillBaseData.Get(id)?.Icon ?? defaultVale;
    public static int GetSkillSkillCharacter(int id) => SkillBaseData.Get(id)?.SkillCharacter ?? 0;
    public static string GetSkillCorrSkillNameString(int id, string defaultValue = "") => NameOr(SkillCorrData.Get(id)?.Name, defaultValue);
    public static string GetSkillCorrSkillIcon(int id, string defaultVale = "") => SkillCorrData.Get(id)?.Icon ?? defaultVale;
    /// <summary>
    /// Returns the key of the text, not the text itself; Describe looks up the same field with
    /// String0.
    /// </summary>
    public static string GetSkillCorrSkillInfo(int CorrId, string defaultVale = "") => SkillCorrData.Get(CorrId)?.Desc ?? defaultVale;
    public static int GetSkillCorrCharacter(int id) => SkillCorrData.Get(id)?.SkillCharacter ?? 0;
    public static string GetBuffCorrSkillNameString(int id, string defaultValue = "") => NameOr(BuffCorrData.Get(id)?.Name, defaultValue);
    public static string GetBuffCorrSkillIcon(int id, string defaultVale = "") => BuffCorrData.Get(id)?.Icon ?? defaultVale;
    public static int GetBuffCorrSkillCharacter(int id) => BuffCorrData.Get(id)?.SkillCharacter ?? 0;

    /// <summary>
    /// Id 12 and index 3 read the row "12_3". The default only replaces a missing row; a row that
    /// is found gives its Attribute as it is.
    /// </summary>
    public static List<List<int>>? GetSkillUpgAttribute(int id, int index, List<List<int>>? defaultVale = null) =>
        SkillUpgData.Get($"{id}_{index}") is { } row ? row.Attribute : defaultVale;

    private static string NameOr(string? key, string otherwise) => string.IsNullOrEmpty(key) ? otherwise : String0(key);

    // The panels expect these units: a fraction for a skill, a whole number for a correction, and 1/10000 for a buff.
    public static float GetSkillSkillAttrPara(int id, int attrId) => AttributeOf(SkillBaseData.Get(id)?.AttrPara, attrId) / 10000f;
    /// <summary>
    /// Both operands are integers, so the fraction is cut off before the conversion to float: 25000
    /// gives 2 here, but 2.5 for a skill.
    /// </summary>
    public static float GetSkillCorrAttrPara(int id, int attrId) => AttributeOf(SkillCorrData.Get(id)?.AttrPara, attrId) / 10000;
    public static int GetBuffAttrPara(int id, int attrId) => AttributeOf(BuffBaseData.Get(id)?.AttrPara, attrId);

    /// <summary>
    /// An entry has the attribute's id in second place and its value in third: [1, 7, 500] gives
    /// 500 for attribute 7. The first match counts, entries with fewer than three numbers are
    /// skipped, and no match gives 0.
    /// </summary>
    private static int AttributeOf(List<List<int>>? values, int attrId) =>
        values?.Find(entry => entry is [_, var known, _, ..] && known == attrId)?[2] ?? 0;

    /// <summary>The description of a skill at a level. Without a skill for comparison, all numbers are green.</summary>
    public static string GetSkillSkillInfoString(int skillId, int skillLv, int cpskillId = 0, int cpskillLv = 0) =>
        DescribeSkill(skillId, skillLv, cpskillId, cpskillLv, true);

    /// <summary>The same, but without a skill for comparison, no number is green.</summary>
    public static string GetSkillSkillInfoString_SkillShowPanel(int skillId, int skillLv, int cpskillId = 0, int cpskillLv = 0) =>
        DescribeSkill(skillId, skillLv, cpskillId, cpskillLv, false);

    private static string DescribeSkill(int skillId, int skillLv, int otherId, int otherLv, bool greenAlone)
    {
        if (SkillBaseData.Get(skillId) is not { } skill) return "";
        if (String0(skill.Desc).Length == 0) return $"{NoDescription}：{skill.Desc}";
        // ValuesAt divides by LvMax - 1, so a skill with a single level must not grow.
        var grows = skill.LvMax >= 2;
        var other = otherId < 1 ? null : SkillBaseData.Get(otherId);
        if (other?.Desc_Para?.Count != skill.Desc_Para?.Count) other = null;
        // The level is capped at LvMax. With a base of 100, an LvValue of 90 and an LvMax of 10,
        // level 4 gives 100 + 90 * 3 / 9 = 130, and level 10 or higher gives 190.
        var values = ValuesAt(skill, Math.Min(skillLv, skill.LvMax), grows);
        return Describe(skill.Desc, skillId, values, ValuesAt(other, otherLv, grows && other?.LvMax >= 2), greenAlone);
    }

    /// <summary>The first two numbers of a skill increase with its level.</summary>
    private static List<float>? ValuesAt(SkillBaseData? skill, int level, bool grows) => skill?.Desc_Para?
        .Select((value, i) => grows && i < 2 && skill.LvValue?.Count > i ? value + skill.LvValue[i] * (level - 1) / (skill.LvMax - 1) : value)
        .ToList();

    public static string GetSkillCorrSkillInfoString(int CorrId, int cpCoorID = 0) => DescribeCorrection(CorrId, cpCoorID, true);
    public static string GetSkillCorrSkillInfoString_SkillShowPanel(int CorrId, int cpCoorID = 0) => DescribeCorrection(CorrId, cpCoorID, false);

    private static string DescribeCorrection(int id, int otherId, bool greenAlone) => SkillCorrData.Get(id) is { } row
        ? Describe(row.Desc, id, row.Desc_Para, otherId < 1 ? null : SkillCorrData.Get(otherId)?.Desc_Para, greenAlone)
        : "";

    public static string GetBuffCorrSkillInfoString(int CorrId, int cpCoorID = 0) => BuffCorrData.Get(CorrId) is { } row
        ? Describe(row.Desc, CorrId, row.Desc_Para, cpCoorID < 1 ? null : BuffCorrData.Get(cpCoorID)?.Desc_Para, true)
        : "";

    private static string Describe(string? key, int id, List<float>? values, List<float>? others, bool greenAlone)
    {
        var format = String0(key);
        if (format.Length == 0) return $"{NoDescription}:{key}";
        if (values is null) return format;
        // Values are compared by index, so both lists need the same length. Otherwise greenAlone
        // decides, as if there were no comparison.
        if (others?.Count != values.Count) others = null;
        // Only a strictly higher value is green: 130 against 120 is, 120 against 120 isn't.
        if (CheckStringFlag(format, values.Count))
            return Fill(format, [.. values.Select((value, i) => (others is null ? greenAlone : value > others[i]) ? Green(value) : (object)value)]);
        Log.Error($"无效的参数，重新配置技能表的Desc_Para,技能Id:{id}"); // "Invalid parameter in Desc_Para of the skill table"
        return format;
    }

    private static string Green(float value) => $"<color=#11ff00>{DisplayFormat.Of(value)}</color>";

    public static string GetBuffInfoString(int buffId)
    {
        if (BuffBaseData.Get(buffId) is not { } buff) return "";
        var format = String0(buff.Desc);
        if (format.Length == 0) return NoDescription;
        // If the numbers are missing or fail the check, the text is returned unfilled and, unlike
        // in Describe, nothing is logged.
        return buff.Desc_Para is { } values && CheckStringFlag(format, values.Count) ? Fill(format, [.. values.Select(value => (object)value)])
            : format;
    }
}
