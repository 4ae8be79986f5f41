namespace Mirad;

/// <summary>One panel that maps can have: its name, its place among the panels, and the panel itself while this map has it.</summary>
internal abstract class PanelRef(string name)
{
    public string Name => name;

    /// <summary>Opens the panel in its place, or shows the open one again. Null when it has no template.</summary>
    public abstract BattleUIScene? Open();

    public abstract void Forget();
}

internal sealed class PanelRef<T>(string name, int layer = 0, int order = UISceneChain.UnDefine) : PanelRef(name) where T : BattleUIScene, new()
{
    private T? _panel;

    /// <summary>Null when this map has no such panel, or it was destroyed.</summary>
    public T? Get() => _panel == null ? null : _panel;

    /// <summary>Takes over the panel when it is still open, without showing it.</summary>
    public T? Find() => _panel = UIManager.Instance.FindUISceneByName<T>(Name);

    public override T? Open() => Open(layer, order);

    public T? Open(int cameraLayer, int sortOrder) => _panel = UIManager.Instance.OpenScene<T>(Name, cameraLayer, sortOrder);

    public override void Forget() => _panel = null;
}
