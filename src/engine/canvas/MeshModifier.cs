namespace Mirad.Engine;

/// <summary>Modifies the meshes of the graphics on its own object after they were built.</summary>
public abstract class MeshModifier : Behaviour
{
    public abstract void Modify(CanvasMesh mesh);

    /// <summary>Requests new meshes from the object's graphics.</summary>
    protected void MarkVerticesDirty()
    {
        foreach (var component in GameObject.Components)
        {
            if (component is Graphic graphic) graphic.MarkVerticesDirty();
        }
    }

    /// <summary>Sets a field and requests a new mesh if it changed.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkVerticesDirty();
    }

    protected override void OnEnabled() => MarkVerticesDirty();

    protected override void OnDisabled() => MarkVerticesDirty();
}
