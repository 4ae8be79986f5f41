namespace Mirad;

/// <summary>Keeps the shape of something that stands on a backdrop with a <see cref="BgScaleXAdapter"/>.</summary>
public sealed class BgScaleXAdapterRevert : Behaviour
{
    protected override void OnCreated()
    {
        if (UIManager.Instance.IsFullScreen)
            Transform.LocalScale = Transform.LocalScale with { x = Transform.LocalScale.x / UIManager.Instance.ScreenAdjustor };
    }
}
