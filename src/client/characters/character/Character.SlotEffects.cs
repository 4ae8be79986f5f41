using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// Effects at the named places of the character's model.
public partial class Character
{
    /// <summary>Are skills shown with their best effects?</summary>
    public static bool IsSceneVFXLOD0 => GameSceneManager.Instance.SceneVFXLod == SceneModelL0D.LOD0;

    public Transform? GetSlot(string slot)
    {
        Unbuilt.Report();
        return null;
    }

    protected void InitSlots() => Unbuilt.Report();

    /// <returns>The id of the effect; 0 when nothing was played.</returns>
    public uint PlayVFX(string prefabPath, string slot, bool bind = true, Vector3? direction = null, float speedScale = 1,
        float scaleSize = 1, bool async = false, Vector3? pos = null, bool bodyScale = true)
    {
        Unbuilt.Report();
        return 0;
    }

    public uint PlayVFX(string prefabPath, bool bind, Transform? trans, Vector3? direction = null, float speedScale = 1,
        float scaleSize = 1, float bodyScale = 1, Vector3? pos = null)
    {
        Unbuilt.Report();
        return 0;
    }

    public uint PlayPointVFX(string realPath, Vector3 position, Vector3? direction = null, float speedScale = 1, float scaleSize = 1,
        bool async = false, bool useHighQuality = false)
    {
        Unbuilt.Report();
        return 0;
    }

    public virtual bool UseHighQualitySkillVFX() => IsSceneVFXLOD0;

    public virtual void SyncBodySlotVfxs() => Unbuilt.Report();
    public virtual void SyncWeaponSlotVfxs(EquipmentType type) => Unbuilt.Report();
    public void SyncMountSlotVfxs() => Unbuilt.Report();
    public void LoadSlotVfx(ModelData md, EquipmentType type, bool highQualityVFX, string compulsion) => Unbuilt.Report();
    public void PlaySlotVFX(string vfxPrefabPath, SlotTool.Slot slot, EquipmentType type, bool highQualityVFX, string compulsion) => Unbuilt.Report();
    public void PlaySlotVFX(string vfxPrefabPath, string slot, EquipmentType type, bool highQualityVFX, string compulsion) => Unbuilt.Report();
    public void PlaySlotVFX(Transform transSlot, string vfxPrefabPath, int type, bool highQualityVFX) => Unbuilt.Report();
    public void AsyncLoadSlotVFX(Transform transSlot, string vfxPrefabPath, int type, bool highQualityVFX) => Unbuilt.Report();
    public virtual bool HasSlotVFX(EquipmentType type) => m_dicSlotsVfxs.TryGetValue((int)type, out var playing) && playing.Count > 0;
    public virtual bool UseHighQualitySlotVFX() => false;
    public void StopSlotVfxs(EquipmentType type) => Unbuilt.Report();
    public void StopAllBindVfxs() => Unbuilt.Report();
    public List<uint>? GetSlotVfxIDs(int type) => m_dicSlotsVfxs.GetValueOrDefault(type);

    public uint ElderGodEquipId { get => Number(CharacterBaseAttribute.ElderGodsEquip); set => SetBaseProp(CharacterBaseAttribute.ElderGodsEquip, value); }
    public uint ElderGodEquipLevel { get => Number(CharacterBaseAttribute.ElderGodsEquipLevel); set => SetBaseProp(CharacterBaseAttribute.ElderGodsEquipLevel, value); }

    public int GetElderGodEquipEffect()
    {
        Unbuilt.Report();
        return 0;
    }

    public bool HasVFXFlag(ECharacterVFXFlag flag) => (m_vfxFlag & flag) != 0;

    public void SetVFXFlag(ECharacterVFXFlag flag, bool set)
    {
        m_vfxFlag = set ? m_vfxFlag | flag : m_vfxFlag & ~flag;
        UpdateSpecVFX();
    }

    public void UpdateSpecVFX() => Unbuilt.Report();

    /// <summary>Shows how the character comes into the world, on maps where there are fights.</summary>
    public virtual bool PlayBirthEffect()
    {
        if (IsLocalPlayer() || BodyLOD != ModelLODLevel.Default || !HasFlag(ECharacterFlag.Render) && !IsRobotEntity()) return false;
        if (GameSceneManager.Instance.mapsettingData is not { } map) return false;
        if (map.Type == 1) InitStateAutomat((uint)(m_isCreate ? EntityState.Begin : EntityState.Idle));
        return true;
    }

    public virtual void SkipBirthEffect() => InitStateAutomat();
}
