namespace Mirad.Engine;

/// <summary>
/// A number that a curve animates. Short names are x, y, z (position), scale, rot (around z), alpha, fill and active; all others are
/// data members of a component, such as "FieldOfView" or "Color.r". Names with an underscore are properties of the object's own
/// material, such as "_ColorIntensity" or "_Color.w".
/// </summary>
internal sealed class FieldTarget(Component owner, Action<Component, float> set)
{
    private float _sum;
    private float _weight;

    public void Add(float value, float weight)
    {
        _sum += value * weight;
        _weight += weight;
    }

    public void Write()
    {
        if (_weight > 0f && !owner.IsDestroyed) set(owner, _sum / _weight);
        _sum = _weight = 0f;
    }

    /// <summary>Null if the object has no such member.</summary>
    public static FieldTarget? Find(GameObject item, string field)
    {
        var transform = item.Transform;
        switch (field)
        {
            case "x": return new(transform, static (c, v) => Move((Transform)c, 0, v));
            case "y": return new(transform, static (c, v) => Move((Transform)c, 1, v));
            case "z": return new(transform, static (c, v) => Move((Transform)c, 2, v));
            case "scale": return new(transform, static (c, v) => ((Transform)c).LocalScale = Vector3.One * v);
            case "rot": return new(transform, static (c, v) => ((Transform)c).LocalRotation = Quaternion.AngleAxis(v, Vector3.Forward));
            case "active": return new(transform, static (c, v) => c.GameObject.SetActive(v >= 0.5f));
            case "alpha": return OfMember(item, "Alpha") ?? OfMember(item, "Color.a");
            case "fill": return OfMember(item, "FillAmount");
            default: return field.StartsWith('_') ? OfMaterial(item, field) : OfMember(item, field);
        }
    }

    // In a canvas, positions are relative to the anchor, so that panels slide the same way at every window size.
    private static void Move(Transform transform, int axis, float value)
    {
        var position = transform is RectTransform rectangle ? rectangle.AnchoredPosition3D : transform.LocalPosition;
        position[axis] = value;
        if (transform is RectTransform target)
            target.AnchoredPosition3D = position;
        else
            transform.LocalPosition = position;
    }

    private static FieldTarget? OfMaterial(GameObject item, string field)
    {
        if (item.Get<Renderer>() is not { } renderer) return null;
        var dot = field.IndexOf('.');
        var id = Shader.PropertyId(dot < 0 ? field : field[..dot]);
        var part = dot < 0 ? 0 : "xyzw".IndexOf(field[dot + 1]);
        var block = new PropertyBlock();
        return part < 0 ? null : new(renderer, (_, number) =>
        {
            renderer.GetProperties(block);
            if (!block.TryGet(id, out var value) && renderer.SharedMaterial is { } material)
                value = material.GetVector(id);
            value[part] = number;
            block.Set(id, value);
            renderer.SetProperties(block);
        });
    }

    private static FieldTarget? OfMember(GameObject item, string field)
    {
        var dot = field.IndexOf('.');
        var (name, part) = dot < 0 ? (field, "") : (field[..dot], field[(dot + 1)..]);
        foreach (var component in item.Components)
            if (ComponentData.Of(component.GetType()).Find(name)?.NumberSetter(part) is { } set)
                return new(component, set);
        return null;
    }
}
