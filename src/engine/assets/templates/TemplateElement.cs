using System.Xml.Linq;

namespace Mirad.Engine;

/// <summary>Maps an element of a template to a component.</summary>
public sealed class TemplateElement(Type component)
{
    public Type Component => component;

    /// <summary>Attribute names that are short for members.</summary>
    public IReadOnlyDictionary<string, string> ShortNames { get; init; } = new Dictionary<string, string>();

    /// <summary>A second component whose members can be set in the same element, such as the picture of a button.</summary>
    public Type? Companion { get; init; }

    /// <summary>Adds other components that the object needs, before its attributes are read.</summary>
    public Action<GameObject>? Prepare { get; init; }

    /// <summary>Reads a child element that belongs to the component's data. Returns false for an ordinary child object.</summary>
    public Func<Component, XElement, bool>? ReadContent { get; init; }
}
