using ZuzOzidi;

namespace Mirad;

public sealed partial class BarragePanel
{
    /// <summary>The effects and sounds of one kind of gift, one at a time. A few are queued, the rest are dropped.</summary>
    /// <param name="limitKey">The setting with the length of the queue.</param>
    /// <param name="lingers">If true, the last effect stays until the next one.</param>
    private sealed class GiftEffects(BarragePanel panel, string limitKey, bool lingers)
    {
        private const float Seconds = 3;

        private readonly Queue<Gift> _waiting = [];
        private VFXBase? _effect;
        private float _left;

        public void Request(Gift gift, int times)
        {
            if (times <= 0 || GameSettingManager.Instance.HideFlowers) return;
            if (_left == 0)
            {
                Play(gift);
                times--;
            }
            while (_left > 0 && times-- > 0 && _waiting.Count < Setting(limitKey)) _waiting.Enqueue(gift);
        }

        public void Update(float time)
        {
            if (_left == 0 || (_left = Math.Max(_left - time, 0)) > 0) return;
            // A gift with only a sound takes no time.
            while (_left == 0 && _waiting.TryDequeue(out var next)) Request(next, 1);
            if (_left == 0 && !lingers) panel.StopVFX(ref _effect);
        }

        private void Play(Gift gift)
        {
            if (!string.IsNullOrEmpty(gift.Row.UiEff))
            {
                _left = Seconds;
                panel.StopVFX(ref _effect);
                _effect = panel.PlayVFX(Gift.Effects + gift.Row.UiEff, panel.m_vfxSlot);
            }
            if (!string.IsNullOrEmpty(gift.Row.EffSound))
                SFXManager.Instance.Play2DSound("Sounds/UI/" + gift.Row.EffSound);
        }
    }
}
