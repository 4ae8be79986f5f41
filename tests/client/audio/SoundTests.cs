/*
 * Tests SFXManager on a scene whose files are one-second silent clips, so only the state of the
 * sources tells what would be heard. The constructor hands over the clips and two UI panels,
 * writes the limit table and switches sounds on, since the manager is a shared instance that the
 * tests also switch off. Most tests start a sound, change a setting or the map, and then look at
 * the source they were given. Sources are reused after an Update or a map change, so several tests
 * compare references to see who owns one.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class SoundTests : SceneTest
{
    private const string Hit = "Sounds/Fight/hit", Wind = "Sounds/Fight/wind", Tune = "Sounds/music/tune";
    private const string DragonTune = "Sounds/music/music_longshenjiemian", Canvas = "resources/Default/UI/CanvasRoot.ui.xml";

    private static readonly string[] Files = [Hit, Wind, Tune, DragonTune, "Sounds/UI/click"];

    private static (string, byte[])[] Panels => [(Canvas, BuiltSample.Files[Canvas]), ("resources/DragonsCardPanel.ui.xml", "<Node/>"u8.ToArray())];

    public SoundTests() : base(Files.Select(path => ($"resources/{path}.wav", BattleSpeechTests.Silence(seconds: 1))).Concat(Panels))
    {
        // The two numbers are the limits that the tests below meet: three SkillNormal sounds at a
        // time and one Hit.
        Table("globalSetupText", "Index,Param2\nSoundLimitCount,3 1");
        Sounds.SetSoundEnable(true);
    }

    private static SFXManager Sounds => SFXManager.Instance;

    /// <summary>
    /// An asterisk stands for the UI sound folder, so "*click" finds Sounds/UI/click. A bare
    /// asterisk and a missing file must be silent rather than throw.
    /// </summary>
    [Theory]
    [InlineData("*click", true, "click")]
    [InlineData("*click", false, null)]
    [InlineData("*", true, null)]
    [InlineData("Sounds/UI/missing", true, null)]
    public void A_flat_sound_is_heard_unless_it_is_refused_or_missing(string path, bool isOn, string? heard)
    {
        Sounds.SetSoundEnable(isOn);
        Sounds.Play2DSound(path);
        Assert.Equal(heard, SFXSystem.Instance.Sources.SingleOrDefault(source => source.IsPlaying)?.Clip!.Name);
    }

    /// <summary>
    /// Five plays are tried each time. Loops don't count against the limit, so Hit gives one source
    /// without a loop but all five with it.
    /// </summary>
    [Theory]
    [InlineData(ESoundLimitType.SkillNormal, false, 3)]
    [InlineData(ESoundLimitType.Hit, false, 1)]
    [InlineData(ESoundLimitType.Hit, true, 5)]
    [InlineData(ESoundLimitType.None, false, 5)]
    public void Only_so_many_of_a_class_are_heard_until_one_has_ended(ESoundLimitType limit, bool loop, int heard)
    {
        var place = new Vector3(3, 0, 4);
        // A refused play gives null, which OfType drops. Distinct then makes sure that no source
        // was handed out twice.
        var sources = Enumerable.Range(0, 5).Select(_ => Sounds.Play3DSound(Hit, place, loop, limit: limit)).OfType<SoundSource>().ToArray();
        Assert.Equal(heard, sources.Distinct().Count());
        Assert.All(sources, source => Assert.Equal((true, 1f, place), (source.IsPlaying, source.SpatialBlend, source.Transform.Position)));
        Sounds.StopSound(sources[0]);
        // A stopped source is given back during Update, and without this call the limit of one Hit
        // would still be used up.
        Sounds.Update(0);
        Assert.Same(sources[0], Sounds.Play3DSound(Hit, place, limit: limit));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_loop_is_stopped_by_its_path_even_when_another_source_has_the_same_clip(bool isIdle)
    {
        var once = Sounds.Play2DSound(Wind);
        var looping = Sounds.Play2DSound(Wind, loop: true);
        if (isIdle) Sounds.StopSound(once);
        Assert.True(Sounds.IsLoopSound(Wind));
        Assert.Same(looping, Sounds.StopSound(Wind));
        // With isIdle false the one-shot goes on, so "wind" is still playing after the loop has
        // ended. StopSound by path must therefore pick the looping source and not just the first
        // one with that clip.
        Assert.Equal((!isIdle, false), (Sounds.IsPlayingSound("wind"), looping!.Loop));
    }

    [Fact]
    public void A_model_that_speaks_ends_the_line_of_another_one_but_no_sound_that_came_after_it()
    {
        Table("Model", "ID,Speak_1\n1,Sounds/Fight/hit\n2,Sounds/UI/click");
        KivoUtils.PlayShowSoundByModelID(1);
        KivoUtils.PlayShowSoundByModelID(2);
        Assert.Equal((false, true), (Sounds.IsPlayingSound("hit"), Sounds.IsPlayingSound("click")));
        // Frees the source that spoke last, so that the loop may be given it. The next line of a
        // model must then not end the loop along with the old line.
        Sounds.StopAllSound();
        Sounds.Update(0);
        Sounds.Play2DSound(Wind, loop: true);
        KivoUtils.PlayShowSoundByModelID(1);
        Assert.Equal((true, true), (Sounds.IsPlayingSound("wind"), Sounds.IsPlayingSound("hit")));
    }

    [Fact]
    public void A_loop_is_silent_while_sounds_are_off_and_music_is_not()
    {
        var loop = Sounds.Play2DSound(Wind, loop: true)!;
        GameSettingManager.Instance.SetSound(0, 1);
        var music = Sounds.PlayMusic(Tune, true)!;
        Assert.Equal((true, false), (loop.Mute, music.Mute));
        GameSettingManager.Instance.SetSound(1, 1);
        Assert.Equal((true, false), (loop.IsPlaying, loop.Mute));
        Sounds.Mute(true);
        Assert.True(loop.Mute);
        var later = Sounds.Play2DSound(Hit, loop: true)!;
        // While muted, a loop still starts, without being heard, so that it can come in when the
        // mute ends. A one-shot would be over by then and is refused with null.
        Assert.Equal((true, true, null), (later.IsPlaying, later.Mute, Sounds.Play2DSound(Hit)));
        Sounds.Mute(false);
        Assert.False(later.Mute);
    }

    [Fact]
    public void Music_keeps_its_source_whatever_happens_to_the_sounds()
    {
        var music = Sounds.PlayMusic(Tune, false);
        Sounds.Play2DSound(Wind, loop: true);
        Sounds.Play2DSound(Hit, loop: true);
        Sounds.StopSoundByPrefixName("wi");
        Assert.Equal((false, true), (Sounds.IsPlaySoundByPrefix("w"), Sounds.IsPlaySoundByPrefix("h")));
        Sounds.StopAllSound();
        Sounds.SetMusicEnable(false);
        // Switching music off leaves the tune in place as the current music, but a new one is
        // refused.
        Assert.Equal((false, true, null), (Sounds.IsPlayingSound("hit"), Sounds.IsPlayMusic(Tune), Sounds.PlayMusic(Wind, true)));
        Sounds.StopMusic();
        // Even after StopMusic the music source must not go to a sound, which could otherwise be
        // cut off by the next tune.
        Assert.NotSame(music, Sounds.Play2DSound(Hit));

        // Even a delay of zero doesn't start the source within the call; it plays once frames have
        // passed.
        Sounds.PlayDelayed(music, 0);
        Assert.False(music!.IsPlaying);
        Step(2);
        Assert.True(music.IsPlaying);
    }

    [Theory]
    [InlineData(false, 0, 0)]
    [InlineData(false, 2, 2)]
    [InlineData(true, 0, 4)]
    public void A_clip_outlives_as_many_of_four_maps_as_it_was_meant_to(bool isCommon, int lifeTime, int outlived)
    {
        Sounds.CacheSFXData(Hit, ESoundType.EST_MP3, isCommon, lifeTime);
        Sounds.LoadSFXData();
        var clip = Sounds.Play2DSound(Hit)!.Clip;
        // Count runs the lambda for all four maps, and each run is one map change. The local is
        // never reassigned, so the comparison turns false only through the engine's own equality
        // once the clip is destroyed. A lifeTime of 2 gives true, true, false, false, which is 2.
        Assert.Equal(outlived, Enumerable.Range(0, 4).Count(_ =>
        {
            Sounds.ReleaseAllSource();
            Step();
            return clip != null;
        }));
        Assert.True(Sounds.Play2DSound(Hit)!.IsPlaying);
    }

    [Fact]
    public void The_dragon_gods_map_takes_its_own_music_up_again_once_his_panels_are_closed()
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Music
            2000001,town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,{Tune}
            """);
        Enter(2000001, 5, 5);
        // Puts other music on first, so that the tune can only come back through DragonBGMusic,
        // which gets it from the Music column of the map.
        Sounds.PlayMusic(Wind, true);
        new GameObject("Dragon").Add<DragonBGMusic>();
        Step(2);
        Assert.True(Sounds.IsPlayMusic(Tune));

        UIManager.Destroy();
        UIManager.Create();
        var cards = UIManager.Instance.OpenScene<UIScene>("DragonsCardPanel", play: false)!;
        // That many frames of 0.001 add up to very little time, so the music has to follow the
        // panel by a count of frames.
        Step(Scene.GameFPS + 1, 0.001f);
        Assert.True(Sounds.IsPlayMusic(DragonTune));
        cards.SetActive(false);
        Step(Scene.GameFPS + 1, 0.001f);
        Assert.True(Sounds.IsPlayMusic(Tune));
    }

    [Fact]
    public void The_same_music_starts_again_on_the_next_map()
    {
        var source = Sounds.PlayMusic(Tune, true);
        Sounds.ReleaseAllSource();
        Step();
        Assert.False(Sounds.IsPlayMusic(Tune));
        // The release must also forget which tune was current, or asking for the same one would
        // change nothing and the new map would stay silent.
        Assert.Same(source, Sounds.PlayMusic(Tune, true));
        Assert.True(Sounds.IsPlayMusic(Tune));
    }
}
