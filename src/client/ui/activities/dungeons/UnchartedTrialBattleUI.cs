/*
 * Shows a trial's score as percent, stars and a verdict, along with the best score's marks and the
 * damage so far. RefreshSchedule brings the scores and ComputeDamage adds up the hits. Both end in
 * ShowDamage, which builds one line from m_damageSum and m_scoreText, so they can be called in any
 * order.
 */
namespace Mirad;

/// <summary>The progress of a trial: stars for the score, marks for the best score, and the damage dealt.</summary>
public sealed class UnchartedTrialBattleUI : ActivityPanel
{
    private const string Lit = "UI/Atlas/UniversalTextures/MJZL_TU02", Unlit = "UI/Atlas/UniversalTextures/MJZL_TU03";
    private const int Stars = 5, ScoreOfStar = 2000, TenThousand = 10000;
    private const float BestShownSeconds = 2;

    // By the number of stars.
    private static readonly string[] s_verdicts =
        ["BranchAuto1417", "BranchAuto1421", "BranchAuto1420", "BranchAuto1419", "BranchAuto1418", "BranchAuto1418"];

    [Child("Prompt")] private readonly GameObject m_thePanel = null!;
    [Child("Prompt/Group/statisticsHurt")] private readonly Text m_scheduleText = null!;
    [Child("Prompt/Group/Vfx")] private readonly Transform m_Vfx = null!;
    [Child("Prompt/Group/damage")] private readonly Text m_damage = null!;

    private long m_damageSum;
    private string m_scoreText = "0%";
    private bool isReadyShow;
    private int m_starCount, m_MaxProgressCount;

    protected override void InitBattleUI() => ShowDamage();

    /// <summary>Both scores are in ten-thousandths.</summary>
    public void RefreshSchedule(uint score, uint maxScore)
    {
        // Whole-number division drops the rest: 6789 is shown as 67%.
        m_scoreText = $"{score / 100}%";
        ShowDamage();
        // StarsFor gives 0 to 5, which matches the six verdicts.
        m_scheduleText.Value = Text(s_verdicts[StarsFor(score)]);
        if (StarsFor(score) > 0) m_starCount = StarsFor(score);
        if (StarsFor(maxScore) > 0) m_MaxProgressCount = StarsFor(maxScore);
        Light(m_scheduleText.Transform, "grid/star", m_starCount);
        Light(m_Vfx, "grid/item", m_MaxProgressCount);
        // Only the first refresh opens the panel and shows the best marks, which are hidden again
        // after BestShownSeconds.
        if (isReadyShow) return;
        isReadyShow = true;
        m_thePanel.SetActive(true);
        m_Vfx.Show(true);
        After(BestShownSeconds, VfxSetActive);
    }

    public void ComputeDamage(int damage)
    {
        m_damageSum += damage;
        ShowDamage();
    }

    private void VfxSetActive() => m_Vfx.Show(false);

    /// <summary>
    /// From 10000 on, only whole ten-thousands are shown: 9999 stays as it is, 25000 becomes 2W.
    /// </summary>
    private void ShowDamage() =>
        m_damage.Value = Format("Fam_Rule27", m_damageSum < TenThousand ? $"{m_damageSum}" : $"{m_damageSum / TenThousand}W", m_scoreText);

    /// <summary>
    /// 7999 gives 3 stars; 10000 and more give 5.
    /// </summary>
    private static int StarsFor(uint score) => (int)Math.Min(score / ScoreOfStar, Stars);

    private static void Light(Transform row, string stem, int count)
    {
        // The children's names are numbered from 1.
        for (var star = 1; star <= Stars; star++)
            SpriteLoader.SetSprite(row.At<Image>(stem + star), star <= count ? Lit : Unlit);
    }
}
