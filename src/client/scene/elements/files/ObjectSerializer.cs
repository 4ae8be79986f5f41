using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Xml.Linq;

namespace MapElement;

/// <summary>
/// Builds the objects of a map from their XML tree, in which each element tells the type of what it holds. On an object it is the mark
/// that makes the object a part of the tree when that is written.
/// </summary>
public sealed partial class ObjectSerializer : Behaviour
{
    private enum DataType
    {
        Object = 0, Component = 1, Transform = 2, BoxCollider = 3, SphereCollider = 4, Atom = 5, Enum = 6, String = 7, DateTime = 8, Decimal = 9,
        NonAton = 10, Array = 11, List = 12, Dictionary = 13, LinkedList = 14,
    }

    /// <summary>Makes the object of an element with all that lies below it. Anything that cannot be understood is an error.</summary>
    public static GameObject? DeserializeGameObject(XElement? se, GameObject? parent)
    {
        if (se == null) return null;
        switch (TypeOf(se))
        {
            case DataType.Object:
                var built = new GameObject(Text(se, "name"));
                if (parent != null) built.Transform.SetParent(parent.Transform, false);
                return Fill(built, se);
            case DataType.Component when parent != null:
                FillFields(se, parent.Add(MapTypes.Find(Text(se, "valueType"))));
                break;
            case DataType.Transform when parent != null && Numbers(se) is [var x, var y, var z, var rx, var ry, var rz, var rw]:
                parent.Transform.SetPositionAndRotation(new Vector3(x, y, z), new Quaternion(rx, ry, rz, rw));
                break;
            case DataType.BoxCollider when parent != null:
                var box = parent.GetOrAdd<BoxCollider>();
                if (Numbers(se) is not [_, var cx, var cy, var cz, var sx, var sy, var sz]) break;
                box.IsTrigger = IsTrigger(se);
                (box.Center, box.Size) = (new Vector3(cx, cy, cz), new Vector3(sx, sy, sz));
                break;
            case DataType.SphereCollider when parent != null:
                var ball = parent.GetOrAdd<SphereCollider>();
                if (Numbers(se) is not [_, var bx, var by, var bz, var radius]) break;
                ball.IsTrigger = IsTrigger(se);
                (ball.Center, ball.Radius) = (new Vector3(bx, by, bz), radius);
                break;
        }
        return null;
    }

    // Half a map would stand around with nobody to take it away.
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

    private static void FillFields(XElement se, object owner)
    {
        foreach (var child in se.Elements())
        {
            var value = Deserialize(child);
            owner.GetType().GetField(child.Name.LocalName, BindingFlags.Public | BindingFlags.Instance)?.SetValue(owner, value);
        }
    }

    /// <summary>The value of an element.</summary>
    public static object? Deserialize(XElement se)
    {
        string text = Text(se, "value"), typeName = Text(se, "valueType");
        switch (TypeOf(se))
        {
            case DataType.String: return text;
            case DataType.Atom or DataType.Decimal: return Convert.ChangeType(text, MapTypes.Find(typeName), CultureInfo.InvariantCulture);
            case DataType.Enum: return Enum.Parse(MapTypes.Find(typeName), text, true);
            case DataType.DateTime: return DateTime.Parse(text, CultureInfo.InvariantCulture);
            case DataType.NonAton:
                var made = MapTypes.Make(typeName);
                FillFields(se, made);
                return made;
            case DataType.Array:
                var items = Array.CreateInstance(MapTypes.Find(typeName[..typeName.IndexOf('[')]), int.Parse(Text(se, "count"), CultureInfo.InvariantCulture));
                int i = 0;
                foreach (var child in se.Elements()) items.SetValue(Deserialize(child), i++);
                return items;
            case DataType.List:
                var list = (IList)MapTypes.Make(typeName);
                foreach (var child in se.Elements()) list.Add(Deserialize(child));
                return list;
            case DataType.LinkedList:
                var chain = MapTypes.Make(typeName);
                var add = chain.GetType().GetMethod("AddLast", [chain.GetType().GetGenericArguments()[0]])!;
                foreach (var child in se.Elements()) add.Invoke(chain, [Deserialize(child)]);
                return chain;
            case DataType.Dictionary:
                var table = (IDictionary)MapTypes.Make(typeName);
                object? key = null;
                foreach (var child in se.Elements())
                {
                    if (child.Name.LocalName == "key") key = Deserialize(child);
                    else table.Add(key!, Deserialize(child));
                }
                return table;
            default: return null;
        }
    }

    private static DataType TypeOf(XElement se) => Enum.Parse<DataType>(Text(se, "type"), true);

    private static string Text(XElement se, string attribute) => (string?)se.Attribute(attribute) ?? "";

    // A text that is no number counts as 0, the flag of a collider too.
    private static float[] Numbers(XElement se) => [.. Text(se, "value").Split(',').Select(part =>
        float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : 0)];

    private static bool IsTrigger(XElement se) => bool.Parse(Text(se, "value").Split(',')[0]);
}
