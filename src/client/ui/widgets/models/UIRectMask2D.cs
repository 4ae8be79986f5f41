namespace Mirad;

/// <summary>The window of a list in whose rows stand models and effects.</summary>
public sealed class UIRectMask2D : ModelMask
{
    /// <param name="type">Scripts pass one; all are cut alike.</param>
    public void CheckMask(int type) => CheckMask();

    public override void ClearMask()
    {
        foreach (var renderer in GetAllInChildren<Renderer>(true)) Uncut(renderer);
    }
}
