using System.Collections;
using Common;
using Network;
using Network.Messages;
using VoIP.Core;

namespace Mirad;

public sealed partial class VoIPManager
{
    /// <summary>In seconds.</summary>
    private const int MAX_RECORD_TIME = VoIPAudioClipCompressor.LongestMessage, ShortestMessage = 2;

    /// <summary>The maximum number of bytes in one message to the server.</summary>
    private const int VOICE_CONTENT_MAX_LENGTH = 32000;

    private const int LongestTranscription = 60;
    private const string TipPanelName = "ChatVoiceTipPanel";

    private sealed partial class OfLogin
    {
        public byte[]? CachedRecordData;

        /// <summary>The number of sent messages whose keys may still come. The server assigns none to those that it refuses.</summary>
        public int Unannounced;
        public PendingAnswer Key;

        /// <summary>Follows the last message with its text, as soon as that is known.</summary>
        public U2GS_VoiceTextInfo? Transcription;
        public PendingAnswer Recognition;
    }

    private bool m_HaveMicPermission;
    private SoundClip? m_RecordClip;
    private float m_RecordTime;
    private RectTransform? _button;
    private bool _isButtonHeld;
    private uint m_GeneratedID;
    private uint m_GeneratedTextID;
    private int m_CachedChannelID;
    private ulong m_CachedReceiverID;
    private LuaFunction? m_CheckLastTime;

    /// <summary>True while recording.</summary>
    public bool RecordTag { get; set; }

    /// <summary>True if the finger was moved off the button, so that releasing it sends nothing.</summary>
    public bool NeedCancel { get; set; }

    private static ChatVoiceTipPanel? TipPanel => UIManager.Instance.FindUISceneByName<ChatVoiceTipPanel>(TipPanelName);

    /// <summary>Asks the player for permission on systems that require it; false until it is granted.</summary>
    public bool GetMicPermission()
    {
        if (!m_HaveMicPermission) Root.coro!.StartTask(RequestMicPermission());
        return m_HaveMicPermission;
    }

    /// <param name="call">Called with the channel after each message that was sent.</param>
    public void SetCheckLastTime(LuaFunction? call)
    {
        m_CheckLastTime?.Dispose();
        m_CheckLastTime = call;
    }

    /// <param name="rt">The button that is held.</param>
    /// <param name="receiverID">For a private message.</param>
    public void StartRecord(RectTransform? rt, int channelID, long receiverID = 0)
    {
        // To answer the permission dialog the player has to let go of the button.
        if (!GetMicPermission()) return;
        DropRecording();
        m_RecordClip = PlatformToGame.cheakAudioPermission() ? Microphone.Start(null, false, MAX_RECORD_TIME, RecordFrequency) : null;
        if (m_RecordClip == null)
        {
            LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String0("BranchAuto1478"));
            return;
        }
        (RecordTag, NeedCancel, m_RecordTime) = (true, false, 0);
        (_button, _isButtonHeld) = (rt, rt != null);
        (m_CachedChannelID, m_CachedReceiverID) = (channelID, (ulong)receiverID);
        ShowVoiceTipPanel(rt);
        SFXManager.Instance.Mute(true);
    }

    /// <summary>Ends the recording and sends it, unless it was cancelled or is too short.</summary>
    public void FinishRecord()
    {
        if (RecordTag && !NeedCancel && m_RecordClip != null) Send(m_RecordClip);
        CancelRecord();
    }

    public void CancelRecord()
    {
        HideVoiceTipPanel();
        DropRecording();
    }

    public void ShowVoiceTipPanel(RectTransform? rt)
    {
        const int CameraLayer = 3, SortOrder = 2000;
        var panel = TipPanel.OrNull() ?? UIManager.Instance.OpenScene<ChatVoiceTipPanel>(TipPanelName, CameraLayer, SortOrder).OrNull();
        panel?.SetClickRectTransform(rt);
        panel?.SetActive(true);
    }

    public void HideVoiceTipPanel() => TipPanel.OrNull()?.SetActive(false);

    /// <summary>Sends the text that speech recognition found in the last message.</summary>
    public void SendSoundString(string? str)
    {
        if (_login.Transcription is not { } transcription) return;
        (_login.Transcription, _login.Recognition) = (null, default);
        if (string.IsNullOrEmpty(str)) return;
        transcription.m_voiceText = LuaCallCS.BlockKeywords(str[..Math.Min(str.Length, LongestTranscription)]);
        Networker.Instance.SendMessage(transcription);
    }

    private IEnumerator RequestMicPermission()
    {
        if (!App.HasPermission(Permission.Microphone)) yield return App.AskPermission(Permission.Microphone);
        m_HaveMicPermission = App.HasPermission(Permission.Microphone);
    }

    private void WatchRecording(float dt)
    {
        if (Input.Touches.Length > 1 || IsButtonGone)
            CancelRecord();
        else if ((m_RecordTime += dt) >= MAX_RECORD_TIME)
            FinishRecord();
    }

    // For example during a change of map. The button can't be released any more, but recording has to stop.
    private bool IsButtonGone => _isButtonHeld && _button.OrNull()?.GameObject.ActiveInHierarchy != true;

    private void DropRecording()
    {
        RecordTag = false;
        Microphone.Stop(null);
        EngineObject.Destroy(m_RecordClip);
        m_RecordClip = null;
    }

    private void Send(SoundClip recording)
    {
        // The unused rest of the buffer is all zeros.
        var samples = recording.Samples.AsSpan().TrimEnd(0f);
        var seconds = (samples.Length + recording.Rate - 1) / recording.Rate;
        if (seconds < ShortestMessage) return;
        var content = _login.CachedRecordData = SerializeAudio(samples);
        var announcement = new U2GS_VoiceChatInfo
        {
            m_channelID = (byte)m_CachedChannelID,
            m_receiverID = m_CachedReceiverID,
            m_voiceSeconds = (byte)seconds,
            m_voiceCacheIDList = [.. content.Chunk(VOICE_CONTENT_MAX_LENGTH).Select(SendChunk)],
            m_voiceTextID = ++m_GeneratedTextID,
        };
        Networker.Instance.SendMessage(announcement);
        (_login.Unannounced, _login.Key) = (_login.Key.IsAwaited ? _login.Unannounced + 1 : 1, PendingAnswer.Await());
        m_CheckLastTime?.Tell(m_CachedChannelID);
        if (WavWriter.Save("iat", recording)) Transcribe(announcement);
    }

    private void Transcribe(U2GS_VoiceChatInfo message)
    {
        // The texts of two messages can't be told apart, and one may be private.
        _login.Transcription = _login.Recognition.IsAwaited ? null : new()
        {
            m_channelID = message.m_channelID, m_receiverID = message.m_receiverID, m_voiceTextID = message.m_voiceTextID,
        };
        _login.Recognition = PendingAnswer.Await();
        PlatformToGame.Sound2String();
    }

    private uint SendChunk(byte[] chunk)
    {
        Networker.Instance.SendMessage(new U2GS_VoiceChatCache { m_voiceCacheID = ++m_GeneratedID, m_voiceContent = chunk });
        return m_GeneratedID;
    }
}
