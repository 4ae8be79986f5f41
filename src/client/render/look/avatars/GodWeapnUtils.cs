using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A god weapon in a character's hand, or in a panel.</summary>
public sealed class GodWeapnUtils(Transform model, Character? owner) : VariedModelUtilsBase(model, owner, VariedModelType.GodWeapon)
{
    public override void Init(AnimationPlayer? animationPlayer, int dataID, int VFXLevel, bool delayDisplay)
    {
        var row = WeaponBaseNewData.Get(dataID);
        Begin(animationPlayer, dataID, VFXLevel, row?.AniamtionInterval);
        if (row != null) StartShow(delayDisplay);
    }
}
