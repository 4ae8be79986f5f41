/*
 * Shows the player count and a bonus of one percent per player during double hours, else 0%; the
 * hours are checked only in SetCount, so the display stays the same between calls.
 */
namespace Mirad;

/// <summary>The number of players on the league's map, and their attack bonus during double hours.</summary>
public sealed class ImmortalLeague : ActivityPanel
{
    [Child("Panel/Count/Text")] private readonly Text m_countText = null!;
    [Child("Panel/Attack/Text")] private readonly Text m_attackText = null!;
    [Child("Panel/Double")] private readonly GameObject m_doubleObject = null!;
    [Child("Panel/NoDouble")] private readonly GameObject m_noDoubleObject = null!;

    protected override void InitBattleUI() => LetFingersThrough();

    public void SetCount(int count)
    {
        var isDouble = IsDoubleTime();
        m_countText.Value = $"{count}";
        m_attackText.Value = $"{(isDouble ? count : 0)}%";
        m_doubleObject.SetActive(isDouble);
        m_noDoubleObject.SetActive(!isDouble);
    }

    private static bool IsDoubleTime()
    {
        var now = GetDayTime();
        // Both ends of a period count as inside. Entries with fewer than two values are skipped,
        // and a missing setting means no double hours.
        return globalSetupTextData.Get("Guide_Boss_Double")?.Param2?.Exists(hours => hours is [var from, var to, ..] && from <= now && now <= to)
            == true;
    }
}
