namespace Mirad.Engine;

/// <summary>Files under relative paths with forward slashes. Reading is safe from any thread.</summary>
internal interface IAssetFiles : IDisposable
{
    /// <summary>For messages.</summary>
    string Place { get; }

    IEnumerable<string> Paths { get; }

    byte[] Read(string path);
}
