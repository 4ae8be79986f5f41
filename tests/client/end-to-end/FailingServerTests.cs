/*
 * Puts the running client through broken frames, impossible messages, two cuts and a server
 * restart in one sitting, with a walk after each blow to prove that the game still works. Send and
 * WithPeer act on the single connected player in the server's world, so they need a live
 * connection, and ComeBack has to run between a loss and the next walk. WalkAndBeSeen ties both
 * sides together, because it ends only when the server and the client agree on the place.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>One sitting in which everything goes wrong on the other side, and the player goes on all the same.</summary>
public sealed class FailingServerTests : EndToEndTest
{
    [Fact]
    public async Task The_player_goes_on_after_nonsense_a_cut_and_a_restart_of_the_server()
    {
        // Not bound to a using, since RestartServers disposes these servers and returns the ones
        // that live until the end of the test.
        var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        WalkAndBeSeen(servers, 2, -8);

        var stranger = CharacterUtils.GenerateCode(4711, ObjectType.Monster);
        Send(servers,
            Frame(0x0001, [1, 2, 3]),                                           // no such message
            Frame(MessageType.MSG_GS2U_PlayerList, [0xFF, 0x7F, 1]),            // 32,767 players in one byte
            Frame(MessageType.MSG_GS2U_MoveInfo, []),                           // no body at all
            Frame(MessageType.MSG_GS2U_UserPlayerList, [0xFF, 0x7F, 1]));       // the same lie, told to the scripts
        // These messages are well formed, so they get past the decoding and fail only in meaning.
        // The list of errors below has no entry for them, so the client must bear them in silence.
        Send(servers,
            new GS2U_Dead { m_deadActorCode = stranger },
            new GS2U_AddBuff { m_actor_id = stranger, m_buff_data_id = 999_999 },
            new GS2U_MonsterList { m_info_list = [new() { m_id = stranger, m_dataID = 65_000, m_x = float.NaN }] });
        WalkAndBeSeen(servers, -2, -10);
        Assert.True(Networker.Instance.isConnected);

        // After a frame that is shorter than its own header, nothing of the stream can be trusted.
        Send(servers, new byte[] { 2, 0, 0, 0, 9, 9, 9 });
        ComeBack();
        WalkAndBeSeen(servers, 2, -12);

        WithPeer(servers, peer => peer.Close());
        ComeBack();
        WalkAndBeSeen(servers, -2, -14);

        await using var restarted = await RestartServers(servers);
        restarted.Tell(world => world.UpdateVersion = 101);
        NoticeTheLoss();
        Until(() => SinglePanelManger.Instance.messageBoxPanel is { active: true });
        Tap(SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("OkBtn")!);
        LogInAgain();
        Until("NewMainMenuPanel");
        // The place of the last walk has to outlive the restart, which the new servers can know
        // only from characters.json.
        Assert.InRange(Vector2.Distance(Player.position2d, MapSource.Middle + new Vector2(-2, -14)), 0, 1);
        WalkAndBeSeen(restarted, 2, -16);
        Until(() => GameSceneManager.Instance.entities!.GetAll().OfType<Npc>().Any());
        Until(() => EngineObject.FindAllOfType<Text>().Any(text => text.IsActiveAndEnabled && text.Value == LuaCallCS.String0("ForceUpdateResTip")));
        // Old and new servers write to the same log. Its one entry is the refusal that forces the
        // player through the login panel.
        Assert.Contains("is refused: the login is unknown", Assert.Single(ServerLog));
        // One entry for each broken frame, in the order of sending. The comparison covers the
        // count too, so a further error fails the test.
        string[] told = ["没有查询到消息:1", "24845 with 3 bytes", "40549 with 0 bytes", "m_info cannot be read", "a frame of 2 bytes"];
        Assert.Equal(told, Errors, (part, error) => error.Contains(part));
        Errors.Clear();
    }

    private static LocalPlayer Player => GameSceneManager.Instance.localPlayer!;

    /// <summary>
    /// Successive targets lie about 4.5 apart, (2, -8) and then (-2, -10), because a walk to the
    /// place already reached would prove nothing.
    /// </summary>
    private void WalkAndBeSeen(Servers servers, float x, float z)
    {
        Walk(x, z);
        Until(() => servers.Ask(world => world.Players.Single().DistanceTo(Player.position2d.x, Player.position2d.y)) < 0.1f);
    }

    // The next heartbeat would notice it too, some seconds later.
    private void NoticeTheLoss()
    {
        Until(() => !Networker.Instance.isConnected);
        GameSceneManager.Instance.HeartBeater!.SendHeartBeat(null, true);
    }

    private void ComeBack()
    {
        NoticeTheLoss();
        Until(() => !GameSceneManager.Instance.HeartBeater!.IsConnecting());
        Until(() => GameSceneManager.Instance.entities!.GetAll().OfType<Npc>().Any());
    }

    /// <summary>
    /// The length includes the four bytes of the header: id 1 with the body 1, 2, 3 becomes 7, 0,
    /// 1, 0, 1, 2, 3 in little-endian order.
    /// </summary>
    private static byte[] Frame(ushort id, byte[] body) =>
        [.. BitConverter.GetBytes((ushort)(body.Length + 4)), .. BitConverter.GetBytes(id), .. body];

    private static void Send(Servers servers, params byte[][] frames) => WithPeer(servers, peer => Array.ForEach(frames, frame => peer.Send(frame)));

    private static void Send(Servers servers, params BaseMessage[] messages) => WithPeer(servers, peer => Array.ForEach(messages, peer.Send));

    private static void WithPeer(Servers servers, Action<Peer> act) => servers.Tell(world => act(world.Players.Single().Peer!));
}
