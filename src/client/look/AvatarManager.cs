namespace Mirad;

/// <summary>Combines the parts of characters, one step per frame.</summary>
public partial class AvatarManager : Singleton<AvatarManager>
{
    public void Update(float deltaTime) => Unbuilt.Report();
    public AvatarController? Get() => Unbuilt.Report<AvatarController?>();
    public void Free(AvatarController controller) => Unbuilt.Report();
}
