using System.Collections;

namespace Mirad;

/// <summary>Scrolls rows of a list into view. A row's parent is the content of the list, its grandparent the list.</summary>
public static partial class LuaCallCS
{
    private readonly record struct ListRow(RectTransform Row, RectTransform Content, RectTransform View, ScrollRect Scroll)
    {
        public static ListRow? Of(EngineObject? obj)
        {
            var row = Rect(obj);
            var content = row != null ? row.Parent as RectTransform : null;
            var view = content != null ? content.Parent as RectTransform : null;
            var scroll = TargetComponent<ScrollRect>(view);
            return scroll == null ? null : new(row!, content!, view!, scroll);
        }

        public float Top => -Row.AnchoredPosition.y - Row.SizeDelta.y / 2;
    }

    /// <summary>Scrolls a row to the top of its list, within the scroll range.</summary>
    public static void ScorllToTop(EngineObject? obj)
    {
        if (ListRow.Of(obj) is not { } list) return;
        var group = list.Content.GameObject.Get<RowLayoutGroup>() ?? throw new InvalidOperationException($"{list.Content.Name} has no rows.");
        var top = Math.Min(list.Top - group.Padding.Top, list.Content.SizeDelta.y - list.View.SizeDelta.y);
        list.Content.AnchoredPosition = new(list.Content.AnchoredPosition.x, Math.Max(top, 0));
    }

    /// <summary>Scrolls an entry to the left end of its list, within the scroll range.</summary>
    public static void ScorllToPosition(EngineObject? obj)
    {
        if (ListRow.Of(obj) is not { } list) return;
        var group = list.Content.GameObject.Get<ColumnLayoutGroup>() ?? throw new InvalidOperationException($"{list.Content.Name} has no columns.");
        var left = group.Padding.Left - (list.Row.AnchoredPosition.x - list.Row.SizeDelta.x / 2);
        var end = Math.Min(list.View.SizeDelta.x - list.Content.SizeDelta.x, 0);
        list.Content.AnchoredPosition = new(Math.Max(left, end), list.Content.AnchoredPosition.y);
    }

    /// <summary>Scrolls a cell of a grid into view.</summary>
    /// <param name="scTime">The duration in frames; 0 scrolls immediately.</param>
    /// <returns>True if the grid is scrolling now.</returns>
    public static bool ScrollGridToPosition(EngineObject? obj, int scTime = 0)
    {
        if (ListRow.Of(obj) is not { } list) return false;
        list.Scroll.StopMovement();
        var (current, height, size) = (list.Content.AnchoredPosition.y, list.View.SizeDelta.y, list.Row.SizeDelta.y);
        var bottom = list.Top + size;
        if (current <= list.Top && current + height >= bottom) return false;
        if (list.Content.GameObject.Get<GridLayoutGroup>() is not { } grid)
        {
            Log.Error("找不到Layout"); // "Layout not found"
            return false;
        }
        var goal = list.Top + grid.Padding.Bottom + (current > list.Top ? 0 : size - height);
        var length = list.Content.SizeDelta.y;
        if (height > goal + length) goal = height - length;
        var end = new Vector2(list.Content.AnchoredPosition.x, Math.Min(Math.Max(goal, -length), length - height));
        if (scTime != 0) return Glide(list.Content, end, scTime);
        list.Content.AnchoredPosition = end;
        return false;
    }

    /// <summary>Scrolls the content of a list or grid so that a row is at its top.</summary>
    public static void ScrollYToIndexPos(Transform? itemListTf, Transform? toItemTf, int moveFrame = 0)
    {
        if (itemListTf == null || toItemTf == null) return;
        var row = (RectTransform)toItemTf;
        var top = Math.Abs(row.AnchoredPosition.y);
        if (row.Pivot == new Vector2(0.5f, 0.5f))
        {
            if (itemListTf.GameObject.Get<GridLayoutGroup>() is not { } grid) top -= row.Rect.Height / 2;
            else top = top > grid.Padding.Top + grid.CellSize.y ? top - (grid.CellSize.y + grid.Spacing.y) / 2 : 0;
        }
        // A row that isn't laid out yet lies at the very top.
        top = Math.Max(top, 0);
        if (moveFrame == 0) SetAnchoredPosition(itemListTf, 0, top);
        else Glide((RectTransform)itemListTf, new(((RectTransform)itemListTf).AnchoredPosition.x, top), moveFrame);
    }

    /// <summary>Stops a list and scrolls it back to its start.</summary>
    public static void RestScorllRect(EngineObject? obj)
    {
        var content = Rect(obj);
        if (content == null || content.Parent == null) return;
        if (content.Parent.GameObject.Get<ScrollRect>() is { } scroll) scroll.StopMovement();
        content.AnchoredPosition = new(content.AnchoredPosition.x, 0);
    }

    private static bool Glide(RectTransform rect, Vector2 end, int frames)
    {
        Common.Root.UILoadingCoro.OrNull()?.StartTask(SetTransPosition(rect, end, frames));
        return true;
    }

    /// <summary>A coroutine that moves an object in a number of frames with acceleration. It ends early if the object is hidden.</summary>
    public static IEnumerator SetTransPosition(RectTransform? rect, Vector2 posend, int fram)
    {
        yield return Wait.EndOfFrame;
        for (var frame = 0; frame <= fram && rect != null && rect.GameObject.ActiveSelf; frame++)
        {
            rect.AnchoredPosition = Vector2.Lerp(rect.AnchoredPosition, posend, fram == 0 ? 1 : (float)frame / fram);
            yield return Wait.EndOfFrame;
        }
    }

    /// <summary>Called with each scroll movement, with true if the list is scrolled past the offset. Replaces an earlier function.</summary>
    public static void OnIsScrollRectScrollingListener(ScrollRect? scrollRect, LuaFunction? luaf, double offsetX, double offsetY)
    {
        if (scrollRect == null) return;
        scrollRect.Listener = position =>
        {
            if (scrollRect != null && scrollRect.Content != null)
                luaf?.Tell(position.y * scrollRect.Content.SizeDelta.y > offsetY);
        };
    }
}
