/*
 * Turns a scene tree into the XML that DeserializeTree reads back. SerializeGameObject recurses
 * through the children; colliders and transforms become one joined line of numbers, while the
 * game's own behaviours go through Serialize, which recurses through fields and collections. An
 * element holds its kind in "type" and, except for objects, its .NET type in "valueType". The
 * reader chooses its branch by these two, so a change of format here needs the same change there.
 * Null stands for "nothing to write" throughout, as XElement ignores null content.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Xml.Linq;
using Common;
using Tarsel.Xml;

namespace MapElement;

// For the map editor.
public sealed partial class ObjectSerializer
{
    /// <summary>
    /// A missing root or path is only logged, and no file is written; the caller gets no result to
    /// tell it so.
    /// </summary>
    public static void SerializeTree(GameObject? aRoot, string? aPath)
    {
        if (aRoot == null) ULogFile.sharedInstance.LogError("There is no object to write.");
        else if (string.IsNullOrEmpty(aPath)) ULogFile.sharedInstance.LogError("Serializer save path is error!");
        else TarselXmlUtils.SaveXml(aPath, SerializeGameObject(aRoot));
    }

    /// <summary>Null for an object without this component; its children are then left out too.</summary>
    public static XElement? SerializeGameObject(GameObject aObj)
    {
        if (aObj.Get<ObjectSerializer>() == null) return null;
        // The transform goes first and the children last, because the reader applies elements in
        // this order and sets positions in the scene, not relative to the parent. A parent placed
        // after its children would carry them along.
        var element = new XElement("Object", new XAttribute("type", DataType.Object), new XAttribute("name", aObj.Name),
            SerializeTransform(aObj.Transform));
        foreach (var part in aObj.GetAll<Component>())
        {
            element.Add(part switch
            {
                BoxCollider box => SerializeBoxCollider(box),
                SphereCollider ball => SerializeSphereCollider(ball),
                // Only types that the reader accepts.
                Behaviour and not ObjectSerializer when MapTypes.IsOwn(part.GetType()) => Serialize(part, ""),
                _ => null,
            });
        }
        for (var i = 0; i < aObj.Transform.ChildCount; i++)
            element.Add(SerializeGameObject(aObj.Transform.Child(i).GameObject));
        return element;
    }

    private static XElement SerializeTransform(Transform aTrans)
    {
        var (place, turn) = (aTrans.Position, aTrans.Rotation);
        // The reader takes these only if there are exactly seven, and otherwise leaves the
        // transform as it is.
        return Joined(DataType.Transform, aTrans, place.x, place.y, place.z, turn.x, turn.y, turn.z, turn.w);
    }

    /// <summary>
    /// The flag must stay first, since the reader parses the text before the first comma as a bool
    /// and expects six numbers after it, as in "True,0,1,0,2,2,2".
    /// </summary>
    private static XElement SerializeBoxCollider(BoxCollider box) =>
        Joined(DataType.BoxCollider, box, box.IsTrigger, box.Center.x, box.Center.y, box.Center.z, box.Size.x, box.Size.y, box.Size.z);

    private static XElement SerializeSphereCollider(SphereCollider ball) =>
        Joined(DataType.SphereCollider, ball, ball.IsTrigger, ball.Center.x, ball.Center.y, ball.Center.z, ball.Radius);

    private static XElement Joined(DataType kind, Component part, params object[] values) =>
        Element("component", kind, part, new XAttribute("value", string.Join(',', values.Select(AsText))));

    /// <param name="aFieldName">Empty for a behaviour.</param>
    public static XElement? Serialize(object? aObj, string aFieldName) => aObj switch
    {
        null => null,
        ICollection collection => SerializeCollection(collection, aFieldName),
        _ => SerializeNonCollection(aObj, aFieldName),
    };

    private static XElement SerializeNonCollection(object aObj, string aFieldName)
    {
        // An empty name marks a behaviour, whose element is called "component" so that the reader
        // adds it to the object instead of setting a field.
        if (aFieldName.Length == 0) return QualifiedElement("component", DataType.Component, aObj, Fields(aObj));
        if (KindOfPlain(aObj) is { } kind)
            return Element(aFieldName, kind, aObj, new XAttribute("value", AsText(aObj)));
        return QualifiedElement(aFieldName, DataType.NonAton, aObj, Fields(aObj));
    }

    /// <summary>
    /// Enums, strings, decimals and dates aren't primitive types in .NET, so without their own
    /// cases they would be written field by field. Null means just that treatment, for structs and
    /// classes with public fields.
    /// </summary>
    private static DataType? KindOfPlain(object value) => value switch
    {
        Enum => DataType.Enum,
        string => DataType.String,
        decimal => DataType.Decimal,
        DateTime => DataType.DateTime,
        _ => value.GetType().IsPrimitive ? DataType.Atom : null,
    };

    private static XElement SerializeCollection(ICollection aObj, string aFieldName)
    {
        if (aObj is IDictionary table)
        {
            // Serialize gives nothing for a null value, so its key is left out as well. The reader
            // pairs each value with the key read before it, so the two must stay next to each
            // other.
            var pairs = table.Keys.Cast<object>().Where(key => table[key] != null)
                .Select(key => new[] { Serialize(key, "key"), Serialize(table[key], "value") });
            return Element(aFieldName, DataType.Dictionary, aObj, pairs);
        }
        // Nulls are dropped before counting, so "count" equals the elements written. The reader
        // sizes an array by it and refuses one that exceeds its elements by more than 100.
        XElement[] items = [.. aObj.Cast<object?>().Select(item => Serialize(item, "item")).OfType<XElement>()];
        // An array is an IList too, hence the second test. Its type is written like
        // "System.Int32[]", which the reader cuts at the bracket to get the item type.
        return aObj is IList
            ? Element(aFieldName, aObj is Array ? DataType.Array : DataType.List, aObj, new XAttribute("count", items.Length), items)
            : QualifiedElement(aFieldName, DataType.LinkedList, aObj, items);
    }

    // References to other objects of the scene are skipped, since they couldn't be read back.
    private static IEnumerable<XElement?> Fields(object owner) => owner.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance)
        .Where(field => !field.IsDefined(typeof(NotDataAttribute))).Select(field => Serialize(field.GetValue(owner), field.Name));

    private static XElement Element(string tag, DataType kind, object value, params object[] content) =>
        Element(tag, kind, value.GetType().ToString(), content);

    // For these types the file also names the assembly.
    private static XElement QualifiedElement(string tag, DataType kind, object value, params object[] content) =>
        Element(tag, kind, value.GetType().AssemblyQualifiedName!, content);

    /// <summary>
    /// XElement flattens nested sequences, so callers can pass attributes, lists of fields and key
    /// and value pairs as they are.
    /// </summary>
    private static XElement Element(string tag, DataType kind, string type, object[] content) =>
        new(tag, new XAttribute("type", kind), new XAttribute("valueType", type), content);

    /// <summary>
    /// The reader parses with the same culture. With a local one 1.5 could become "1,5", and its
    /// comma would split a joined value into one number too many.
    /// </summary>
    private static string AsText(object value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}
