using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>A hard control that only ends by itself.</summary>
internal abstract class HC_Timed(Character owner, string clip, EHardControlType bit) : HC_Animated(owner, clip, WrapMode.Once)
{
    public bool IsOver { get; private set; }

    protected void EndState()
    {
        if (!IsOver) m_owner.SetHardControl(bit, false);
        IsOver = true;
    }
}
