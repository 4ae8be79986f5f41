/*
 * Fills one message per call for tasks, items, rankings, chat channels, gifts and weddings, and
 * sends it at once. Nothing is checked or remembered here, and several int parameters are cast to
 * byte or ushort fields, so the caller must keep them in range.
 */
using Network.Messages;

namespace Mirad;

/// <summary>Tasks, items, rankings, the guild, friends and weddings.</summary>
public sealed partial class NetSender
{
    /// <summary>
    /// The progress is fixed at 1; a caller can't report a larger amount in one request.
    /// </summary>
    public void SendRequestTaskProgressUpdate(uint task) => Send(new U2GS_TaskProgressUpdate { m_taskID = task, m_progress = 1 });
    public void SendRequestTaskComplete(uint task) => Send(new U2GS_TaskComplete { m_taskID = task });
    public void SendUseItem(uint item) => Send(new U2GS_UseHpItem { m_itemDataID = item });
    /// <summary>
    /// The count must fit a ushort: an unchecked cast turns 70000 into 4464.
    /// </summary>
    public void SendRequestWorldBossRank(int count) => Send(new U2GS_GetWorldBossRank { m_number = (ushort)count });
    public void SendGetWildAutoRankInfo(int type) => Send(new U2GS_GetWildAutoRankInfo { m_topType = (byte)type });
    /// <summary>
    /// Shares its message with SendRequestBuyBuff; only the index, 1 here and 2 there, tells the
    /// server which one is bought.
    /// </summary>
    public void SendRequestBuyRevive() => Send(new U2GS_RequestBuyWorldBossBuff { m_buffIndex = 1 });
    public void SendRequestBuyBuff() => Send(new U2GS_RequestBuyWorldBossBuff { m_buffIndex = 2 });

    /// <summary>
    /// The message takes a list, so the single state is wrapped in one. Point, sit and type are all
    /// ints, so swapped arguments still compile.
    /// </summary>
    public void SendGuildCampState(ulong player, ulong target, int point, int sit, int type) => Send(new U2GS_Guild_Camp_State
    {
        m_act = [new Camp_Act_State { m_playerId = player, m_targetId = target, m_point = (byte)point, m_type = (byte)type, m_sit = (byte)sit }],
    });

    public void SendDanmaku(ulong channel, int colour, string text) =>
        Send(new U2GS_sendDanmaku { m_channelID = channel, m_colorLevel = (byte)colour, m_content = text });
    public void SendGetDanmakuChannel() => Send(new U2GS_getDanmakuChannel());
    public void SendRequestEnterChannel(ulong channel) => Send(new U2GS_requestEnterChannel { m_id = channel });
    public void SendRequestExitChannel(ulong channel) => Send(new U2GS_requestExitChannel { m_id = channel });
    public void SendGetDanmakuPresentTimes(ulong channel) => Send(new U2GS_getDanmakuPresentTimes { m_id = channel });
    public void SendPresent(ulong target, uint gift, int count) => Send(new U2GS_present { m_id = target, m_giftID = gift, m_count = (ushort)count });
    public void SendWeddingInviteAsk(ulong player) => Send(new U2GS_WeddingInviteAsk { m_playerID = player });
    public void SendWeddingLoveBanquetStart(int banquet) => Send(new U2GS_WeddingLoveBanquetStart { m_id = (byte)banquet });
}
