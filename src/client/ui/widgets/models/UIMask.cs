namespace Mirad;

/// <summary>Remembers what it has cut, and frees that again wherever it has gone since.</summary>
public sealed class UIMask : ModelMask
{
    private readonly HashSet<Renderer> m_listVFXRenders = new(ReferenceEqualityComparer.Instance);

    public void CacheRenders(Renderer renderer) => m_listVFXRenders.Add(renderer);

    public override void ClearMask()
    {
        foreach (var renderer in m_listVFXRenders)
            if (renderer != null)
                Uncut(renderer);
        m_listVFXRenders.Clear();
    }

    protected override void Cut(Renderer renderer)
    {
        base.Cut(renderer);
        CacheRenders(renderer);
    }
}
