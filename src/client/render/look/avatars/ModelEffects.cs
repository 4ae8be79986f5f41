using Mirad.Engine;
using ZuzOzidi;

namespace Mirad;

/// <summary>Effects attached to one model, which are removed together.</summary>
internal sealed class ModelEffects
{
    private readonly List<uint> _playing = [];
    // Identifies the current request, so that effects which load too late are discarded.
    private int _round;

    public void Play(Transform model, List<(string Slot, string Path)> effects, bool highQuality)
    {
        Clear();
        var round = _round;
        foreach (var (slot, path) in effects) EquipUtils.AsyncLoadSlotVFX(model, path, slot, _playing, highQuality, () => round == _round);
    }

    public void Clear()
    {
        _round++;
        foreach (var id in _playing) VFXManager.Instance.RemoveImmediate(id);
        _playing.Clear();
    }
}
