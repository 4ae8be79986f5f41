using UniCinematic;

namespace Mirad;

// What needs the player's whole attention comes one after another: dialogues, cinematics, entrances of bosses, steps of the tutorial, and the
// end of a fight.
public partial class GameSceneManager
{
    private sealed partial class OfMap
    {
        public readonly Queue<(Action Begin, string? What)> WaitingForScreen = new();
    }

    /// <summary>Whether nothing runs that needs the player's whole attention.</summary>
    public bool IsScreenFree => !IsStoryRunning && !CSGuideManager.Instance.TakesScreen;

    /// <summary>The player can only watch, or read: the map isn't there yet, somebody talks, or there is a movie or a cinematic.</summary>
    internal bool IsStoryRunning => !HasArrived || IsTalking || Movie.IsPlaying || CinematicManager.Instance.HasScreen
        || BattleManager.Instance.Pause || localPlayer?.IsCinematicEnd() == false
        || _map is { CutScene: ECutSceneType.SimpleMoveAnimation } or { SlowMotion.Ended: false };

    /// <summary>Begins something that needs the player's whole attention: now, or after everything that asked for it before. What still waits is
    /// dropped with the map.</summary>
    /// <param name="begin">Has to see for itself whether it is still wanted.</param>
    /// <param name="what">If given, the same doesn't wait twice.</param>
    public void WhenScreenIsFree(Action begin, string? what = null)
    {
        if (what != null && _map.WaitingForScreen.Any(other => other.What == what)) return;
        _map.WaitingForScreen.Enqueue((begin, what));
        BeginWhatWaits();
    }

    private void BeginWhatWaits()
    {
        while (_map.WaitingForScreen.Count > 0 && IsScreenFree)
        {
            try
            {
                _map.WaitingForScreen.Dequeue().Begin();
            }
            catch (Exception e)
            {
                LogException(e);
            }
        }
    }
}
