using UniCinematic;

namespace Mirad;

// What needs the player's whole attention comes one after another: dialogues, cinematics, entrances of bosses, steps of the tutorial, and the
// end of a fight.
public partial class GameSceneManager
{
    private readonly Queue<Action> _waitingForScreen = new();

    /// <summary>Whether the player looks at the map itself, and nothing else needs its whole attention.</summary>
    public bool IsScreenFree => IsLoadingAllOk && m_Dialogue == null && !TaskManager.Instance.IsCurrentTaskHideUI()
        && m_cutSceneType != ECutSceneType.SimpleMoveAnimation && !CinematicManager.Instance.HasScreen
        && !BattleManager.Instance.Pause && localPlayer?.IsCinematicEnd() != false && !CSGuideManager.Instance.OnGuide;

    /// <summary>Begins something that needs the player's whole attention: now, or after everything that asked for it before. What still waits is
    /// dropped with the map.</summary>
    /// <param name="begin">Has to see for itself whether it is still wanted.</param>
    public void WhenScreenIsFree(Action begin)
    {
        _waitingForScreen.Enqueue(begin);
        BeginWhatWaits();
    }

    private void BeginWhatWaits()
    {
        while (_waitingForScreen.Count > 0 && IsScreenFree)
        {
            try
            {
                _waitingForScreen.Dequeue()();
            }
            catch (Exception e)
            {
                LogException(e);
            }
        }
    }
}
