/*
 * Turns items into model numbers and decides which of them is shown. Equipping a piece writes its
 * detailed and plain models into properties and, except for weapons, also hands it to
 * m_avatarController. Costumes and elder god gear write the same two properties, FashionBody and
 * FashionWeapon, so the last one written is seen. GetLogicBodyModelID and GetLogicWeaponModelID
 * read all this in order of priority. SyncEquipment and SyncFashion fill the properties from a
 * record, DressLike and LookLike from another player.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

// Equips and removes items. The equipment is stored in the player's properties, and the skin follows them.
public partial class Player
{
    /// <summary>
    /// Positions within each inner list that GetFashionModelId searches.
    /// </summary>
    private const int ItemInfoDataIdIndex = 0, ItemInfoModelIdIndex = 1;

    /// <summary>
    /// The table's Part number is cast to this, so the values must match the data. Necklace and
    /// Ring have neither property nor unit, so wearing them doesn't change the look.
    /// </summary>
    private enum CEquipPart { Weapon = 1, Necklace = 2, Hand = 3, Ring = 4, Cloth = 5, Head = 6, Shoulder = 7, Foot = 8, Leg = 9 }

    /// <summary>Equips the default suit of the career.</summary>
    protected virtual void InitAvatarData(int dataID)
    {
        if (m_avatarController == null || CharacterSwitchData.Get(dataID)?.EquipSuitIndex is not { Length: > 0 } suit)
            return;
        // Each item goes through the normal checks, so nothing is put on before skin and
        // properties exist.
        foreach (var item in EquipSuitData.Get(suit)?.Item ?? []) EquipWithEquipment((uint)item);
    }

    /// <param name="equip">False restores the career's default item. Where it has none, the look stays: some bodies consist of their pieces.</param>
    public void EquipWithEquipment(uint itemID, bool equip = true)
    {
        // An id that isn't equipment or an artifact changes nothing, even when something is to be
        // taken off.
        if (characterSkin == null || props == null || WornItem(itemID) is not { } piece) return;
        if (equip)
        {
            SetEquipmentModelID(piece);
            return;
        }
        // The item only tells which part is freed; the default for that part and career replaces
        // it at level 1. If there is none, both setters below ignore the null.
        var own = EquipUtils.GetPlayerDefaultEquipBase(piece.Part, dataId);
        SetEquipmentModelID(own);
        SetEquipmentLevel(own, 1);
    }

    public void EquipWithEquipmentAndLevel(uint itemID, int equiplevel)
    {
        // The piece goes on first, so that the level meets a piece the avatar already holds.
        EquipWithEquipment(itemID);
        SetEquipmentlevel(itemID, equiplevel);
    }

    public void SetEquipmentlevel(uint itemID, int level)
    {
        if (characterSkin != null && props != null) SetEquipmentLevel(WornItem(itemID), level);
    }

    /// <summary>
    /// The item's type is checked before the equipment row is looked up; an unknown id or another
    /// type gives null, which both setters accept.
    /// </summary>
    private static EquipBaseData? WornItem(uint itemID) =>
        ItemData.Get((int)itemID)?.ItemType is CItemType.Equipment or CItemType.Artifacts ? EquipBaseData.Get((int)itemID) : null;

    /// <summary>
    /// A piece can write several places. Shoulders fill LowEquipmentBody, EquipmentShoulder and
    /// their avatar unit; a weapon fills its plain and detailed property but has no unit; clothes
    /// fill EquipmentBody and their unit.
    /// </summary>
    protected void SetEquipmentModelID(EquipBaseData? piece)
    {
        if (piece == null) return;
        var part = (CEquipPart)piece.Part;
        // The plain body is a single model, which is equipped together with the shoulders.
        if (part == CEquipPart.Weapon) SetBaseProp(CharacterBaseAttribute.LowEquipmentWeapon, (float)piece.LowModel);
        if (part == CEquipPart.Shoulder) SetBaseProp(CharacterBaseAttribute.LowEquipmentBody, (float)piece.LowModel);
        if (PropertyOf(part) is { } property) SetBaseProp(property, (float)piece.Model);
        if (UnitOf(part) is { } unit) m_avatarController?.SetEquipment(unit, piece, IsPatternEntity());
    }

    /// <summary>
    /// A weapon's level is kept on the player, other levels in the avatar controller. The skin is
    /// marked for rebuilding only if the controller returns true.
    /// </summary>
    protected void SetEquipmentLevel(EquipBaseData? piece, int level)
    {
        if (piece == null || m_avatarController == null) return;
        if ((CEquipPart)piece.Part == CEquipPart.Weapon)
        {
            EquipmentWeaponOrder = piece.Order;
            EquipmentWeaponLevel = level;
        }
        else if (UnitOf((CEquipPart)piece.Part) is { } unit && m_avatarController.SetEquipmentLevel(unit, piece, level))
        {
            characterSkin?.Dirty(EquipmentType.Clothing);
        }
    }

    /// <summary>
    /// Null means that the part has no model property. SyncEquipment relies on a value for the
    /// seven parts it clears.
    /// </summary>
    private static CharacterBaseAttribute? PropertyOf(CEquipPart part) => part switch
    {
        CEquipPart.Weapon => CharacterBaseAttribute.EquipmentWeapon,
        CEquipPart.Hand => CharacterBaseAttribute.EquipmentHand,
        CEquipPart.Cloth => CharacterBaseAttribute.EquipmentBody,
        CEquipPart.Head => CharacterBaseAttribute.EquipmentHead,
        CEquipPart.Shoulder => CharacterBaseAttribute.EquipmentShoulder,
        CEquipPart.Foot => CharacterBaseAttribute.EquipmentFoot,
        CEquipPart.Leg => CharacterBaseAttribute.EquipmentLeg,
        _ => null,
    };

    /// <summary>
    /// Weapons have no unit here, which is why level and copying treat them separately.
    /// </summary>
    private static int? UnitOf(CEquipPart part) => part switch
    {
        CEquipPart.Hand => CAvatarDef.AvatarUnitHand,
        CEquipPart.Cloth => CAvatarDef.AvatarUnitCloth,
        CEquipPart.Head => CAvatarDef.AvatarUnitHead,
        CEquipPart.Shoulder => CAvatarDef.AvatarUnitShoulder,
        CEquipPart.Foot => CAvatarDef.AvatarUnitFoot,
        CEquipPart.Leg => CAvatarDef.AvatarUnitLeg,
        _ => null,
    };

    /// <summary>Copies the clothes and weapons of another player.</summary>
    public void DressLike(Player other)
    {
        // Covers only pieces held in avatar units. The weapon isn't among them, so its values are
        // copied one by one below.
        foreach (var worn in other.m_avatarController?.avatarUnitModelInfos ?? [])
            if (worn?.equipData is { } piece) EquipWithEquipmentAndLevel((uint)piece.ID, worn.equipLevel);
        EquipmentWeaponOrder = other.EquipmentWeaponOrder;
        EquipmentWeaponId = other.EquipmentWeaponId;
        EquipmentWeaponLevel = other.EquipmentWeaponLevel;
        SetBaseProp(CharacterBaseAttribute.LowEquipmentWeapon, (float)other.LowEquipmentWeaponId);
        EquipWithGodWeapon(other.EquipmentGodWeaponId, other.EquipmentGodWeaponLevel, other.EquipmentGodWeaponStar,
            other.EquipmentGodWeaponState != 0);
        // Comes after the copying, so that the rebuilt skin sees the new pieces and weapon.
        DirtyAllSkin();
    }

    /// <summary>Copies the other player's costume and wings too.</summary>
    public void LookLike(Player other)
    {
        // Elder god gear isn't copied by id; its look comes along because it sits in the two
        // costume properties.
        DressLike(other);
        SetBaseProp(CharacterBaseAttribute.FashionBody, (float)other.FashionBodyId);
        SetBaseProp(CharacterBaseAttribute.FashionWeapon, (float)other.FashionWeaponId);
        SetBaseProp(CharacterBaseAttribute.WingId, (float)other.WingId);
    }

    protected void SyncEquipment(CharacterUtils.PlayerInitInfo record)
    {
        // A missing list leaves the equipment alone, while an empty one clears it.
        if (record.m_artiList == null) return;
        if (props != null)
        {
            // Pieces missing from the record would otherwise keep their old model numbers.
            foreach (var part in (ReadOnlySpan<CEquipPart>)
                     [CEquipPart.Cloth, CEquipPart.Foot, CEquipPart.Hand, CEquipPart.Head, CEquipPart.Leg, CEquipPart.Shoulder, CEquipPart.Weapon])
                SetBaseProp(PropertyOf(part)!.Value, 0f);
        }
        foreach (var worn in record.m_artiList) EquipWithEquipmentAndLevel(worn.m_itemid, worn.m_level);
    }

    public void EquipWithFashion(uint id, bool equip)
    {
        if (id == 0 || props == null || ItemData.Get((int)id) is not { ItemType: CItemType.Fashion } item) return;
        var property = EquipUtils.GetFashionBaseAttributeId(item.DetailedType);
        // 0 takes the costume off and -1 means that it has no model for this career. With the
        // pairs [1,100] and [3,300], career 3 gets 300, while career 4 gets -1 and keeps what it
        // wears.
        var model = equip ? GetFashionModelId(dataId, item.UseParam4) : 0;
        if (property != 0 && (model >= 1 || !equip)) SetBaseProp((CharacterBaseAttribute)property, (float)model);
    }

    /// <param name="itemInfos">Pairs of a career and its model.</param>
    public static int GetFashionModelId(int dataID, IEnumerable<List<int>>? itemInfos) =>
        itemInfos?.FirstOrDefault(pair => pair.Count > ItemInfoModelIdIndex && pair[ItemInfoDataIdIndex] == dataID)?[ItemInfoModelIdIndex] ?? -1;

    /// <summary>Wears these costumes and no others. The gear of the elder gods, which has the same places, stays on where there is none.</summary>
    public void WearFashion(List<uint> ids)
    {
        if (ElderGodEquipId == 0) TakeFashionOff();
        foreach (var id in ids) EquipWithFashion(id, true);
    }

    private void TakeFashionOff()
    {
        SetBaseProp(CharacterBaseAttribute.FashionBody, 0f);
        SetBaseProp(CharacterBaseAttribute.FashionWeapon, 0f);
    }

    protected void SyncFashion(CharacterUtils.PlayerInitInfo record)
    {
        TakeFashionOff();
        // Elder god gear takes precedence: the record's costumes aren't put on at all while it is
        // set, since they would overwrite its models.
        if (record.m_elderGodEquipID != 0) EquipElderGodEquip((uint)record.m_elderGodEquipID, (uint)record.m_elderGodEquipLevel, true);
        else foreach (var id in record.m_fashion ?? []) EquipWithFashion((uint)id, true);
    }

    public void EquipElderGodEquip(uint id, uint level, bool equip)
    {
        // Id and level are stored first, so they change even if the row has no usable models and
        // the look stays.
        ElderGodEquipId = id;
        ElderGodEquipLevel = level;
        if (id != 0 && props != null)
        {
            if (DivinityBaseData.Get((int)id)?.Model is not { Count: >= 2 } models) return;
            if (equip)
            {
                // The first number is the weapon, the second the body. A place with 0 keeps its
                // costume: [0, 500] changes only the body.
                if (models[0] > 0) SetBaseProp(CharacterBaseAttribute.FashionWeapon, (float)models[0]);
                if (models[1] > 0) SetBaseProp(CharacterBaseAttribute.FashionBody, (float)models[1]);
                return;
            }
        }
        // Both id 0 and equip = false lead here and empty the two shared places.
        TakeFashionOff();
    }

    /// <summary>
    /// Only stores the values. The model gets them in SyncGodWeaponInfo when it is attached, so a
    /// later change of state alone doesn't reach it from here.
    /// </summary>
    public void EquipWithGodWeapon(uint godWeaponID, uint level, uint star, bool active)
    {
        EquipmentGodWeaponId = godWeaponID;
        EquipmentGodWeaponLevel = level;
        EquipmentGodWeaponStar = star;
        EquipmentGodWeaponState = active ? 1 : 0;
    }

    public void EquipWithWing(uint id, bool equip = true)
    {
        if (props == null) return;
        // Taking off ignores the id; putting on an id of 0 or without a row leaves the current
        // wings in place.
        if (!equip) SetBaseProp(CharacterBaseAttribute.WingId, 0f);
        else if (id > 0 && WingBaseNewData.Get((int)id) != null) SetBaseProp(CharacterBaseAttribute.WingId, (float)id);
    }

    /// <summary>In the city, and for players nearby on fast devices, everybody gets the detailed model; elsewhere only the local player.</summary>
    public bool UseHightQualityModel()
    {
        // Comes first, so robots get the plain model even where the conditions below would hold.
        if (IsRobotPlayer()) return false;
        // && binds tighter than ||, so another player needs both the main scene and a device with
        // the high performance feature.
        return IsLocalPlayer() || IsPatternEntity() || GameSceneManager.Instance.IsMainScene && Common.Root.SupportFeatureHighPerformance;
    }

    public int GetLogicBodyModelID()
    {
        // A shape hides costume and equipment. If its row is missing, the search goes on as for
        // the normal body.
        if (TransformID != 0 && TransformModelData.Get((int)TransformID) is { } shape) return shape.Model;
        return FashionBodyId > 0 ? FashionBodyId : UseHightQualityModel() ? EquipmentBodyId : LowEquipmentBodyId;
    }

    public int GetLogicWeaponModelID()
    {
        // A god weapon's model beats even a costume. There is no test for a shape, since TakeShape
        // asks for no weapon by itself.
        if (GodWeaponStarModel() is { } model) return model;
        return FashionWeaponId > 0 ? FashionWeaponId : UseHightQualityModel() ? EquipmentWeaponId : LowEquipmentWeaponId;
    }

    public override void BodyModelAsyncCall(ResHolder rh) => characterSkin?.TakeBody(rh);
}
