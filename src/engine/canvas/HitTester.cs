namespace Mirad.Engine;

/// <summary>Enables touches for the canvas on its own object.</summary>
[Needs(typeof(RectTransform))]
public sealed class HitTester : Behaviour
{
    protected override void OnEnabled() => Canvases.Current.HitTesters.Add(this);

    protected override void OnDisabled() => Canvases.Current.HitTesters.Remove(this);
}
