/*
 * Serves the entries of one zip file to several readers at once. The constructor stores names and
 * lengths in a dictionary that doesn't change afterwards, so lookups need no lock. Open takes an
 * idle archive, or opens the file once more, and wraps the entry in an EntryStream. That stream
 * holds the archive until it is disposed, then hands it back through ReturnArchive for the next
 * Open.
 */
using System.Collections.Concurrent;
using System.Collections.Frozen;
using System.IO.Compression;

namespace Common;

/// <summary>Reads the entries of a zip file. Thread-safe.</summary>
public sealed class Package : IDisposable
{
    private readonly string _path;
    private readonly FrozenDictionary<string, long> _lengths;

    // An archive allows one reader at a time, so each open stream has its own.
    private readonly ConcurrentBag<ZipArchive> _idle = [];
    private volatile bool _disposed;

    public Package(string path)
    {
        _path = path;
        var archive = ZipFile.OpenRead(path);
        var lengths = new Dictionary<string, long>(archive.Entries.Count, StringComparer.Ordinal);
        // A zip file may contain a name twice; TryAdd keeps the first length where Add would
        // throw.
        foreach (var entry in archive.Entries) lengths.TryAdd(entry.FullName, entry.Length);
        _lengths = lengths.ToFrozenDictionary(StringComparer.Ordinal);
        _idle.Add(archive);
    }

    public string FilePath => _path;

    public IEnumerable<string> Names => _lengths.Keys;

    public bool Contains(string name) => _lengths.ContainsKey(name);

    /// <summary>The decompressed stream of an entry and its length; null if there is no such entry.</summary>
    public Stream? Open(string name, out long length)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (!_lengths.TryGetValue(name, out length)) return null;
        // The number of archives thus grows to the highest number of streams that were open at the
        // same time.
        if (!_idle.TryTake(out var archive)) archive = ZipFile.OpenRead(_path);
        try
        {
            return new EntryStream(this, archive, archive.GetEntry(name)!.Open(), length);
        }
        catch
        {
            // No stream has taken over the archive yet, so nothing else would close it.
            archive.Dispose();
            throw;
        }
    }

    /// <summary>Open streams stay readable.</summary>
    public void Dispose()
    {
        // Set before the bag is emptied, so that an archive returned during or after the loop is
        // noticed by ReturnArchive.
        _disposed = true;
        while (_idle.TryTake(out var archive)) archive.Dispose();
    }

    private void ReturnArchive(ZipArchive archive)
    {
        // Added before the flag is checked. In the reverse order, Dispose could run between both
        // steps and the archive would stay open in the bag.
        _idle.Add(archive);
        if (_disposed) Dispose();
    }

    private sealed class EntryStream(Package package, ZipArchive archive, Stream unpacked, long length) : Stream
    {
        private long _position;
        private bool _closed;

        public override bool CanRead => !_closed;
        public override bool CanSeek => false;
        public override bool CanWrite => false;
        public override long Length => length;
        public override long Position { get => _position; set => throw new NotSupportedException(); }

        public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

        public override int Read(Span<byte> buffer)
        {
            ObjectDisposedException.ThrowIf(_closed, this);
            var count = unpacked.Read(buffer);
            _position += count;
            return count;
        }

        public override void Flush() { }
        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
        public override void SetLength(long value) => throw new NotSupportedException();
        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();

        protected override void Dispose(bool disposing)
        {
            if (!disposing || _closed) return;
            // Makes a second Dispose do nothing. Otherwise the archive would be in the bag twice
            // and two streams could share it.
            _closed = true;
            // Closed before the archive is returned, as another thread may take that at once.
            unpacked.Dispose();
            package.ReturnArchive(archive);
        }
    }
}
