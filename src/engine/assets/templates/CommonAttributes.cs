/*
 * Applies the attributes that belong to a template object itself rather than to a component.
 * TemplateReader offers each attribute of an object's element to TrySet first, and looks for a
 * component's member only if that returns false. Parsing errors go through the caller's fail
 * function, which makes them errors at the attribute's place. Attributes take effect in the order
 * they are written, which matters where two of them change the same size.
 */
using System.Xml.Linq;

namespace Mirad.Engine;

/// <summary>The attributes that all objects in a template have.</summary>
internal static class CommonAttributes
{
    /// <summary>
    /// TemplateReader lists these in its error for an unknown attribute, but the switch in TrySet
    /// decides what is accepted, so a new case needs its name here too.
    /// </summary>
    public static readonly string[] Names = ["name", "active", "tag", "layer", "pos", "rot", "scale", "a", "pivot", "xy", "wh", "in"];

    /// <summary>
    /// The short names are points, with Min equal to Max; the words stretch along an edge or over
    /// everything. So "l" is the middle of the left edge, and "left" is that whole edge.
    /// </summary>
    private static readonly Dictionary<string, (Vector2 Min, Vector2 Max)> s_anchors = new()
    {
        ["tl"] = (new(0f, 1f), new(0f, 1f)), ["t"] = (new(0.5f, 1f), new(0.5f, 1f)), ["tr"] = (new(1f, 1f), new(1f, 1f)),
        ["l"] = (new(0f, 0.5f), new(0f, 0.5f)), ["c"] = (new(0.5f, 0.5f), new(0.5f, 0.5f)), ["r"] = (new(1f, 0.5f), new(1f, 0.5f)),
        ["bl"] = (new(0f, 0f), new(0f, 0f)), ["b"] = (new(0.5f, 0f), new(0.5f, 0f)), ["br"] = (new(1f, 0f), new(1f, 0f)),
        ["fill"] = (Vector2.Zero, Vector2.One),
        ["left"] = (new(0f, 0f), new(0f, 1f)), ["right"] = (new(1f, 0f), new(1f, 1f)),
        ["bottom"] = (new(0f, 0f), new(1f, 0f)), ["top"] = (new(0f, 1f), new(1f, 1f)),
    };

    /// <summary>False if it is a different attribute.</summary>
    public static bool TrySet(GameObject item, XAttribute attribute, Func<XObject, string, AssetException> fail)
    {
        try
        {
            return TrySet(item, attribute.Name.LocalName, attribute.Value);
        }
        catch (FormatException e)
        {
            throw fail(attribute, $"{attribute.Name.LocalName}: {e.Message}");
        }
    }

    private static bool TrySet(GameObject item, string name, string text)
    {
        switch (name)
        {
            case "name": item.Name = text; return true;
            case "active": item.SetActive(TemplateValues.Read<bool>(text)); return true;
            case "tag": item.Tag = text; return true;
            case "layer": item.Layer = ReadLayer(text); return true;
            case "pos": item.Transform.LocalPosition = TemplateValues.Read<Vector3>(text); return true;
            case "rot": item.Transform.LocalEulerAngles = ReadRotation(text); return true;
            case "scale": item.Transform.LocalScale = ReadScale(text); return true;
            case "a": SetAnchors(Rectangle(item), text); return true;
            case "pivot": Rectangle(item).Pivot = TemplateValues.Read<Vector2>(text); return true;
            case "xy": Rectangle(item).AnchoredPosition3D = TemplateValues.Read<Vector3>(text); return true;
            case "wh": Rectangle(item).SizeDelta = TemplateValues.Read<Vector2>(text); return true;
            case "in": SetInsets(Rectangle(item), TemplateValues.Numbers(text, 4, 4)); return true;
            default: return false;
        }
    }

    private static RectTransform Rectangle(GameObject item) => item.Add<RectTransform>();

    private static int ReadLayer(string text)
    {
        // Numbers from 0 to 31 win over names. "32" is looked up as a name, and fails if no layer
        // is called that.
        if (int.TryParse(text, out var number) && number is >= 0 and < 32) return number;
        var layer = Layers.IndexOf(text);
        return layer >= 0 ? layer : throw new FormatException($"no layer is called \"{text}\".");
    }

    /// <summary>
    /// One number turns about z: "45" gives (0, 0, 45), while "10 20" gives (10, 20, 0).
    /// </summary>
    private static Vector3 ReadRotation(string text)
    {
        var numbers = TemplateValues.Numbers(text, 1, 3);
        return numbers.Length == 1 ? new(0f, 0f, numbers[0]) : new(numbers[0], numbers[1], numbers.Length > 2 ? numbers[2] : 0f);
    }

    /// <summary>
    /// One number scales all axes: "2" gives (2, 2, 2), while "2 3" gives (2, 3, 1).
    /// </summary>
    private static Vector3 ReadScale(string text)
    {
        var numbers = TemplateValues.Numbers(text, 1, 3);
        return numbers.Length == 1 ? Vector3.One * numbers[0] : new(numbers[0], numbers[1], numbers.Length > 2 ? numbers[2] : 1f);
    }

    private static void SetAnchors(RectTransform rect, string text)
    {
        if (!s_anchors.TryGetValue(text, out var anchors))
        {
            if (!text.Contains(' '))
                throw new FormatException($"\"{text}\" is no anchor; use {string.Join(' ', s_anchors.Keys)} or four numbers.");
            var n = TemplateValues.Numbers(text, 4, 4);
            anchors = (new(n[0], n[1]), new(n[2], n[3]));
        }
        (rect.AnchorMin, rect.AnchorMax) = anchors;
        // A stretched side spans the distance of its anchors unless a size is given.
        var apart = anchors.Max - anchors.Min;
        // With "top" the anchors are 1 apart in x and 0 in y, so the width becomes 0 and the
        // height stays. Hence wh has to follow a: written before it, its stretched sides are lost.
        rect.SizeDelta = new(apart.x > 0f ? 0f : rect.SizeDelta.x, apart.y > 0f ? 0f : rect.SizeDelta.y);
    }

    /// <summary>
    /// The order is left, bottom, right, top. The last two are negated so that positive numbers
    /// point inwards: "10 20 30 40" gives OffsetMin (10, 20) and OffsetMax (-30, -40).
    /// </summary>
    private static void SetInsets(RectTransform rect, float[] n)
    {
        rect.OffsetMin = new(n[0], n[1]);
        rect.OffsetMax = new(-n[2], -n[3]);
    }
}
