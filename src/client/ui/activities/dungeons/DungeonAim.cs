namespace Mirad;

/// <summary>A page of <see cref="MainLineInfoAndStarPanel"/> that follows one kind of fight. A map has at most one of them.</summary>
internal abstract class DungeonAim
{
    private enum Kind { Compare = 1, Escape = 2, KillTargets = 3, Competition = 4, Protect = 5 }

    protected DungeonAim(Transform page)
    {
        Page = page;
        page.Show(true);
    }

    public virtual bool LetsFingersThrough => false;

    protected Transform Page { get; }
    protected static GameSceneManager Scene => GameSceneManager.Instance;

    public static DungeonAim? Of(MapsettingData map, Transform pages, UIScene panel) => (Kind)map.MapAi1_Type switch
    {
        Kind.Compare => new CompareAim(pages.At("ComparedPanel")),
        Kind.Escape => new EscapeAim(pages.At("EscapePanel")),
        Kind.KillTargets => new KillTargetsAim(pages.At("BoomPanel"), map, panel),
        Kind.Competition => new CompetitionAim(pages.At("Competition"), map),
        Kind.Protect => new ProtectAim(pages.At("ProtectFriendPanel"), map),
        _ => null,
    };

    /// <summary>Every frame.</summary>
    public virtual void Update() { }

    protected void Caption(string path, string? key) => Page.Write(path, LuaCallCS.String0(key));
}
