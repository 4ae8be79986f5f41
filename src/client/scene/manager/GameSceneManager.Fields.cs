using Common;

namespace Mirad;

public partial class GameSceneManager
{
    public const int CinematicPlayTypeIndex = 0, CinematicPlayTaskIdIndex = 1, CinematicPlayIndexNum = 2;

    /// <summary>What is updated instead of the world during a cut-scene.</summary>
    public enum ECutSceneType { Undefine = 0, SimpleMoveAnimation = 1, Cinematic = 2 }

    /// <summary>How the last game on the map ended.</summary>
    public enum EGameEndType { Undefine = 0, Win = 1, TimeOut = 2, Death = 3 }

    private Teleportation? _teleportation;
    private int m_moveWayPointId;

    // What holds the world back.
    private ECutSceneType m_cutSceneType;
    internal bool m_isPlayedEndCinematic;
    private EGameEndType m_gameEndType;
    private bool m_isDealSettleFolw;
    private TimedTask? m_delayPlayEndCinematic;
}
