/*
 * Rolls a scroll open and shut. The left button fills the rows from BattleManager and opens it; a
 * press on the background closes it. Both go through Roll, which switches the left button, the
 * background's hits and the left effect once the animation has ended, so that only the control for
 * the next move responds. InitBattleUI sets the closed state, and OnFirstFrame adds the effects.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>The damage of a finished fight, as a scroll that opens when tapped.</summary>
public sealed class ResultDamagePanel : ActivityPanel
{
    private const string m_gunyun = "Prefabs/VFX/UI/HD/juanzhou1", m_particle = "Prefabs/VFX/UI/HD/juanzhou2";
    private const string Clip = "ResultDamage";
    private const float FillInFrame = 0.01f;

    private static readonly Color m_normalColor = new Color32(148, 88, 24, 255);

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/BG")] private readonly Image m_closeImage = null!;
    [Child("Panel/Panel/LeftButton")] private readonly Button m_leftButton = null!;
    [Child("Panel/Panel/RightButton")] private readonly Transform m_rightButton = null!;
    [Child("Panel/Panel/InfoPanel")] private readonly Image m_infoImage = null!;
    [Child("Panel/Panel/InfoPanel/ScrollRect/Grid")] private readonly Transform m_group = null!;
    [Child("Panel/Panel/InfoPanel/ScrollRect/Item")] private readonly Transform m_item = null!;

    private RowList _rows = null!;
    private VFXBase? m_leftVFX;
    private bool m_updateFillAmount;

    protected override void InitBattleUI()
    {
        _rows = new RowList(m_item, m_group);
        m_leftButton.Clicked.Add(ShowDamage);
        CanvasEventListener.Get(m_closeImage.GameObject).onDown = _ =>
        {
            if (UIManager.Instance.CheckCanClick()) ClosePanel();
        };
        // The scroll starts closed, so the background must not take presses until Roll has opened
        // it.
        m_closeImage.TakesHits = false;
        PoseAtStart(m_animation, "ResultDamage1");
    }

    // The effects need the panel's sorting order, which is set after its creation.
    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        InitVFX();
    }

    private void InitVFX()
    {
        // Only this effect is kept, because Roll hides it while the scroll is open; the other two
        // are not touched again.
        m_leftVFX = PlayVFX(m_gunyun, m_leftButton.Transform, scale: 1);
        PlayVFX(m_particle, m_leftButton.Transform, scale: 1);
        PlayVFX(m_particle, m_rightButton, scale: 1);
    }

    protected override void OnFrame()
    {
        // Advances by frame and not by time: going from 0 to 1 takes about 100 frames. Roll sets
        // the flag and clears it at the end.
        if (m_updateFillAmount) m_infoImage.FillAmount += FillInFrame;
    }

    private void ShowDamage()
    {
        if (m_animation.IsPlayingAny) return;
        // The rows are rebuilt before the scroll moves, so that it unrolls with the current
        // records.
        FillGrid();
        Roll(open: true);
    }

    private void FillGrid()
    {
        _rows.Clear();
        foreach (var record in BattleManager.Instance.GetDamageList())
        {
            var row = new DamageRow(_rows.Add(), m_normalColor);
            row.Row.Write("Name", record.m_name);
            row.Show(record);
        }
        _rows.FitAndRewind();
    }

    private void ClosePanel()
    {
        if (!m_animation.IsPlayingAny) Roll(open: false);
    }

    private void Roll(bool open)
    {
        m_updateFillAmount = true;
        PlayAnimation(m_animation, Clip, !open, () =>
        {
            // Runs when the animation ends. Until then the controls keep their old state, and the
            // checks of IsPlayingAny turn presses away.
            m_updateFillAmount = false;
            m_leftButton.Enabled = !open;
            m_closeImage.TakesHits = open;
            m_leftVFX?.transform.OrNull()?.Show(!open);
        });
    }
}
