using Common;

namespace Mirad;

/// <summary>Plays the movies that scripts ask for. Their end is the signal <c>VideoEnd</c>, also when nothing was shown.</summary>
public sealed class VideoPlayer : Behaviour
{
    private const string HolderName = "VideoComponent";

    private static OnFinishDelegate? m_onFinished;

    public delegate void OnFinishDelegate();

    /// <summary>Kept for scripts that set it. The end is told by the signal alone.</summary>
    public static OnFinishDelegate? onFinish { set => m_onFinished = value; }

    /// <summary>The answer is always null.</summary>
    public static VideoPlayer? Play(string file, bool bIsCanSkip)
    {
        PlayVideo(file, bIsCanSkip);
        return null;
    }

    public static void PlayVideo(string file, bool bIsCanSkip) =>
        (GameObject.Find(HolderName).OrNull() ?? new GameObject(HolderName)).GetOrAdd<VideoPlayer>().PlayFile(file, bIsCanSkip);

    public static void Destory() => Destroy(GameObject.Find(HolderName));

    /// <summary>Covers the screen with a data file's movie. One that is missing ends at once.</summary>
    public static void Show(string file, bool canSkip, Action? ended = null)
    {
        var path = ResourcesUtils.GetAssetRealPath(file);
        if (!FileUtils.Exist(path) || FileUtils.OpenFile(path, out _) is not { } movie)
        {
            ended?.Invoke();
            return;
        }
        Safely.Run(() => PlatformToGame.setisMP4Playing(true, file));
        Movie.Play(movie, canSkip, ended);
    }

    private void PlayFile(string file, bool canSkip)
    {
        if (StoredSettings.GetInt("SkipViedo") == 0)
            Show(file, canSkip, End);
        else
            End();
    }

    private static void End() => GameSig.Dymic.emit_OnVideoEnd();
}
