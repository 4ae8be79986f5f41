/*
 * Builds the object trees of template and scene files from their XML. Parse loads the elements,
 * and ReadTree lets ReadItem create objects, components and children recursively. Set writes the
 * component members, but only notes values that start with @ in _references, because their targets
 * may come later in the file. Once the tree is complete, ReadTree resolves them, and destroys the
 * tree if one fails. A scene calls ReadTree once per root on the same reader, so the list is
 * emptied after each tree.
 */
using System.Xml;
using System.Xml.Linq;

namespace Mirad.Engine;

/// <summary>Builds inactive trees from a template's text, ready to be cloned.</summary>
internal sealed class TemplateReader(AssetFile file)
{
    // Templates are downloaded, and a stack overflow can't be caught.
    private const int MaxDepth = 200;

    /// <summary>
    /// Owner is the component that has the member, which may be the companion of the one the
    /// element names.
    /// </summary>
    private readonly List<(XAttribute Source, Component Owner, DataMember Member)> _references = [];

    /// <summary>Components that the file names itself. Others were added automatically, and may still be named once.</summary>
    private readonly HashSet<Component> _named = [];

    public XElement Parse()
    {
        try
        {
            // A DOCTYPE raises an XmlException here, so a file can't declare entities that expand
            // without limit.
            var settings = new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit, IgnoreComments = true };
            using var xml = XmlReader.Create(new MemoryStream(file.Bytes), settings);
            // Fail reads the line numbers that SetLineInfo keeps; without it they would be 0.
            return XDocument.Load(xml, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException e)
        {
            throw new AssetException($"{file.Place}:{e.LineNumber}: {e.Message}", e);
        }
    }

    /// <summary>Builds one tree of the file. References with @ are relative to its root.</summary>
    public GameObject ReadTree(XElement element)
    {
        GameObject? root = null;
        try
        {
            root = ReadItem(element, null);
            // Only the file's root element has no parent, so an unnamed root of a scene keeps its
            // element's name instead of taking the file's.
            if (element.Attribute("name") == null && element.Parent == null) root.Name = file.Name;
            foreach (var (source, owner, member) in _references)
                member.Set(owner, Resolve(root, source, member.Type));
            _references.Clear();
            return root;
        }
        catch
        {
            EngineObject.DestroyNow(root);
            throw;
        }
    }

    private GameObject ReadItem(XElement element, Transform? parent)
    {
        // Checked before anything is created: an element with 200 ancestors passes, one with 201
        // fails. The outer element of a scene counts as a level.
        if (element.Ancestors().Skip(MaxDepth).Any())
            throw Fail(element, $"the template has more than {MaxDepth} levels.");
        var name = element.Name.LocalName;
        var kind = name is "Node" or "Use" ? null : Element(element, name);
        var item = name == "Use" ? ReadUse(element) : new GameObject(name, scene: null);
        if (parent is not null) item.Transform.SetParent(parent, false);
        // Objects within a rectangle are rectangles too, unless they have a position in space.
        if (parent is RectTransform && element.Attribute("pos") == null) item.Add<RectTransform>();
        var main = kind == null ? null : GetOrAddComponent(item, kind);
        foreach (var attribute in element.Attributes())
        {
            // Common names win, so a component's own member called "tag" or "in" can't be set
            // here, but can be in a "c." element, which skips this step.
            if (CommonAttributes.TrySet(item, attribute, Fail)) continue;
            if (name != "Use")
                Set(main, kind, attribute);
            else if (attribute.Name != "src")
                SetOnUsed(item, attribute);
        }
        foreach (var child in element.Elements())
        {
            // A "c." child adds to this object. Other children are first offered to the component
            // as content, and become child objects if it declines or if there is none, as in Node
            // and Use.
            if (child.Name.LocalName.StartsWith("c.", StringComparison.Ordinal))
                ReadComponent(child, item);
            else if (main is null || kind!.ReadContent?.Invoke(main, child) != true)
                ReadItem(child, item.Transform);
        }
        return item;
    }

    private GameObject ReadUse(XElement element)
    {
        var path = element.Attribute("src")?.Value ?? throw Fail(element, "Use needs a src, the path of another template.");
        var template = (GameObject?)AssetSearch.Find(file.Store, path, typeof(GameObject))
            ?? throw Fail(element, $"there is no template \"{path}\".{Suggestion.For(path, file.Store.KeysOf(typeof(GameObject)))}");
        return Cloning.Template(template);
    }

    private void ReadComponent(XElement element, GameObject item)
    {
        var kind = Element(element, element.Name.LocalName[2..]);
        var component = GetOrAddComponent(item, kind);
        foreach (var attribute in element.Attributes()) Set(component, kind, attribute);
        foreach (var content in element.Elements())
            if (kind.ReadContent?.Invoke(component, content) != true)
                throw Fail(content, $"a {kind.Component.Name} has no content \"{content.Name.LocalName}\".");
    }

