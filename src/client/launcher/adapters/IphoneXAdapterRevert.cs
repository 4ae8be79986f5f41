namespace Mirad;

/// <summary>Undoes the stretching by an <see cref="IphoneXAdapter"/> among its parents.</summary>
public sealed class IphoneXAdapterRevert : Behaviour
{
    protected override void OnCreated() => Transform.LocalScale -= IphoneXAdapter.Stretch;
}
