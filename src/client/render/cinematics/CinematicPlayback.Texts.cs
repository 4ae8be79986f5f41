/*
 * Shows dialogs, narration, a boss banner, speech over characters and other UI panels. Dialogs and
 * narration can pause the clip by setting m_isCinematicsPause, and they hand Resume to the panel
 * as the callback that clears it. SkipCinematic clears the same flag if the clip can be skipped.
 */
using Mirad;

namespace UniCinematic;

// The commands that show texts over the picture.
public abstract partial class CinematicPlayback
{
    private void Resume() => m_isCinematicsPause = false;

    protected void ShowDialog(CinematicParameters p)
    {
        if (Panel.OrNull() is not { } panel) return;
        // One text holds all lines, so "a,b" gives two, and a line can't itself contain a comma.
        var (lines, interval, switchesItself, waits) = (p.Text().Split(','), p.Float(), p.Flag(), p.Flag());
        panel.ShowDialog(lines, switchesItself, interval, Resume);
        // Using |= keeps a pause that is already set when this dialog doesn't wait.
        m_isCinematicsPause |= waits;
    }

    private void ShowAside(CinematicParameters p)
    {
        if (Panel.OrNull() is not { } panel) return;
        // The alignment and one last decimal follow these six values and are read further down, in
        // that order.
        var (keys, x, y, width, interval, fontSize) = (p.Text(), p.Float(), p.Float(), p.Float(), p.Int(), p.Int());
        var alignment = p.Int() switch
        {
            CinematicDef.TEXT_ALIGNMENT_LEFT => TextAnchor.UpperLeft,
            CinematicDef.TEXT_ALIGNMENT_RGIHT => TextAnchor.UpperRight,
            _ => TextAnchor.UpperCenter,
        };
        panel.StopAll();
        // Only pauses if the narration has started: otherwise nothing would end the pause.
        m_isCinematicsPause |= panel.ShowASide(keys, alignment, interval, x, y, width, fontSize, p.Float(), Resume);
    }

    private static void ShowBossBanner(CinematicParameters p)
    {
        if (Panel.OrNull() is not { } panel) return;
        panel.StopAll();
        // Named arguments are evaluated in the order written here, which must stay that of the
        // data.
        panel.ShowBossAnimationUI(
            vfxPath: p.Text(), titleIndex: p.Text(), titleSize: p.Int(), contentIndex: p.Text(), contentSize: p.Int(),
            topColor: p.Text(), downColor: p.Text(), delayShow: p.Float(), delayDisappear: p.Float());
        // Puts each new banner at (0, 0), so a command that moves it has to come after this one.
        panel.SetBossAnimationUIPos(0, 0);
    }

    /// <summary>
    /// A key takes precedence over the content, which is only shown if the key is empty.
    /// </summary>
    private void Say(in Cue cue, string content, string key, float seconds)
    {
        if (BodyOf(cue).OrNull() is not { } speaker) return;
        var text = key.Length > 0 ? TextManager.Instance.GetStringByName(key) : content;
        PopDialogManager.Instance.TryGetFreeText(speaker.GameObject, cue.Actor?.id ?? 0, text, Color.White, seconds);
    }

    private static void ShowPanel(string name, bool show)
    {
        if (UIManager.Instance.FindUISceneByName(name).OrNull() is not { } panel) return;
        // Hiding a panel leaves its layer's cameras as they are; they are only switched on when
        // showing.
        UIManager.Instance.ShowOnClearedScreen(panel, show);
        // Each UI layer has two cameras.
        if (show && panel.canvasChain is { } chain) UIManager.Instance.SetCameraActive(chain.cameraDepth / 2, true);
    }
}
