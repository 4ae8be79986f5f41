/*
 * Counts numbers in labels, either one number that fills the label or the coloured numbers inside
 * a longer text. Each Show computes the numbers for the current Progress and writes the label only
 * if one of them changed. The fields that remember the last numbers also let Break see whether the
 * label still has the animation's own text before it writes the result.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Mirad;

public sealed partial class UIComponentAnim
{
    private class GimpedShowData(Text text, float begin, float end, float stime) : baseAnim(text, stime)
    {
        /// <summary>Seconds for which the result is shown.</summary>
        protected const float Hold = 0.5f;

        private long? _shown;

        protected Text Label => text;

        protected bool Falls => begin > end;

        protected virtual string Prefix => "";

        // The label may have got another text while it was hidden.
        public override void Break()
        {
            // Nothing is written if the label was hidden before the first Show, as _shown is still
            // null then.
            if (text != null && _shown is not null && text.Value == Prefix + _shown) text.Value = Prefix + (long)MathF.Ceiling(end);
            base.Break();
        }

        protected override bool Show()
        {
            // Rounding up makes a count from 3 to 0 show 2 at progress 0.5 and 0 only at the end,
            // while one from 0 to 10 shows 10 as soon as it passes 9.
            var number = (long)MathF.Ceiling(Overtime >= 0 ? end : Numbers.Lerp(begin, end, Progress));
            if (number != _shown) text.Value = Prefix + number;
            _shown = number;
            return Overtime > Hold;
        }
    }

    private sealed class ShowData(Text text, float begin, float end, float stime, bool addf) : GimpedShowData(text, begin, end, stime)
    {
        private const float ExtraScale = 0.4f;

        /// <summary>
        /// Read at construction, so the previous animation of the label must have run Exit before;
        /// otherwise its red or green would be kept as the default. The Add methods ensure this by
        /// calling MakeRoom first.
        /// </summary>
        private readonly Color defaultColor = text.Color;

        protected override string Prefix => addf ? "+" : "";

        public override void Exit()
        {
            // Needed on each way out, be it the normal end, a replacement, a removal or a hidden
            // label. The scale returns to 1, whatever it was before.
            if (Label != null) (Label.Color, Label.Transform.LocalScale) = (defaultColor, Vector3.One);
        }

        protected override bool Show()
        {
            var finished = base.Show();
            if (finished) Exit();
            else if (Overtime > 0)
            {
                Label.Color = Falls ? Color.Red : Color.Green;
                // The scale rises from 1 to 1.4 at 0.25 seconds after the end and is back at 1 at
                // 0.5 seconds.
                Label.Transform.LocalScale = Vector3.One * (1 + ExtraScale * Numbers.PingPong(2 * Overtime / Hold, 1));
            }
            return finished;
        }
    }

    private sealed partial class NumAnimInStr(Text text, string before, string endContent, float stime) : baseAnim(text, stime)
    {
        /// <summary>
        /// A number's position in the text decides its partner: the second number counts from the
        /// second one of the previous text.
        /// </summary>
        private readonly float[] beginNums = NumbersOf(before), endNums = NumbersOf(endContent);

        /// <summary>The numbers that the text currently shows.</summary>
        private float[]? clampNums;

        /// <summary>The text between the numbers.</summary>
        private readonly string[] content = pattern().Split(endContent);

        public override void Break()
        {
            if (text != null && clampNums is not null && text.Value == Compose(clampNums)) text.Value = endContent;
        }

        protected override bool Show()
        {
            // The end is written as it was given, since composing it from parsed numbers could
            // format them differently. An empty end text is not written before that.
            if (Overtime > 0) text.Value = endContent;
            else if (endContent.Length > 0 && Count()) text.Value = Compose(clampNums!);
            return Overtime > 0;
        }

        /// <returns>True if the text has to be updated.</returns>
        private bool Count()
        {
            var changed = clampNums is null;
            clampNums ??= new float[endNums.Length];
            for (var i = 0; i < clampNums.Length; i++)
            {
                var begin = i < beginNums.Length ? beginNums[i] : 0;
                // Equal numbers skip the rounding, so an unchanged 1.25 stays as it is. Others
                // move in tenths, which saves writes between them.
                var number = begin == endNums[i] ? begin : MathF.Round(Numbers.Lerp(begin, endNums[i], Progress), 1);
                changed |= number != clampNums[i];
                clampNums[i] = number;
            }
            return changed;
        }

        /// <summary>
        /// Needs one more piece of text than numbers, which holds because content and endNums come
        /// from the same pattern and text.
        /// </summary>
        private string Compose(float[] numbers) => string.Concat(numbers.Select((number, i) => content[i] + DisplayFormat.Of(number))) + content[^1];

        /// <summary>
        /// A match that is no number, such as "1.2.3", counts as 0 and so keeps its place in the
        /// order.
        /// </summary>
        private static float[] NumbersOf(string text) =>
            [.. pattern().Matches(text).Select(match => float.TryParse(match.ValueSpan, CultureInfo.InvariantCulture, out var n) ? n : 0)];

        /// <summary>
        /// The tags are only looked at, not matched, so they stay in the pieces:
        /// "&lt;color=#ff0000&gt;50%&lt;/color&gt;" gives the number 50 between
        /// "&lt;color=#ff0000&gt;" and "%&lt;/color&gt;".
        /// </summary>
        [GeneratedRegex(@"(?<=<color=#......>)[0-9\.]+(?=%?</color>)")]
        private static partial Regex pattern();
    }
}
