using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>The game, as the navigator needs it.</summary>
public interface INavigatorHost
{
    /// <summary>The parent for objects that live for the whole run.</summary>
    Transform? ProgramRoot { get; }

    /// <summary>The waypoints of the current map.</summary>
    IWayPointGraph? FindWayPoints();

    /// <summary>The full path of an asset, in the data folder or in the package.</summary>
    string GetAssetRealPath(string relativePath);

    bool FileExist(string path);

    Stream? OpenFileStream(string path);

    /// <summary>Tells the player that assets are damaged and offers to repair them. Doesn't block.</summary>
    void OfferToRepairAssets();
}
