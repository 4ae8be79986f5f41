/*
 * Turns the attributes of one XML element into a material. Make needs the shader first, as the
 * material is created from it, and then passes each attribute to Set, which tells the kind of
 * value from its first character. Any problem ends the whole load with an AssetException that
 * names the file.
 */
using System.Xml.Linq;

namespace Mirad.Engine;

/// <summary>
/// Reads a material: &lt;Material shader="…" queue="3010" keywords="USE_ALPHA" _MainTex="Textures/stone" _Color="#FFF" _Speed="0 1 0 0"/&gt;
/// </summary>
internal sealed class MaterialReader() : AssetReader(typeof(Material), ".mat.xml")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        var element = new TemplateReader(file).Parse();
        var shader = element.Attribute("shader")?.Value ?? throw new AssetException($"{file.Place}: a material needs a shader.");
        var material = new Material(Shader.Find(shader)
            ?? throw new AssetException($"{file.Place}: there is no shader \"{shader}\"."))
        { Name = file.Name };
        foreach (var attribute in element.Attributes())
        {
            try
            {
                Set(file, material, attribute);
            }
            catch (FormatException e)
            {
                // Set and the value parsers don't know the file, so its place and the attribute
                // are added here.
                throw new AssetException($"{file.Place}: {attribute.Name.LocalName}: {e.Message}");
            }
        }
        return material;
    }

    private static void Set(AssetFile file, Material material, XAttribute attribute)
    {
        var (name, text) = (attribute.Name.LocalName, attribute.Value);
        switch (name)
        {
            case "shader": return;
            case "queue": material.RenderQueue = TemplateValues.Read<int>(text); return;
            case "keywords": material.EnabledKeywords = text.Split([' ', ';'], StringSplitOptions.RemoveEmptyEntries); return;
        }
        // The order matters: # is a colour, a digit, minus or dot starts numbers, and the rest is
        // a texture path, which therefore can't begin with any of these. "0.5 2" becomes (0.5, 2,
        // 0, 0).
        if (text.StartsWith('#'))
            material.Set(name, TemplateValues.Read<Color>(text));
        else if (text.Length > 0 && (char.IsAsciiDigit(text[0]) || text[0] is '-' or '.'))
            material.Set(name, Pad(TemplateValues.Numbers(text, 1, 4)));
        else
            material.Set(name, (Texture?)AssetSearch.Find(file.Store, text, typeof(Texture))
                ?? throw new FormatException($"there is no texture \"{text}\"."));
    }

    private static Vector4 Pad(float[] n) => new(n[0], n.Length > 1 ? n[1] : 0f, n.Length > 2 ? n[2] : 0f, n.Length > 3 ? n[3] : 0f);
}
