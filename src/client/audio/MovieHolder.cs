using Common;

namespace Mirad;

/// <summary>Base class of the movie players of the launcher and the game.</summary>
public abstract class MovieHolder : Behaviour
{
    private const string HolderName = "VideoComponent";

    /// <summary>Path of the data file.</summary>
    protected string m_videoFile = "";

    public static void Destory() => Destroy(GameObject.Find(HolderName));

    protected static T RequireComponent<T>() where T : MovieHolder, new() =>
        (GameObject.Find(HolderName).OrNull() ?? new GameObject(HolderName) { Transform = { Position = new(0.5f, 0.5f, 0) } }).GetOrAdd<T>();

    /// <summary>Plays the movie full screen. If the file is missing, it ends immediately.</summary>
    protected void PlayOnAndroid(bool bIsCanSkip, Action? ended)
    {
        var path = ResourcesUtils.GetAssetRealPath(m_videoFile);
        if (!FileUtils.Exist(path) || FileUtils.OpenFile(path, out _) is not { } movie)
        {
            ended?.Invoke();
            return;
        }
        Safely.Run(() => DeviceBridge.setisMP4Playing(true, m_videoFile));
        Movie.Play(movie, bIsCanSkip, ended);
    }
}
