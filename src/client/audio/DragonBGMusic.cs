using UniCinematic;

namespace Mirad;

/// <summary>On the dragon god's map: plays the music of his panels while one of them is open, and otherwise that of the map.</summary>
public sealed class DragonBGMusic : Behaviour
{
    private const string PanelMusic = "Sounds/music/music_longshenjiemian";

    private static readonly string[] Panels = ["DragonGodHeroPanel", "DragonsCardPanel", "PatternTaskChapterPanel", "DragonGodEquipPanel"];

    private int frameOneSec;

    protected override void OnFrame()
    {
        if (frameOneSec-- > 0) return;
        frameOneSec = GameSceneManager.Instance.GameFPS;
        if (!CinematicManager.Instance.IsCinematicEnd()) return;
        var musicName = Array.Exists(Panels, LuaCallCS.UIIsOpenByName) ? PanelMusic : GameSceneManager.Instance.levelBGMusic;
        if (!SFXManager.Instance.IsPlayMusic(musicName)) SFXManager.Instance.PlayMusic(musicName, true);
    }
}
