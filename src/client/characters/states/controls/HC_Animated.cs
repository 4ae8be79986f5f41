/*
 * Starts the clip given by the subclass on focus gain.
 */
using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>A hard control that plays one clip.</summary>
internal abstract class HC_Animated(Character owner, string clip, WrapMode wrapMode) : SA_Child(owner)
{
    public override void SA_OnFocusGain(StateAutomatState state) => Play(clip, wrapMode);

    public override bool Refresh(bool flag)
    {
        // Only a looping clip is started again; a one-shot clip would otherwise replay from a
        // refresh.
        if (wrapMode == WrapMode.Loop) Play(clip, wrapMode);
        return true;
    }

    protected void Play(string name, WrapMode mode) => m_owner.PlayAnimation(name, mode);
}
