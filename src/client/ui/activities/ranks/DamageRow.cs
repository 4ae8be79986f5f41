/*
 * Binds a list row to a character's record: the four cells are looked up once at construction, and
 * Show can then be called with each new record to rewrite their text and colour. The maxima are
 * read from BattleManager at that moment, so a row's colours are only as recent as its last Show.
 */
namespace Mirad;

/// <summary>The damage dealt, damage taken and healing of a character. The maximum of each column is red.</summary>
internal sealed class DamageRow(Transform row, Color m_normalColor)
{
    private const uint MaxFullNumber = 100000;

    private static readonly Color m_redColor = new Color32(195, 46, 3, 255);

    private readonly Text m_total = row.At<Text>("Total"), m_hurtBoss = row.At<Text>("Boss");
    private readonly Text m_bruise = row.At<Text>("BeAttack"), m_treat = row.At<Text>("Cure");

    public Transform Row => row;

    public void Show(DamageSaveInfo record)
    {
        Show(m_total, record.Hurt, DamageInfoType.Hurt);
        Show(m_hurtBoss, record.HurtBoss, DamageInfoType.HurtBoss);
        Show(m_bruise, record.Bruise, DamageInfoType.Bruise);
        Show(m_treat, record.Treat, DamageInfoType.Treat);
    }

    private void Show(Text cell, uint value, DamageInfoType column)
    {
        cell.Value = ConvertToString(value);
        cell.Color = IsMax(value, column) ? m_redColor : m_normalColor;
    }

    /// <summary>
    /// 100000 is still written in full; 123456 becomes 12 and the unit, as the division drops the
    /// rest.
    /// </summary>
    private static string ConvertToString(uint value) => value <= MaxFullNumber ? $"{value}" : LargeNumbers.InTenThousands(value);

    /// <summary>
    /// Zero is excluded, or a column without any damage would be all red. Characters who tie for
    /// the maximum are all red.
    /// </summary>
    private static bool IsMax(uint value, DamageInfoType column) => value != 0 && value == BattleManager.Instance.GetMaxDamage(column);
}
