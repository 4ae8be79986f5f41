/*
 * Supplies the integer keys under which RolePropertyComponent stores a character's base values,
 * numbers and texts alike. Its float, ulong and string setters ignore ids above HitParameter, so a
 * member added after that one also needs the limit there moved. Battle values live in a second
 * dictionary with their own enum, so equal numbers in the two don't collide.
 */
namespace Mirad;

/// <summary>The numbers and texts that describe a character and its equipment. Ids from 1000 on only exist on the client.</summary>
public enum CharacterBaseAttribute
{
    UnDefine0 = 0, UnDefine1 = 1, ID = 2, Name = 3, Sex = 4, Career = 5, Level = 6, Exp = 7, Quality = 8, Energy = 9,
    Stamina = 10, SkillPoint = 11, Reinforce = 12, SuitChara = 13, HonourLevel = 14, SpiritLevel = 15,
    SpiritNumAll = 16, SpiritNum = 17, Luck = 18, Money = 19, Gold = 20, GoldBind = 21, SoulValue = 22,
    Reputation = 23, WarSpirit = 25, EquipSoul = 26, GangCont = 27, ArtiSoul = 28, TrainHp = 29, Enchantlevel = 30,
    RefineLevel = 31, Vip = 32, BattleValue = 33, Recharge = 41, CreateTime = 43, GuildID = 47, MaxSkillPoint = 55,
    RecharFlag = 60, FreeVipVal = 67, KeepLoginDays = 68, equipExp = 70, AchiTitle = 72, HeadID = 73,
    RedBuffCount = 74, ServerID = 75, RedValue = 76, HUDExtInfo = 77, ServerName = 78, CountryId = 89,
    ClientIndexStart = 1000, FashionBody = 1000, FashionWeapon = 1001, EquipmentBody = 1002, EquipmentHead = 1003,
    EquipmentShoulder = 1004, EquipmentHand = 1005, EquipmentLeg = 1006, EquipmentFoot = 1007, EquipmentWeapon = 1008,
    EquipmentWeaponLevel = 1009, EquipmentWeaponOrder = 1010, LowEquipmentBody = 1011, LowEquipmentWeapon = 1012,
    EquipmentGodWeapon = 1013, EquipmentGodWeaponLevel = 1014, EquipmentGodWeaponStar = 1015,
    EquipmentGodWeaponState = 1016, WingId = 1017, MountId = 1018, MountStar = 1019, MountState = 1020, Title = 1021,
    GuildTitle = 1022, MeleeQuality = 1023, HUDVIPHide = 1024, ChatVIPHide = 1025, WeddingState = 1026,
    WeddingPlayerName = 1027, HideNotice = 1028, AutoDungeonID = 1029, PetStar = 1030, EquipmentQuality = 1031,
    /// <summary>
    /// Range markers share a number with real attributes: 1034 and 1035 have three names each, so a
    /// value stored as RemotePlayerEnd is read back as HpPercent.
    /// </summary>
    ElderGodsEquip = 1032, ElderGodsEquipLevel = 1033, LocalPlayerEnd = 1034, RomotePlayerOffSet = 1034,
    /// <summary>
    /// The uint setter lowers Hp to the battle value MaxHp unless that is 0: 120 with a maximum of
    /// 100 is stored as 100.
    /// </summary>
    RomotePlayerId = 1034, RemotePlayerEnd = 1035, CommonOffSet = 1035, HpPercent = 1035, Hp = 1036, MpPercent = 1037,
    Mp = 1038, BodyScale = 1040, PKMode = 1041, Camp = 1042, CampMark = 1043, MapID = 1044, PlaneID = 1045,
    GuildLevel = 1046, GuildName = 1047, TeamID = 1048, GroupID = 1049, TransformID = 1050, EmojiID = 1051,
    DropOwn = 1052, HitParameter = 1053, AllCount = 1054,
}
