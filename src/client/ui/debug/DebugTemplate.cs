/*
 * Clones a template object into one page of the debug panel and binds its child controls to
 * overridable methods. The constructor leaves the page, the slider and the check box hidden. A
 * subclass then prepares the controls it needs with OfferSlider or OfferToggle, and Active or
 * Enable shows the page. Clicks reach Do and Cancel, and slider moves reach SliderCallback.
 */
using System.Diagnostics;
using Common;

namespace Mirad;

/// <summary>A page of the debug panel: a title, a text, two buttons, and optionally a slider and a check box.</summary>
public abstract class DebugTemplate
{
    protected readonly GameObject obj;
    protected readonly Text contentText;
    protected readonly Slider paramSlider;
    protected readonly Text infoSlider;
    protected readonly Toggle selectedToggle;

    protected DebugTemplate(GameObject template, string title)
    {
        obj = EngineObject.Clone(template, template.Transform.Parent!);
        obj.Name = GetType().Name;
        KivoUtils.Reset(obj.Transform);
        obj.Transform.Write("Title", title);
        contentText = obj.Transform.At<Text>("Content");
        paramSlider = obj.Transform.At<Slider>("ControlParam");
        infoSlider = obj.Transform.At<Text>("ControlParam/Text");
        selectedToggle = obj.Transform.At<Toggle>("Selected");
        // These handlers are bound to the subclass's overrides, although the subclass's
        // constructor body has not run yet.
        obj.Transform.At<Button>("Do").Clicked.Add(Do);
        obj.Transform.At<Button>("Cancel").Clicked.Add(Cancel);
        paramSlider.Changed.Add(SliderCallback);
        selectedToggle.GameObject.SetActive(false);
        paramSlider.GameObject.SetActive(false);
        obj.SetActive(false);
    }

    /// <summary>The slider's value.</summary>
    protected int Chosen => (int)paramSlider.Value;

    protected static string Memory => Profile.MemoryInfo("内存信息:"); // "Memory"

    public virtual void Active(bool active) => Enable(active, active);

    /// <summary>Shows or hides the page. A hidden page releases its resources.</summary>
    public virtual void Enable(bool enable, bool enableSlider)
    {
        // Runs at each hide, even if Do was never pressed, so an override of Cancel must cope with
        // having nothing to release.
        if (!enable) Cancel();
        obj.SetActive(enable);
        paramSlider.GameObject.SetActive(enableSlider);
    }

    public virtual void SliderCallback(float value) => infoSlider.Value = $"{(int)value}";

    public virtual void Update(float dt) { }

    public abstract void Do();

    public virtual void Cancel() { }

    public T? GetChildComponent<T>(string pathName) where T : Component => obj == null ? null : obj.Transform.Find(pathName).OrNull()?.Get<T>();

    /// <summary>
    /// The tuple assigns from left to right, so the start value comes last, when the range is
    /// already set. The slider stays hidden until Enable shows it.
    /// </summary>
    protected void OfferSlider(int least, int most, int start)
    {
        (paramSlider.WholeNumbers, paramSlider.Max, paramSlider.Min, paramSlider.Value) = (true, most, least, start);
        // Fills the label at once, without relying on the assignment to raise Changed.
        SliderCallback(paramSlider.Value);
    }

    protected void OfferToggle(string label)
    {
        obj.Transform.Write("Selected/Text", label);
        selectedToggle.On = false;
        selectedToggle.GameObject.SetActive(true);
    }

    protected static double MillisecondsOf(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return MillisecondsSince(start);
    }

    /// <summary>
    /// The start must come from Stopwatch.GetTimestamp, whose ticks are not milliseconds. Three
    /// decimals are kept: 1.23456 ms becomes 1.235.
    /// </summary>
    protected static double MillisecondsSince(long start) => Math.Round(Stopwatch.GetElapsedTime(start).TotalMilliseconds, 3);
}
