/*
 * Shows the comments of the current wedding channel on moving lanes and drives the gift banners
 * from the same update. Messages enter through the Insert methods, get a text and a layout here,
 * and are handed to the lanes, which return the node to decorate or null. The channel id decides
 * which comments are accepted and whether leaving is reported to the server. InitBattleUI must
 * have run before the first comment or update, because it creates the lanes.
 */
using Network.Messages;
using static Mirad.BarrageLanes;

namespace Mirad;

/// <summary>The moving comments of a wedding's channel, and its gifts.</summary>
public sealed partial class BarragePanel : ActivityPanel
{
    [Child("BaseBarrageView")] private readonly RectTransform m_barrageViewRect = null!;

    private BarrageLanes _lanes = null!;
    private ulong m_curChannel;

    /// <summary>The author of a comment, with the server's numbers.</summary>
    private enum BarrageTypeEx { Groom = 1, Bride = 2, GiftRank = 3, Normal = 4 }

    protected override void InitBattleUI()
    {
        _lanes = new BarrageLanes(m_barrageViewRect);
        InitGiftInfo();
    }

    public override void DestroyUI()
    {
        // Tells the server that the player leaves, but only if a channel was entered.
        if (m_curChannel != 0) NetSender.Instance.SendRequestExitChannel(m_curChannel);
        base.DestroyUI();
    }

    public override void UpdateUI(float time)
    {
        _lanes.Move(time);
        UpdateGifts(time);
    }

    /// <param name="id">0 for none.</param>
    public void EnterChannel(ulong id) => m_curChannel = id;

    public ulong GetBarrageChannel() => m_curChannel;

    public void InsertBarrage(List<danmakuInfo> danmakuList)
    {
        if (BarrageInputPanel.IsHideBarrage()) return;
        foreach (var comment in danmakuList)
        {
            // A list may mix channels; comments for other ones are skipped.
            if (comment.m_channelID == m_curChannel) Insert(comment);
        }
    }

    public void InsertNPCBarrage(string name, int headID, string content)
    {
        if (_lanes.SetBarrageBaseInfo(BarrageType.Icon, $"{name}：{content}", AnyColor()) is { } node)
            Speaker.Npc(headID).ShowOn(node.m_rect);
    }

    private void Insert(danmakuInfo comment)
    {
        var signed = SignedText(comment);
        // The couple is recognised by player id and not by the comment's type, so the special
        // speed also applies to a comment that has no portrait.
        var isCouple = comment.m_playerID == MarryManager.Instance.ManCode || comment.m_playerID == MarryManager.Instance.WomanCode;
        // Null alone selects the plain layout. A signed comment with empty content still gets a
        // portrait.
        var (type, text) = signed != null ? (BarrageType.Icon, signed) : (BarrageType.Normal, comment.m_content ?? "");
        // A null speed is passed for everybody but the couple. Without a node there is nothing to
        // decorate.
        if (_lanes.SetBarrageBaseInfo(type, text, comment.m_colorLevel, isCouple ? Setting("DanMu_Speed1") : null) is not { } node)
            return;
        // In the plain layout the background marks the player's own comments. It is set both ways,
        // so a node does not keep the state of an earlier comment.
        if (signed != null) new Speaker(comment.m_headID, comment.m_frame, comment.m_career).ShowOn(node.m_rect);
        else node.m_backGround.Enabled = comment.m_playerID == Scene.localPlayer?.code;
    }

    /// <summary>The text of a comment that is shown with a portrait; null for an ordinary guest.</summary>
    private static string? SignedText(danmakuInfo comment) => (BarrageTypeEx)comment.m_type switch
    {
        BarrageTypeEx.Groom => Format("DanMu_text15", comment.m_name, GetTitleText(comment), comment.m_content),
        BarrageTypeEx.Bride => Format("DanMu_text16", comment.m_name, GetTitleText(comment), comment.m_content),
        BarrageTypeEx.GiftRank => GetTitleText(comment) is { Length: > 0 } titles
            ? $"{comment.m_name}({titles})：{comment.m_content}"
            : comment.m_content ?? "",
        _ => null,
    };

    /// <summary>
    /// Each title brings its own leading mark, so titles A and B give "、A、B". Ids that the table
    /// lacks or does not mark for display add nothing, and a null list gives an empty text.
    /// </summary>
    private static string GetTitleText(danmakuInfo comment) =>
        string.Concat((comment.m_title_list ?? []).Select(id => titleData.Get((int)id) is { DanmuShow: 1 } title ? "、" + Text(title.Name) : ""));
}
