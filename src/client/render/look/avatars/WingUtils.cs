/*
 * Sets up wings from their table row, with effects by quality, and leaves the cycle itself to the
 * base class. IaActived is on from the start, so wings keep alternating between rest and show.
 */
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The wings of a character, or of a model in a panel.</summary>
public sealed class WingUtils : VariedModelUtilsBase
{
    public WingUtils(Transform model, Character? owner) : base(model, owner, VariedModelType.Wing) => IaActived = true;

    public override void Init(AnimationPlayer? animationPlayer, int dataID, int VFXLevel, bool delayDisplay)
    {
        // Lowered before Begin stores it, since PlayVisual later reads the stored level.
        if (OptimizeManager.Instance.OnLowMemory()) VFXLevel = VFXNone;
        var row = WingBaseNewData.Get(dataID);
        Begin(animationPlayer, dataID, VFXLevel, row?.AniamtionInterval);
        if (row == null) return;
        var best = VFXLevel == VFXHighQuality;
        PlayWholeEffects(best ? row.WholeShow : row.WholeShow_low);
        if (best) SetStateEffects(row.SmallShow, row.Largen, row.BigShow, row.Lessen);
        else if (VFXLevel != VFXNone) SetStateEffects(row.SmallShow_low, row.Largen_low, row.BigShow_low, row.Lessen_low);
        StartShow(delayDisplay);
    }
}
