/*
 * Parses announcement messages and shows them on a single banner for ten seconds each.
 * ShowNoticeMessage displays a notice at once if the banner is hidden and queues it otherwise;
 * UpdateUI hides the banner when its time is up and takes the next notice from the queue.
 * InsertNotice replaces text, background and effects together, so nothing of the previous notice
 * remains.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>A banner that announces weddings, one after the other. Tapping the banner of a grand one leads to the wedding.</summary>
public sealed class MarryNoticePanel : WeddingPanel
{
    private const float Seconds = 10;

    [Child("NoticeNode")] private readonly Image m_noticeImage = null!;
    [Child("NoticeNode")] private readonly Button m_noticeButton = null!;
    [Child("NoticeNode/Text")] private readonly Text m_noticeText = null!;

    private readonly Queue<MarryNoticeNode> m_noticeCache = [];
    private VFXBase?[] m_noticeVFX = [];
    private float m_noticeTime;

    private enum MarryNoticeType { Normal = 0, Super = 1 }

    protected override void InitBattleUI()
    {
        m_noticeButton.Clicked.Add(GoToWedding);
        m_noticeImage.Show(false);
    }

    /// <param name="message">type￥ground￥effect|effect￥text; other formats are ignored.</param>
    public void ShowNoticeMessage(string message)
    {
        if (MarryNoticeNode.Parse(message) is not { } notice) return;
        if (m_noticeImage.IsShown()) m_noticeCache.Enqueue(notice);
        else InsertNotice(notice);
    }

    public override void UpdateUI(float time)
    {
        // Zero or less means that no notice is running. The first test keeps an idle panel from
        // hiding the banner and reading the queue in each frame.
        if (m_noticeTime <= 0 || (m_noticeTime -= time) > 0) return;
        m_noticeImage.Show(false);
        if (m_noticeCache.TryDequeue(out var next)) InsertNotice(next);
    }

    private void InsertNotice(MarryNoticeNode notice)
    {
        // Effects of the previous notice are stopped here, before the array that holds them is
        // replaced; afterwards they could no longer be reached.
        for (var i = 0; i < m_noticeVFX.Length; i++) StopVFX(ref m_noticeVFX[i]);
        m_noticeTime = Seconds;
        m_noticeText.Value = notice.m_text;
        m_noticeImage.Show(true);
        // Only a grand notice takes taps, so GoToWedding cannot be reached from a normal one.
        m_noticeImage.TakesHits = notice.m_type == MarryNoticeType.Super;
        SpriteLoader.SetSprite(m_noticeImage, Gift.Grounds + notice.m_backGroundPath);
        // The first effect is shown on the banner, the others on the whole screen.
        m_noticeVFX =
            [.. notice.m_vfxPath.Select((name, i) => PlayVFX(Gift.Effects + name, i == 0 ? m_noticeImage.Transform : Transform, order: chainId))];
    }

    private static void GoToWedding()
    {
        if (IsCouple) ShowPopup("gonggao_chuansong");
        else ScriptTables.Tell("MarryManager", "GoToWeddingPoint");
    }

    private sealed record MarryNoticeNode(MarryNoticeType m_type, string m_backGroundPath, string[] m_vfxPath, string m_text)
    {
        private const char Separator = '￥';

        public static MarryNoticeNode? Parse(string message)
        {
            // The text is cut off at the last separator first, so a | inside it is kept.
            // "1￥bg￥a|b￥Hi" gives type 1, ground bg, effects a and b, and text Hi. Without a
            // separator the front part is empty, has no fields, and the result is null.
            var last = message.LastIndexOf(Separator);
            var fields = message[..Math.Max(last, 0)].Split([Separator, '|'], StringSplitOptions.RemoveEmptyEntries);
            // Effects are optional: "0￥bg￥￥Hi" is valid, as empty fields are removed.
            return fields is [var type, var ground, .. var effects] && int.TryParse(type, out var number)
                ? new MarryNoticeNode((MarryNoticeType)number, ground, effects, message[(last + 1)..])
                : null;
        }
    }
}