    private Component GetOrAddComponent(GameObject item, TemplateElement kind)
    {
        kind.Prepare?.Invoke(item);
        // Takes an existing component only if the file hasn't named it yet. Prepare of
        // MeshRenderer adds a MeshFilter, so a first c.MeshFilter sets up that one and a second
        // adds another. In a Use, components that came with the template are found the same way.
        // Subclasses don't match.
        var component = item.Components.Find(p => p.GetType() == kind.Component && !_named.Contains(p)) ?? item.Add(kind.Component);
        _named.Add(component);
        return component;
    }

    private TemplateElement Element(XElement element, string name) =>
        TemplateElements.Find(name) ?? throw Fail(element, $"unknown element \"{name}\".{Suggestion.For(name, TemplateElements.Names)}");

    /// <summary>Sets a member of the first component of the used template that has it.</summary>
    private void SetOnUsed(GameObject item, XAttribute attribute)
    {
        foreach (var component in item.Components)
        {
            var kind = TemplateElements.Of(component.GetType());
            var name = attribute.Name.LocalName;
            // Short names count too, so material="…" on a Use reaches the first component with
            // SharedMaterials. Transforms are passed over; their values come from the common
            // attributes.
            if (component is Transform || ComponentData.Of(component.GetType()).Find(kind.ShortNames.GetValueOrDefault(name, name)) == null)
                continue;
            Set(component, kind, attribute);
            return;
        }
        // Without a component no member can be found, so this call ends in the error for an
        // unknown attribute.
        Set(null, null, attribute);
    }

    private void Set(Component? component, TemplateElement? kind, XAttribute attribute)
    {
        var name = attribute.Name.LocalName;
        // "shape.angle" sets the field angle of a struct member shape. The record needs its full
        // name, since short names are looked up later. If there is no such struct or field, the
        // whole name is tried as a member.
        if (component != null && name.Split('.') is [var record, var field] && SetInRecord(component, record, field, attribute))
            return;
        var longName = kind?.ShortNames.GetValueOrDefault(name, name) ?? name;
        var data = component is null ? null : ComponentData.Of(component.GetType());
        var companion = kind?.Companion is { } second ? ComponentData.Of(second) : null;
        var member = data?.Find(longName);
        // The element's own component comes first. If only the companion has the member, component
        // changes to the companion on the same object, so that the value or reference goes there.
        if (member == null && companion?.Find(longName) is { } other)
            (member, component) = (other, component!.GameObject.Get(kind!.Companion!));
        if (member == null)
        {
            var known = (data?.Members ?? []).Concat(companion?.Members ?? []).Select(m => m.Name)
                .Concat(kind?.ShortNames.Keys ?? []).Concat(CommonAttributes.Names).Distinct().Order(StringComparer.OrdinalIgnoreCase);
            throw Fail(attribute, $"unknown attribute \"{name}\" of {attribute.Parent!.Name.LocalName}; it has: {string.Join(", ", known)}.");
        }
        if (attribute.Value.StartsWith('@'))
        {
            _references.Add((attribute, component!, member));
            return;
        }
        member.Set(component!, ValueOf(attribute, member.Type));
    }

    private bool SetInRecord(Component component, string recordName, string fieldName, XAttribute attribute)
    {
        if (ComponentData.Of(component.GetType()).Find(recordName) is not { Type.IsValueType: true } member
            || member.Type.GetField(fieldName) is not { } field)
            return false;
        var record = member.Get(component);
        field.SetValue(record, ValueOf(attribute, field.FieldType));
        // The struct was read as a boxed copy, and SetValue changed only that copy. Without
        // writing it back, the component would keep its old value.
        member.Set(component, record);
        return true;
    }

    private object? ValueOf(XAttribute attribute, Type wanted)
    {
        try
        {
            return TemplateValues.Read(attribute.Value, wanted, Asset);
        }
        catch (FormatException e)
        {
            throw Fail(attribute, $"{attribute.Name.LocalName}: {e.Message}");
        }
    }

    /// <summary>
    /// Throws a FormatException because it runs within TemplateValues.Read; ValueOf catches it and
    /// adds the line and the attribute.
    /// </summary>
    private EngineObject Asset(string path, Type type) => AssetSearch.Find(file.Store, path, type)
        ?? throw new FormatException($"there is no {type.Name} \"{path}\".{Suggestion.For(path, file.Store.KeysOf(type))}");

    private object Resolve(GameObject root, XAttribute source, Type type)
    {
        if (type.IsSZArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            var item = type.IsSZArray ? type.GetElementType()! : type.GetGenericArguments()[0];
            return TemplateValues.List(type, item, source.Value, path => Target(root, source, path.Trim(), item));
        }
        return Target(root, source, source.Value, type);
    }

    private object Target(GameObject root, XAttribute source, string reference, Type type)
    {
        // Cuts off the @ and searches from the root of the tree, not from the element that holds
        // the reference.
        var target = root.Transform.Find(reference[1..]) ?? throw Fail(source, $"there is nothing at \"{reference}\" in this template.");
        if (type == typeof(GameObject)) return target.GameObject;
        return target.GameObject.Get(type) ?? throw Fail(source, $"\"{reference}\" has no {type.Name}.");
    }

    private AssetException Fail(XObject at, string message) => new($"{file.Place}:{((IXmlLineInfo)at).LineNumber}: {message}");
}
