namespace Mirad;

public partial class BattleUIManager
{
    /// <summary>No panels are made while a full-screen view has the screen for itself.</summary>
    public bool m_isPauseCreate { get; set; }
}
