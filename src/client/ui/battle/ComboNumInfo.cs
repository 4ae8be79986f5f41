namespace Mirad;

/// <summary>The player's hits in a row.</summary>
public sealed class ComboNumInfo : BattleUIScene
{
    private const int Most = 9999;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Combo_Num")] private readonly Text m_num = null!;
    [Child("Panel/Panel")] private readonly ClipPlayer m_buffAnimation = null!;
    [Child("Panel/Panel/buff")] private readonly Text _buffLabel = null!;
    [Child("Panel/Panel/buff/count")] private readonly Text m_buffText = null!;

    protected override void InitBattleUI()
    {
        _buffLabel.Value = Text("AutoExport1544");
        m_buffAnimation.GameObject.SetActive(false);
        m_animation.GameObject.SetActive(false);
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        if (graphicRaycaster != null) graphicRaycaster.Enabled = false;
    }

    public void UpdateComboNum(int hit)
    {
        m_animation.GameObject.SetActive(hit > 1);
        if (hit <= 1) return;
        m_num.Value = $"{Math.Min(hit, Most)}";
        PlayAnimation(m_animation, "ComboNum", false, force: true);
        if (hit < 10) m_buffAnimation.GameObject.SetActive(false);
        if (hit is not (10 or 50 or 100)) return;
        m_buffText.Value = hit switch { 10 => "+1%", 50 => "+2%", _ => "+3%" };
        m_buffAnimation.GameObject.SetActive(true);
        PlayAnimation(m_buffAnimation, "ComboBuff", false, force: true);
    }
}
