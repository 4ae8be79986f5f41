namespace Mirad;

/// <summary>Scrolls announcements across a strip, one at a time.</summary>
public sealed class MarqueeNotice : UIScene
{
    public void ShowMarquee(string text, int times) => Unbuilt.Report();

    public void ClearMarquee() => Unbuilt.Report();
}
