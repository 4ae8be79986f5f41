using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>A single effect that a panel shows while it is open.</summary>
internal sealed class PanelEffect(string path)
{
    private VFXBase? _effect;

    /// <summary>Null while no effect is playing.</summary>
    public Transform? Transform => _effect?.transform;

    /// <summary>Plays the effect as a child of a parent. Does nothing if it is already playing or can't be loaded.</summary>
    public void Show(Transform? place, int layer)
    {
        if (_effect is not null || place == null) return;
        _effect = VFXManager.Instance.Load(path, false, false, true);
        if (_effect?.transform is not { } root) return;
        KivoUtils.SetLayer(root, layer, recursive: true);
        root.SetParent(place, false);
        KivoUtils.Reset(root);
    }

    public void Remove()
    {
        if (_effect is not null) VFXManager.Instance.RemoveImmediate(_effect.id);
        _effect = null;
    }
}
