/*
 * Animates bars and positions as entries of the list that Update steps. Show paints the value for
 * the current Progress and returns true when the animation has finished. If the widget gets
 * hidden, Break jumps to the end, but the image and position animations do so only if the value is
 * still the one they painted last. A replacement by another animation of the same widget skips
 * Exit, so the bar or object stays where it is until the new one sets its own value.
 */
namespace Mirad;

public sealed partial class UIComponentAnim
{
    private enum PositionMode { World = 1, Local = 2, Anchored = 3 }

    private sealed class ImageSlider(Image image, float begin, float end, float stime) : baseAnim(image, stime)
    {
        private float? _shown;

        // The image may have got another value while it was hidden.
        public override void Break()
        {
            // _shown is null until the first Show, so an image hidden before that keeps its value.
            if (image != null && image.FillAmount == _shown) image.FillAmount = end;
        }

        protected override bool Show()
        {
            image.FillAmount = Numbers.Lerp(begin, end, Progress);
            _shown = image.FillAmount;
            return Overtime > 0;
        }
    }

    private sealed class SliderAnim(Slider slider, float begin, float end, float stime) : baseAnim(slider, stime)
    {
        private string? _words;

        public (Text? text, float from_Text, float to_Text, float total_Text) Caption { get; init; }

        public override void Exit()
        {
            // Break ends here too, so the slider may already be destroyed.
            if (slider != null) slider.Value = end;
            if (Caption.text != null && Caption.text.Value == _words) Write(finished: true);
        }

        protected override bool Show()
        {
            var finished = Overtime > 0;
            slider.Value = finished ? end : Numbers.Lerp(begin, end, Progress);
            if (Caption.text != null) Write(finished);
            return finished;
        }

        private void Write(bool finished)
        {
            var (text, from, to, total) = Caption;
            // Running numbers are cut to whole ones: from 10 to 20 at progress 0.55 gives 15.5,
            // shown as 15.
            _words = $"{(finished ? DisplayFormat.Of(to) : (int)Numbers.Lerp(from, to, Progress))}/{DisplayFormat.Of(total)}";
            text!.Value = _words;
        }
    }

    private sealed class PositionAnimation : baseAnim
    {
        private readonly Transform trans;
        private readonly Vector3 endp;
        private readonly PositionMode mode;
        private Vector3 _shown;

        public PositionAnimation(Transform trans, Vector3 beginp, Vector3 endp, PositionMode mode, float stime) : base(trans, stime)
        {
            (this.trans, this.endp, this.mode) = (trans, endp, mode);
            // The object jumps to its start at once, before the first Update.
            Position = beginp;
            _shown = Position;
        }

        /// <summary>
        /// For an unknown mode, or the anchored one without a RectTransform, the getter falls back
        /// to the local position and the setter does nothing.
        /// </summary>
        private Vector3 Position
        {
            get => mode switch
            {
                PositionMode.World => trans.Position,
                PositionMode.Anchored when trans is RectTransform rtrans => rtrans.AnchoredPosition3D,
                _ => trans.LocalPosition,
            };
            set
            {
                if (mode == PositionMode.World) trans.Position = value;
                else if (mode == PositionMode.Local) trans.LocalPosition = value;
                else if (mode == PositionMode.Anchored && trans is RectTransform rtrans) rtrans.AnchoredPosition3D = value;
            }
        }

        public override void Break()
        {
            if (trans != null && Position == _shown) Position = endp;
        }

        // Each step covers its fraction of the remaining distance.
        protected override bool Show()
        {
            // With a distance of 100 and progress 0.25, 0.5 and 0.75, the rest shrinks to 75, 37.5
            // and about 9.4, and the last step sets the end exactly.
            Position = Overtime >= 0 ? endp : Vector3.Lerp(Position, endp, Progress);
            _shown = Position;
            return Overtime >= 0;
        }
    }
}
