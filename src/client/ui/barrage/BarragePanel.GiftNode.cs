/*
 * Counts a gift banner up from one number to another, keeps it for a while and then animates it
 * out. Show fills a free banner, Extend raises the goal of one in use, and each Update either
 * counts or lets the waiting time run until Leave. _given marks the banner as occupied: Show sets
 * it and the end of the hiding animation clears it, so a banner that is leaving is not yet free.
 */
namespace Mirad;

public sealed partial class BarragePanel
{
    /// <summary>A banner that counts up to the number of gifts, stays for some time, and is removed.</summary>
    private sealed class GiftNode
    {
        // For grand and for ordinary gifts.
        private static readonly string[] m_giftItemPicPath = [Gift.Grounds + "64_bb_SongLiDiBan002", Gift.Grounds + "64_bb_SongLiDiBan001"];

        private const float SecondsForOne = 0.2f;

        private readonly BarragePanel _panel;
        private readonly Transform m_clone;
        private readonly ClipPlayer m_showAnim, m_numAnim;
        private readonly Text m_num;
        private GiftCache? _given;
        private int m_curNum, m_maxNum;
        private float m_deltaTime;

        // All three are measured from when the number was reached.
        private float m_showTime, m_famousTime, m_showConfigTime;

        public GiftNode(BarragePanel panel, Transform banner)
        {
            (_panel, m_clone) = (panel, banner);
            (m_showAnim, m_numAnim, m_num) = (banner.At<ClipPlayer>("Item"), banner.At<ClipPlayer>("Item/Num/Num"), banner.At<Text>("Item/Num/Num"));
            banner.Write("Item/Num/x", "x");
            banner.Show(false);
        }

        public bool IsFree => _given == null;
        public bool IsLeaving { get; private set; }

        /// <summary>True if a newer gift may replace it.</summary>
        public bool HasHadItsTime => m_showTime >= m_famousTime;

        /// <summary>
        /// A free banner gives false, because a null player id equals no id. A leaving banner is
        /// excluded as well, since its content is cleared when its animation ends.
        /// </summary>
        public bool IsContinuedBy(GiftCache next) =>
            !IsLeaving && !next.Giver.IsNpc && _given?.PlayerId == next.PlayerId && _given.Gift.ItemId == next.Gift.ItemId;

        public void Show(GiftCache given)
        {
            var (gift, sheet) = (given.Gift, m_showAnim.Transform);
            (_given, m_curNum, m_deltaTime) = (given, given.BaseNum, 0);
            // Must come before SetTimes, which computes the durations from m_maxNum.
            Extend(given.MaxNum);
            SetTimes(gift.Row);
            given.Giver.ShowOn(sheet);
            TextureLoader.SetTexture(sheet.At<RawImage>("Item"), ItemIcons + gift.Item?.IconPath);
            if (gift.IsGrand || gift.IsPlain)
                SpriteLoader.SetSprite(sheet.Get<Image>(), m_giftItemPicPath[gift.IsGrand ? 0 : 1]);
            sheet.Write("Name", given.Name);
            sheet.Write("Tip", Format("DanMu_text17", Text(gift.Item?.Name)));
            m_num.Value = $"{m_curNum}";
            m_clone.Show(true);
            _panel.PlayAnimation(m_showAnim, "GiftAnim", false, force: true);
        }

        /// <summary>
        /// Restarts the waiting time, so a banner that had its time is protected again. The two
        /// limits stay as SetTimes computed them in Show.
        /// </summary>
        public void Extend(int maxNum) => (m_maxNum, m_showTime) = (maxNum, 0);

        public void Update(float time)
        {
            // The waiting time stands still while the number is counting. The check of IsLeaving
            // keeps later frames from restarting the hiding animation.
            if (m_curNum < m_maxNum) Count(time);
            else if ((m_showTime += time) >= m_showConfigTime && !IsLeaving) Leave(null);
        }

        public void Leave(Action? left)
        {
            IsLeaving = true;
            // The banner is freed and hidden before the callback runs, because the callback may
            // insert a gift that looks for a free banner and shows this one again.
            _panel.PlayAnimation(m_showAnim, "GiftHide", false, () =>
            {
                (_given, IsLeaving) = (null, false);
                m_clone.Show(false);
                left?.Invoke();
            }, force: true);
        }

        private void Count(float time)
        {
            // One call adds at most one, and time beyond the step is dropped. Counting from 3 to 5
            // therefore takes at least 0.4 seconds.
            if ((m_deltaTime += time) < SecondsForOne) return;
            m_deltaTime = 0;
            m_num.Value = $"{++m_curNum}";
            _panel.PlayAnimation(m_numAnim, "ScaleSelf", false, force: true);
        }

        /// <summary>The banner's duration increases with the number of gifts, up to a limit. The table has milliseconds.</summary>
        private void SetTimes(DanmuGiftsData row)
        {
            // Uses the first inner list if it has at least two numbers, otherwise both times are
            // 0.
            var (famous, stay) = row.famousTime is [[var first, var second, ..], ..] ? (first, second) : (0, 0);
            var (famousEach, stayEach, most) = row.famousAddTime is [[var a, var b, var limit, ..], ..] ? (a, b, limit) : (0, 0, 0);
            // With times 2000 and 5000, additions 100 and 200, and a limit of 10, a goal of 15
            // counts as 10 and gives 3 and 7 seconds.
            var counted = Math.Min(m_maxNum, most);
            (m_famousTime, m_showConfigTime) = ((famous + counted * famousEach) / 1000f, (stay + counted * stayEach) / 1000f);
        }
    }
}
