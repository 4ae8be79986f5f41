/*
 * Turns a list index into the id of an elite dungeon, and runs a script function for the cell on
 * its first frame.
 */
namespace Mirad;

/// <summary>An elite dungeon in a <see cref="UIScroller"/>.</summary>
public sealed class UIScrollIndex : DungeonCell
{
    protected override string Filler => "AddElitePrefabs_Init";

    /// <summary>
    /// Counts down from the highest id: with a lowest id of 100 and 8 dungeons, index 0 gives 107
    /// and index 7 gives 100.
    /// </summary>
    protected override int? DungeonAt(int index) => UIScroller.Chapter?.DunInitID is [var lowest, ..] ? lowest + UIScroller.Count - index - 1 : null;

    protected override void OnFirstFrame()
    {
        using var begins = FunctionNamed("EliteVfxInit");
        begins?.Tell(GameObject);
    }
}
