/*
 * Fills a vertical dungeon list from one chapter, whose data the cells also read through Chapter
 * and Count to find their ids. It looks up the content and the template itself, moves the cells
 * down by a margin and stops the content from being dragged below its top.
 */
namespace Mirad;

/// <summary>The elite dungeons, the highest first. Its content is the child "scrollview/grid", the template of its cells "Image".</summary>
public sealed class UIScroller : DungeonList
{
    private const int DungeonsInAnOrder = 4;
    private const float TopMargin = 50;

    public UIScroller() => (_movement, cellPadiding, cellWidth, cellHeight, viewCount) = (Arrangement.Vertical, 9, 400, 130, 8);

    internal static DungeonChapterData? Chapter => DungeonChapterData.Get("15_1");

    /// <summary>
    /// A MaxOder of 3 gives 12 dungeons; without chapter data there are none.
    /// </summary>
    internal static int Count => DungeonsInAnOrder * (Chapter?.MaxOder ?? 0);

    public override Vector3 GetPosition(int i) => base.GetPosition(i) + (_movement == Arrangement.Vertical ? Vector3.Down * TopMargin : Vector3.Zero);

    public override void OnValueChange(Vector2 pos)
    {
        if (_movement == Arrangement.Vertical && _content != null && _content.AnchoredPosition.y < 0)
            _content.AnchoredPosition = _content.AnchoredPosition with { y = 0 };
        if (GetPosIndex() >= 0) base.OnValueChange(pos);
    }

    protected override int CountDungeons() => Count;

    protected override DungeonCell CellOf(GameObject made) => made.GetOrAdd<UIScrollIndex>();

    protected override void OnFirstFrame()
    {
        (_content, itemPrefab) = (Transform.Find("scrollview/grid") as RectTransform, LuaCallCS.GetChildObject(this, "Image"));
        // Sizes and fills the content, so the content and the template must have been found by
        // now.
        base.OnFirstFrame();
    }
}
