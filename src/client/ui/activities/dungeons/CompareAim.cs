using VeRazov;

namespace Mirad;

/// <summary>The objective of a sparring match: the opponent's health, and the health at which it gives up.</summary>
internal sealed class CompareAim : DungeonAim
{
    private readonly Transform m_uiPanel;
    private readonly Text m_hpText;
    private Monster? m_curTarget;
    private int m_tarParent;

    public CompareAim(Transform page) : base(page)
    {
        Caption("panel/target", "Commonfb_Desc9");
        Caption("panel/target/Back/Text (1)", "BranchAuto2802");
        Caption("panel/Rule", "Commonfb_Desc14");
        Caption("panel/Rule/des", "DungeonUI_qiecuo1");
        m_hpText = page.At<Text>("panel/target/Back/Text");
        m_uiPanel = page.At("panel/target");
        m_uiPanel.Show(false);
    }

    /// <param name="parent">In percent of the monster's health.</param>
    public void StartCompared(Monster monster, int parent)
    {
        (m_curTarget, m_tarParent) = (monster, parent);
        UpdateText(monster, monster.BattleHp);
        m_uiPanel.Show(true);
    }

    public void UpdateText(Character character, long value)
    {
        if (character == m_curTarget && character.MaxHP > 0)
            m_hpText.Value = $"{m_tarParent}%/{(int)((float)value / character.MaxHP * 100)}%";
    }
}
