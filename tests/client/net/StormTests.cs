/*
 * Puts one session through a thousand connections and checks that requests and messages cross each
 * of them once and in order. Every life connects, queues requests before and after the greeting,
 * reads them at the server, sends messages back in random pieces and then ends the connection from
 * either side. The counters asked, answered and told run on across the lives, so a loss or a
 * repeat shows up as a wrong number.
 */
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>A server that greets, splits and merges its frames, stalls, dies and comes back, again and again.</summary>
public sealed class StormTests : SessionTest
{
    private const int Lives = 1000;

    [Fact]
    public void Queued_requests_are_neither_lost_nor_sent_twice()
    {
        // The fixed seed gives the same choices in each run.
        var chance = new Random(5);
        var heart = new HeartBeaterChecker(Session, new HandClock());
        heart.Initialize();
        var heard = new List<ulong>();
        Session.Register(GS2U_MapBattleValue.ID, m => heard.Add(((GS2U_MapBattleValue)m).m_battleValue));
        uint asked = 0, answered = 0;
        ulong told = 0;
        for (var life = 0; life < Lives; life++)
        {
            Session.AsyncConnect(Wire.Patience);
            Server.Accept();
            PumpUntil(() => Session.isConnected);
            for (var i = chance.Next(4); i > 0; i--)
                Session.SendMessage(new U2GS_GetMapLineInfo { m_map_id = asked++ });
            var restoring = chance.Next(2) == 0;
            if (restoring) heart.SetHeartBeatOutTime();
            Server.Greet((ushort)chance.Next(65536), (ushort)chance.Next(65536));
            PumpUntil(() => Session.m_gameSeverMsgInited);
            if (restoring) heart.Resume();
            Session.SendMessage(new U2GS_GetMapLineInfo { m_map_id = asked++ });
            // Emptying the queue before the connection ends leaves no request in doubt for the
            // next life.
            while (answered < asked)
            {
                var (id, body) = Server.ReadRequest();
                Assert.Equal(U2GS_GetMapLineInfo.ID, id);
                Assert.Equal(answered++, BitConverter.ToUInt32(body));
            }

            var frames = Enumerable.Range(0, chance.Next(1, 6)).SelectMany(_ => Wire.Frame(new GS2U_MapBattleValue { m_battleValue = told++ }))
                .ToArray();
            // A piece may be one byte or all the frames, so it can split a header or hold several
            // messages.
            foreach (var piece in frames.Chunk(chance.Next(1, frames.Length + 1)))
            {
                Server.Send(piece);
                if (chance.Next(3) == 0) Pump();
            }
            PumpUntil(() => (ulong)heard.Count == told);
            if (chance.Next(2) == 0)
            {
                // Half a frame dies with the connection and must not spoil the next one.
                Server.Send([40, 0, 1]);
                if (chance.Next(2) == 0) Pump();
                Server.Drop();
            }
            else Session.Disconnect();
        }
        Assert.Equal(Enumerable.Range(0, (int)told).Select(n => (ulong)n), heard);
    }

    public override void Dispose()
    {
        UIManager.Destroy();
        GameSceneManager.Destroy();
        base.Dispose();
    }
}
