/*
 * Keeps a pool of controllers: Get takes the first unused one or adds another, and Remove makes it
 * free again, so callers must drop their reference then. Update advances the building of bodies by
 * one step.
 */
namespace Mirad;

/// <summary>Stores the players' equipment, and updates the building of their bodies.</summary>
public sealed class AvatarManager : Singleton<AvatarManager>
{
    private readonly List<AvatarController> m_avatarControllerList = [];

    public AvatarController Get()
    {
        var free = m_avatarControllerList.Find(controller => !controller.Using);
        if (free == null) m_avatarControllerList.Add(free = new());
        free.Using = true;
        return free;
    }

    public void Remove(AvatarController? controller) => controller?.Release();

    public void Update(float deltaTime) => AvatarSkinningCombineMananger.Instance.UpdateAvatarSkinningCombine();
}
