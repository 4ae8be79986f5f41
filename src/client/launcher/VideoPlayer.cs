using Mirad;

namespace Launcher;

/// <summary>Plays the intro. The movie keeps playing after its object is destroyed.</summary>
public sealed class VideoPlayer : MovieHolder
{
    public static VideoPlayer Play(string file, bool bIsCanSkip)
    {
        var player = RequireComponent<VideoPlayer>();
        player.PlayFile(file, bIsCanSkip);
        return player;
    }

    private void PlayFile(string file, bool bIsCanSkip)
    {
        m_videoFile = file;
        PlayOnAndroid(bIsCanSkip, null);
    }
}
