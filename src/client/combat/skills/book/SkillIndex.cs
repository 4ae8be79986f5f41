/*
 * Gives the slots of a skill book their numbers. Slot numbers in the server's skill lists are cast
 * straight to this enum, so a changed value would put skills into other slots. Members without a
 * number count up from the one before.
 */
namespace Mirad;

/// <summary>The slots of a character's skill book.</summary>
public enum SkillIndex
{
    /// <summary>
    /// Slots can be shared: both roll skills take Roll, for example.
    /// </summary>
    None = 0, Base = 1, Roll = 2, Active1 = 3, Active2 = 4, Active3 = 5, Active4 = 6, XP = 7, Team = 8,
    /// <summary>
    /// InitializeTransform may add a skill's position to DragonBase, so order matters: the third
    /// skill gets 9 + 2 = 11, DragonActive2.
    /// </summary>
    DragonBase = 9, DragonActive1 = 10, DragonActive2 = 11, DragonPublic = 12, PetHelp = 13, PetBase = 14, PetActive1 = 15, PetActive2 = 16,
    PetFit1 = 17, PetFit2, PetFit3, PetFit4, PetFit5,
    MountFit1 = 22, MountFit2, MountFit3, MountFit4, MountFit5, MountFit6, MountFit7, MountFit8, MountFit9, MountFit10,
    WingFit1 = 32, WingFit2, WingFit3, WingFit4, WingFit5, WingFit6, WingFit7, WingFit8, WingFit9, WingFit10,
    ReelAwaken1 = 42, ReelAwaken2, ReelAwaken3, ReelAwaken4, ReelAwaken5, ReelAwaken6, ReelAwaken7, ReelAwaken8, ReelAwaken9, ReelAwaken10,
    ReelAwaken11, ReelAwaken12,
    Pantheon1_1 = 54, Pantheon1_2, Pantheon1_3, Pantheon2_1, Pantheon2_2, Pantheon2_3, Pantheon3_1, Pantheon3_2, Pantheon3_3,
    Pantheon4_1, Pantheon4_2, Pantheon4_3, Pantheon5_1, Pantheon5_2, Pantheon5_3,
    Holy1Base = 69, Holy2Base, Holy3Base, Holy4Base,
    /// <summary>
    /// Four per set: HolyPassive3_2 is 73 + 2 * 4 + 1 = 82.
    /// </summary>
    HolyPassive1_1 = 73, HolyPassive1_2, HolyPassive1_3, HolyPassive1_4, HolyPassive2_1, HolyPassive2_2, HolyPassive2_3, HolyPassive2_4,
    HolyPassive3_1, HolyPassive3_2, HolyPassive3_3, HolyPassive3_4, HolyPassive4_1, HolyPassive4_2, HolyPassive4_3, HolyPassive4_4,
    Pursite1 = 89, Pursite2, Pursite3, OccupationSkill1 = 92, OccupationSkill2, OccupationSkill3,
    ProphecySkill1 = 95, ProphecySkill2, ProphecySkill3, ProphecySkill4, ProphecySkill5,
    TalentActive1 = 100, TalentActive2, TalentActive3, TalentActive4, TalentActive5, TalentActive6,
    GuardPassive = 106, CareerPassive = 107, CareerTrigger1 = 108, CareerTrigger2, CareerTrigger3, CareerTrigger4,
    /// <summary>
    /// Not adjacent to their namesakes: a range from ProphecySkill1 to ProphecySkill5, 95 to 99,
    /// excludes ProphecySkill6.
    /// </summary>
    ProphecySkill6 = 112, DragonActive3 = 113,
}

/// <summary>A group of slots in which a skill is searched.</summary>
public enum SkillIndexType { All = 0, Self = 1, Transform = 2, Pet = 3, Relic = 4 }
