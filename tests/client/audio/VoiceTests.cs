/*
 * Tests voice chat from the microphone to the loudspeaker without a device or a server. Speak
 * starts a recording and feeds noise to the headless microphone, FinishRecord sends it, and
 * TryCacheLocalVoiceData stores it under the key a server would have assigned. For the other
 * direction Announce makes the Lua side report a number of pieces, PlayVoice requests them and
 * Receive delivers them. PlayTeamVoice returns the seconds of a stored message, or 0 when it has
 * to request it. The tests read the sent messages back through Requests.
 */
using Common;
using Mirad.Devices;
using Mirad.Engine;
using Network.Messages;
using VoIP.Codec;
using VoIP.Core;
using Xunit;

namespace Mirad.Tests;

public sealed class VoiceTests : SceneTest
{
    private const int Team = (int)ChatChannels.Channel_Team, Rate = 8000;
    private const ulong Sender = 5, Key = 77;

    private readonly HeadlessDevice _device = HeadlessDevice.Use();
    private readonly ScriptedHost _host = new();

    public VoiceTests()
    {
        _device.Microphone.Devices = ["Microphone"];
        GameDataManager.Instance.InitLocalData();
        VoIPManager.Create();
    }

    private static VoIPManager Voice => VoIPManager.Instance;

    private static SoundSource Speaker => GameObject.Find("[VoiceChatAudioSource]")!.Get<SoundSource>()!;

    /// <summary>
    /// These are mu-law codes, which are coarser for louder samples. 0xC4 inverted is 0x3B,
    /// exponent 3 and mantissa 11, so it decodes to (11 * 8 + 132) * 8 - 132 = 1628 for the sample
    /// 1633. Both ends of the range are clipped to 32124.
    /// </summary>
    [Theory]
    [InlineData(0, 0xFF, 0)]
    [InlineData(4, 0xFE, 8)]
    [InlineData(1633, 0xC4, 1628)]
    [InlineData(-3267, 0x35, -3260)]
    [InlineData(32767, 0x80, 32124)]
    [InlineData(-32768, 0x00, -32124)]
    public void Samples_are_coded_as_every_other_client_codes_them(short sample, byte code, short heard)
    {
        Assert.Equal([code], new MuLawCodec().Encode([sample], BandMode.Narrow));
        Assert.Equal([heard], new MuLawCodec().Decode([code], BandMode.Narrow));
    }

    [Fact]
    public void What_one_player_says_another_hears_and_can_hear_again_without_the_server()
    {
        var speech = Speak(6.5f);
        // Game sounds are off during a recording and have to come back later.
        Assert.False(SFXManager.Instance.SoundEnable);
        Voice.FinishRecord();
        var pieces = Requests<U2GS_VoiceChatCache>();
        Assert.Equal(2, pieces.Count);
        Assert.Equal([0x5D, 0, 0, 0x40, 0], pieces[0].m_voiceContent[..5]);

        Announce(pieces.Count);
        Voice.PlayVoice(Team, Sender, Key);
        Assert.Equal(Key, Assert.Single(Requests<U2GS_GetVoiceContent>()).m_voiceKey);
        // The last piece comes first, so the message has to be put together by index and not by
        // arrival.
        foreach (var index in (int[])[2, 1])
            Receive(new GS2U_GetVoiceContent
            {
                m_channelID = Team, m_voiceKey = Key, m_voiceIndex = (byte)index,
                m_voiceContent = pieces[index - 1].m_voiceContent
            });
        // Mu-law rounds every sample, so only the length has to match exactly.
        Assert.Equal(speech, Speaker.Clip!.Samples, (said, heard) => Math.Abs(said - heard) < 0.03f);

        // Goes past the 6.5 seconds of the clip, which ends the playing and turns the game sounds
        // on again.
        Voice.Update(7);
        Assert.Equal((false, true), (Voice.IsPlayingAudio, SFXManager.Instance.SoundEnable));
        Assert.Equal(6.5f, Voice.PlayTeamVoice(Team, Sender, Key));
        Assert.Empty(Requests<U2GS_GetVoiceContent>());
    }

