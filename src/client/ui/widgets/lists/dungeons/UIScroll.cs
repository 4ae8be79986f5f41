/*
 * Sets up the dungeon list as a horizontal one with up to five cells, whose length comes from
 * GameSceneManager.
 */
namespace Mirad;

/// <summary>The chapters of the team dungeons.</summary>
public sealed class UIScroll : DungeonList
{
    public UIScroll() => (_movement, cellPadiding, cellWidth, cellHeight, viewCount) = (Arrangement.Horizontal, 10, 266, 510, 5);

    protected override int CountDungeons() => GameSceneManager.Instance.teamCount;

    protected override DungeonCell CellOf(GameObject made) => made.GetOrAdd<UIScrollerIndex>();
}
