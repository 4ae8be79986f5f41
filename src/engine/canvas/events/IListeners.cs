namespace Mirad.Engine;

/// <summary>The listeners of one event, whatever they are told.</summary>
internal interface IListeners
{
    void Clear();
}
