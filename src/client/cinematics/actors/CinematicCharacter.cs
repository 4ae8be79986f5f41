using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Any model of the table of models, made for a film. It wears its effects whatever the settings say.</summary>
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

    /// <summary>All that an actor needs of its record.</summary>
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
