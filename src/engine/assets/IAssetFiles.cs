namespace Mirad.Engine;

/// <summary>A source of files, with relative paths and forward slashes. Thread-safe.</summary>
internal interface IAssetFiles : IDisposable
{
    /// <summary>For error messages.</summary>
    string Place { get; }

    IEnumerable<string> Paths { get; }

    byte[] Read(string path);
}
