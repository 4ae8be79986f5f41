namespace Mirad;

/// <summary>A chapter in a <see cref="UIScroll"/>, represented by its first dungeon.</summary>
public sealed class UIScrollerIndex : DungeonCell
{
    protected override string Filler => "AddTeamPrefabs_Init";

    protected override int? DungeonAt(int index) => DungeonChapterData.Get($"4_{index + 1}")?.DunInitID is [var first, ..] ? first : null;
}
