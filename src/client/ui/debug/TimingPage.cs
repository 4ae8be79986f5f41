/*
 * Times the operations that a subclass supplies through Lines and shows the results as one text
 * when Do is pressed.
 */
namespace Mirad;

/// <summary>A page that measures some operations, repeated according to its slider.</summary>
public abstract class TimingPage : DebugTemplate
{
    protected TimingPage(GameObject template, string title, int least, int most) : base(template, title)
    {
        // The range of a subclass has to include 1000, the start value.
        OfferSlider(least, most, start: 1000);
        contentText.Value = "点击查看"; // "Tap to see"
    }

    public override void SliderCallback(float value) => infoSlider.Value = $"数量{(int)value}"; // "Count"

    /// <summary>
    /// With an iterator, the measurements run during this Concat, so the text changes only after
    /// the last one.
    /// </summary>
    public override void Do() => contentText.Value = string.Concat(Lines(Chosen));

    protected abstract IEnumerable<string> Lines(int count);

    protected static string Timed(string name, int count, Action<int> operation)
    {
        var took = MillisecondsOf(() =>
        {
            // The measured time includes the loop and the delegate calls.
            for (var i = 0; i < count; i++) operation(i);
        });
        return $"{name}：耗时 {took}\n"; // "Time"
    }
}
