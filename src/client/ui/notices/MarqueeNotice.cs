namespace Mirad;

/// <summary>Scrolls announcements across a strip, one at a time. Without any, it is off the screen.</summary>
public sealed class MarqueeNotice : UIScene
{
    /// <summary>The duration for a text of any length, in seconds.</summary>
    private const float waitTime = 12;

    private const float Pause = 0.5f;

    /// <summary>Enough for three hours.</summary>
    private const int MostTimes = 1000;

    private static readonly Vector3 startpos = new(600, 0, 0);

    [Child("Image/text_1")] private readonly Text text1 = null!;

    private readonly Queue<string> MarqueeNoticeData = [];
    private State curState;
    private Vector3 endpos;
    private float goneTime;

    private enum State { Between, Idle, Measuring, Crossing }

    /// <param name="show">How often the text is shown.</param>
    public void ShowMarquee(string? str, int show = 1)
    {
        for (var i = 0; i < Math.Min(show, MostTimes) && !string.IsNullOrEmpty(str); i++) MarqueeNoticeData.Enqueue(str);
        var isUnderWay = curState is State.Measuring or State.Crossing;
        Transform.LocalPosition = MarqueeNoticeData.Count > 0 || isUnderWay ? Vector3.Zero : ImpossiblePosition;
    }

    /// <summary>Removes the queued texts. The current one continues to its end.</summary>
    public void ClearMarquee()
    {
        MarqueeNoticeData.Clear();
        if (curState == State.Idle) curState = State.Between;
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        LetFingersThrough();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        text1.Transform.LocalPosition = startpos;
    }

    protected override void OnFrame()
    {
        goneTime += Clock.Delta;
        switch (curState)
        {
            case State.Between when MarqueeNoticeData.Count == 0:
                Transform.LocalPosition = ImpossiblePosition;
                curState = State.Idle;
                break;
            case State.Between when goneTime > Pause:
                curState = State.Idle;
                break;
            case State.Idle when MarqueeNoticeData.TryDequeue(out var next):
                Begin(next, State.Measuring);
                break;
            case State.Measuring: // The layout has computed the text's width by now.
                endpos = new(-text1.RectTransform.Rect.Width, 0, 0);
                curState = State.Crossing;
                break;
            case State.Crossing when goneTime >= waitTime:
                Begin("", State.Between);
                break;
            case State.Crossing:
                text1.Transform.LocalPosition = Vector3.Lerp(startpos, endpos, goneTime / waitTime);
                break;
        }
    }

    private void Begin(string text, State state)
    {
        text1.Value = text;
        text1.Transform.LocalPosition = startpos;
        (curState, goneTime) = (state, 0);
    }
}
