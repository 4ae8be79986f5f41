namespace Mirad.Engine;

/// <summary>Lets fingers meet the graphics of the canvas on its own object. Without one, a canvas is only looked at.</summary>
[Needs(typeof(RectTransform))]
public sealed class HitTester : Behaviour
{
    protected override void OnEnabled() => Canvases.Current.HitTesters.Add(this);

    protected override void OnDisabled() => Canvases.Current.HitTesters.Remove(this);
}
