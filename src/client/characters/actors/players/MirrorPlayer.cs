/*
 * Presents a copy of a player that behaves as a remote player but counts as local. The skin is
 * loaded only from a PlayerInitInfo; InitializeCustom prepares it before the base class runs, and
 * InitRelatedAttributes then adds the model name, slot effects and birth effect.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The double of a player, controlled by this client.</summary>
public class MirrorPlayer : RemotePlayer
{
    public override bool IsLocal() => true;

    public override int GetCharacterType() => (int)CharacterType.MirrorPlayer;

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo) =>
        baseInfo is CharacterUtils.PlayerInitInfo ? LoadModelSkin(baseInfo) : null;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        if (characterSkin != null)
        {
            characterSkin.SetupComponents(ModelComponent.FastShadow | ModelComponent.VFXPlayer, true);
            characterSkin.UserModelLOD = ModelLODLevel.Default;
        }
        return base.InitializeCustom(baseInfo);
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        // A double without a skin, or with its body at another level of detail, gets no birth
        // effect either.
        if (characterSkin == null || BodyLOD != ModelLODLevel.Default) return;
        InitializeModelName();
        SyncBodySlotVfxs();
        PlayBirthEffect();
    }

    public override void Uninitialize() => UninitializePlayer();
}
