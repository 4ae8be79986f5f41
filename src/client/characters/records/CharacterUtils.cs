using Mirad;
using Mirad.Engine;
using Mirad.Maths;

namespace VeRazov;

/// <summary>Object codes, checks for characters, and the records from which characters are created.</summary>
public static partial class CharacterUtils
{
    private const int TypeShift = 41;

    /// <summary>
    /// The code of an object: its type above its id. The id is added as a signed number, so a negative one
    /// borrows from the type, which then reads back one lower. The servers do the same.
    /// </summary>
    public static ulong GenerateCode(int mapObjectId, ObjectType type) => ((ulong)type << TypeShift) + (ulong)(long)mapObjectId;

    public static Career GetCareer(ulong code) => (Career)(code >> TypeShift & 0x3F);

    public static bool IsSameCamp(Character? self, Character? to) =>
        self?.props != null && to?.props != null && self.CampId == to.CampId;

    public static bool IsMonsterBoss(int monsterDataID) => IsMonsterBoss(MonsterBaseData.Get(monsterDataID));

    public static bool IsMonsterBoss(MonsterBaseData? data) => data != null && (EMonsterType)data.MonsterType is
        EMonsterType.NormalBoss or EMonsterType.LevelBoss or EMonsterType.ActivityBoss
        or EMonsterType.FieldBoss or EMonsterType.ManorDoor or EMonsterType.ManorPillar;

    /// <summary>The offset from a character's origin to its name.</summary>
    /// <param name="maxHeight">The maximum height of the body; no limit when not above 0.</param>
    public static Vector3 GetHeadRelativePos(Character owner, float maxHeight = 0)
    {
        var root = owner.transform;
        if (root == null) return Vector3.Zero;
        if (owner is Dungeon { ColloderAABB: var box }) return Vector3.Up * (box.max.y - box.min.y);

        var height = owner.BodyInfo.height;
        if (maxHeight > 0) height = Math.Min(height, maxHeight);
        var head = Vector3.Up * (height * root.LocalScale.y * owner.HudHeightScale);
        if (owner.IsPlayer() && owner.IsInFlyState() && CharacterSwitchData.Get(owner.dataId) is { } career)
            head.y += career.Fly;
        return head;
    }

    /// <summary>The model of an object in a panel; -1 for none.</summary>
    public static int GetUIPatternObjectModelID(int type, int dataId) => (UIPatternObjectType)type switch
    {
        UIPatternObjectType.Wing => WingBaseNewData.Get(dataId)?.Model ?? -1,
        UIPatternObjectType.Mount => MountBaseNewData.Get(dataId)?.Model ?? -1,
        UIPatternObjectType.Pet => PetBaseData.Get(dataId)?.Model ?? -1,
        UIPatternObjectType.Monster => MonsterBaseData.Get(dataId)?.Model ?? -1,
        UIPatternObjectType.Npc => NpcData.Get(dataId)?.modelid ?? -1,
        UIPatternObjectType.Dragon or UIPatternObjectType.Model => dataId,
        UIPatternObjectType.Guard => GuardBaseNewData.Get(dataId)?.Model ?? dataId,
        UIPatternObjectType.Horcux => HorcuxBaseData.Get(dataId)?.Model ?? -1,
        UIPatternObjectType.GodWeapon => WeaponBaseNewData.Get(dataId)?.Model ?? -1,
        UIPatternObjectType.HolyShield => ShengdunShowNewData.Get(dataId)?.Model ?? -1,
        _ => -1,
    };

    public static LocalPlayerInitInfo NewLocalPlayerInitInfo() => new();

    public static LocalHeroInitInfo NewLocalHeroInitInfo() => new();
}
