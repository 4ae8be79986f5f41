/*
 * Plays one movie on an object of its own, which Open creates and End destroys. Each frame adds
 * the unscaled time to a clock, and the clock alone selects the picture, so playback keeps its
 * speed at any frame rate. End runs when the time is up, when the player skips, or when Movie
 * starts another one.
 */
using Mirad.Maths;

namespace Mirad.Engine;

/// <summary>A canvas above all others that shows the movie's frames in time. It skips frames when the game runs slowly.</summary>
internal sealed class MovieScreen : Behaviour
{
    private MovieFile _movie = null!;
    private RawImage _screen = null!;
    private SoundClip? _sound;
    private Texture2D? _picture;
    private Action? _ended;
    private bool _canSkip;
    private float _time;
    /// <summary>
    /// Not a valid index, so that the first call of Show isn't taken for a repeat.
    /// </summary>
    private int _shown = -1;

    public static MovieScreen Open(MovieFile movie, bool canSkip, Action? ended)
    {
        var holder = new GameObject("movie", typeof(RectTransform), typeof(Canvas), typeof(HitTester));
        KeepAcrossLoads(holder);
        holder.Get<Canvas>()!.SortingOrder = short.MaxValue;
        var screen = holder.Add<MovieScreen>();
        (screen._movie, screen._canSkip, screen._ended) = (movie, canSkip, ended);
        // Only now, because it reads the movie assigned above.
        screen.Begin();
        return screen;
    }

    public void End()
    {
        // Comes before the callback, so that Movie.IsPlaying is already false there and a callback
        // that starts another movie doesn't end this one again.
        Enabled = false;
        Destroy(_picture);
        Destroy(_sound);
        Destroy(GameObject);
        _ended?.Invoke();
    }

    protected override void OnFrame()
    {
        _time += Clock.UnscaledDelta;
        if (_time >= _movie.Length || _canSkip && IsSkipped()) End();
        else Show(_movie.PictureAt(_time));
    }

    /// <summary>
    /// Stops playback without invoking the callback, unlike End.
    /// </summary>
    protected override void OnQuit() => Enabled = false;

    /// <summary>
    /// A touch counts only in the frame in which it begins, so a finger held down since an earlier
    /// frame doesn't skip the movie.
    /// </summary>
    private static bool IsSkipped() => Input.KeyUp(KeyCode.Escape) || Input.Touches is [{ Phase: TouchPhase.Began }, ..];

    private void Begin()
    {
        var rect = (RectTransform)new GameObject("picture", typeof(RectTransform)).Transform;
        rect.SetParent(Transform, false);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        // Black until Show has decoded a picture and sets the colour to white.
        _screen = rect.GameObject.Add<RawImage>();
        (_screen.TakesHits, _screen.Color) = (true, Color.Black);
        Show(0);
        _sound = _movie.Sound.Length > 0 ? SoundClip.FromFile(_movie.Sound, "movie") : null;
        if (_sound == null) return;
        var speaker = GameObject.Add<SoundSource>();
        speaker.Clip = _sound;
        speaker.Play();
    }

    private void Show(int index)
    {
        if (index == _shown) return;
        // Set before decoding, so that an unreadable picture is tried once, not in every frame,
        // while the previous one stays visible.
        _shown = index;
        if (Texture2D.FromImage(_movie.Pictures[index], "movie") is not { } picture) return;
        Destroy(_picture);
        (_screen.Picture, _screen.Color, _picture) = (picture, Color.White, picture);
    }
}
