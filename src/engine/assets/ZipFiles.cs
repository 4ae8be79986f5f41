/*
 * Serves the entries of a zip archive by their full names, with Read and Dispose under one lock so
 * that the archive can't close during a read.
 */
using System.IO.Compression;

namespace Mirad.Engine;

internal sealed class ZipFiles(Stream stream, string place) : IAssetFiles
{
    // An archive's entries share one stream, so reads are locked.
    private readonly ZipArchive _archive = new(stream, ZipArchiveMode.Read);

    public string Place => place;

    /// <summary>
    /// Names that end with a slash are folders and have no content to read.
    /// </summary>
    public IEnumerable<string> Paths => _archive.Entries.Where(entry => !entry.FullName.EndsWith('/')).Select(entry => entry.FullName);

    public byte[] Read(string path)
    {
        lock (_archive)
        {
            var entry = _archive.GetEntry(path) ?? throw new FileNotFoundException($"{place} has no {path}.");
            using var source = entry.Open();
            var bytes = new MemoryStream();
            source.CopyTo(bytes);
            return bytes.ToArray();
        }
    }

    public void Dispose()
    {
        lock (_archive)
            _archive.Dispose();
    }
}
