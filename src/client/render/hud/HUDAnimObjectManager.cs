/*
 * Keeps a list of moving display objects and, with each Refresh, lets them advance by one step.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>Moves them, once a frame.</summary>
public sealed class HUDAnimObjectManager : Singleton<HUDAnimObjectManager>
{
    private readonly List<IHUDAnimObject> hudAnimObjectList = [];

    public void AddObject(IHUDAnimObject moving)
    {
        if (!hudAnimObjectList.Contains(moving)) hudAnimObjectList.Add(moving);
    }

    public void RemoveObject(IHUDAnimObject moving) => hudAnimObjectList.Remove(moving);

    public void Refresh()
    {
        // Runs backwards, so an object that removes itself in its Refrash doesn't make another be
        // skipped.
        for (var i = hudAnimObjectList.Count - 1; i >= 0; i--) hudAnimObjectList[i].Refrash();
    }

    public void Clear() => hudAnimObjectList.Clear();
}
