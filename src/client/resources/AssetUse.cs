
namespace Mirad;

/// <summary>Keeps the bundles open from which an object shows something, for as long as it does. Copies of the object do the same.</summary>
public sealed class AssetUse : Behaviour
{
    /// <summary>Null for nothing out of a bundle.</summary>
    public FileClasses? Entry
    {
        get;
        set
        {
            var manager = ResourcesManager.sharedInstance;
            manager.UpdateBundleReferenceCount(value, 1, true);
            manager.UpdateBundleReferenceCount(field, -1, true);
            field = value;
        }
    }

    public static void Hold(GameObject user, FileClasses? entry)
    {
        if (entry != null || user.Get<AssetUse>() != null) user.GetOrAdd<AssetUse>().Entry = entry;
    }

    protected override void OnDestroyed() => Entry = null;
}
