namespace Mirad;

/// <summary>The kind of a map, which determines its rules.</summary>
public enum EMapAI
{
    Undefine = -1, NormalMain = 1, BorderDuoBao = 2, Conceal = 3, Team = 4, Activity = 5, Artifact = 6, plunder = 7, Heaven = 8, Athletics = 9,
    HomeMine = 10, ImmortalLeague = 11, Arena1v1 = 12, Arena3v3 = 13, YanMoBoss = 14, Elite = 15, QiXI = 16, Magic = 17, LoversFB = 19,
    Dating = 20, Uncharted = 21, LoverFight = 22, PersonTheOmen = 23, DragonTower = 24, DemonSquare = 25, Dwarf = 26, Tower = 27, Sprite = 28,
    GuardGuild = 32, GuildContendHegemony = 33, XORoom = 34, SeaFight = 38,
    WildBoss = 101, Manor = 102, BattleField = 103, GuildCamp = 104, WildMap = 105, Melee = 106, Bloody = 107, Heavy = 108,
    TripleHouse = 109, TranslateTheOmen = 110, Expedition = 111, ExorcismTheOmen = 112, GoldHouseTheOmen = 113,
    WorldGoldHouseTheOmen = 114, TheSeaOfDemons = 115, ColdWindForest = 116, HolyWarRelics = 117, BorderCity = 998, MainCity = 999,
}

/// <summary>Which players the local player can fight on the map.</summary>
public enum PKFlag
{
    Normal = 0, Pease = 1, Friend = 2, Entire = 3, CrossServer = 4, Offend = 5, Defend = 6, Force = 7, Random = 8,
}

/// <summary>How players are grouped on a map where they can't choose whom to fight.</summary>
public enum PKType { Camp = 0, Guild = 1, Pease = 2 }
