namespace Mirad.Engine;

/// <summary>Full-screen movies, one at a time. Frames go on behind them, and the game receives no touches.</summary>
public static class Movie
{
    private static MovieScreen? s_screen;

    public static bool IsPlaying => s_screen != null && s_screen.Enabled;

    /// <summary>Ends the current movie and starts this one. An unreadable file is logged and ends at once.</summary>
    /// <param name="file">See <see cref="MovieFile"/>.</param>
    /// <param name="canSkip">If true, a touch or the back key ends it.</param>
    public static void Play(byte[] file, bool canSkip, Action? ended = null)
    {
        if (IsPlaying) s_screen!.End();
        try
        {
            s_screen = MovieScreen.Open(MovieFile.Read(file), canSkip, ended);
        }
        catch (InvalidDataException e)
        {
            Log.Warning($"The movie can't be played: {e.Message}");
            ended?.Invoke();
        }
    }
}
