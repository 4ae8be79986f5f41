/*
 * Tests the comments, gifts and notices of a wedding, along with banquets and the comments of the
 * storm city. Most tests call JoinWedding, which plays the server's side of entering a channel,
 * and then feed messages with Say and Give or tap the panels. They check the texts on the screen
 * and the requests that the client sent. Requests hands out each request once, so a second call
 * sees only what was sent since the first.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class BarrageTests : ActivityTest
{
    private const ulong Channel = 5;
    private const uint Rose = 1, Lantern = 2;
    private const string Lanes = "BarragePanel/BaseBarrageView", Banners = "BarragePanel/GiftBarrageView",
        Grand = "SuperBarragePanel/SuperBarrageView";
    private const string Input = "BarrageInputPanel/InputPanel/", Bar = Input + "Input/Panel/";
    private const string Shelf = "BarrageGiftPanel/GiftPanel/Panel/Mask/Group", Till = "BarrageGiftPanel/PayPanel/Panel/";

    private static InputField Writing => At(Bar + "InputField").Get<InputField>()!;
    /// <summary>
    /// The view may have other children than comments; a comment is recognized by its "Text".
    /// </summary>
    private static List<Transform> Comments => [.. Rows(Lanes).Where(row => row.Find("Text") != null)];

    /// <summary>
    /// Makes the local player one half of the couple, which decides over the buttons, prices and
    /// phrases that the panels offer.
    /// </summary>
    private static void Marry()
    {
        MarryManager.Instance.SetLoversCode(Me.code, 32);
        MarryManager.Instance.SetBaseInfo("Ilka", "Annika", MarryManager.Parading, 2);
    }

    /// <summary>
    /// Follows the protocol: on entering the city the client asks for the channels, the answer
    /// makes it ask to enter one, and the confirmation repeats the id from that request. The couple
    /// is set before the channel is known, so that the buttons are right from the start.
    /// </summary>
    private void JoinWedding(bool asGroom = false)
    {
        Enter(EMapAI.MainCity);
        if (asGroom) Marry();
        Assert.Single(Requests<U2GS_getDanmakuChannel>());
        Receive(new GS2U_sendDanmakuChannel { m_channel_list = [new() { m_id = Channel }] });
        Pass(0.1);
        Receive(new GS2U_requestEnterChannelResult { m_id = Assert.Single(Requests<U2GS_requestEnterChannel>()).m_id });
    }

    private static danmakuInfo Comment(string text, int type = 4, ulong channel = Channel, int color = 1) =>
        new() { m_channelID = channel, m_playerID = 77, m_name = "Bo", m_type = (byte)type, m_colorLevel = (byte)color, m_content = text };

    private static void Say(params danmakuInfo[] comments) => Receive(new GS2U_syncDanmaku { m_danmaku_list = [.. comments] });

    /// <summary>
    /// The giver's id is the first letter of the name, so that names with different initials are
    /// different givers and "Ann" is the same one each time.
    /// </summary>
    private static void Give(uint gift, string giver, uint before, uint now) => Receive(new GS2U_sendPresentInfo
    {
        m_giftID = gift, m_id = giver[0], m_tycoonName = giver, m_times = before, m_curTimes = now, m_content = $"From {giver}",
    });

    [Fact]
    public void Comments_use_the_emptiest_lane_and_reuse_their_widgets()
    {
        JoinWedding();
        // The comment for channel 6 and the one with colour 9 are dropped. The first three take a
        // lane each, and the fourth follows "b", whose lane is free the soonest.
        Say(Comment("a very long first comment"), Comment("b"), Comment("ccc"), Comment("d"), Comment("elsewhere", channel: 6),
            Comment("no colour", color: 9));
        Assert.Equal("a very long first comment | b | ccc | d", Line(Lanes));
        RectTransform[] shown = [.. Comments.Cast<RectTransform>()];
        Assert.Equal([0, -42, -84, -42], shown.Select(comment => comment.AnchoredPosition.y));
        Assert.Equal(shown[1].AnchoredPosition.x + shown[1].Rect.Width, shown[3].AnchoredPosition.x);

        var first = Comments;
        // Long enough for all comments to leave the view. The next one has to be one of the old
        // widgets.
        Pass(10);
        Assert.Empty(Comments);
        Say(Comment("again"));
        Assert.Contains(Assert.Single(Comments), first);

        // Leaving the map also has to leave the channel on the server.
        Manager.Uninitialize();
        Pass(0.1);
        Assert.Equal(Channel, Assert.Single(Requests<U2GS_requestExitChannel>()).m_id);
    }

    [Fact]
    public void A_stretched_view_has_its_lanes_too()
    {
        JoinWedding();
        // With anchors at both edges the height is that of the parent plus SizeDelta.y, here 126
        // in all, which holds three lanes of 42. Taking SizeDelta.y for the height would go wrong.
        var view = (RectTransform)At(Lanes);
        (view.AnchorMin, view.AnchorMax, view.SizeDelta) = (Vector2.Zero, Vector2.One, new(0, 126 - ((RectTransform)view.Parent!).Rect.Height));
        var lanes = new BarrageLanes(view);
        Assert.Equal([0, -42, -84], Enumerable.Range(0, 3)
            .Select(_ => lanes.SetBarrageBaseInfo(BarrageLanes.BarrageType.Normal, "Hi", 1)!.m_rect.AnchoredPosition.y));
    }

    [Theory]
    [InlineData(1, 1, "Bo (groom、Generous): Hi")]
    [InlineData(2, 2, "Bo (bride): Hi")]
    [InlineData(3, 1, "Bo(、Generous)：Hi")]
    [InlineData(3, 2, "Hi")]
    [InlineData(9, 1, "Hi")]
    public void Comments_of_the_couple_and_of_top_givers_have_a_title(int type, uint title, string expected)
    {
        JoinWedding();
        var comment = Comment("Hi", type);
        // Title 1 adds "Generous", while title 2 and the unknown 404 add nothing. A comment of
        // type 3 that is left without a title shows its text alone.
        comment.m_title_list = [title, 404];
        Say(comment);
        Assert.Equal(expected, Line(Lanes));
    }

    [Fact]
    public void A_free_comment_waits_for_its_response_and_then_for_its_cooldown()
    {
        JoinWedding();
        Tap("BarrageButtonPanel/Panel/OpenInput_bk");
        Tap(Bar + "StringButton");
        Assert.Equal("May you grow old together! | All the best!", Line(Input + "StringPanel"));
        Tap(Rows(Input + "StringPanel/Panel/Mask/Group")[1]);
        Tap(Bar + "SendButton");
        // The second tap comes before the response and must not send the comment again.
        Tap(Bar + "SendButton");
        var sent = Assert.Single(Requests<U2GS_sendDanmaku>());
        Assert.Equal((Channel, 1, "All the best!"), (sent.m_channelID, sent.m_colorLevel, sent.m_content));

        Receive(new GS2U_sendDanmakuResult { m_colorLevel = 1 });
        Assert.Equal("", Writing.Value);
        Writing.Value = "More";
        // The response has emptied the field but also started the cooldown, so this tap sends
        // nothing; after four more seconds the same tap does.
        Tap(Bar + "SendButton");
        Assert.Empty(Requests<U2GS_sendDanmaku>());
        Pass(4);
        Tap(Bar + "SendButton");
        Assert.Single(Requests<U2GS_sendDanmaku>());

        // A refused comment closes the bar but keeps its text, so that the player need not type it
        // again.
        Receive(new GS2U_sendDanmakuResult { m_result = 7 });
        Pass(0.3);
        Assert.Equal("More", Writing.Value);
        Assert.Equal((false, true), (Shows(Input + "Input"), Shows("BarrageButtonPanel")));
    }

    [Fact]
    public void The_buttons_of_a_wedding_that_begins_during_a_dialogue_appear_after_it()
    {
        Enter(EMapAI.MainCity);
        // The screen is cleared before the buttons open, so they have to open hidden and appear
        // when the dialogue gives the screen back.
        UIManager.Instance.ClearScreen(Holder.Dialogue, 20);
        Receive(new GS2U_requestEnterChannelResult { m_id = Channel });
        var buttons = At("BarrageButtonPanel").Get<UIScene>()!;
        Assert.True(buttons.IsHidden);
        UIManager.Instance.GiveScreenBack(Holder.Dialogue);
        Assert.Equal((false, true), (buttons.IsHidden, buttons.active));
    }

    [Theory]
    [InlineData(1, 1, "")]
    [InlineData(4, 1, "")]
    [InlineData(2, 0, "recharge")]
    [InlineData(3, 0, "")]
    public void A_paid_colour_is_sent_if_the_player_can_pay(int verdict, int sent, string calls)
    {
        JoinWedding();
        // The script's verdict decides: 1 and 4 let the comment go out, 2 leads to recharging, and
        // 3 stops it without a call. The second row of the colours is level 2.
        Script($"verdict = {verdict}");
        Tap("BarrageButtonPanel/Panel/OpenInput_bk");
        Tap(Bar + "ColorButton");
        Assert.EndsWith("Free | 5Coins | 10Coins", Line(Input + "ColorPanel"));
        Tap(Rows(Input + "ColorPanel/Panel/Mask/Group")[1]);
        Writing.Value = "Hi";
        Tap(Bar + "SendButton");
        Assert.Equal(sent, Requests<U2GS_sendDanmaku>().Count(comment => comment.m_colorLevel == 2));
        Assert.Equal(calls, Calls);
    }

    [Fact]
    public void The_couple_has_buttons_phrases_prices_and_a_speed_of_its_own()
    {
        JoinWedding(asGroom: true);
        Assert.Equal("Comment | Envelopes | Invite | Experience: 0", Line("BarrageButtonPanel"));
        Tap("BarrageButtonPanel/Panel/OpenInput");
        Tap(Bar + "ColorButton");
        // The second colour costs a guest 5 coins and is free for the couple.
        Assert.EndsWith("Free | Free | 10Coins", Line(Input + "ColorPanel"));
        Tap(Bar + "StringButton");
        Assert.Equal("Thank you for coming!", Line(Input + "StringPanel"));

        var own = Comment("Welcome");
        own.m_playerID = Me.code;
        Say(own, Comment("Thanks"));
        var start = ((RectTransform)Comments[0]).AnchoredPosition.x;
        Pass(1);
        // Comments of a wedding in which the player marries move by 60 units a second. Below, only
        // the player's own comment has a background.
        Assert.Equal(60, start - ((RectTransform)Comments[0]).AnchoredPosition.x, 1);
        Assert.Equal([true, false], Comments.Select(comment => comment.At<Image>("BackGround").Enabled));
    }

    [Fact]
    public void A_guest_who_marries_next_has_the_buttons_and_prices_of_the_couple()
    {
        JoinWedding();
        // A list without channels ends the first wedding, so the role has to be worked out again
        // for the next channel. With other lovers the same player is a guest again.
        Receive(new GS2U_sendDanmakuChannel());
        Marry();
        Receive(new GS2U_requestEnterChannelResult { m_id = 6 });
        Assert.Equal("Comment | Envelopes | Invite | Experience: 0", Line("BarrageButtonPanel"));
        Tap("BarrageButtonPanel/Panel/OpenInput");
        Tap(Bar + "ColorButton");
        Assert.EndsWith("Free | Free | 10Coins", Line(Input + "ColorPanel"));

        MarryManager.Instance.SetLoversCode(31, 32);
        Receive(new GS2U_requestEnterChannelResult { m_id = 7 });
        Assert.Equal("Comment | Give | Gifts", Line("BarrageButtonPanel"));

        // Who marries may be known only after the channel.
        MarryManager.Instance.SetLoversCode(Me.code, 32);
        Assert.Equal("Comment | Envelopes | Invite | Experience: 0", Line("BarrageButtonPanel"));
    }

    [Fact]
    public void A_lost_response_does_not_block_the_next_comment()
    {
        JoinWedding();
        Manager.OpenBarrageInputPanel();
        foreach (var text in (string[])["Hi", "Again"])
        {
            Writing.Value = text;
            Tap(Bar + "SendButton");
            // No response arrives in these 20 seconds, and yet the second text is sent: the wait
            // for a response has to end by itself.
            Pass(20);
            Assert.Equal(text, Assert.Single(Requests<U2GS_sendDanmaku>()).m_content);
        }
    }

    [Fact]
    public void The_comment_bar_can_be_toggled_during_its_transition()
    {
        JoinWedding();
        Manager.OpenBarrageInputPanel();
        Pass(0.1);
        // The wedding ends while the bar is still sliding in. It has to end up closed all the
        // same.
        Receive(new GS2U_sendDanmakuChannel());
        Pass(1);
        Assert.False(Shows(Input + "Input"));

        // The method toggles: the three calls open the bar, begin to close it and open it again
        // before it has closed.
        Manager.OpenBarrageInputPanel();
        Pass(1);
        Manager.OpenBarrageInputPanel();
        Pass(0.1);
        Manager.OpenBarrageInputPanel();
        Pass(1);
        Assert.True(Shows(Input + "Input"));
        Assert.True(UIManager.Instance.OnEscKeyDown());
        Pass(1);
        Assert.False(Shows(Input + "Input"));
    }

    [Fact]
    public void One_gift_effect_plays_and_the_queue_is_limited_by_the_setting()
    {
        JoinWedding();
        Give(Lantern, "Bo", 0, 5);
        // Five lanterns arrive at once, but a single effect is there after 5.5 seconds and none a
        // second later, so nothing was left in the queue by then.
        Pass(5.5);
        Assert.Single(Rows("BarragePanel/VFX"));
        Pass(1);
        Assert.Empty(Rows("BarragePanel/VFX"));
    }

    [Fact]
    public void Hidden_comments_are_not_shown_in_the_storm_city_either()
    {
        JoinWedding();
        // Its template may have the banners of the other panel, which are not used here.
        const string Template = "StormDragonCityBarragePanel.ui.xml";
        var text = File.ReadAllText($"{PanelWorld.Templates}/{Template}");
        Write("resources/" + Template, text.Replace("""<Node a="fill">""",
            """<Node a="fill"><Node name="GiftBarrageView"><Text name="Giver" text="Nobody" wh="90 20"/></Node>"""));
        var storm = Manager.OpenStormBarragePanel(0, 100)!;
        // The 7 is not a table and is skipped. The second vote has no server name, which gives
        // empty brackets, and no m_is_up, which picks the other phrase.
        Script("""
            votes = {
              { m_server_name = 's1', m_player_name = 'Ivo', m_is_up = true, m_text_id = 1 }, 7, { m_player_name = 'Jo', m_text_id = 1 },
            }
            """);
        using var votes = LuaScriptManager.GetInstance().Get_G_Table("votes");
        Tap("BarrageButtonPanel/Panel/OpenInput_bk");
        Tap(Bar + "HideBarrage");
        // What arrives while comments are hidden is dropped and not kept for later: both counts
        // are still zero after they are switched on again.
        Say(Comment("unseen"));
        Manager.InsertStormDCBarrage(votes);
        Tap(Bar + "HideBarrage");
        Assert.Equal((0, 0), (Comments.Count, storm.BarrageCount));

        Manager.InsertStormDCBarrage(votes);
        Assert.Equal("[s1]Ivo：Long may the city stand! | []Jo：We will be back for it!", Line(storm.Name));
        Pass(11);
        Assert.Equal(0, storm.BarrageCount);

        // Nine times two votes are more than the earlier pair; clearing has to remove them all, so
        // that none turns up in the next frame.
        for (var i = 0; i < 9; i++) Manager.InsertStormDCBarrage(votes);
        storm.ClearAllBarrage();
        Pass(0.1);
        Assert.Equal(0, storm.BarrageCount);
    }

    [Fact]
    public void A_banner_counts_up_is_extended_by_the_same_giver_and_expires()
    {
        JoinWedding();
        // The banner starts at the count before the gift, 3, and counts up to the new one. The
        // next gift of the same giver raises the goal to 8 and opens no second banner.
        Give(Rose, "Ann", 3, 5);
        Assert.Equal("Ann | gives Rose | x | 3", Line(Banners));
        Give(Rose, "Ann", 5, 8);
        Give(Lantern, "Bo", 0, 1);
        // Ann and Bo take both places, so Cy has to wait. Di is shown before Cy although she gave
        // later, and Cy gets a place after that.
        Give(Rose, "Cy", 0, 1);
        Pass(1.6);
        Assert.Equal("Ann | gives Rose | x | 8 | Bo | gives Lantern | x | 1", Line(Banners));

        // Ann's banner has been shown for its 1.5 seconds, Bo's not yet for its 5.
        Pass(1.6);
        Give(Rose, "Di", 0, 1);
        Pass(0.8);
        Assert.StartsWith("Di | gives Rose | x | 1 | Bo", Line(Banners));
        Pass(4.5);
        Assert.Equal("Cy | gives Rose | x | 1", Line(Banners));
        Pass(5);
        Assert.Empty(Texts(Banners));
    }

    [Fact]
    public void The_queue_of_grand_gifts_is_limited()
    {
        JoinWedding();
        MarryManager.Instance.SetLoversCode(31, 32);
        Give(Rose, "Ann", 0, 1);
        // A count of this size would never end if each gift were queued, so the three banners
        // below show that the queue is cut. Ann's single rose has no grand banner at all.
        Give(Lantern, "Bo", 0, int.MaxValue);
        Assert.Equal("From Bo | Ask to come", Line(Grand));
        Pass(1.5);
        var ask = Rows(Grand)[0].At("Text/Button").Get<Button>()!;
        // Two clicks must ask only once, and the request goes to the first of the two lovers, 31.
        ask.Clicked.Invoke();
        ask.Clicked.Invoke();
        Pass(1);
        Assert.Equal(31ul, Assert.Single(Requests<U2GS_WeddingInviteAsk>()).m_playerID);

        var banners = Rows(Grand).Cast<RectTransform>().ToList();
        Assert.Equal(3, banners.Count);
        // Each banner ends before the next one begins, so they do not overlap.
        Assert.All(banners.Zip(banners.Skip(1)), pair => Assert.True(pair.First.AnchoredPosition.x + pair.First.Rect.Width
            <= pair.Second.AnchoredPosition.x));
        Pass(6);
        Assert.Empty(Rows(Grand));
    }

    [Fact]
    public void Wedding_NPCs_talk_comment_and_give_gifts()
    {
        JoinWedding();
        (MarryManager.Instance.ManName, MarryManager.Instance.WomanName) = ("Cedrik", "Annika");
        // One message sets off four things: a talk, a comment, a gift banner and a grand banner
        // with the names of the couple set above.
        Receive(new GS2U_WeddingMarryNpcNotify { m_loveIncidentID = 1 });
        Assert.Equal("May you grow old together!", Line("BossTalkPanel"));
        Assert.EndsWith("(Generous)：Thank you for coming!", Line(Lanes));
        Assert.EndsWith("gives Lantern | x | 0", Line(Banners));
        Assert.Contains("sends Cedrik and Annika a lantern", Line(Grand));
    }

    [Fact]
    public void The_number_of_gifts_to_buy_never_falls_below_one()
    {
        JoinWedding();
        Tap("BarrageButtonPanel/Panel/OpenGift");
        Tap(Shelf + "/501/Mutil");
        // The query is lazy: the taps happen when ToList runs through it, once and in this order.
        // From 1 the number goes to 2, 12 and 11; the next ten would give 1, and the last would
        // fall below, so it stays at 1.
        var numbers = ((string[])["Add", "AddTen", "Reduce", "ReduceTen", "ReduceTen"]).Select(button =>
        {
            Tap($"{Till}{button}Button");
            return Line(Till + "Image/Number");
        });
        Assert.Equal(["2", "12", "11", "1", "1"], numbers.ToList());
        // The first Escape closes only the payment and leaves the shelf open; the second closes
        // the shelf.
        foreach (var shelfStays in (bool[])[true, false])
        {
            Assert.True(UIManager.Instance.OnEscKeyDown());
            Pass(0.5);
            Assert.Equal((false, shelfStays), (Shows(Till + "BuyBtn"), Shows(Shelf)));
        }
    }

    [Fact]
    public void Only_missing_gifts_are_bought_up_to_the_limit()
    {
        JoinWedding();
        Script("held[501] = 3");
        Tap("BarrageButtonPanel/Panel/OpenGift");
        Assert.Equal(["501", "502"], Rows(Shelf).Select(cell => cell.Name));
        Receive(new GS2U_sendDanmakuPresentTimes
        {
            m_id = Channel,
            m_present_list = [new() { m_giftID = Rose, m_count = 10 }, new() { m_giftID = Lantern, m_count = 3 }]
        });
        // Belongs to another channel and must not count. Otherwise no rose would be left to give.
        Receive(new GS2U_sendDanmakuPresentTimes { m_id = 6, m_present_list = [new() { m_giftID = Rose, m_count = 15 }] });

        Tap(Shelf + "/502/Mutil");
        Assert.Contains("You have given as many as you may.", Notices);
        Tap(Shelf + "/501/One");
        Tap(Shelf + "/501/Mutil");
        Assert.EndsWith("To pay | 0 | Give | Cancel", Line(Till[..^1]));
        // With ten roses given already, adding ten stops at five. Three are held, so two are
        // bought for 40.
        Tap(Till + "AddTenButton");
        Assert.EndsWith("To pay | 40 | Buy and give | Cancel", Line(Till[..^1]));
        Tap(Till + "BuyBtn");
        Assert.Equal([1, 5], Requests<U2GS_present>().Select(gift => (int)gift.m_count));

        // The shelf shows the number held again only after the result, so the script's value is
        // changed before the message.
        Script("held[501] = 0");
        Receive(new GS2U_presentResult { m_giftID = Rose, m_count = 5 });
        Pass(0.2);
        Assert.Contains("You have 0", Texts(Shelf + "/501"));
        Assert.Contains(Notices, notice => notice.EndsWith("]x15"));
    }

    [Theory]
    [InlineData("held[503] = 3", 1, true, "")]
    [InlineData("coins = 300", 2, true, "")]
    [InlineData("coins = 299", 2, false, "recharge")]
    public void A_banquet_is_paid_with_vouchers_or_else_with_money(string purse, int questions, bool served, string calls)
    {
        // Three vouchers pay for the banquet after one question. Without them a second question
        // offers to pay with money, for which 300 coins are enough and 299 are not; then nothing
        // is sent and the script is called to recharge.
        Enter(EMapAI.TripleHouse);
        Script(purse);
        Scene.ShowConsumeNotBindNotice = false;
        Tap("BanquetPanel/Open");
        Tap(Rows("BanquetPanel/Panel/Panel/Group")[1].At("ReOpen"));
        for (var i = 0; i < questions; i++) Tap("StandardMessageBox/BG/bgBox/btnSite/OK");
        Pass(0.3);
        Assert.Equal(served ? [2] : [], Requests<U2GS_WeddingLoveBanquetStart>().Select(start => (int)start.m_id));
        Assert.Equal(calls, Calls);
        Assert.False(Shows("BanquetPanel/Panel"));
    }

    [Fact]
    public void NPCs_announce_a_banquet_to_all_and_the_server_responds_to_the_buyer()
    {
        JoinWedding();
        // No banquet has the id 9, so only the second message leads to a comment. The notice
        // answers the buyer and comes from the third.
        Receive(new GS2U_WeddingLoveBanquetStart { m_id = 9 });
        Receive(new GS2U_WeddingLoveBanquetStart { m_id = 2 });
        Receive(new GS2U_WeddingLoveBanquetStartRet());
        Pass(0.5);
        Assert.Contains("Silver", Assert.Single(Comments).At<Text>("Text").Value);
        Assert.Contains("Silver", Line("BossTalkPanel"));
        Assert.Equal([LuaCallCS.String0("DanMu_text25")], Notices);
    }

    [Fact]
    public void A_countdown_shows_when_the_tables_are_cleared()
    {
        Enter(EMapAI.TripleHouse);
        Receive(new GS2U_BanquetCollectFinishCountDown { m_timeSec = Now + 4 });
        Pass(1);
        // The clock is cut to whole seconds, so after one second of four the notice may show 3 or
        // 4.
        Assert.Matches("cleared in [34] s", Assert.Single(Notices));
        Pass(5);
        Assert.Empty(Notices);
    }

    [Fact]
    public void Wedding_notices_are_queued_and_only_grand_ones_have_a_link()
    {
        const string Notice = "MarryNoticePanel/NoticeNode", Ground = "64_bb_DanMuDiBan002";
        Enter(EMapAI.MainCity);
        Script("MarryManager = { GoToWeddingPoint = function() calls = calls .. 'go ' end }");
        // Fields are separated by "￥". The second and third messages are malformed and leave no
        // gap in the queue. Only the notice that starts with 1 runs the script when tapped, and
        // the "|" in its text is kept.
        foreach (var message in (string[])[$"0￥{Ground}￥Plain", "nonsense", "x￥y￥z", $"1￥{Ground}￥petals|petals￥Hello|World"])
            LuaCallCS.ShowMarryNotice(message);
        Tap(Notice);
        Assert.Equal(("Plain", ""), (Line(Notice), Calls));
        Pass(10);
        Tap(Notice);
        Assert.Equal(("Hello|World", "go"), (Line(Notice), Calls));
        Pass(10);
        Assert.False(Shows(Notice));
    }

    [Fact]
    public void The_experience_of_a_wedding_is_summed_up_until_the_next_one()
    {
        JoinWedding();
        // Only reason 3 is counted: 100 and 250 make 350, and the 999 are left out.
        foreach (var (reason, amount) in ((byte, ulong)[])[(3, 100), (2, 999), (3, 250)])
            Manager.MarryAddExp(new GS2U_AddExp { m_reason = reason, m_exp = amount });
        Assert.Equal("Comment | Give | Gifts | Experience: 350", Line("BarrageButtonPanel"));
        Manager.ClearMarryExp();
        Assert.False(Shows("BarrageButtonPanel/GuestExp"));
        // Clearing the sum hides only its label; the end of the wedding hides all the buttons.
        Receive(new GS2U_sendDanmakuChannel());
        Assert.False(Shows("BarrageButtonPanel"));
    }
}
