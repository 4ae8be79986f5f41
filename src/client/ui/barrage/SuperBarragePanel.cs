using ZuzOzidi;

namespace Mirad;

/// <summary>Wide banners that announce grand gifts to all players, one after the other. Their button requests an invitation from the groom.</summary>
public sealed class SuperBarragePanel : ActivityPanel
{
    private const string DefaultGround = "64_bb_DanMuDiBan002";
    private const float Margin = 40;

    // The sorting order of its effects above the panel.
    private const int m_chainIndex = 2;

    // Queued banners are still shown on the next map.
    private static readonly Queue<SuperBarrageCache> m_cacheSuperBarrage = [];

    [Child("SuperBarrageView")] private readonly RectTransform m_superBarrageViewRect = null!;
    [Child("SuperBarrageView/SuperItem")] private readonly RectTransform m_superItem = null!;
    [Child("CacheNode")] private readonly Transform m_cacheNode = null!;

    private readonly List<SuperBarrage> m_superNodes = [];
    private BarragePool<SuperBarrage> m_hideSuperBarrages = null!;

    // The banner that is still entering the screen; null if the next one may start.
    private SuperBarrage? m_curBarrage;

    private Vector2 m_superPos => m_superItem.AnchoredPosition;

    protected override void InitBattleUI()
    {
        Captions("SuperBarrageView/SuperItem/", ("Text/Button/Text", "BranchAuto2859"));
        m_hideSuperBarrages = new(m_superItem, m_cacheNode, static clone => new SuperBarrage(clone));
        NetSender.Instance.SendGetDanmakuChannel();
    }

    /// <summary>Adds a banner for each gift between the two counts, up to the length of the queue.</summary>
    public void InsertSuperBarrage(uint giftID, int baseNum, int maxNum, string content)
    {
        if (Gift.Of(giftID) is not { IsGrand: true } gift || GameSettingManager.Instance.HideFlowers) return;
        for (var i = baseNum; i < maxNum; i++)
        {
            if (m_curBarrage == null) Start(gift, content);
            else if (m_cacheSuperBarrage.Count < Setting("DanMu_UpperLimit1")) m_cacheSuperBarrage.Enqueue(new(gift, content));
            else break;
        }
    }

    public static void DropWaiting() => m_cacheSuperBarrage.Clear();

    public override void UpdateUI(float time) => UpdateSuperBarrage(time);

    private void UpdateSuperBarrage(float time)
    {
        for (var i = m_superNodes.Count - 1; i >= 0; i--)
        {
            var banner = m_superNodes[i];
            banner.Move(time);
            if (banner.X >= -banner.Width) continue;
            StopVFX(ref banner.m_vfx);
            m_hideSuperBarrages.GiveBack(banner);
            m_superNodes.RemoveAt(i);
        }
        var rightEdge = m_superBarrageViewRect.AnchoredPosition.x + m_superBarrageViewRect.Rect.Width;
        if (m_curBarrage?.X + m_curBarrage?.Width < rightEdge) m_curBarrage = null;
        if (m_curBarrage == null && m_cacheSuperBarrage.TryDequeue(out var next) && !GameSettingManager.Instance.HideFlowers)
            Start(next.Gift, next.m_content);
    }

    private void Start(Gift gift, string content)
    {
        var banner = m_curBarrage = m_hideSuperBarrages.GetBarrageNode();
        banner.Show(content, Gift.Grounds + GroundOf(gift));
        banner.m_speed = Setting("DanMu_Speed2");
        // Starts at the right edge of the view, which on a wide screen is further right than in the template.
        banner.m_rect.AnchoredPosition = new Vector2(Math.Max(m_superPos.x, m_superBarrageViewRect.Rect.Width), m_superPos.y);
        if (!string.IsNullOrEmpty(gift.Row.noticeEff))
            banner.m_vfx = PlayVFX(Gift.Effects + gift.Row.noticeEff, banner.m_rect.At("VFX"), order: chainId + m_chainIndex);
        m_superNodes.Add(banner);
    }

    /// <summary>The setting has the backgrounds as {gift,sprite}|{gift,sprite}; the last entry of a gift is used.</summary>
    private static string GroundOf(Gift gift) => (globalSetupTextData.Get("DanMu_HuojianDiban")?.Param ?? "").Split('|')
        .Select(entry => entry.Split(['{', '}', ','], StringSplitOptions.RemoveEmptyEntries))
        .LastOrDefault(entry => entry is [var id, _] && int.TryParse(id, out var number) && number == gift.Id)?[1] ?? DefaultGround;

    private sealed record SuperBarrageCache(Gift Gift, string m_content);

    private sealed class SuperBarrage : BarrageNode
    {
        public VFXBase? m_vfx;

        private readonly Button m_button;
        private bool m_onClick;

        public SuperBarrage(Transform clone) : base(clone)
        {
            m_button = clone.At<Button>("Text/Button");
            m_button.Clicked.Add(OnClickInviteAsk);
        }

        public void Show(string content, string ground)
        {
            m_onClick = false;
            m_text.Value = content;
            m_rect.SetWidth(m_text.RectTransform.AnchoredPosition.x + m_text.PreferredWidth + ((RectTransform)m_button.Transform).Rect.Width
                + Margin);
            SpriteLoader.SetSprite(m_rect.Get<Image>(), ground);
        }

        private void OnClickInviteAsk()
        {
            if (!m_onClick) NetSender.Instance.SendWeddingInviteAsk(MarryManager.Instance.ManCode);
            m_onClick = true;
        }
    }
}
