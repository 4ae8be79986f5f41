namespace Mirad;

/// <summary>The frame around a widget, and the speech bubble that points at it.</summary>
internal sealed class GuidePointer
{
    private const int BubbleCount = 8;
    private const float Margin = 5;

    // The distance by which a speech bubble moves up and down, or sideways.
    private static readonly Vector3 v3yt = new(0, 20.102f, 0), v3xt = new(20.102f, 0, 0);

    private readonly Image lightBox;
    private readonly RectTransform arrTrans;
    private readonly RectTransform[] arrItems;
    private int _bubble;
    private float m_imageTime;

    /// <param name="arrows">The parent of a bubble for each side and corner: "arr1" to "arr8".</param>
    public GuidePointer(Image frame, RectTransform arrows)
    {
        (lightBox, arrTrans) = (frame, arrows);
        arrItems = [.. Enumerable.Range(1, BubbleCount).Select(n => arrows.At<RectTransform>($"arr{n}"))];
        Hide();
    }

    public void Hide()
    {
        lightBox.GameObject.SetActive(false);
        foreach (var bubble in arrItems) bubble.GameObject.SetActive(false);
    }

    /// <summary>Sets the look and the text of a step, without showing it yet.</summary>
    public void Prepare(GuideData step)
    {
        Hide();
        m_imageTime = 0;
        _bubble = Math.Clamp(step.bust, 1, BubbleCount);
        arrItems[_bubble - 1].Write("Text", LuaCallCS.String0(step.guide_text));
        if (!string.IsNullOrEmpty(step.guideCase)) SpriteLoader.SetSprite(lightBox, "Atlas68/" + step.guideCase);
    }

    /// <summary>Keeps the frame and the bubble on the widget, while the frame shrinks to its size.</summary>
    public void Follow(RectTransform target, float dt)
    {
        lightBox.GameObject.SetActive(true);
        Cover(lightBox.RectTransform, target);
        Cover(arrTrans, target);
        var tuning = GameConfigManager.Instance;
        m_imageTime += dt * tuning.scaleSpeed;
        lightBox.Transform.LocalScale = Vector3.One * Numbers.Lerp(tuning.scaleBegin, tuning.scaleEnd, Numbers.Clamp01(m_imageTime));
        if (!arrItems[_bubble - 1].GameObject.ActiveSelf) ShowBubble(arrItems[_bubble - 1]);
    }

    private void ShowBubble(RectTransform bubble)
    {
        bubble.GameObject.SetActive(true);
        bubble.AnchoredPosition = Vector2.Zero;
        var way = _bubble is 3 or 4 or 7 or 8 ? v3xt : v3yt;
        var motion = bubble.GameObject.GetOrAdd<GuideArrPosition>();
        (motion.from, motion.to) = (bubble.LocalPosition + way, bubble.LocalPosition - way);
        motion.Begin();
    }

    /// <summary>Slightly larger than the other, with the same pivot.</summary>
    public static void SetRectTransformSize(RectTransform trans, RectTransform newSizeTrans)
    {
        trans.Pivot = newSizeTrans.Pivot;
        trans.SizeDelta += newSizeTrans.Rect.Size + new Vector2(Margin, Margin) - trans.Rect.Size;
    }

    /// <summary>Places a rectangle over a widget of any canvas.</summary>
    public static void Cover(RectTransform rect, RectTransform widget)
    {
        SetRectTransformSize(rect, widget);
        if (ScreenPoint(widget) is { } point && Canvas.Above(rect).OrNull() is { } canvas)
            rect.Position = canvas.ScreenToWorld(point);
    }

    /// <summary>Each UI layer has its own camera, so positions can only be compared on the screen. Null for a widget that no camera draws.</summary>
    public static Vector2? ScreenPoint(RectTransform widget) =>
        Canvas.Above(widget).OrNull()?.ViewCamera.OrNull() is { } camera ? (Vector2)camera.WorldToScreen(widget.Position) : null;
}
