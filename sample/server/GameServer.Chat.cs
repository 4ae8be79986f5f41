/*
 * Relays text lines to every connected player and stores voice messages until clients ask for
 * them. A voice message arrives in steps: its pieces gather in client.VoicePieces, then a closing
 * message names them in order, moves them to _voices under a new key and broadcasts that key.
 * Clients later send the key to get the pieces. _voices serves the whole server and holds only the
 * latest messages.
 */
using Network.Messages;

namespace Mirad.Sample;

/// <summary>One channel for everybody, with text and voice messages. Clients fetch a voice message when it is played.</summary>
public sealed partial class GameServer
{
    private const int MaxLineLength = 200, MaxPieces = 8, MaxVoices = 50;
    private const uint VoiceNotFound = 1;

    /// <summary>
    /// New entries go to the end, so index 0 is the oldest message.
    /// </summary>
    private readonly OrderedDictionary<ulong, List<byte[]>> _voices = [];
    private ulong _lastVoice;

    private void RegisterChat()
    {
        _requests.On<U2GS_ChatInfo>((client, line) =>
        {
            if (client.Player is not { } player) return;
            if (line.m_content.Length is 0 or > MaxLineLength)
            {
                client.Peer.Send(new GS2U_ChatError { m_errorCode = 1 });
                return;
            }
            Broadcast(new GS2U_ChatInfo
            {
                m_channelID = line.m_channelID, m_senderID = player.Code, m_senderName = player.Name, m_senderSex = player.Hero.Sex,
                m_senderCareer = player.Hero.Career, m_senderLevel = player.Hero.Level, m_content = line.m_content,
                m_p1_list = line.m_p1_list, m_p2_list = line.m_p2_list, m_sendTime = Time,
            });
        });
        _requests.On<U2GS_VoiceChatCache>((client, piece) =>
        {
            // Once eight pieces wait, further ones are dropped, even one that would replace a
            // waiting ID, until a voice message clears them.
            if (client.VoicePieces.Count < MaxPieces) client.VoicePieces[piece.m_voiceCacheID] = piece.m_voiceContent;
        });
        _requests.On<U2GS_VoiceChatInfo>((client, voice) =>
        {
            // It may name one piece often.
            var pieces = (voice.m_voiceCacheIDList ?? []).Take(MaxPieces).Select(client.VoicePieces.GetValueOrDefault).OfType<byte[]>().ToList();
            // Cleared before the checks, so that a refused message leaves no pieces behind to mix
            // with the next one.
            client.VoicePieces.Clear();
            // Unknown IDs were filtered out and the list was cut to eight, so unequal counts mean
            // a missing piece or too long a list: nine IDs give at most eight pieces. A null list
            // gives zero pieces, which ends the test before its Count is read.
            if (client.Player is not { } player || pieces.Count == 0 || pieces.Count != voice.m_voiceCacheIDList!.Count)
                return;
            if (_voices.Count == MaxVoices) _voices.RemoveAt(0);
            _voices.Add(++_lastVoice, pieces);
            Broadcast(new GS2U_VoiceChatInfo
            {
                m_channelID = voice.m_channelID, m_senderID = player.Code, m_senderName = player.Name, m_senderSex = player.Hero.Sex,
                m_senderCareer = player.Hero.Career, m_senderLevel = player.Hero.Level, m_voiceKey = _lastVoice,
                m_voiceSeconds = voice.m_voiceSeconds, m_voiceCount = (byte)pieces.Count, m_sendTime = Time,
            });
        });
        _requests.On<U2GS_GetVoiceContent>((client, request) =>
        {
            var pieces = _voices.GetValueOrDefault(request.m_voiceKey);
            GS2U_GetVoiceContent Answer() =>
                new() { m_channelID = request.m_channelID, m_senderID = request.m_senderID, m_voiceKey = request.m_voiceKey };
            if (pieces == null)
            {
                var error = Answer();
                error.m_errorCode = VoiceNotFound;
                client.Peer.Send(error);
            }
            foreach (var (index, piece) in (pieces ?? []).Index())
            {
                // Each piece gets its own message, numbered from 1.
                var answer = Answer();
                (answer.m_voiceIndex, answer.m_voiceContent) = ((byte)(index + 1), piece);
                client.Peer.Send(answer);
            }
        });
    }

    private void Broadcast(BaseMessage message)
    {
        foreach (var player in _players.Values) player.Peer?.Send(message);
    }
}
