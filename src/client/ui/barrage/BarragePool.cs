namespace Mirad;

/// <summary>The copies of one template. Those that have left the screen wait to be used again, the oldest first.</summary>
internal sealed class BarragePool<T>(Transform template, Transform m_cacheNode, Func<Transform, T> make) where T : BarrageNode
{
    private readonly RowList _copies = new(template);
    private readonly Queue<T> _idle = [];

    public T Take()
    {
        if (!_idle.TryDequeue(out var node)) return make(_copies.Add());
        node.Rect.SetParent(template.Parent, false);
        node.Rect.Show(true);
        return node;
    }

    public void GiveBack(T node)
    {
        node.Rect.Show(false);
        node.Rect.SetParent(m_cacheNode, false);
        _idle.Enqueue(node);
    }
}
