/*
 * Keeps a list of equipment scale effects, which is created with the first effect, advanced by
 * UpdateAvatarModelEffect, thinned out as effects report their release, and dropped as a whole by
 * AbandonAvatarModelEffects.
 */
using Mirad;

namespace VeRazov;

// Pieces of equipment that appear on the player during a cinematic.
public partial class Player
{
    private List<AvatarModelEffect>? m_avatarModelEffects;

    public void SetAvatarUnitScaleEffect(int itemID, string vfxPath, string slotName, Curve curve)
    {
        var effect = new AvatarModelEffect(this);
        effect.SetEquipBaseScaleEffect(itemID, vfxPath, slotName, curve);
        (m_avatarModelEffects ??= []).Add(effect);
    }

    public override void UpdateAvatarModelEffect(float dt)
    {
        if (m_avatarModelEffects is not { Count: > 0 } effects) return;
        foreach (var effect in effects) effect.Update(dt);
        // Waits until the loop is over, because a list can't be changed while foreach runs over
        // it.
        effects.RemoveAll(static effect => effect.IsReleased());
    }

    protected override void AbandonAvatarModelEffects()
    {
        m_avatarModelEffects?.ForEach(static effect => effect.Abandon());
        m_avatarModelEffects = null;
    }
}
