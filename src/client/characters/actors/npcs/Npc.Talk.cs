/*
 * Runs an NPC's greeting as a state machine that UpdateTalk steps once per update: idle until the
 * player is in range, tryStart to decide, talking while the gesture plays, and end until the
 * player has left. TryTalk decides and stamps the static start time, against which IsPauseOver
 * measures. Gesture and Say each take a random entry from the NPC's row.
 */
using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// What an NPC says and does when the player comes near. All NPCs share one pause, so that they don't talk at the same time.
public partial class Npc
{
    public enum ETalkingState { idle, tryStart, talking, end }

    private const float DefaultTalkingCD = 8;
    // When an NPC last began to talk, in seconds since the start.
    private static float m_currentDeltaTime;

    private sealed partial class NpcLife
    {
        public bool Talks = true;
        public ETalkingState Talking;
    }

    /// <summary>
    /// The row is in thousandths of a second: 5000 gives a pause of 5 seconds.
    /// </summary>
    private static float m_globalDeltaTime => globalSetupData.Get("NpcCommonTalkCD") is { } row ? row.Param / 1000f : DefaultTalkingCD;

    private static bool IsPauseOver => Clock.RealTime - m_currentDeltaTime >= m_globalDeltaTime;

    private void UpdateTalk()
    {
        SetSimpleStaticShadowUpdatePosition(false);
        if (GameSceneManager.Instance.localPlayer is not { } player || NpcData is not { } row) return;
        var distance = player.GetSqrDistance2d(position);
        UserModelLOD = distance < GameConfigManager.Instance.hudVisualDistance ? ModelLODLevel.Default : ModelLODLevel.Hide;
        if (!_npcLife.Talks) return;
        // The distance is squared, so the range is too: with a range of 3, a player 2.9 away is
        // near (8.41 < 9), and one exactly 3 away is not.
        var near = distance < row.range * row.range;
        switch (_npcLife.Talking)
        {
            case ETalkingState.idle:
                if (near && animation != null) _npcLife.Talking = ETalkingState.tryStart;
                break;
            case ETalkingState.tryStart:
                TryTalk(row);
                break;
            case ETalkingState.talking:
                if (string.IsNullOrEmpty(row.animation) || !IsPlayEnd()) break;
                PlayDefaultAnimation(false);
                _npcLife.Talking = ETalkingState.end;
                break;
            case ETalkingState.end:
                // Both conditions are needed, so a player who stays beside the NPC isn't greeted
                // again.
                if (!near && IsPauseOver) _npcLife.Talking = ETalkingState.idle;
                break;
        }
    }

    private void TryTalk(NpcData row)
    {
        // An NPC with lines for the main task keeps them for the dialogue.
        if (IsInMainTask(row) || !IsPauseOver)
        {
            // A refused try also goes to the end state, so the next one has to wait until the
            // player has left.
            _npcLife.Talking = ETalkingState.end;
            return;
        }
        if (!string.IsNullOrEmpty(row.animation)) Gesture(row.animation.Split('|'));
        if (!string.IsNullOrEmpty(row.commonTalk))
        {
            if (TaskData.Get(TaskManager.Instance.GetCurrentTaskID())?.trigerid == row.ID) return;
            Say(row.commonTalk.Split('|'));
        }
        _npcLife.Talking = ETalkingState.talking;
        m_currentDeltaTime = Clock.RealTime;
    }

    private static bool IsInMainTask(NpcData row) =>
        TaskManager.Instance.GetMainTask()?.Row is { } task && (task.trigerid == row.ID || task.rewardtrigerid == row.ID);

    // {clip,slot,effect}
    private void Gesture(string[] gestures)
    {
        // "{wave,hand,glow}" gives three parts. Empty parts are dropped, so "{wave,,}" gives one
        // and is ignored, while "{wave,0,0}" plays the clip alone, as a slot or effect of one
        // character is skipped.
        var parts = gestures[Dice.Range(0, gestures.Length)].Split(['{', '}', ','], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length != 3) return;
        PlayAnimation(parts[0], WrapMode.Once);
        if (parts[1].Length > 1 && parts[2].Length > 1) PlayVFX(parts[2], parts[1], false);
    }

    // A text key and a sound, in turn.
    private void Say(string[] parts)
    {
        if (parts.Length < 2) return;
        // Picks the even index of a pair: four parts give 0 or 2, and an odd part at the end is
        // never chosen.
        var pair = Dice.Range(0, parts.Length / 2) * 2;
        var text = LuaCallCS.String0(parts[pair]);
        if (text.Length == 0) return;
        PopDialogManager.Instance.TryGetFreeText(gameObject!, m_code, text, Color.White, -1);
        SFXManager.Instance.Play2DSound(parts[pair + 1], false, 0, false, ESoundType.EST_MP3);
    }
}
