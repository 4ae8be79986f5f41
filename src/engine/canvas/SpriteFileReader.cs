using System.Text;

namespace Mirad.Engine;

/// <summary>
/// A sprite as one line of text: the picture's path, then x, y, width and height in pixels from its lower left corner, then the
/// left, bottom, right and top borders.
/// </summary>
internal sealed class SpriteFileReader() : AssetReader(typeof(Sprite), ".sprite")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        var text = Encoding.UTF8.GetString(file.Bytes).Trim();
        var end = text.IndexOf(' ');
        try
        {
            var n = TemplateValues.Numbers(end < 0 ? "" : text[end..], 8, 8);
            var texture = (Texture2D?)AssetSearch.Find(file.Store, text[..end], typeof(Texture2D))
                ?? throw new AssetException($"{file.Place}: there is no picture \"{text[..end]}\".");
            return new Sprite(texture, new Rect(n[0], n[1], n[2], n[3]), new Vector2(0.5f, 0.5f), new Vector4(n[4], n[5], n[6], n[7]));
        }
        catch (FormatException e)
        {
            throw new AssetException($"{file.Place}: {e.Message}");
        }
    }
}
