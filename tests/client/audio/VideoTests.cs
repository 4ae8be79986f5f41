/*
 * Tests VideoPlayer with a generated two-second movie and counts how often its end is announced.
 * Whoever waits for the end must hear of it exactly once, whether the movie was shown, broken,
 * missing or switched off.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class VideoTests : ClientTest
{
    private readonly HeadlessDevice _device = HeadlessDevice.Use();
    private int _ends;

    public VideoTests()
    {
        var movie = TestMovie.Of(seconds: 2, Color.Red, Color.Blue);
        Write("Video/whole.mp4", movie);
        // Without its last 20 bytes the moov box is shorter than the length it states.
        Write("Video/cut.mp4", movie[..^20]);
        GameSig.Dymic.slot_OnVideoEnd += CountEnd;
    }

    private static Color Shown => ((Texture2D)EngineObject.FindAllOfType<RawImage>().Single().Picture!).GetPixel(0, 0);

    [Fact]
    public void A_movie_that_may_not_be_skipped_shows_its_pictures_in_their_time()
    {
        VideoPlayer.Play("Video/whole.mp4", false);
        _device.Window.Push(new InputEvent(InputEventKind.FingerDown));
        // Each picture has one of the two seconds: red after 5 steps, blue after 15, and the end
        // by 25. The finger pressed above must not shorten this.
        Step(5);
        Assert.Equal(Color.Red, Shown);
        Step(10);
        Assert.Equal((Color.Blue, 0), (Shown, _ends));
        Step(10);
        Assert.Equal((false, 1), (Movie.IsPlaying, _ends));
    }

    [Theory]
    [InlineData("Video/missing.mp4", 0)]
    [InlineData("Video/cut.mp4", 0)]
    [InlineData("Video/whole.mp4", 1)]
    public void Who_waits_for_a_movie_that_is_not_shown_hears_of_its_end_at_once(string file, int areMoviesOff)
    {
        StoredSettings.SetInt("SkipViedo", areMoviesOff);
        VideoPlayer.Play(file, true);
        Assert.Equal((false, 1), (Movie.IsPlaying, _ends));
    }

    public override void Dispose()
    {
        // Takes the handler off again, so that later movies don't call a finished test.
        GameSig.Dymic.slot_OnVideoEnd -= CountEnd;
        base.Dispose();
    }

    private void CountEnd() => _ends++;
}
