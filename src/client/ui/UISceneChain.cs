namespace Mirad;

/// <summary>Sorting orders that code refers to by name.</summary>
public sealed class UISceneChain
{
    public const int TextFollowPanel = 80;
    public const int BattleBasePanel = 90;
    public const int MainInterfaceChain = 98;

    /// <summary>What a panel gets when nobody asks for anything else.</summary>
    public const int UnDefine = 100;
    public const int FBSceneChain = 126;
    public const int FBSettle = 132;
    public const int CinematicPanel = 1100;
    public const int MessageBoxPanel = 1500;
    public const int GameLoadingPanel = 1800;
}
