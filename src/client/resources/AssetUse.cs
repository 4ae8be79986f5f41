namespace Mirad;

/// <summary>Keeps the bundles of an object's assets open as long as the object shows them. Copies of the object do the same.</summary>
public sealed class AssetUse : Behaviour
{
    /// <summary>Null if nothing comes from a bundle.</summary>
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

    /// <summary>The path of the asset to show next, perhaps after a download. Only the last request counts.</summary>
    public string RequestedPath { get; set; } = "";

    protected override void OnDestroyed() => Entry = null;
}
