/*
 * Holds the model, file name and level of each worn piece, and records when the body no longer
 * matches them. InitSkeleton has to come before SetEquipment, because the skeleton's id decides
 * which pieces are accepted. SetEquipment and RefreahModel mark the controller dirty, and
 * AvatarSkinningCombineMananger clears that mark when it loads the pieces. Release empties the
 * controller so that AvatarManager can give it to another player.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>The equipment that one player wears, and the skeleton to which it is attached.</summary>
public sealed class AvatarController
{
    private const int AnyOccupation = 9999;

    /// <summary>
    /// Indexed by the slots of CAvatarDef. An entry stays null until an item is first offered for
    /// its slot.
    /// </summary>
    private readonly CAvatarUnitModelInfo?[] m_avatarUnitModelInfos = new CAvatarUnitModelInfo?[CAvatarDef.AvatarUnitCount];
    private int m_skeletonID;
    private string m_skeletonName = "", m_skeletonPath = "";
    private bool m_unitDirty, m_avatarMeshCombined, m_using;

    public IReadOnlyList<CAvatarUnitModelInfo?> avatarUnitModelInfos => m_avatarUnitModelInfos;
    public string SkeletonName => m_skeletonName;
    public string SkeletonPath => m_skeletonPath;
    public Entity? Owner { get; set; }
    public bool Using { get => m_using; set => m_using = value; }

    /// <summary>The equipment is already attached to the skeleton.</summary>
    public bool AvatarMeshCombined { get => m_avatarMeshCombined; set => m_avatarMeshCombined = value; }

    /// <summary>A piece was changed after the last load.</summary>
    internal bool UnitDirty { get => m_unitDirty; set => m_unitDirty = value; }

    /// <param name="skeletonName">Relative to the folder of player templates.</param>
    public void InitSkeleton(string skeletonName, int skeletonID)
    {
        m_skeletonName = skeletonName;
        m_skeletonID = skeletonID;
        m_skeletonPath = "Prefabs/Players/" + skeletonName;
    }

    public void SetEquipment(int avatarUnitIndex, EquipBaseData? equipData, bool highModel)
    {
        // Null doesn't take a piece off; it leaves the slot as it is. The same item is ignored
        // too, even with another highModel, which is what RefreahModel is for.
        if (equipData == null || m_avatarUnitModelInfos[avatarUnitIndex]?.equipData == equipData) return;
        // The entry is created before the item is checked, so a refused item can leave one with an
        // empty file name, which LoadUnits skips.
        var unit = m_avatarUnitModelInfos[avatarUnitIndex] ??= new() { streamerData = EquipStreamerNewData.Get(0) };
        if (ModelData.Get(equipData.Model) is not { } model) return;
        // With skeleton id 1004 only models of occupation 1004 pass; with 9999 any does.
        if (m_skeletonID != AnyOccupation && model.Occupation != m_skeletonID) return;
        unit.equipData = equipData;
        unit.modelInfo = model;
        unit.modelFileName = EquipUtils.GetAvatarModelName(model, highModel);
        unit.isSwitchUnit = true;
        Dirtry();
    }

    /// <summary>False when the slot has another item, or already has that level.</summary>
    public bool SetEquipmentLevel(int avatarUnitIndex, EquipBaseData? equipData, int equipLevel)
    {
        if (equipData == null || m_avatarUnitModelInfos[avatarUnitIndex] is not { } unit) return false;
        if (unit.equipData != equipData || unit.equipLevel == equipLevel) return false;
        unit.equipLevel = equipLevel;
        unit.streamerData = EquipStreamerNewData.Get(equipLevel);
        return true;
    }

    /// <summary>
    /// Empty slots count as 0, so levels 3 and 7 with four empty slots give 7.
    /// </summary>
    public int GetMaxEquipLevel() => m_avatarUnitModelInfos.Max(unit => unit?.equipLevel ?? 0);

    public void RefreahModel(bool highModel)
    {
        foreach (var unit in m_avatarUnitModelInfos)
        {
            if (unit?.modelInfo != null) unit.modelFileName = EquipUtils.GetAvatarModelName(unit.modelInfo, highModel);
        }
        Dirtry();
    }

    public void Dirtry()
    {
        m_unitDirty = true;
        AvatarMeshCombined = false;
    }

    public void Update()
    {
        if (!m_unitDirty) return;
        m_unitDirty = false;
        AvatarSkinningCombineMananger.Instance.CombineObject(this);
    }

    public void Release()
    {
        // A controller left in the queue would be built without a path, or in the name of the next
        // player who gets it.
        AvatarSkinningCombineMananger.Instance.StopAvatarCombine(this);
        Array.Clear(m_avatarUnitModelInfos);
        Owner = null;
        m_skeletonName = m_skeletonPath = "";
        m_unitDirty = AvatarMeshCombined = Using = false;
    }
}
