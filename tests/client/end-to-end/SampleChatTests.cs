/*
 * Drives the chat panel against the sample server and reads the lines that come back. Open starts
 * servers and game, creates a hero and opens the chat; the tests then type, tap, or send messages
 * directly. Lines and Label read the current state of the panels, so they are polled with Until
 * while messages travel. Where a message could not come from the ordinary panel, a Lua script
 * feeds it to the client's message hook.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>The chat of the sample world, by way of its server.</summary>
public sealed class SampleChatTests : EndToEndTest
{
    private const string Chat = "ChatPanel";

    /// <summary>
    /// Looked up anew at each use. The list is a snapshot, so one that is kept does not gain lines
    /// that arrive later.
    /// </summary>
    private static List<ChatInlineText> Lines => [.. Find<Transform>(Chat, "Box/List/Content").GetAllInChildren<ChatInlineText>()];

    /// <summary>
    /// The caller owns the servers and has to dispose them, which the tests do with await using.
    /// </summary>
    private async Task<Sample.Servers> Open()
    {
        var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Tap("NewMainMenuPanel", "Chat");
        Until(Chat);
        return servers;
    }

    [Fact]
    public async Task A_line_comes_back_with_its_face_and_without_markup_and_stands_over_the_speaker()
    {
        await using var servers = await Open();
        // One face, one markup tag and one opening of a link. The face is taken out and leaves two
        // spaces, the angle brackets become look-alikes, and the square bracket becomes a round
        // one.
        Find<InputField>(Chat, "Box/Words").Value = "Hello [&3] <size=90> [#0]";
        Tap(Chat, "Box/Send");
        Until(() => Lines.Count == 1);
        Step(2);
        Assert.Equal([3], Lines[0].GetAllInChildren<UIEmotion>().Select(face => face.emotionID));
        // The second place where the words appear is the text over the speaker, which is not part
        // of the chat list.
        Assert.Contains(EngineObject.FindAllOfType<Text>(), text => text.Name == "Value" && text.Value == "Hello  ‹size=90› (#0]");

        // A face only goes into the input field and needs Return to be sent, whereas Place sends
        // its line at once.
        Tap(Chat, "Box/Faces/Face2");
        Return();
        Until(() => Lines.Count == 2);
        Assert.Equal([2], Lines[1].GetAllInChildren<UIEmotion>().Select(face => face.emotionID));

        Tap(Chat, "Box/Place");
        Until(() => Lines.Count == 3);
        Assert.Single(Lines, line => line.Value.Contains("Lanternford<100,91>"));
        Find<InputField>(Chat, "Box/Words").Value = "Here";
        Return();
        Until(() => Lines.Count == 4);
        Assert.Contains("Here", Lines[3].Value);

        Assert.Empty(ServerLog);

        // The press and the release are both queued, so that the second use is a new key press.
        void Return()
        {
            Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Return });
            Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = KeyCode.Return });
        }
    }

    [Theory]
    [InlineData(107, 91, 105, 91)]
    [InlineData(100, 102, 100, 102)] // The well is in the way.
    public async Task Who_taps_a_place_leaves_room_for_whoever_stands_there(int x, int z, float endX, float endZ)
    {
        await using var servers = await Open();
        // Sends a real line first, because the made-up link needs a line whose callback can be
        // called.
        Tap(Chat, "Box/Place");
        Until(() => Lines.Count == 1);
        var link = new ChatInlineText.HrefRect { hrefType = 1 };
        // The link carries its coordinates in hundredths, so x = 107 is written as 10700.
        link.param1.AddRange([1001, x * 100, z * 100, 0]);
        Lines[0].CallHrefCallBack(link);
        var hero = GameSceneManager.Instance.localPlayer!;
        Until(() => !hero.HasFlag(ECharacterFlag.PathFinding));
        Assert.InRange(hero.GetDistance2d(new Vector3(endX, 0, endZ)), 0, 0.5f);
        Assert.False(LuaCallCS.UIIsOpenByName(Chat));
    }

    [Fact]
    public async Task The_chat_belongs_to_the_hero_who_has_heard_it()
    {
        await using var servers = await Open();
        Tap(Chat, "Box/Close");
        // Sent while the chat is closed, so the line has to be counted on the button instead.
        servers.Tell(world => world.Players.Single().Peer!.Send(new GS2U_ChatInfo { m_senderID = 1, m_content = "Hello" }));
        Until(() => Label == "Chat (1)");

        Tap("NewMainMenuPanel", "Menu/Logout");
        // The same hero returns and the unread line is still counted, so the count outlives the
        // logout.
        LogInAgain();
        Until("NewMainMenuPanel");
        Until(() => Label == "Chat (1)");

        Tap("NewMainMenuPanel", "Menu/Logout");
        // A hero of another account must see neither the count nor the line.
        Create("Tamo", account: "Another");
        Until(() => Label == "Chat");
        Tap("NewMainMenuPanel", "Chat");
        Until(Chat);
        // Leaves time for a wrong line to turn up, since a list that has just opened could be
        // empty anyway.
        Step(10);
        Assert.Empty(Lines);
    }

    private static string Label => Find<Text>("NewMainMenuPanel", "Chat/Text").Value;

    [Fact]
    public async Task A_changed_client_adds_no_links_and_no_line_ends()
    {
        await using var servers = await Open();
        // Swaps the reader for one call, so that the hook handles a made line as if it had arrived
        // from the network, and then puts the reader back. The three line-end characters in the
        // content become three spaces, which is why the expected text has exactly that gap.
        Write("Scripts/said.lua", """
            local line, read = netmsg.Create_("GS2U_ChatInfo"), netmsg.Deserialize_
            line.m_senderName, line.m_content = "[~0]\n", "Hello\r\n\nBrana: hi"
            netmsg.Deserialize_ = function() return line end
            message.hook(netmsg.GetMSGID("GS2U_ChatInfo"))
            netmsg.Deserialize_ = read
            """);
        LuaScriptManager.GetInstance().RunIns("said.lua");
        Until(() => Lines.Count == 1);
        Assert.Contains("(~0] ", Lines[0].Value);
        Assert.EndsWith("Hello   Brana: hi</color>", Lines[0].Value);
    }

    [Fact]
    public async Task Who_reads_older_lines_is_only_taken_to_their_own()
    {
        await using var servers = await Open();
        // hear brings in one line with a chosen sender; 70 of them overfill the view. The two
        // returned functions let the test add a line from a stranger or from the player.
        Write("Scripts/said.lua", """
            local read = netmsg.Deserialize_
            local function hear(words, sender)
              local line = netmsg.Create_("GS2U_ChatInfo")
              line.m_senderName, line.m_content, line.m_senderID = "Brana", words, sender
              netmsg.Deserialize_ = function() return line end
              message.hook(netmsg.GetMSGID("GS2U_ChatInfo"))
              netmsg.Deserialize_ = read
            end
            for i = 1, 70 do hear("line " .. i, 1) end
            return { hear = hear, hear_own = function() hear("own", PlayerInfo.id) end }
            """);
        using var script = LuaScriptManager.GetInstance().RunIns("said.lua")!;
        Until(() => !Find<ChatLoopScroll>(Chat, "Box/List").ViewFreeSpace() && Lines.Exists(line => line.Value.Contains("line 70")));
        Step(30);
        Find<ChatLoopScroll>(Chat, "Box/List").InitializeList(1, 40);
        script.RawGetFunction("hear")!.Call("news", 1);
        Step(60);
        Assert.Contains(Lines, line => line.Value.Contains("line 40"));
        script.RawGetFunction("hear_own")!.Call();
        Until(() => Lines.Exists(line => line.Value.Contains("own")));
    }

    [Fact]
    public async Task A_chat_that_a_dialogue_has_hidden_opens_again_and_goes_on()
    {
        await using var servers = await Open();
        UIManager.Instance.ClearScreen(Holder.Dialogue, UISceneChain.UnDefine);
        // Giving the screen back does not reopen the chat, so the next tap has to open it
        // properly.
        UIManager.Instance.GiveScreenBack(Holder.Dialogue);
        Assert.False(LuaCallCS.UIIsOpenByName(Chat));
        Tap("NewMainMenuPanel", "Chat");
        Networker.Instance.SendMessage(new U2GS_ChatInfo { m_content = "Hello" });
        Until(() => Lines.Count == 1);
    }

    [Fact]
    public async Task A_recorded_voice_message_can_be_played_from_the_server()
    {
        // The microphone is there before the game starts.
        Device.Microphone.Devices = ["Microphone"];
        await using var servers = await Open();
        var button = Find<Transform>(Chat, "Box/Speak");
        // The first touch asks for the microphone.
        Tap(button);
        Step(5);
        var place = Canvas.Above(button)!.ViewCamera!.WorldToScreen(button.Position);
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = place });
        // Frames pass after the press and after the samples, so that recording has begun before
        // they come and has taken them before the finger is lifted.
        Step(2);
        Device.Microphone.AddSamples([.. Enumerable.Range(0, 20_000).Select(i => MathF.Sin(i * 0.3f) / 2)]);
        Step(2);
        Device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = place });
        Until(() => Lines.Count == 1);
        Assert.EndsWith("♪ 3 s</color>", Lines[0].Value);

        VoIPManager.Instance.ReqVoiceContent(4, 0, 1);
        Until(() => VoIPManager.Instance.IsPlayingAudio);
        Assert.Empty(ServerLog);
    }

    /// <summary>
    /// Eight pieces give the voice line and the Hello, nine give only the Hello.
    /// </summary>
    [Theory]
    [InlineData(8, 2)]
    [InlineData(9, 1)]
    public async Task A_voice_message_has_eight_pieces_at_most(int pieces, int lines)
    {
        await using var servers = await Open();
        Networker.Instance.SendMessage(new U2GS_VoiceChatCache { m_voiceCacheID = 1, m_voiceContent = [1] });
        Networker.Instance.SendMessage(new U2GS_VoiceChatInfo { m_voiceCacheIDList = [.. Enumerable.Repeat(1u, pieces)] });
        // Sent last as a marker: once it is shown, the voice message before it has been either
        // accepted or dropped.
        Networker.Instance.SendMessage(new U2GS_ChatInfo { m_content = "Hello" });
        Until(() => Lines.Exists(line => line.Value.Contains("Hello")));
        Assert.Equal(lines, Lines.Count);
    }
}
