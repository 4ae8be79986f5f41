/*
 * Turns the parameters of one gradient tag into colours, an optional shadow and a vertex range.
 * TryPreaseGradient creates one per tag, in text order, and FillMesh walks through them as it
 * colours the letters. Unknown keys and malformed pieces are skipped.
 */
using System.Globalization;

namespace Mirad;

public partial class ExGradientText
{
    /// <summary>A gradient range. The indices are in vertices, four per character.</summary>
    public sealed class GradientConfig
    {
        public int startIndex;
        public int endIndex;
        public Color fromColor;
        public Color toColor;
        public bool shadow;
        public Color effectColor;
        public Vector2 distance;

        public static GradientConfig Prease(string str, int offset, int length)
        {
            // The offset counts characters in the text without tags, and the end is exclusive:
            // offset 3 and length 2 give 12 to 20, so vertices 12 to 19 are coloured.
            var config = new GradientConfig { startIndex = 4 * offset, endIndex = 4 * (offset + length) };
            foreach (var piece in str.Trim().Split(' '))
            {
                var parts = piece.Split('=');
                if (parts.Length == 2) config.SetParam(parts[0], parts[1]);
            }
            return config;
        }

        public void SetParam(string key, string value)
        {
            switch (key)
            {
                case "top":
                    fromColor = ReadColor(value);
                    break;
                case "bottom":
                    toColor = ReadColor(value);
                    break;
                case "effect":
                    effectColor = ReadColor(value);
                    // Only this key turns the shadow on; a distance alone draws none.
                    shadow = true;
                    break;
                case "distance" when value.Split(',') is [var x, var y]:
                    distance = new Vector2(ReadNumber(x), ReadNumber(y));
                    break;
            }
        }

        private static Color ReadColor(string value) => Color.TryParse(value, out var color) ? color : Color.Black;

        /// <summary>
        /// Accepts whole numbers only, so "1.5" becomes 0.
        /// </summary>
        private static int ReadNumber(string value) => int.TryParse(value, CultureInfo.InvariantCulture, out var number) ? number : 0;

        public override string ToString() =>
            $"  startIndex:{startIndex}  endIndex:{endIndex}  fromColor:{fromColor}  toColor:{toColor}"
            + $"  effectColor:{effectColor}  distance:{distance}";
    }
}
