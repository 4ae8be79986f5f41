using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Xml.Linq;
using Common;

namespace MapElement;

/// <summary>
/// Creates a map's objects from their XML tree, in which each element names its value's type. Kinds and values that the game doesn't know
/// are skipped. As a component it marks the objects that are written to that tree.
/// </summary>
public sealed partial class ObjectSerializer : Behaviour
{
    private enum DataType
    {
        Object = 0, Component = 1, Transform = 2, BoxCollider = 3, SphereCollider = 4, Atom = 5, Enum = 6, String = 7, DateTime = 8, Decimal = 9,
        NonAton = 10, Array = 11, List = 12, Dictionary = 13, LinkedList = 14,
    }

    // Maps are downloaded, so without these limits a damaged file could overflow the stack or use up the memory.
    private const int DeepestLevel = 200, MaxMissingItems = 100;

    /// <summary>Creates an element's object and all its children. Throws for anything that isn't valid.</summary>
    public static GameObject? DeserializeGameObject(XElement? se, GameObject? aCurObject)
    {
        if (se == null) return null;
        var type = TypeOf(se);
        if (type == DataType.Object)
        {
            var built = new GameObject(Text(se, "name"));
            if (aCurObject != null) built.Transform.SetParent(aCurObject.Transform, false);
            return Fill(built, se);
        }
        if (aCurObject == null) return null;
        if (type == DataType.Component) SkipUnknown(se, () => FillFields(se, aCurObject.Add(MapTypes.Find(Text(se, "valueType")))));
        else if (type == DataType.Transform) DeserializeTransform(se, aCurObject);
        else if (type == DataType.BoxCollider) DeserializeBoxCollider(se, aCurObject);
        else if (type == DataType.SphereCollider) DeserializeSphereCollider(se, aCurObject);
        return null;
    }

    private static void DeserializeTransform(XElement se, GameObject aCurObject)
    {
        if (Numbers(se) is [var x, var y, var z, var rx, var ry, var rz, var rw])
            aCurObject.Transform.SetPositionAndRotation(new Vector3(x, y, z), new Quaternion(rx, ry, rz, rw));
    }

    private static void DeserializeBoxCollider(XElement se, GameObject aCurObject)
    {
        var box = aCurObject.GetOrAdd<BoxCollider>();
        if (Numbers(se) is [_, var x, var y, var z, var width, var height, var depth])
            (box.IsTrigger, box.Center, box.Size) = (IsTrigger(se), new Vector3(x, y, z), new Vector3(width, height, depth));
    }

    private static void DeserializeSphereCollider(XElement se, GameObject aCurObject)
    {
        var ball = aCurObject.GetOrAdd<SphereCollider>();
        if (Numbers(se) is [_, var x, var y, var z, var radius])
            (ball.IsTrigger, ball.Center, ball.Radius) = (IsTrigger(se), new Vector3(x, y, z), radius);
    }

    // Destroys the object if a child fails, so that no half-built map is left in the scene.
    private static GameObject Fill(GameObject built, XElement se)
    {
        try
        {
            foreach (var child in se.Elements()) DeserializeGameObject(child, built);
            return built;
        }
        catch
        {
            DestroyNow(built);
            throw;
        }
    }

    private static object FillFields(XElement se, object owner)
    {
        foreach (var child in se.Elements())
        {
            SkipUnknown(child, () =>
            {
                var value = Deserialize(child);
                owner.GetType().GetField(child.Name.LocalName, BindingFlags.Public | BindingFlags.Instance)?.SetValue(owner, value);
            });
        }
        return owner;
    }

    // A map may have been made for another version of the game, or by hand. One mistake must not cost the player all people and gates.
    private static void SkipUnknown(XElement se, Action read)
    {
        try
        {
            read();
        }
        catch (Exception e) when (e is TypeLoadException or FormatException or OverflowException or ArgumentException)
        {
            var thing = se.Ancestors().Attributes("name").FirstOrDefault()?.Value;
            ULogFile.sharedInstance.LogError($"{m_xmlPath}: \"{thing}\" has a {se.Name.LocalName} that the game can't read: {e.Message}");
        }
    }

    /// <summary>The value of an element.</summary>
    public static object? Deserialize(XElement se) => TypeOf(se) switch
    {
        DataType.String => Text(se, "value"),
        DataType.Atom or DataType.Decimal => Convert.ChangeType(Text(se, "value"), MapTypes.Find(Text(se, "valueType")),
            CultureInfo.InvariantCulture),
        DataType.Enum => Enum.Parse(MapTypes.Find(Text(se, "valueType")), Text(se, "value"), true),
        DataType.DateTime => DateTime.Parse(Text(se, "value"), CultureInfo.InvariantCulture),
        DataType.NonAton => FillFields(se, Make(se)),
        DataType.Array => DeserializeArray(se),
        DataType.List => DeserializeList(se),
        DataType.LinkedList => DeserializeLinkList(se),
        DataType.Dictionary => DeserializeDictionary(se),
        _ => null,
    };

    private static object Make(XElement se) => MapTypes.Make(Text(se, "valueType"));

    private static Array DeserializeArray(XElement se)
    {
        var count = int.Parse(Text(se, "count"), CultureInfo.InvariantCulture);
        if (count - MaxMissingItems > se.Elements().Count())
            throw new InvalidDataException($"An array claims to have {count} items, and lacks most of them.");
        var items = Array.CreateInstance(MapTypes.Find(Text(se, "valueType").Split('[')[0]), count);
        foreach (var (i, child) in se.Elements().Index()) items.SetValue(Deserialize(child), i);
        return items;
    }

    private static IList DeserializeList(XElement se)
    {
        var list = (IList)Make(se);
        foreach (var child in se.Elements()) list.Add(Deserialize(child));
        return list;
    }

    private static object DeserializeLinkList(XElement se)
    {
        var chain = Make(se);
        var add = chain.GetType().GetMethod("AddLast", [chain.GetType().GetGenericArguments()[0]])!;
        foreach (var child in se.Elements()) add.Invoke(chain, [Deserialize(child)]);
        return chain;
    }

    private static IDictionary DeserializeDictionary(XElement se)
    {
        var table = (IDictionary)Make(se);
        object? key = null;
        foreach (var child in se.Elements())
        {
            if (child.Name.LocalName == "key") key = Deserialize(child);
            else table.Add(key!, Deserialize(child));
        }
        return table;
    }

    private static DataType TypeOf(XElement se) => se.Ancestors().Skip(DeepestLevel).Any()
        ? throw new InvalidDataException($"The elements of a map have more than {DeepestLevel} levels.")
        : Enum.Parse<DataType>(Text(se, "type"), true);

    private static string Text(XElement se, string attribute) => (string?)se.Attribute(attribute) ?? "";

    private static float[] Numbers(XElement se) => Array.ConvertAll(Text(se, "value").Split(','), ToSingle_Unsafe);

    /// <summary>A text that isn't a number counts as 0, even for a collider's flag.</summary>
    private static float ToSingle_Unsafe(string str) =>
        float.TryParse(str, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static bool IsTrigger(XElement se) => bool.Parse(Text(se, "value").Split(',')[0]);
}
