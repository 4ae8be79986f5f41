using System.Runtime.InteropServices;

namespace Mirad;

/// <summary>The event after which a character speaks when entering a map.</summary>
public enum EnterMapSpeakType { None = 0, Normal = 1, DialogueEnd = 2, CinemaEnd = 3 }

// The voice lines of the player and of bosses during a fight.
public sealed partial class BattleManager
{
    private const int TalkAtTime = 14, TalkAtStage = 15;

    private sealed partial class OfMap
    {
        public EnterMapSpeakType SpeakType = EnterMapSpeakType.Normal;
        public SoundSource? BossSpeak;
        public bool AwaitsBoss;
        public Action? LastWords;
        public int NextTalkSecond;
    }

    /// <summary>Says what the first words wait for.</summary>
    public void SetSpeakType(EnterMapSpeakType type) => _map.SpeakType = type;

    /// <summary>Plays the player's line if it has been waiting for this event. It is played once, and not after a dialogue.</summary>
    public void EnterMapSpeak(EnterMapSpeakType type)
    {
        if (type != EnterMapSpeakType.DialogueEnd && type == _map.SpeakType && !Scene.IsGuideScene && Map?.Type == (int)ESceneMapType.GamePlay)
            PlayEnterMapSpeak();
    }

    public void PlayEnterMapSpeak()
    {
        if (MarryManager.Instance.isSelfLovers()) return;
        RandomPlayBattleSound();
        _map.SpeakType = EnterMapSpeakType.None;
    }

    public void RandomPlayBattleSound() => SayOneOf(Voice?.EnterSound);

    public void PlayGameOverSpeak(bool isWin) => SayOneOf(isWin ? Voice?.VictorySound : Voice?.FailedSound);

    private static CharacterSwitchData? Voice => Scene.localPlayer is { } player ? CharacterSwitchData.Get(player.dataId) : null;

    private static void SayOneOf(string? lines)
    {
        if (lines?.Split('|') is { } choice) SFXManager.Instance.Play2DSound(choice[Dice.Range(0, choice.Length)]);
    }

    /// <summary>The boss's last line; the player's line waits for its end.</summary>
    public void SetBossSpeak(SoundSource? source) => _map.BossSpeak = source;

    public void GameOverSpeak(bool isWin)
    {
        _map.AwaitsBoss = _map.BossSpeak != null && _map.BossSpeak.IsPlaying;
        if (_map.AwaitsBoss) _map.LastWords = () => PlayGameOverSpeak(isWin);
        else PlayGameOverSpeak(isWin);
    }

    // The sources are destroyed with the map, and the speech ends with them.
    private void UpdateGameOverSpeak()
    {
        if (!_map.AwaitsBoss || _map.BossSpeak == null || _map.BossSpeak.IsPlaying) return;
        _map.LastWords?.Invoke();
        (_map.AwaitsBoss, _map.LastWords) = (false, null);
    }

    /// <summary>Plays the countdown before a fight; 0 is the start.</summary>
    public void PlayBattleCountSound(int seconds)
    {
        if (seconds is >= 0 and <= 5)
            SFXManager.Instance.Play2DSound(seconds == 0 ? "Sounds/speech/PVP_Battle_START" : $"Sounds/speech/PVP_Count_0{seconds}");
    }

    private static void BossTalkWithTime(int seconds) => Talk(TalkAtTime, [seconds]);

    public void BossTalkWithStage(int done, int passed) => Talk(TalkAtStage, [done, passed]);

    /// <summary>Shows the map's first dialogue of that type whose parameters start with these.</summary>
    private static void Talk(int type, ReadOnlySpan<int> moment)
    {
        if (Map?.MonsterTalk is not { } talks) return;
        foreach (var id in talks)
        {
            if (MonsterTalkData.Get(id) is not { PlayParam: [{ } param, ..] } row || row.PlayType != type) continue;
            if (!CollectionsMarshal.AsSpan(param).StartsWith(moment)) continue;
            BattleUIManager.Instance.BossTalk(row.ID);
            return;
        }
    }
}
