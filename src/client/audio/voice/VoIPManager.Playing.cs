using System.Globalization;
using Network;
using Network.Messages;

namespace Mirad;

public sealed partial class VoIPManager
{
    /// <summary>Per channel.</summary>
    private const int MAX_CACHE_COUNT = 20;

    private sealed partial class OfLogin
    {
        // For each channel, the keys of its last messages, oldest first, and the slots in which they are stored.
        public readonly Dictionary<short, List<string>> VoiceKeyCache = [];
        public readonly Dictionary<short, List<sbyte>> VoiceValueCache = [];

        public ulong ReceiveVoiceKey;
        public byte[]?[] ReceiveVoice = [];
    }

    private SoundSource? m_AudioSource;
    private float m_PlayTime;

    public bool IsPlayingAudio => m_PlayTime > 0;

    /// <summary>Plays a stored message immediately; otherwise requests it from the server and plays it on arrival.</summary>
    public void PlayVoice(int channelID, ulong senderID, ulong key) => PlayOrRequest((byte)channelID, senderID, key);

    /// <summary>Only for the team channel. Returns the length in seconds of a message that starts playing now, otherwise 0.</summary>
    public float PlayTeamVoice(int channelID, ulong senderID, ulong key) =>
        channelID == (int)ChatChannels.Channel_Team ? PlayOrRequest((byte)channelID, senderID, key) : 0;

    /// <summary>Stores the last sent message under the key that the server has assigned, unless the key may be that of an earlier one.</summary>
    public void TryCacheLocalVoiceData(int channelID, ulong key)
    {
        if (_login.Unannounced <= 1 && _login.CachedRecordData is { } sent) Store((byte)channelID, key, sent);
        _login.Unannounced = Math.Max(_login.Unannounced - 1, 0);
    }

    public void ReqVoiceContent(int channelID, string senderID, string key) =>
        ReqVoiceContent(channelID, ulong.Parse(senderID, CultureInfo.InvariantCulture), ulong.Parse(key, CultureInfo.InvariantCulture));

    /// <summary>Downloads one message at a time: remaining pieces of an earlier one are discarded.</summary>
    public void ReqVoiceContent(int channelID, ulong senderID, ulong key)
    {
        // The chat scripts were told the number of pieces when the message was announced.
        var answer = LuaScriptManager.GetInstance().CallPushWithArrays("NewChatManager.GetVoiceCount", key,
            channelID == (int)ChatChannels.Channel_Private);
        var count = answer is [IConvertible pieces, ..] ? (byte)pieces.ToInt64(CultureInfo.InvariantCulture) : 0;
        if (count == 0) return;
        (_login.ReceiveVoiceKey, _login.ReceiveVoice) = (key, new byte[count][]);
        Networker.Instance.SendMessage(new U2GS_GetVoiceContent { m_channelID = (byte)channelID, m_senderID = senderID, m_voiceKey = key });
    }

    public List<string> GetVoiceKeyCache(short channel) =>
        _login.VoiceKeyCache.TryGetValue(channel, out var keys) ? keys : _login.VoiceKeyCache[channel] = [];

    public List<sbyte> GetVoiceValueCache(short channel) =>
        _login.VoiceValueCache.TryGetValue(channel, out var slots) ? slots : _login.VoiceValueCache[channel] = [];

    private float PlayOrRequest(byte channel, ulong senderID, ulong key)
    {
        // The player wants to hear this one, and not the one that may still be on its way.
        _login.ReceiveVoice = [];
        // Takes the newest entry: a message whose file couldn't be read has been fetched and stored a second time.
        var index = GetVoiceKeyCache(channel).LastIndexOf($"{key}");
        if (index >= 0 && GameDataManager.Instance.ReadVoiceData(channel, GetVoiceValueCache(channel)[index]) is { } stored)
            return PlayCachedVoice(key, stored);
        ReqVoiceContent(channel, senderID, key);
        return 0;
    }

    private void GetVoiceContent(GS2U_GetVoiceContent? piece)
    {
        if (piece is null) return;
        if (piece.m_errorCode != 0)
            Log.Error($"U2GS_GetVoiceContent ErrorCode:{piece.m_errorCode}");
        else if (piece.m_voiceKey == _login.ReceiveVoiceKey && piece.m_voiceIndex >= 1 && piece.m_voiceIndex <= _login.ReceiveVoice.Length)
            Assemble(piece);
    }

    private void Assemble(GS2U_GetVoiceContent piece)
    {
        _login.ReceiveVoice[piece.m_voiceIndex - 1] = piece.m_voiceContent;
        if (_login.ReceiveVoice.Contains(null)) return;
        byte[] content = [.. _login.ReceiveVoice.SelectMany(chunk => chunk!)];
        _login.ReceiveVoice = [];
        if (PlayCachedVoice(piece.m_voiceKey, content) > 0) Store(piece.m_channelID, piece.m_voiceKey, content);
    }

    private void Store(byte channel, ulong key, byte[] content)
    {
        if (GameDataManager.Instance.WriteVoiceData(channel, content))
            SetKeyValuePair(channel, key, GameDataManager.Instance.GetVoiceIndex(channel));
    }

    private void SetKeyValuePair(short channelID, ulong voiceKey, sbyte localTag)
    {
        var (keys, slots) = (GetVoiceKeyCache(channelID), GetVoiceValueCache(channelID));
        if (keys.Count == MAX_CACHE_COUNT)
        {
            keys.RemoveAt(0);
            slots.RemoveAt(0);
        }
        keys.Add($"{voiceKey}");
        slots.Add(localTag);
    }

    private float PlayCachedVoice(ulong key, byte[] content)
    {
        if (m_AudioSource == null) return 0;
        try
        {
            m_AudioSource.Clip = GetAudioClip($"{key}", content);
        }
        catch (InvalidDataException e)
        {
            Log.Error($"The voice message {key} cannot be played: {e.Message}");
            return 0;
        }
        m_AudioSource.Play();
        SFXManager.Instance.Mute(true);
        return m_PlayTime = m_AudioSource.Clip.Length;
    }
}
