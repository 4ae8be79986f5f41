using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>What the navigator needs of the game around it.</summary>
public interface INavigatorHost
{
    /// <summary>The object that holds what lives for the whole run.</summary>
    Transform? ProgramRoot { get; }

    /// <summary>The waypoints of the current map.</summary>
    IWayPointGraph? FindWayPoints();

    /// <summary>The full path of an asset, in the data folder or in the package.</summary>
    string GetAssetRealPath(string relativePath);

    bool FileExist(string path);

    Stream? OpenFileStream(string path);

    /// <summary>Tells the player that assets are broken. Returns at once.</summary>
    void OfferToRepairAssets();
}
