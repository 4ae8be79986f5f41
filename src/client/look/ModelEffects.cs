/*
 * Loads a set of effects and hangs each on its slot of a model once it arrives. Play starts with
 * Clear, which removes the effects that hang there and raises the round, so loads still under way
 * are turned away on arrival.
 */
using Common;
using Mirad.Engine;
using ZuzOzidi;

namespace Mirad;

/// <summary>Effects that hang on the places of one model and go together.</summary>
internal sealed class ModelEffects
{
    readonly List<uint> _playing = [];
    // Tells an effect that arrives late from those that are wanted now.
    int _round;

    public void Play(Transform model, List<(string Slot, string Path)> effects, bool highQuality)
    {
        Clear();
        int round = _round;
        foreach (var (slot, path) in effects)
        {
            // If a first Play runs in round 1 and a second raises it to 2, an effect of the first
            // arrives with 1 and is removed instead of hung.
            VFXManager.Instance.AsyncRequireLoad<VFXffect>(path, effect =>
            {
                if (effect == null) return;
                var place = round == _round && model != null ? SlotTool.FindSlotTransform(model, slot) : null;
                if (place == null || effect.transform.OrNull() is not { } own)
                {
                    VFXManager.Instance.Remove(effect);
                    return;
                }
                own.SetParent(place);
                KivoUtils.Reset(own);
                effect.SetScaleSize(1);
                effect.Play(false, true);
                KivoUtils.SetLayer(own, model!.GameObject.Layer);
                _playing.Add(effect.id);
            }, useVFXHighQuality: highQuality);
        }
    }

    public void Clear()
    {
        _round++;
        foreach (uint id in _playing) VFXManager.Instance.RemoveImmediate(id);
        _playing.Clear();
    }
}
