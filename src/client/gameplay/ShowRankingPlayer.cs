namespace Mirad;

/// <summary>The statues of the best players.</summary>
public static partial class ShowRankingPlayer
{
    public static void RequireRankingData() => Unbuilt.Report();
    public static void DestoryLingDiModel() => Unbuilt.Report();
}
