namespace Mirad;

/// <summary>Knows which assets still have to be downloaded.</summary>
public sealed class DownloadResManager : Singleton<DownloadResManager>
{
    /// <summary>False: everything that the game needs came with the package or the launcher.</summary>
    public bool HasDownloadFileData => false;
}
