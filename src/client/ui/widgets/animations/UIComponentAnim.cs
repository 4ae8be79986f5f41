using Common;

namespace Mirad;

/// <summary>
/// Runs short animations on widgets without a component for it: counting numbers, filling bars, moving objects.
/// A new one replaces that of the same widget. The Add methods return false for a hidden widget, or if start and end are equal.
/// </summary>
public sealed partial class UIComponentAnim : Singleton<UIComponentAnim>
{
    private readonly List<baseAnim> showList = [];

    /// <summary>Counts from b to e in ti seconds; the result pops up in green or red.</summary>
    public bool Add(Text? t, float b, float e, float ti) => b != e && MakeRoom(t, exit: true) && Run(new ShowData(t!, b, e, ti, addf: false));

    /// <summary>The same with a plus before the number.</summary>
    public bool AddWithSign(Text? t, float b, float e, float ti) => b != e && MakeRoom(t, exit: true) && Run(new ShowData(t!, b, e, ti, addf: true));

    /// <summary>Only counts, without the final effect.</summary>
    public bool AddGimped(Text? t, float b, float e, float ti = 1) => b != e && MakeRoom(t, exit: true) && Run(new GimpedShowData(t!, b, e, ti));

    /// <summary>Counts each coloured number of a text from its value in the previous text.</summary>
    public bool AddNumAnimInStr(Text? t, string? before, string? end, float ti) =>
        MakeRoom(t, exit: true) && Run(new NumAnimInStr(t!, before ?? "", end ?? "", ti));

    public bool AddImageSlider(Image? img, float b, float e, float ti) =>
        b != e && MakeRoom(img, exit: false) && Run(new ImageSlider(img!, b, e, ti));

    /// <param name="mode">1 world, 2 local, 3 anchored position.</param>
    public bool AddPositionAnimation(Transform? trans, Vector3 begin, Vector3 end, int mode, float ti) =>
        begin != end && MakeRoom(trans, exit: false) && Run(new PositionAnimation(trans!, begin, end, (PositionMode)mode, ti));

    public bool AddSliderAnim(float begin, float end, Slider? slider, float ti = 1) =>
        begin != end && MakeRoom(slider, exit: false) && Run(new SliderAnim(slider!, begin, end, ti));

    /// <summary>The same while a text counts from "from/total" to "to/total".</summary>
    public bool AddSliderAnimWithText(float begin, float end, Slider? slider, float from, float to, float total, Text? text) =>
        begin != end && MakeRoom(slider, exit: false) && Run(new SliderAnim(slider!, begin, end, 1) { Caption = (text, from, to, total) });

    /// <summary>Ends the animation of a widget.</summary>
    public void Remove(Component? o) => Drop(o, exit: true);

    public void Update(float dt)
    {
        // Backwards, and with a check of the count in each step, since a slider's listeners may add and remove animations.
        for (var i = showList.Count - 1; i >= 0; i = Math.Min(i, showList.Count) - 1)
        {
            var anim = showList[i];
            var able = anim.Able();
            if (able && !anim.Update(dt)) continue;
            showList.Remove(anim);
            if (!able) anim.Break();
        }
    }

    private static bool IsShown(Component? widget) => widget != null && widget.GameObject.ActiveInHierarchy;

    private bool MakeRoom(Component? widget, bool exit)
    {
        if (!IsShown(widget)) return false;
        Drop(widget, exit);
        return true;
    }

    private void Drop(Component? widget, bool exit)
    {
        if (showList.Find(anim => anim.Equal(widget)) is not { } running) return;
        showList.Remove(running);
        if (exit) running.Exit();
    }

    private bool Run(baseAnim anim)
    {
        showList.Add(anim);
        return true;
    }

    private abstract class baseAnim(Component target, float stime)
    {
        private float time;

        /// <summary>From 0 to 1.</summary>
        protected float Progress => time >= stime ? 1 : time / stime;

        /// <summary>Seconds since its end; 0 or less while it is running.</summary>
        protected float Overtime => time - stime;

        public bool Able() => IsShown(target);

        public bool Equal(Component? o) => ReferenceEquals(o, target);

        /// <returns>True when it has finished.</returns>
        public bool Update(float dt)
        {
            time += dt;
            return Show();
        }

        /// <summary>Cleans up an animation that was interrupted. Its widget may be destroyed.</summary>
        public virtual void Exit() { }

        /// <summary>Ends an animation whose widget was hidden or destroyed.</summary>
        public virtual void Break() => Exit();

        protected abstract bool Show();
    }
}
