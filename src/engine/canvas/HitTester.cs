namespace Mirad.Engine;

/// <summary>Lets the graphics of the canvas on its own object take touches. Without one, the canvas ignores them.</summary>
[Needs(typeof(RectTransform))]
public sealed class HitTester : Behaviour
{
    protected override void OnEnabled() => Canvases.Current.HitTesters.Add(this);

    protected override void OnDisabled() => Canvases.Current.HitTesters.Remove(this);
}
