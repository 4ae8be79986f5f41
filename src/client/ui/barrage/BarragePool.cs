namespace Mirad;

/// <summary>A pool of copies of a template. The ones that have left the screen are reused, the oldest first.</summary>
internal sealed class BarragePool<T>(Transform template, Transform m_cacheNode, Func<Transform, T> make) where T : BarrageNode
{
    private readonly RowList _copies = new(template);
    private readonly Queue<T> _idle = [];

    public T GetBarrageNode()
    {
        if (!_idle.TryDequeue(out var node)) return make(_copies.Add());
        node.m_rect.SetParent(template.Parent, false);
        node.m_rect.Show(true);
        return node;
    }

    public void GiveBack(T node)
    {
        node.m_rect.Show(false);
        node.m_rect.SetParent(m_cacheNode, false);
        _idle.Enqueue(node);
    }
}
