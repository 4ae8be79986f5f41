/*
 * Numbers that a panel can take as its canvas's SortingOrder through UIScene.Init; on the same
 * camera layer a higher number is drawn over a lower one.
 */
namespace Mirad;

/// <summary>Sorting orders of panels.</summary>
public sealed class UISceneChain
{
    public const int TextFollowPanel = 80;
    public const int BattleBasePanel = 90;
    public const int MainInterfaceChain = 98;

    /// <summary>The default.</summary>
    public const int UnDefine = 100;
    public const int FBSceneChain = 126;
    public const int FBSettle = 132;
    public const int CinematicPanel = 1100;
    public const int MessageBoxPanel = 1500;
    public const int GameLoadingPanel = 1800;
}
