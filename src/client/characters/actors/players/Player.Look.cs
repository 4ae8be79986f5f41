using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

// How a player's body is built, and what has to be updated for each new model.
public partial class Player
{
    /// <summary>Starts building the body on the skeleton of the player's career.</summary>
    protected internal void InitAvatarController(int dataID)
    {
        RemoveAvatarController();
        var skeleton = EquipUtils.GetPlayerSkeletonModel(dataID);
        if (skeleton.Length == 0) return;
        m_avatarController = AvatarManager.Instance.Get();
        m_avatarController.Owner = this;
        m_avatarController.InitSkeleton(skeleton, dataID);
        InitAvatarData(dataID);
    }

    protected void RemoveAvatarController()
    {
        if (m_avatarController != null) AvatarManager.Instance.Remove(m_avatarController);
        m_avatarController = null;
    }

    // On fast devices, players nearby wear more detailed models than those far away.
    protected override void OnCharacterFlagSetting(ECharacterFlag flag, bool set)
    {
        if (flag != ECharacterFlag.UseHighQualityModel || HasFlag(flag) == set) return;
        m_avatarController?.RefreahModel(set);
        characterSkin?.Dirty(EquipmentType.Clothing);
        characterSkin?.Dirty(EquipmentType.Weapon);
        characterSkin?.Dirty(EquipmentType.Offhand);
        characterSkin?.Dirty(EquipmentType.Wing);
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        base.OnEquipVisualChanged(e);
        if (GameDataManager.Instance.GetCharacterAmbitData(dataId, (int)QualityId) is { } row)
            _life.WalkSpeed = row.SpeedWalk / 100f;
        switch (e.type)
        {
            case EquipmentType.Wing: SyncWingInfo(e, IsPatternEntity()); break;
            case EquipmentType.Weapon or EquipmentType.Offhand: SyncGodWeaponInfo(e, IsPatternEntity()); break;
            case EquipmentType.Clothing: OnNewBody(); break;
        }
    }

    private void OnNewBody()
    {
        if (IsOnMount())
        {
            ReplayAnimation();
            FitToMount();
        }
        FitFollowersToBody();
        SyncTransformRelateInfo();
        SyncEquipmentHighQualityEffect();
    }

    // Continues the previous body's animation on the new one.
    private void ReplayAnimation()
    {
        if (animation?.animationState is { } state) PlayAnimation(state.Name, state.Wrap, false, 0, state.Speed, state.Time);
        else PlayAnimation("idle", WrapMode.Loop);
    }
}
