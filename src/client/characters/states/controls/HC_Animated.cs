using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>A hard control that plays one clip.</summary>
internal abstract class HC_Animated(Character owner, string clip, WrapMode wrapMode) : SA_Child(owner)
{
    public override void SA_OnFocusGain(StateAutomatState state) => Play(clip, wrapMode);

    protected void Play(string name, WrapMode mode)
    {
        if (m_owner.animation != null) m_owner.PlayAnimation(name, mode);
    }
}
