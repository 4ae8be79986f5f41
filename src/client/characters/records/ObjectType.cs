namespace Mirad;

/// <summary>The type encoded in an object code; some types never appear in a scene.</summary>
public enum ObjectType
{
    Undefine = 0, Player = 1, Item = 2, Mail = 3, GuildEnvelope = 4, GuildEvent = 5, Trade = 6, Fight1V1 = 7, Guild = 8,
    GuildApplicant = 9, Red_Envelope = 10, Announce = 11, GMAsk = 12, MessageNotify = 13, Chat = 14, Monster = 31,
    MonsterDrop = 32, Npc = 33, BuffObject = 34, MirrorPlayer = 35, Teleporter = 36, MachineTrap = 37, Collection = 38,
    Room = 39, Summon = 40, Carrier = 41, Danmaku = 42, WorldEvent = 43, Character = 50, UIPatternObject = 51,
    StormDCCharacter = 52,
}

/// <summary>The type decoded from an object code. Values that aren't listed can occur too.</summary>
public enum Career
{
    Undefine = 0, Player = 1, Hero = 2, Guild = 8, Monster = 31, Npc = 33, MirrorPlayer = 35, Teleporter = 36, Machine = 37,
    Collection = 38, Summon = 40, Carrier = 41, Character = 50, UIPatternObject = 51, StormDCCharacter = 52,
}

/// <summary>The scene's lists of characters.</summary>
public enum CharacterType
{
    Monster = 0, RemotePlayer = 2, MirrorPlayer = 4, ActiveDungeon = 6, PassiveDungeon = 7, AttackDungeon = 8, Collection = 9,
    NPC = 10, MirrorMonster = 11, Summon = 12, PatternEntity = 14, RobotEntity = 15, DropBuff = 16, Carrier = 17,
    TransferDoor = 18, GeneralCharacter = 19, GeneralPlayer = 20, DropItem = 21, Relic = 22, Pet = 23, Guard = 24, HolyShield = 25,
    StormDCCharacter = 26, Count = 27,
}

/// <summary>What a model inside a panel shows.</summary>
public enum UIPatternObjectType
{
    Undefine = -1, Wing = 0, Item = 1, Talisman = 2, Mount = 3, Pet = 4, Monster = 5, Npc = 6, Dragon = 7, Guard = 8,
    Model = 9, Horcux = 10, GodWeapon = 11, HolyShield = 12,
}
