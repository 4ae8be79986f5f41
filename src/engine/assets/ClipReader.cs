using System.Xml.Linq;

namespace Mirad.Engine;

/// <summary>
/// Reads a clip: &lt;Clip name="PanelShow" wrap="Once"&gt;&lt;K p="Body" v="alpha" k="0:0 0.2:1"/&gt;&lt;/Clip&gt;. p is the path from
/// the player ("." or none is itself), v the animated number, k its keys as time:value.
/// </summary>
internal sealed class ClipReader() : AssetReader(typeof(Clip), ".clip.xml")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        try
        {
            return Read(new TemplateReader(file).Parse(), file.Name);
        }
        catch (FormatException e)
        {
            throw new AssetException($"{file.Place}: {e.Message}");
        }
    }

    /// <summary>Reads the clips within a player's element. The first is the default.</summary>
    public static bool ReadInto(Component owner, XElement element)
    {
        if (element.Name.LocalName != "Clip") return false;
        var clips = (IClipOwner)owner;
        var clip = Read(element, "clip");
        clips.AddClip(clip);
        if (clips.DefaultClip == null) clips.DefaultClip = clip;
        return true;
    }

    private static Clip Read(XElement element, string fallbackName)
    {
        var clip = new Clip
        {
            Name = element.Attribute("name")?.Value ?? fallbackName,
            Wrap = element.Attribute("wrap") is { } wrap ? TemplateValues.Read<WrapMode>(wrap.Value) : WrapMode.Default,
        };
        foreach (var key in element.Elements("K"))
        {
            var path = key.Attribute("p")?.Value is { } written and not "." ? written : "";
            clip.AddCurve(path, Required(key, "v"), TemplateValues.Read<Curve>(Required(key, "k")));
        }
        if (element.Attribute("len") is { } length) clip.Length = TemplateValues.Read<float>(length.Value);
        return clip;
    }

    private static string Required(XElement key, string name) =>
        key.Attribute(name)?.Value ?? throw new FormatException($"a K needs p (path), v (number) and k (points), and this one has no {name}.");
}
