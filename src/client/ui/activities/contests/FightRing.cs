using MapElement;
using Network.Messages;

namespace Mirad;

/// <summary>Values of the design tables for the arena: its two camps and the contested areas.</summary>
internal static class FightRing
{
    public const int Areas = 3;

    // The lights around an area per camp, which are switched on with the capture progress.
    private const int Lights = 8;

    // By side.
    private static readonly string[] s_ownerSprites = ["Atlas03/03_KF_Hui00", "Atlas03/03_KF_Lan00", "Atlas03/03_KF_Huang00"];

    public static FightMapData? Map => FightMapData.Keys() is [var first, ..] ? FightMapData.Get(first) : null;

    /// <summary>The progress at which an area is captured.</summary>
    public static int FullProgress => LuaCallCS.GetGlobalSetupParam("FightAreaRate");

    /// <param name="group">The server's id of a camp.</param>
    public static FightSide SideOf(long group) =>
        group == CampId("Fight_camp01") ? FightSide.First : group == CampId("Fight_camp02") ? FightSide.Second : FightSide.Nobody;

    /// <param name="column">The shape, from 1 to 3.</param>
    public static void ShowOwner(Image image, FightSide side, int column)
    {
        if (column is >= 1 and <= Areas) SpriteLoader.SetSprite(image, s_ownerSprites[(int)side] + column);
    }

    /// <summary>The table has the names as {1,"key"}|{2,"key"}.</summary>
    public static string GetDragonName(int area)
    {
        foreach (var entry in (Map?.NameString ?? "").Split(['|', '{', '}'], StringSplitOptions.RemoveEmptyEntries))
        {
            if (entry.Split(',') is [var id, var key, ..] && int.TryParse(id, out var number) && number == area)
                return LuaCallCS.String0(key.Trim('"'));
        }
        return "";
    }

    public static Vector2 GetAreaPos(int area) =>
        Map?.AreaDragon?.Find(row => row is [var id, _, _, ..] && id == area) is { } place ? new Vector2(place[1], place[2]) : Vector2.Zero;

    /// <summary>Sets up the objects of an area without an owner.</summary>
    public static void ShowUnowned(int area)
    {
        if (RowOf(Map?.DragonVFX, area) is [_, var blocker, ..]) Blocker(blocker)?.Open();
    }

    /// <summary>Shows the capture progress in the lights around an area.</summary>
    public static void UpdateFillSceneVFX(CroFightRingArea area)
    {
        if (RowOf(Map?.OccupyVFX, area.m_dataID) is not { } row) return;
        var side = SideOf(area.m_progressGroupID);
        var lit = side == FightSide.Nobody || FullProgress <= 0 ? 0 : Math.Min((long)area.m_progress * Lights / FullProgress, Lights);
        var first = side == FightSide.Second ? 1 + Lights : 1;
        for (var i = 1; i < row.Count; i++)
        {
            if (i >= first && i < first + lit) Blocker(row[i])?.Open();
            else Blocker(row[i])?.Close();
        }
    }

    private static int? CampId(string key) => globalSetupTextData.Get(key)?.Param2 is [[var id, ..], ..] ? id : null;

    private static List<int>? RowOf(List<List<int>>? rows, int area) => rows?.Find(row => row is [var id, ..] && id == area);

    private static DynamicBlocker? Blocker(int id) => GameSceneManager.Instance.FindSceneObject((uint)id) as DynamicBlocker;
}
