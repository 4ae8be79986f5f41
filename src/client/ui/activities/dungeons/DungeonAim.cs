namespace Mirad;

/// <summary>A page of <see cref="MainLineInfoAndStarPanel"/> with the objective of one kind of fight. A map has at most one.</summary>
internal abstract class DungeonAim
{
    protected DungeonAim(Transform page)
    {
        Page = page;
        page.Show(true);
    }

    protected Transform Page { get; }
    protected static GameSceneManager Scene => GameSceneManager.Instance;

    public static DungeonAim? Of(MapsettingData map, Transform pages, UIScene panel) => (EMapAI1)map.MapAi1_Type switch
    {
        EMapAI1.Compared => new CompareAim(pages.At("ComparedPanel")),
        EMapAI1.Escape => new EscapeAim(pages.At("EscapePanel")),
        EMapAI1.Boom => new KillTargetsAim(pages.At("BoomPanel"), map, panel),
        EMapAI1.Competition => new CompetitionAim(pages.At("Competition"), map),
        EMapAI1.Defend => new ProtectAim(pages.At("ProtectFriendPanel"), map),
        _ => null,
    };

    /// <summary>Every frame.</summary>
    public virtual void Update() { }

    protected void Caption(string path, string? key) => Page.Write(path, LuaCallCS.String0(key));
}
