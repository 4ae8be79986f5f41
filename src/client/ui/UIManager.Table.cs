namespace Mirad;

// The table of panels.
public sealed partial class UIManager
{
    private readonly Dictionary<string, UIPrefabInfo> m_dicUIPrefabPath = [];

    /// <summary>Reads the table of panels. The start-up calls it once.</summary>
    public void LoadUIPrefabSpriteInfo() => Unbuilt.Report();
}
