using Common;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class RequestTests : ClientTest
{
    private readonly Wire _server = new();

    public RequestTests()
    {
        Networker.Instance.Initialize();
        Networker.Instance.m_port = _server.Port;
        Networker.Instance.Connect();
        Networker.Instance.m_gameSeverMsgInited = true;
        _server.Accept();
    }

    private T Sent<T>() where T : BaseMessage, new()
    {
        var (id, body) = _server.ReadRequest();
        var message = Read<T>(body);
        Assert.Equal(message.GetId(), id);
        return message;
    }

    private static T Read<T>(byte[] body) where T : BaseMessage, new()
    {
        var message = new T();
        Assert.Equal(body.Length, message.Deserialize(new FastBinaryReader(new ByteStream(body))));
        return message;
    }

    [Fact]
    public void Positions_are_sent_in_hundredths_cut_toward_zero()
    {
        NetSender.Instance.SendRequestMoveTo(9, 1.234f, -5.678f, 2, 3);
        var move = Sent<U2GS_MoveTo>();
        Assert.Equal((9ul, 123, -567), (move.m_id, move.m_posX, move.m_posY));
        Assert.Equal([(123, -567), (200, 300)], move.m_posInfos!.Select(point => (point.m_x, point.m_y)));
    }

    [Fact]
    public void A_settlement_is_decoded_with_the_key_it_names()
    {
        NetSender.Instance.SendSettleAccountsInfo(new U2GS_RequestSettleAccounts { m_settleType = 1, m_dungeon_id = 300, m_id = 77 });
        var envelope = Sent<U2GS_RequestSettleAccounts_info>();
        var key = Convert.ToByte(BattleManager.Instance.GetSettlleKey(envelope.m_keyindex - 1), 2);
        var settlement = Read<U2GS_RequestSettleAccounts>([.. envelope.m_info!.Select(b => (byte)~(b ^ key))]);
        Assert.Equal((1, 300, 77), ((int)settlement.m_settleType, (int)settlement.m_dungeon_id, (int)settlement.m_id));
    }

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }
}
