namespace Mirad;

/// <summary>
/// Clips the pictures below it to the shape of its own. Keeps a list of clipped models, to restore them even if they were moved elsewhere.
/// </summary>
public sealed class UIMask : ModelMask
{
    private readonly HashSet<Renderer> m_listVFXRenders = new(ReferenceEqualityComparer.Instance);

    protected override void AddOutline(List<Vector2> corners)
    {
        if (Get<Image>() is { } picture) picture.AddOutline(corners);
        else base.AddOutline(corners);
    }

    public void CacheRenders(Renderer renderer) => m_listVFXRenders.Add(renderer);

    public override void ClearMask()
    {
        foreach (var renderer in m_listVFXRenders)
            if (renderer != null) Unclip(renderer);
        m_listVFXRenders.Clear();
    }

    protected override void Clip(Renderer renderer)
    {
        base.Clip(renderer);
        CacheRenders(renderer);
    }
}
