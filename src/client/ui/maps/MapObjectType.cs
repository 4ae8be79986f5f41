namespace Mirad;

public partial class MapPanel
{
    /// <summary>The type of a mark on the map, with the server's numbers.</summary>
    public enum MapObjectType
    {
        None = 0, Friend = 1, Enemy = 2, Boss = 3, Team = 4, TemporaryTeam = 5, Monster = 6, ManorDoor = 7, ManorCrushDoor = 8, ManorPillar = 9,
        FightGround = 10, GuardGround = 11, LowTeleport = 12, HighTeleport = 13, MissionNpc = 14, FightArea = 15, FightSafe = 16, ConfigMonster = 17,
        ConfigNPC = 18, ConfigTeleport = 19, Collection = 20, Flag = 21, Statue = 22, Count = 23,
    }

    // Sprite names by type, without the atlas: the mini map's atlas has smaller sprites of the same names.
    private static readonly string[] m_objectImage =
    [
        "bb_alpha", "ic_YouFang", "ic_DiRen", "ic_boss", "ic_DuiYou", "ic_DuiYou", "ic_XiaoGuai", "ic_ChengBao", "ic_ChengBaoCH", "ic_LongZhu",
            "ic_YingDi",
        "ic_FangShou", "ic_ChuanSong001", "ic_ChuanSong001", "ic_NPCLei01", "KF_Hui001", "bb_alpha", "ic_XiaoGuai", "ic_NPCLei01", "ic_ChuanSong",
        "ic_DiaoXiang", "ic_QiZhi", "ic_DiaoXiang",
    ];

    /// <summary>The child of the picture that contains the marks of a type. The order of the children is the drawing order.</summary>
    private static string ParentOf(MapObjectType type) => type switch
    {
        MapObjectType.None => "Self",
        MapObjectType.Friend or MapObjectType.Team or MapObjectType.TemporaryTeam => "FriendPlayer",
        MapObjectType.Enemy => "EnemyPlayer",
        MapObjectType.Boss => "Boss",
        MapObjectType.Monster => "Monster",
        _ => "ManorObject",
    };
}
