using Common;
using ZuzOzidi;

namespace Mirad;

// The animated finger that shows how to use the control pad and the skills.
public sealed partial class GuidePanel
{
    private const string Finger = "UI/Fx_UI_zhiyin_shouzi", SkillFinger = "UI/Fx_UI_jineng_shouzi";

    /// <summary>Technically a step of the control pad, but it teaches the skills.</summary>
    private const int SkillGuide = 1931;

    private VFXBase? tempVfx;

    private void ShowFinger(GuideStep step)
    {
        if (step.FinishType is not (G_FinishType.Four or G_FinishType.PadButton)) return;
        var isSkillGuide = step is { FinishType: G_FinishType.Four, Row.ID: SkillGuide };
        tempVfx = VFXManager.Instance.Load(isSkillGuide ? SkillFinger : Finger);
        if (tempVfx?.transform.OrNull() is { } place)
        {
            place.SetParent(guideArrPanel.Transform, false);
            place.LocalPosition = Vector3.Zero;
            KivoUtils.SetLayer(place, isSkillGuide ? LayerUtils.UI_2 : LayerUtils.UI, recursive: true);
            tempVfx.Trim = true;
        }
        if (isSkillGuide || step.FinishType == G_FinishType.PadButton) BattleUIManager.Instance.ShowSkillAnim();
    }

    private void RemoveFinger()
    {
        if (tempVfx != null) VFXManager.Instance.RemoveImmediate(tempVfx.id);
        tempVfx = null;
    }
}
