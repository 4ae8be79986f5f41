namespace Mirad;

/// <summary>Takes the stretch of an <see cref="IphoneXAdapter"/> above it back.</summary>
public sealed class IphoneXAdapterRevert : Behaviour
{
    protected override void OnCreated() => Transform.LocalScale -= IphoneXAdapter.Stretch;
}
