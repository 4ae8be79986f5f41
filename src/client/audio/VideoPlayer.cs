namespace Mirad;

/// <summary>Plays movies for the scripts. The signal <c>VideoEnd</c> is always sent at the end, even if nothing was shown.</summary>
public sealed class VideoPlayer : MovieHolder
{
    private static OnFinishDelegate? m_onFinished;

    public delegate void OnFinishDelegate();

    /// <summary>Only kept for scripts that set it. The end is reported by the signal alone.</summary>
    public static OnFinishDelegate? onFinish { set => m_onFinished = value; }

    /// <summary>Always returns null.</summary>
    public static VideoPlayer? Play(string file, bool bIsCanSkip)
    {
        PlayVideo(file, bIsCanSkip);
        return null;
    }

    public static void PlayVideo(string file, bool bIsCanSkip) => RequireComponent<VideoPlayer>().PlayFile(file, bIsCanSkip);

    private static void End() => GameSig.Dymic.emit_OnVideoEnd();

    private void PlayFile(string file, bool bIsCanSkip)
    {
        if (StoredSettings.GetInt("SkipViedo") != 0)
        {
            End();
            return;
        }
        m_videoFile = file;
        PlayOnAndroid(bIsCanSkip, End);
    }
}
