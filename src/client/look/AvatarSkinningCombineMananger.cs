namespace Mirad;

/// <summary>Puts the parts of a character on one skeleton.</summary>
public sealed class AvatarSkinningCombineMananger : Singleton<AvatarSkinningCombineMananger>
{
    public override void Initialize() => Unbuilt.Report();
    public void Release() => Unbuilt.Report();
}
