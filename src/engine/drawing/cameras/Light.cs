using System.Runtime.InteropServices;

namespace Mirad.Engine;

public enum LightKind { Directional, Point, Spot }

/// <summary>The first enabled directional light lights the scene, along its transform's forward.</summary>
public sealed class Light : Behaviour
{
    public static ReadOnlySpan<Light> All => CollectionsMarshal.AsSpan(Stage.Current.Lights);

    public LightKind Kind { get; set; }

    public Color Color { get; set; } = Color.White;

    public float Intensity { get; set; } = 1;

    /// <summary>The range of a point or spot light, in metres.</summary>
    public float Range { get; set; } = 10;

    protected override void OnEnabled() => Stage.Current.Lights.Add(this);

    protected override void OnDisabled() => Stage.Current.Lights.Remove(this);
}
