/*
 * Turns each child element of the root into a shader variant, leaving the XML to
 * TemplateReader.Parse, so one unknown shader fails the whole file.
 */
using System.Xml.Linq;

namespace Mirad.Engine;

/// <summary>&lt;Variants&gt; with elements like &lt;Variant shader="…" keywords="USE_ALPHA" skinned="true" lightmapped="false"/&gt;</summary>
internal sealed class ShaderVariantReader() : AssetReader(typeof(ShaderVariantCollection), ".shadervariants")
{
    public override EngineObject Make(AssetFile file, object? prepared) =>
        new ShaderVariantCollection([.. new TemplateReader(file).Parse().Elements().Select(variant => Read(file, variant))]) { Name = file.Name };

    private static ShaderVariant Read(AssetFile file, XElement variant)
    {
        var shader = Shader.Find(Text("shader")) ?? throw new AssetException($"{file.Place}: there is no shader \"{Text("shader")}\".");
        // Missing keywords give an empty array. Only the exact text true sets a flag, so "1" or
        // "True" reads as false.
        return new(shader, Text("keywords").Split(' ', StringSplitOptions.RemoveEmptyEntries), Text("skinned") == "true",
            Text("lightmapped") == "true");

        string Text(string attribute) => variant.Attribute(attribute)?.Value ?? "";
    }
}
