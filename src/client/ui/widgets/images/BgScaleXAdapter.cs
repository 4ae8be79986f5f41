namespace Mirad;

/// <summary>Stretches a backdrop over a screen that is wider than 16 to 9.</summary>
public sealed class BgScaleXAdapter : Behaviour
{
    protected override void OnCreated()
    {
        if (UIManager.Instance.IsFullScreen)
            Transform.LocalScale = Transform.LocalScale with { x = Transform.LocalScale.x * UIManager.Instance.ScreenAdjustor };
    }
}