    /// <summary>
    /// 2.5 seconds are announced as 3, and 16 are cut to the longest recording, 15. An expected 0
    /// means that no message was sent at all.
    /// </summary>
    [Theory]
    [InlineData(2.5f, false, 3)]
    [InlineData(16f, false, 15)]
    [InlineData(0.9f, false, 0)]
    [InlineData(2.5f, true, 0)]
    public void A_message_is_announced_with_its_seconds_unless_it_is_too_short_or_taken_back(float seconds, bool isTakenBack, byte announced)
    {
        Speak(seconds);
        Voice.NeedCancel = isTakenBack;
        Voice.FinishRecord();
        Assert.Equal(announced, Requests<U2GS_VoiceChatInfo>().SingleOrDefault()?.m_voiceSeconds ?? 0);
        Assert.False(_device.Microphone.IsOn);
    }

    [Fact]
    public void Sounds_that_are_switched_off_while_somebody_speaks_stay_off()
    {
        Speak(2);
        GameSettingManager.Instance.SetSound(0, 0.5f);
        GameSettingManager.Instance.SetMusicVolume(0.1f);
        Voice.FinishRecord();
        Voice.Update(1);
        // Ending the recording must not put back the settings from before it, as the player has
        // changed them since.
        Assert.Equal((false, 0.1f), (SFXManager.Instance.SoundEnable, SFXManager.Instance.MusicVolume));
    }

