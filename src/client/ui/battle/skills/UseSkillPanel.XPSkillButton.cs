namespace Mirad;

public sealed partial class UseSkillPanel
{
    /// <summary>The button of the skill that needs rage. Its ring has a spark at the end.</summary>
    private sealed class XPSkillButton : RingedButton
    {
        private const float SparkRadius = 40;

        private readonly Image m_imageFore;
        private VFXBase? m_fillVFX;

        public XPSkillButton(UseSkillPanel panel, GameObject button) : base(panel, button, SkillButtonType.XP, SkillIndex.XP)
        {
            m_imageFore = Part<Image>("Image_Foreground");
            m_imageFore.Kind = ImageKind.Filled;
        }

        /// <summary>Darkens the icon while there is too little rage for the skill.</summary>
        public void ShowCover(bool show) => m_imageFore.GameObject.SetActive(show);

        public void UpdateRageUI(float fill)
        {
            Ring = fill;
            if (fill is 0 or >= 1) m_imageFore.FillAmount = 1 - fill;
        }

        public void StopFillVFX() => Panel.StopVFX(ref m_fillVFX);

        public void UpdateXPFillVFX(float fill)
        {
            if (fill is <= 0 or >= 1) StopFillVFX();
            else m_fillVFX ??= Panel.PlayOn(this, Effects + "Fx_UI_longshen_Ready_guangdian");
            if (m_fillVFX?.transform.OrNull() is { } spark)
                spark.LocalPosition = (Vector3)OnCircle(-360 * fill, SparkRadius);
        }
    }
}
