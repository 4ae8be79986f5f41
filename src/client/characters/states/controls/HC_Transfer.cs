/*
 * Shows a character being transferred: a looping clip with an effect that lasts as long as the
 * state, then a vanishing effect on leaving.
 */
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

internal sealed class HC_Transfer(Character owner) : HC_Animated(owner, "yunxuan", WrapMode.Loop)
{
    /// <summary>
    /// Kept so that losing focus can remove the effect; 0 means that none was started.
    /// </summary>
    private uint m_vfxID;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        base.SA_OnFocusGain(state);
        if (m_owner.animation != null) m_vfxID = m_owner.PlayVFX("common/scene_chuansong_04", "", false);
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (m_vfxID != 0) VFXManager.Instance.Remove(m_vfxID);
        m_owner.PlayVFX("common/scene_disappear_01", "", false);
    }
}
