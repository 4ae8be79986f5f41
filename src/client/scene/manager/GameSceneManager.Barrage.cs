/*
 * Handles the server's messages about the comments that run over the screen, about gifts, and
 * about weddings and their banquets. BindBarrage registers the handlers, and most results go
 * through OnSuccess, which shows an error or carries on. A channel is entered in two steps: the
 * list of channels leads to a request, and only its successful result opens the channel in the
 * panels. Both notices about weddings look up an incident and let its staff speak through
 * Announce.
 */
using Network.Messages;

namespace Mirad;

// The server's messages about comments, gifts and banquets, and what the staff of a wedding says to them.
public partial class GameSceneManager
{
    /// <summary>
    /// The incident whose staff and texts announce the start of any banquet.
    /// </summary>
    private const int BanquetIncident = 101;

    private void BindBarrage()
    {
        Bind<GS2U_sendDanmakuChannel>(OnNetMessage);
        Bind<GS2U_requestEnterChannelResult>(static msg => OnSuccess(msg.m_result, () => MapPanels.EnterChannel(msg.m_id)));
        Bind<GS2U_requestExitChannelResult>(static msg => OnSuccess(msg.m_result, null));
        Bind<GS2U_syncDanmaku>(static msg => MapPanels.InsertBarrage(msg.m_danmaku_list ?? []));
        Bind<GS2U_sendDanmakuResult>(OnNetMessage);

        Bind<GS2U_sendPresentInfo>(static msg => MapPanels.InsertGiftInfo(msg));
        Bind<GS2U_presentResult>(OnNetMessage);
        Bind<GS2U_sendDanmakuPresentTimes>(static msg => MapPanels.UpdateDanmakuPresentTimes(msg.m_id, msg.m_present_list));

        Bind<GS2U_WeddingMarryNpcNotify>(OnNetMessage);
        Bind<GS2U_WeddingInviteAsk>(static msg => OnSuccess(msg.m_errorCode, static () => LuaCallCS.ShowFloatTextByName("DanMu_text24")));
        Bind<GS2U_WeddingLoveBanquetStart>(OnNetMessage);
        Bind<GS2U_WeddingLoveBanquetStartRet>(static msg => OnSuccess(msg.m_errCode, static () => LuaCallCS.ShowFloatTextByName("DanMu_text25")));
        Bind<GS2U_BanquetCollectFinishCountDown>(static msg => MapPanels.CollectFinishCountDown(msg.m_timeSec));
    }

    /// <summary>Tells the player of an error, or else goes on.</summary>
    private static void OnSuccess(uint error, Action? then)
    {
        // Zero means success. Callers that have nothing more to do pass null and use this only to
        // report errors.
        if (error != 0) ShowError(error);
        else then?.Invoke();
    }

    private static void OnNetMessage(GS2U_sendDanmakuChannel msg)
    {
        // A missing list is treated like an empty one. Otherwise only the first channel matters,
        // and nothing is requested if its id is 0.
        if (msg.m_channel_list is not [var first, ..]) MapPanels.ClearChannel();
        else if (first.m_id != 0) NetSender.Instance.SendRequestEnterChannel(first.m_id);
    }

    private static void OnNetMessage(GS2U_sendDanmakuResult msg)
    {
        OnSuccess(msg.m_result, null);
        if (msg.m_result != 0) MapPanels.CloseBarrageBoxes();
        // Called after a failure too, with false, so the panels learn how each attempt ended.
        MapPanels.SendBarrageSuccess(msg.m_result == 0, msg.m_colorLevel);
    }

    private static void OnNetMessage(GS2U_presentResult msg)
    {
        // Unlike with a comment, the panels hear of the gift only if it succeeded; a failure shows
        // the error and closes the boxes.
        OnSuccess(msg.m_result, () => MapPanels.GiveGiftSuccess(msg.m_giftID, msg.m_count));
        if (msg.m_result != 0) MapPanels.CloseBarrageBoxes();
    }

    private static void OnNetMessage(GS2U_WeddingMarryNpcNotify msg)
    {
        if (LoveIncidentData.Get((int)msg.m_loveIncidentID) is not { } incident) return;
        Announce(incident, LuaCallCS.String0(incident.Text1), LuaCallCS.String0(incident.Text2));
        var (giver, couple) = (LuaCallCS.String0(incident.Text4), MarryManager.Instance);
        foreach (var given in incident.DamuGiftsID ?? [])
        {
            // A gift has to be exactly a pair of id and count; entries of another length are
            // skipped.
            if (given is not [var gift, var count]) continue;
            MapPanels.InsertNPCGift(gift, incident.ID, giver, incident.Head3, count);
            // Each gift appears twice: as a gift, and as a large comment whose text names the
            // giver and the couple.
            MapPanels.InsertNPCSuperBarrage((uint)gift, 0, count, LuaCallCS.String3(incident.Text5, giver, couple.ManName, couple.WomanName));
        }
        SFXManager.Instance.Play2DSound(incident.commonTalk);
    }

    private static void OnNetMessage(GS2U_WeddingLoveBanquetStart msg)
    {
        // Both rows are needed: the banquet gives the name, the incident the speakers and the
        // texts around it.
        if (LoveBanquetData.Get(msg.m_id) is not { } banquet || LoveIncidentData.Get(BanquetIncident) is not { } incident)
            return;
        var name = LuaCallCS.String0(banquet.Name);
        Announce(incident, LuaCallCS.String1(incident.Text1, name), LuaCallCS.String1(incident.Text2, name));
    }

    /// <summary>One of the staff speaks from a box, and another comments on it.</summary>
    private static void Announce(LoveIncidentData incident, string speech, string comment)
    {
        MapPanels.SystemTip(speech, incident.Head1);
        var name = LuaCallCS.String0(incident.Text3);
        // A speaker "A" with the title "B" appears as "A(B)", and as "A" if the title has no row.
        // The box and the comment use different heads of the same incident.
        MapPanels.InsertNPCBarrage(titleData.Get(incident.Title) is { } title ? $"{name}({LuaCallCS.String0(title.Name)})"
            : name, incident.Head2, comment);
    }
}
