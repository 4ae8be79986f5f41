namespace Mirad;

/// <summary>The finger and the words that lead a newcomer.</summary>
public partial class GuidePanel : UIScene;
