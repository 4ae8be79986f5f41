using System.Xml.Linq;

namespace Mirad.Engine;

/// <summary>How an element of a template becomes an object with a component.</summary>
public sealed class TemplateElement(Type component)
{
    public Type Component => component;

    /// <summary>Attributes that stand for members with longer names.</summary>
    public IReadOnlyDictionary<string, string> ShortNames { get; init; } = new Dictionary<string, string>();

    /// <summary>A second component whose members can be set in the same element, as the picture of a button.</summary>
    public Type? Beside { get; init; }

    /// <summary>Adds what else the object needs, before its attributes are read.</summary>
    public Action<GameObject>? Prepare { get; init; }

    /// <summary>Reads an element inside of this one that is part of the component's data. False when it is an ordinary child.</summary>
    public Func<Component, XElement, bool>? ReadContent { get; init; }
}
