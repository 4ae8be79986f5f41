using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Any model of the model table, created for a cinematic. It shows its effects regardless of the settings.</summary>
public sealed class CinematicCharacter : GeneralCharacter
{
    public bool IsLoopCinematic { get; set; }

    public override bool IsCinematicObject() => true;

    protected override float GetBodyScale() => DefaultBodyScaleValue;

    protected override void InitRelatedAttributes(EntityInitInfo info)
    {
        if (info is not CharacterUtils.CharacterInfo) return;
        Identify(this, info);
        NetCmdUtils.InitStartPose(this, info.m_x, info.m_z);
    }

    /// <summary>Copies the few fields of the record that an actor needs.</summary>
    internal static void Identify(Character actor, EntityInitInfo info)
    {
        actor.code = info.m_id;
        actor.SetBaseProp(CharacterBaseAttribute.Career, (uint)info.m_dataId);
        actor.SetBaseProp(CharacterBaseAttribute.Quality, (uint)info.m_quality);
        actor.SetBaseProp(CharacterBaseAttribute.ID, info.m_id);
    }

    public override void SyncBodySlotVfxs() => SyncWeaponSlotVfxs(EquipmentType.Clothing);

    public override void SyncWeaponSlotVfxs(EquipmentType type)
    {
        StopSlotVfxs(type);
        if (ModelData.Get(dataId) is { } row) LoadSlotVfx(row, type, highQualityVFX: true, row.compulsion ?? "");
    }
}
