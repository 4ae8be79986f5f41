/*
 * Reuses controllers from a list that only grows: Get takes the first whose Using is false or adds
 * one, and Remove releases it but leaves it listed.
 */
namespace Mirad;

/// <summary>Keeps the records of what players wear, and ticks their assembly.</summary>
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

    /// <summary>
    /// Neither the elapsed time nor the list is passed on.
    /// </summary>
    public void Update(float deltaTime) => AvatarSkinningCombineMananger.Instance.UpdateAvatarSkinningCombine();
}
