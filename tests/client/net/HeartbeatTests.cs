using Network;
using Network.Messages;
using Xunit;
using static Network.HeartBeaterChecker;

namespace Mirad.Tests;

public sealed class HeartbeatTests : SessionTest
{
    private readonly HandClock _clock = new();
    private readonly HeartBeaterChecker _heart;

    public HeartbeatTests()
    {
        _heart = new HeartBeaterChecker(Session, _clock);
        _heart.Initialize();
        ConnectWithKeys();
        _heart.Resume();
    }

    private void Pass(int milliseconds)
    {
        _clock.Pass(milliseconds);
        _heart.Update();
    }

    [Theory]
    [InlineData(14_999, RunState.Normal)]
    [InlineData(15_000, RunState.Connecting)]
    public void A_heartbeat_times_out_after_fifteen_seconds(int answersAfter, RunState then)
    {
        Pass(10_999);
        Assert.Equal(RunState.Normal, _heart.State);
        Pass(1);
        Assert.Equal(RunState.WaitKeepAliveMsg, _heart.State);
        Assert.Equal(U2GS_KeepAlive.ID, Server.ReadRequest().Id);

        Pass(answersAfter);
        if (_heart.State == RunState.WaitKeepAliveMsg)
        {
            // A hundred messages before it do not delay the answer.
            Session.AddSkipFrame(1_000_000);
            for (var i = 0; i < 100; i++) Server.Send(new GS2U_MapPlayerCount());
            Server.Send(new GS2U_KeepAlive { m_timesTamp = 5 });
            PumpUntil(() => _heart.State != RunState.WaitKeepAliveMsg);
        }
        Assert.Equal(then, _heart.State);
    }

    [Fact]
    public void A_lost_connection_is_detected_at_the_next_heartbeat_and_only_session_messages_are_sent()
    {
        Server.Drop();
        PumpUntil(() => !Session.isConnected);
        Pass(DefaultHeartInternalTime);
        Assert.True(_heart.IsConnecting());

        Session.AsyncConnect(Wire.Patience);
        Server.Accept();
        PumpUntil(() => Session.isConnected);
        Session.SendMessage(new U2GS_GetMapInfo());
        Session.SendMessage(new U2GS_RequestLogin { m_account = "", m_language = "" });
        Server.Greet(7, 8);
        PumpUntil(() => Session.m_gameSeverMsgInited);
        Assert.Equal(U2GS_RequestLogin.ID, Server.ReadRequest().Id);
        Assert.False(Server.HasMore);
        _heart.Resume();
        Assert.Equal(RunState.Normal, _heart.State);
    }

    [Fact]
    public void A_heartbeat_response_received_during_a_freeze_counts()
    {
        Pass(DefaultHeartInternalTime);
        Server.Send(new GS2U_KeepAlive());
        Assert.True(SpinWait.SpinUntil(() => Session.Transport!.recvBuffer.Count > 0, Wire.Patience));
        Pass(60_000);
        Assert.Equal(RunState.Normal, _heart.State);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]  // and so the session seems to work again
    public void Important_requests_wait_for_the_login_and_others_are_dropped(bool wasInBackground)
    {
        Server.Drop();
        PumpUntil(() => !Session.isConnected);
        Assert.True(Session.SendMessage(new U2GS_RequestSettleAccounts_info { m_info = [1] }));
        Pass(DefaultHeartInternalTime);
        foreach (var map in (uint[])[5, 6]) Assert.True(Session.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = map }));
        Session.SendMessage(new U2GS_UseHpItem());

        if (wasInBackground)
        {
            _heart.ApplicationPause();
            _heart.SendHeartBeat(null, false);
        }
        ConnectWithKeys();
        Pump(3);
        Assert.False(Server.HasMore);
        _heart.Resume();
        Session.Kept.Repeat(Session, false);
        Assert.Equal(U2GS_RequestSettleAccounts_info.ID, Server.ReadRequest().Id);
        Assert.Equal((U2GS_RequestEnterMap.ID, (byte)6), (Server.ReadRequest() is var (id, body) ? id : 0, body[0]));
        Assert.False(Server.HasMore);
    }

    [Fact]
    public void An_abandoned_session_leaves_no_messages_for_the_next()
    {
        Server.Drop();
        PumpUntil(() => !Session.isConnected);
        Pass(DefaultHeartInternalTime);
        Connect();
        Session.SendMessage(new U2GS_RequestEnterMap());
        _heart.ShowGoLogin("");
        Assert.False(Session.SendMessage(new U2GS_UseHpItem()));
        Session.SendMessage(new U2GS_RequestEnterMap());

        Connect();
        Session.SendMessage(new U2GS_RequestLogin { m_account = "", m_language = "" });
        Server.Greet(7, 8);
        PumpUntil(() => Session.m_gameSeverMsgInited);
        Assert.Equal(U2GS_RequestLogin.ID, Server.ReadRequest().Id);
        Assert.False(Server.HasMore);
    }

    [Fact]
    public void Time_in_the_background_does_not_count_for_the_heartbeat()
    {
        Pass(5_000);
        _heart.ApplicationPause();
        Pass(3_600_000);
        Assert.False(_heart.SendHeartBeat(null, false));
        Pass(DefaultHeartInternalTime - 1);
        Assert.Equal(RunState.Normal, _heart.State);
    }

    [Theory]
    [InlineData(60_000, 0)]
    [InlineData(-60_000, DefaultHeartInternalTime)]
    public void Both_clocks_trigger_heartbeats_and_only_the_monotonic_one_times_out(int wall, int steady)
    {
        _clock.SetWallClock(wall);
        Pass(steady);
        Assert.Equal(RunState.WaitKeepAliveMsg, _heart.State);
        _clock.SetWallClock(wall);
        Pass(DefaultReceiveHeartTime - 1);
        Assert.Equal(RunState.WaitKeepAliveMsg, _heart.State);
        Pass(1);
        Assert.Equal(RunState.Connecting, _heart.State);
    }

    [Fact]
    public void The_callback_runs_after_the_response()
    {
        var called = 0;
        Assert.False(_heart.SendHeartBeat(() => called++, false));
        Assert.True(_heart.SendHeartBeat(() => called++, true));
        Pass(1);
        Assert.Equal(0, called);
        _heart.OnGS2U_KeepAlive(new GS2U_KeepAlive());
        Pass(1);
        Pass(1);
        Assert.Equal(1, called);
    }

    public override void Dispose()
    {
        UIManager.Destroy();
        GameSceneManager.Destroy();
        base.Dispose();
    }
}
