namespace Mirad.Engine;

/// <summary>Full-screen movies. There is no player on the desktop, so each one ends at once.</summary>
public static class Movie
{
    public static void Play(string file, bool canSkip, Action? ended = null) => ended?.Invoke();
}
