/*
 * Shows one line at a time: Talk shows a line or queues it while another is up, and SystemTip
 * replaces the current one. Both go through Say, which sets the three fields that describe the
 * current line. SecondUpdate counts its seconds down and the button can end it sooner; both call
 * HideTalk, which reports the end and then takes the next line from the queue.
 */
namespace Mirad;

/// <summary>A line of a monster or a herald, beside its portrait. Further lines are queued, the newest first.</summary>
public sealed class BossTalkPanel : ActivityPanel
{
    private const string Clip = "BossTalk", StoryVoices = "jq_";
    private const int TalkHeight = 150, TipHeight = 200, HeavenHeight = -160;
    private const int TipSeconds = 5, HeavenHerald = 70104, NoTalk = 0;

    [Child("Back")] private readonly ClipPlayer m_animation = null!;
    [Child("Back/kuang/BG/Image")] private readonly RawImage m_bossHead = null!;
    [Child("Back/GameObject/Back1/Text")] private readonly Text m_talkText = null!;
    [Child("Back/Button")] private readonly Button m_closeButton = null!;

    private readonly List<int> m_cacheTalk = [];
    private bool m_stayTalk;
    private int m_stayTime, m_talkID;

    protected override void InitBattleUI()
    {
        m_closeButton.Clicked.Add(HideTalk);
        PoseAtStart(m_animation, Clip);
        m_animation.Show(false);
        if (Scene.currentMapAI == EMapAI.Heavy) HeavenBuffTip();
    }

    public void Talk(int id)
    {
        if (m_stayTalk)
        {
            // A waiting id isn't queued twice, but the id of the line now on screen can be queued
            // again.
            if (!m_cacheTalk.Contains(id)) m_cacheTalk.Add(id);
            return;
        }
        if (MonsterTalkData.Get(id) is not { } talk) return;
        // Time is divided as a whole number, so 4500 gives 4 seconds.
        Say(Text(talk.StringID), talk.Icon, TalkHeight, talk.Time / 1000, id);
        // A new story voice stops the earlier ones first, so that two of them don't speak at once.
        if (talk.sound?.StartsWith(StoryVoices, StringComparison.Ordinal) == true)
            SFXManager.Instance.StopSoundByPrefixName(StoryVoices);
        SFXManager.Instance.Play2DSound(talk.sound);
    }

    /// <summary>Replaces the current line and ends it; the line that follows it is shown after the tip.</summary>
    public void SystemTip(string text, int headID)
    {
        // Has to be read before Say, which overwrites m_talkID.
        var interrupted = m_stayTalk ? m_talkID : NoTalk;
        Say(text, headID, TipHeight, TipSeconds, NoTalk);
        // Comes after Say, so that a Talk called in response finds m_stayTalk set and is queued
        // behind the tip.
        if (interrupted != NoTalk) NotifyEnd(interrupted);
    }

    public override void SecondUpdate()
    {
        // If HideTalk refuses because a clip is playing, the time drops below 0 and the next
        // update tries again.
        if (m_stayTalk && --m_stayTime <= 0) HideTalk();
    }

    private void HeavenBuffTip() => Say(Text($"heaven{Scene.localPlayer?.dataId}"), HeavenHerald, HeavenHeight, Setting("Hero_Plustime"), NoTalk);

    private void Say(string text, int head, float height, int seconds, int talk)
    {
        (m_stayTalk, m_stayTime, m_talkID) = (true, seconds, talk);
        ((RectTransform)m_animation.Transform).SetY(height);
        LoadHeadIcon(m_bossHead, head);
        m_talkText.Value = text;
        m_closeButton.Show(true);
        m_animation.Show(true);
        PlayAnimation(m_animation, Clip, false, force: true);
    }

    private void HideTalk()
    {
        if (!m_stayTalk || m_animation.IsPlayingAny) return;
        // Has to be cleared before NotifyEnd, or a Talk called in response would be queued instead
        // of shown.
        m_stayTalk = false;
        m_closeButton.Show(false);
        PlayAnimation(m_animation, Clip, true);
        NotifyEnd(m_talkID);
        // If the ended line has started a new one, that is shown before the queued ones.
        while (!m_stayTalk && m_cacheTalk is [.., var newest])
        {
            // With 7, 8 and 9 waiting, 9 is taken first. If it has no data, Talk leaves m_stayTalk
            // false and the loop goes on to 8.
            m_cacheTalk.RemoveAt(m_cacheTalk.Count - 1);
            Talk(newest);
        }
    }

    private static void NotifyEnd(int talk)
    {
        GameSig.Dymic.emit_BossTalkEnd(talk);
        Manager.BossTalkEnd(talk);
    }
}
