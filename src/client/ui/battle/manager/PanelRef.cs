namespace Mirad;

/// <summary>A panel that maps can have: its name and order, and the panel itself if this map has it.</summary>
internal abstract class PanelRef(string name)
{
    public string Name => name;

    /// <summary>Opens the panel with its order, or shows the open one again. Null if it has no template.</summary>
    public abstract BattleUIScene? Open();

    public abstract void Clear();
}

internal sealed class PanelRef<T>(string name, int layer = 0, int order = UISceneChain.UnDefine) : PanelRef(name) where T : BattleUIScene, new()
{
    private T? _panel;

    /// <summary>Null if this map doesn't have the panel, or if it was destroyed.</summary>
    public T? Get() => _panel == null ? null : _panel;

    /// <summary>Finds the panel if it is still open, without showing it.</summary>
    public T? Find() => _panel = UIManager.Instance.FindUISceneByName<T>(Name);

    public override T? Open() => Open(layer, order);

    public T? Open(int cameraLayer, int sortOrder) => _panel = UIManager.Instance.OpenScene<T>(Name, cameraLayer, sortOrder);

    public override void Clear() => _panel = null;
}
