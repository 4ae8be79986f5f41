using Network;
using Network.Messages;
using VoIP.Core;

namespace Mirad;

/// <summary>Voice messages of the chat: records, sends, downloads and plays them. All other sounds are muted meanwhile.</summary>
public sealed partial class VoIPManager : Singleton<VoIPManager>
{
    private const BandMode m_BandwidthMode = BandMode.Narrow;
    private const float m_Gain = 1;

    /// <summary>What belongs to one character's time in the game. Each character has files of its own.</summary>
    private sealed partial class OfLogin;

    private OfLogin _login = new();

    private NetMessageReg? _handlers;

    public int RecordFrequency => VoIPAudioClipCompressor.FrequencyOf(m_BandwidthMode);

    public override void Initialize()
    {
        var speaker = new GameObject("[VoiceChatAudioSource]");
        speaker.Transform.SetParent(SFXSystem.Instance.Transform, false);
        m_AudioSource = speaker.Add<SoundSource>();
        _handlers = new(NetMessageReg.Bind<GS2U_GetVoiceContent>(GetVoiceContent));
    }

    public override void Uninitialize()
    {
        _handlers?.Dispose();
        DropRecording();
        EngineObject.Destroy(m_AudioSource.OrNull()?.GameObject);
    }

    /// <summary>The character leaves the game.</summary>
    public void BackToLogin()
    {
        if (RecordTag) CancelRecord();
        _login = new();
    }

    public void Update(float dt)
    {
        m_PlayTime = Math.Max(0, m_PlayTime - dt);
        if (RecordTag) WatchRecording(dt);
        if (!RecordTag && !IsPlayingAudio) SFXManager.Instance.Mute(false);
    }

    public byte[] SerializeAudio(ReadOnlySpan<float> sourceData) => VoIPAudioClipCompressor.CompressAudioData(sourceData, 1, m_BandwidthMode, 1);

    /// <exception cref="InvalidDataException"/>
    public SoundClip GetAudioClip(string tag, byte[] sourceData) =>
        VoIPAudioClipCompressor.DecompressAudioClip(tag, sourceData, 1, m_BandwidthMode, m_Gain);
}
