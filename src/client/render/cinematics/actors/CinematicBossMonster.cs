/*
 * Keeps a boss usable as a mere actor: state machine and birth effect are skipped by returning
 * true without the base class, and attributes come from the creation record alone.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A boss without AI, created for a cinematic.</summary>
public sealed class CinematicBossMonster : BossMonster
{
    public bool IsLoopCinematic { get; set; }

    public override bool IsCinematicObject() => true;
    public override bool SetupStateAutomat() => true;
    public override bool PlayBirthEffect() => true;

    protected override void InitRelatedAttributes(EntityInitInfo info)
    {
        // With another kind of record, or before props exists, nothing is copied and the actor
        // stays unidentified.
        if (info is not CharacterUtils.MonsterInitInfo || props == null) return;
        props.id = info.m_id;
        CinematicCharacter.Identify(this, info);
    }

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo e)
    {
        // Only clothing takes the path below, which replaces the base handling: renderers are
        // initialized first, then effects, shadow, material and layer follow for the new body.
        if (e.type != EquipmentType.Clothing)
        {
            base.OnEquipVisualChanged(e);
            return;
        }
        characterSkin?.InitializeRenders();
        SyncBodySlotVfxs();
        SyncWeaponSlotVfxs(EquipmentType.Weapon);
        SyncWeaponSlotVfxs(EquipmentType.Offhand);
        InitializeModelName();
        UpdateBodyInfo(0, 1, 0);
        // Also in the entrance of a boss, which only hides the shadows of the scene's monsters.
        TryEnableSimpleShadow(true);
        SetAnimationCullingType(CullingType.AlwaysAnimate);
        LoadMaterial(e.type, _life.VisualType);
        KivoUtils.SetLayer(e.equip, Layer, recursive: true);
    }
}
