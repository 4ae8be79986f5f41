namespace Mirad;

/// <summary>The mask of a list with models and effects in its rows.</summary>
public sealed class UIRectMask2D : ModelMask
{
    /// <param name="type">Unused: all types are clipped in the same way.</param>
    public void CheckMask(int type) => CheckMask();

    public override void ClearMask()
    {
        foreach (var renderer in GetAllInChildren<Renderer>(true)) Unclip(renderer);
    }
}