    [Fact]
    public void A_recording_ends_and_is_sent_by_itself_after_fifteen_seconds()
    {
        Speak(3);
        // One second short of the limit it still records; the next one ends and sends it without
        // FinishRecord.
        Voice.Update(14);
        Assert.True(Voice.RecordTag);
        Voice.Update(1);
        Assert.Equal((false, 1), (Voice.RecordTag, Requests<U2GS_VoiceChatInfo>().Count));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nothing_is_sent_when_the_button_that_is_held_disappears(bool withItsPanel)
    {
        var panel = new GameObject("Chat");
        var button = new GameObject("Talk").Add<RectTransform>();
        button.SetParent(panel.Transform, false);
        Voice.StartRecord(button, Team);
        _device.Microphone.AddSamples(new float[3 * Rate].Select(_ => 0.5f).ToArray());
        // While the button is there the recording goes on, so what ends it below is the loss of
        // the button.
        Voice.Update(3);
        Assert.True(Voice.RecordTag);
        if (withItsPanel) EngineObject.DestroyNow(panel);
        else panel.SetActive(false);
        Voice.Update(1);
        Assert.Equal((false, false), (Voice.RecordTag, _device.Microphone.IsOn));
        // Goes past the fifteen seconds, at which a recording that was only forgotten would still
        // send itself.
        Voice.Update(15);
        Assert.Empty(Requests<U2GS_VoiceChatInfo>());
        Assert.True(SFXManager.Instance.SoundEnable);
    }

    [Fact]
    public void A_recording_ends_with_the_characters_time_in_the_game()
    {
        Speak(3);
        // Leaving the game drops the recording, so the time limit that passes next has nothing to
        // send.
        LoadPlayer().BackToLogin();
        Voice.Update(15);
        Assert.Equal((false, 0), (_device.Microphone.IsOn, Requests<U2GS_VoiceChatInfo>().Count));
    }

    [Fact]
    public void The_host_gets_a_file_to_write_down_and_its_text_follows_the_message()
    {
        PlatformToGame.BIS_SOUND2STR = true;
        var speech = Speak(2);
        Voice.FinishRecord();
        var file = SoundClip.FromFile(File.ReadAllBytes(PathUtils.WriteablePath + "iat.wav"), "")!;
        Assert.Equal((Rate, speech.Length, 1), (file.Rate, file.SampleCount, _host.CallsOf("transSound2String").Length));
        var message = Assert.Single(Requests<U2GS_VoiceChatInfo>());

        // Meanwhile the player speaks to somebody else.
        Voice.StartRecord(null, (int)ChatChannels.Channel_Private, 9);
        Host.Receiver.GetOrAdd<PlatformToGame>();
        Host.Send("sound2StringCallback", """{"value":"Over here"}""");
        Step(2);
        var text = Assert.Single(Requests<U2GS_VoiceTextInfo>());
        // The text must carry the ID and channel of the team message it belongs to, not those of
        // the private recording that is running now.
        Assert.Equal(("Over here", message.m_voiceTextID, (byte)Team), (text.m_voiceText, text.m_voiceTextID, text.m_channelID));

        // The texts of two messages can't be told apart.
        for (var i = 0; i < 2; i++)
        {
            Speak(2);
            Voice.FinishRecord();
        }
        for (var i = 0; i < 2; i++) Host.Send("sound2StringCallback", """{"value":"Who is it?"}""");
        Step(2);
        Assert.Empty(Requests<U2GS_VoiceTextInfo>());
    }

    /// <summary>
    /// 1 &lt;&lt; 22 samples at 8000 a second are about 524 seconds, far over the limit of fifteen,
    /// yet silence packs into very little. The size of the content therefore can't be what decides.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]         // says that it is endless
    [InlineData(1 << 22, 0)]   // a few hundred bytes of silence for minutes
    public void A_message_that_is_longer_than_any_recording_is_not_played(int samples, byte endless)
    {
        var content = Voice.SerializeAudio(new float[samples]);
        content[9] = endless;
        Announce(1);
        Voice.PlayVoice(Team, Sender, Key);
        Receive(new GS2U_GetVoiceContent { m_channelID = Team, m_voiceKey = Key, m_voiceIndex = 1, m_voiceContent = content });
        ExpectError("cannot be played");
        Assert.False(Voice.IsPlayingAudio);
    }

    [Fact]
    public void A_channel_remembers_twenty_messages_and_the_clips_of_five()
    {
        Speak(2);
        Voice.FinishRecord();
        // Stores the one recording under 21 keys. With room for twenty the oldest, 1, drops out
        // and has to be requested.
        for (ulong key = 1; key <= 21; key++) Voice.TryCacheLocalVoiceData(Team, key);
        Announce(1);
        Assert.Equal(0, Voice.PlayTeamVoice(Team, Sender, 1));
        Assert.Equal(1ul, Assert.Single(Requests<U2GS_GetVoiceContent>()).m_voiceKey);

        var first = ClipOf(2);
        Assert.Same(first, ClipOf(2));
        // Five other clips push out that of message 2. The message itself is still stored, so it
        // plays again, but from a newly made clip.
        for (ulong key = 3; key <= 7; key++) ClipOf(key);
        Assert.NotSame(first, ClipOf(2));

        static SoundClip ClipOf(ulong key)
        {
            Assert.Equal(2, Voice.PlayTeamVoice(Team, Sender, key));
            return Speaker.Clip!;
        }
    }

    /// <summary>
    /// In each case the tapped key has no stored sound of its own: it belongs to another character,
    /// its file could not be written, or two recordings were waiting when the key came. Playing
    /// whatever is at hand would give the wrong message.
    /// </summary>
    [Theory]
    [InlineData("another character", 1)]
    [InlineData("full disk", 2)]
    [InlineData("two in a row", 2)]
    public void A_message_that_was_not_stored_is_requested_instead_of_playing_another(string mishap, ulong tapped)
    {
        Say(2, key: 1);
        Announce(1);
        if (mishap == "another character")
        {
            LoadPlayer().BackToLogin();
            StoredSettings.SetText("CurSelectPlayer", "9");
            GameDataManager.Instance.InitLocalData();
        }
        // A directory in the place of the file makes writing the second message fail.
        if (mishap == "full disk") Directory.CreateDirectory(GameDataManager.Instance.GetVoiceDataPath(ChatChannels.Channel_Team, 1));
        if (mishap == "two in a row")
        {
            // This recording never gets a key, so the one that comes next could belong to either
            // of the two.
            Speak(3);
            Voice.FinishRecord();
        }
        Say(4, key: mishap == "another character" ? 9u : 2);
        if (mishap == "full disk") ExpectError("Channel_Team_1");
        Assert.Equal(0, Voice.PlayTeamVoice(Team, Sender, tapped));
        Assert.Equal(tapped, Assert.Single(Requests<U2GS_GetVoiceContent>()).m_voiceKey);
    }

    [Fact]
    public void Own_messages_play_from_memory_again_after_one_that_the_server_refused()
    {
        Speak(3);
        Voice.FinishRecord();
        // Eleven seconds without a key are enough to give up on the first recording. The next key
        // then belongs to the second alone, and the 2 seconds below show that it was stored.
        Step(11, 1);
        Say(2, key: 1);
        Assert.Equal(2, Voice.PlayTeamVoice(Team, Sender, 1));
    }

    [Fact]
    public void A_message_that_arrives_late_does_not_interrupt_the_next()
    {
        Say(2, key: 1);
        var content = Requests<U2GS_VoiceChatCache>()[0].m_voiceContent;
        Announce(1);
        // Key 5 isn't stored, so it is only requested, and message 1 starts before the answer
        // comes.
        Voice.PlayVoice(Team, Sender, 5);
        Assert.Equal(2, Voice.PlayTeamVoice(Team, Sender, 1));
        var played = Speaker.Clip;
        Receive(new GS2U_GetVoiceContent { m_channelID = Team, m_voiceKey = 5, m_voiceIndex = 1, m_voiceContent = content });
        Assert.Same(played, Speaker.Clip);
    }

    [Fact]
    public void The_other_forms_of_samples_keep_their_layout()
    {
        var clip = SoundClip.Create("", [0.5f, -2, 1], 1, Rate);
        // Full volume is 3267 here, so 0.5 gives 1633, and -2 is first limited to -1. As bytes the
        // same samples span 0 to 255.
        Assert.Equal([1633, -3267, 3267], VoIPAudioClipConverter.AudioClipToShorts(clip, 1));
        Assert.Equal([191, 0, 255], VoIPAudioClipConverter.AudioClipToBytes(clip));
        Assert.Equal([1f, 0f], VoIPAudioClipConverter.BytesToAudioClip("bytes", [191, 127], 1, Rate, 2).Samples);

        // The low byte comes first throughout: 4 bytes of data, then the 2 given to the
        // constructor, then 0x0201 as 1, 2 and -1 as two times 0xFF.
        byte[] frame = [4, 0, 0, 0, 2, 0, 1, 2, 0xFF, 0xFF];
        Assert.Equal(frame, new VoIPFrameContainer(2, new RawCodec().Encode([0x0201, -1], BandMode.Narrow)).ToByteArray());
        Assert.Equal([0x0201, -1], new RawCodec().Decode(VoIPFrameContainer.LoadFrom(frame).encodedData, BandMode.Narrow));
    }

    public override void Dispose()
    {
        // The switch is static and would otherwise stay on for the tests that follow.
        PlatformToGame.BIS_SOUND2STR = false;
        _host.Dispose();
        base.Dispose();
    }

    private void Announce(int pieces)
    {
        Write("Scripts/main.lua",
            $"return 1, function() return 1, function(path) return path == 'NewChatManager.GetVoiceCount' and {pieces} end end");
        // The script manager is shared, so it is made anew to read the script just written.
        LuaScriptManager.Destory();
        LuaScriptManager.GetInstance();
        Step();
    }

    // The server assigns the key.
    private void Say(float seconds, ulong key)
    {
        Speak(seconds);
        Voice.FinishRecord();
        Voice.TryCacheLocalVoiceData(Team, key);
    }

    // Noise, which hardly packs and so needs several pieces.
    private float[] Speak(float seconds)
    {
        // The fixed seed gives the same noise on each run and each call; a longer speech starts
        // with the shorter one.
        var noise = new Random(1);
        float[] speech = [.. Enumerable.Range(0, (int)(seconds * Rate)).Select(_ => noise.NextSingle() * 1.6f - 0.8f)];
        Voice.StartRecord(null, Team);
        _device.Microphone.AddSamples(speech);
        // Gives the recorder frames in which to fetch the samples before the caller ends the
        // recording.
        Step(2);
        return speech;
    }
}
