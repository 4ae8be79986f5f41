namespace Mirad.Engine;

/// <summary>The listeners of an event, independent of its argument.</summary>
internal interface IListeners
{
    void Clear();
}
