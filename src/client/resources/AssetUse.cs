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

    /// <summary>The path of what it is to show next, perhaps after a download. Only the last wish counts.</summary>
    public string Wanted { get; set; } = "";

    protected override void OnDestroyed() => Entry = null;
}
