using Network.Messages;
using ZuzOzidi;

namespace Mirad;

/// <summary>A panel that shows the capture progress of the arena's areas.</summary>
public abstract class FightAreaPanel : ActivityPanel
{
    /// <summary>A progress bar in the colour of the capturing camp, with a spark at its end while it grows.</summary>
    private protected sealed class CaptureBar(FightAreaPanel panel, Image bar, string[] m_expImage)
    {
        private const string FirstSpark = "Prefabs/VFX/UI/HD/UI_lingdizhan5", SecondSpark = "Prefabs/VFX/UI/HD/UI_lingdizhan4";

        private readonly RectTransform m_vfxParent = bar.Transform.At<RectTransform>("Effect");
        private VFXBase? m_vfx;
        private FightSide _taker;

        /// <param name="area">Null if it is unknown.</param>
        public void Show(CroFightRingArea? area)
        {
            var share = area == null || FightRing.FullProgress <= 0 ? 0 : (float)area.m_progress / FightRing.FullProgress;
            bar.FillAmount = share;
            m_vfxParent.AnchoredPosition = new Vector2(bar.RectTransform.Rect.Width * bar.FillAmount, 0);

            UpdateFillVFX(area == null ? FightSide.Nobody : FightRing.SideOf(area.m_progressGroupID), share);
        }

        private void UpdateFillVFX(FightSide taker, float share)
        {
            var isGrowing = taker != FightSide.Nobody && share is > 0 and < 1;
            if (taker != _taker || !isGrowing) panel.StopVFX(ref m_vfx);
            if (taker != _taker && taker != FightSide.Nobody)
                SpriteLoader.SetSprite(bar, m_expImage[taker == FightSide.First ? 0 : 1]);
            if (isGrowing)
                m_vfx ??= panel.PlayVFX(taker == FightSide.First ? FirstSpark : SecondSpark, m_vfxParent, scale: 1);
            _taker = taker;
        }
    }
}
