namespace Mirad.Engine;

/// <summary>Changes the mesh of the graphics on its own object, after they made it.</summary>
public abstract class MeshModifier : Behaviour
{
    public abstract void Modify(CanvasMesh mesh);

    /// <summary>Has the object's graphics make their meshes anew.</summary>
    protected void MarkVerticesDirty()
    {
        foreach (var component in GameObject.Components)
        {
            if (component is Graphic graphic) graphic.MarkVerticesDirty();
        }
    }

    /// <summary>Changes a setting, and with it the mesh.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkVerticesDirty();
    }

    protected override void OnEnabled() => MarkVerticesDirty();

    protected override void OnDisabled() => MarkVerticesDirty();
}
