using VeRazov;

namespace Mirad;

// What the player says in a fight, and what bosses are made to say.
public sealed partial class BattleManager
{
    private const int TalkAtTime = 14, TalkAtStage = 15;

    private EnterMapSpeakType m_speakType;
    private SoundSource? m_bossSpeak;
    private Action? m_waitSpeak;

    private void InitSoundParam() => (m_speakType, m_bossSpeak, m_waitSpeak) = (EnterMapSpeakType.Normal, null, null);

    /// <summary>Says what the first words wait for.</summary>
    public void SetSpeakType(EnterMapSpeakType type) => m_speakType = type;

    /// <summary>Lets the player speak, if this is the moment that it waits for. It speaks once; after a dialogue it says nothing.</summary>
    public void EnterMapSpeak(EnterMapSpeakType type)
    {
        if (type == EnterMapSpeakType.DialogueEnd || type != m_speakType || Scene.IsGuideScene || Map?.Type != 1
            || MarryManager.Instance.isSelfLovers()) return;
        Say(row => row.EnterSound);
        m_speakType = EnterMapSpeakType.None;
    }

    private static void Say(Func<CharacterSwitchData, string?> lines)
    {
        if (Scene.localPlayer is not { } player || CharacterSwitchData.Get((int)player.dataId) is not { } row || lines(row) is not { Length: > 0 } text) return;
        var choice = text.Split('|');
        SFXManager.Instance.Play2DSound(choice[Dice.Range(0, choice.Length)]);
    }

    /// <summary>The last words of a boss, which the player's wait for.</summary>
    public void SetBossSpeak(SoundSource? source) => m_bossSpeak = source;

    public void GameOverSpeak(bool won)
    {
        m_waitSpeak = () => Say(row => won ? row.VictorySound : row.FailedSound);
        UpdateGameOverSpeak();
    }

    private void UpdateGameOverSpeak()
    {
        if (m_waitSpeak is not { } speak || m_bossSpeak.OrNull()?.IsPlaying == true) return;
        m_waitSpeak = null;
        speak();
    }

    /// <summary>Counts the last seconds before a fight; 0 begins it.</summary>
    public void PlayBattleCountSound(int seconds)
    {
        if (seconds is >= 0 and <= 5) SFXManager.Instance.Play2DSound(seconds == 0 ? "Sounds/speech/PVP_Battle_START" : $"Sounds/speech/PVP_Count_0{seconds}");
    }

    private void BossTalkWithTime(int seconds) => Talk(TalkAtTime, param => param is [var at, ..] && at == seconds);

    public void BossTalkWithStage(int done, int passed) =>
        Talk(TalkAtStage, param => param is [var first, var second, ..] && first == done && second == passed);

    private static void Talk(int type, Predicate<List<int>> isDue)
    {
        foreach (int id in Map?.MonsterTalk ?? [])
        {
            if (MonsterTalkData.Get(id) is not { PlayParam: [{ } param, ..] } row || row.PlayType != type || !isDue(param)) continue;
            BattleUIManager.Instance.BossTalk(row.ID);
            return;
        }
    }
}
