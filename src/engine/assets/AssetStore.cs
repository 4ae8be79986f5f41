/*
 * Serves objects made from files by key, the path without its extension. A load finds a reader and
 * a file for the requested type, lets the reader prepare and make the object, and caches it, so
 * that later requests get the same one. The files are indexed at the first lookup and again after
 * Refresh or Prefer. Failures are remembered too, and such a file isn't tried again until one of
 * these two is called. Dispose closes the sources but leaves loaded objects alone; DestroyLoaded
 * is for them.
 */
namespace Mirad.Engine;

/// <summary>Loads and caches the assets of one or more file sources.</summary>
internal sealed class AssetStore(params IAssetFiles[] sources) : IDisposable
{
    /// <summary>
    /// The type is the reader's and not the requested one, so requests for a base type and for the
    /// exact type can share an object.
    /// </summary>
    private readonly Dictionary<(string Path, Type Type), EngineObject> _loaded = [];
    private readonly HashSet<(string Path, Type Type)> _loading = [];
    private readonly HashSet<(string Path, Type Type)> _broken = [];
    private Dictionary<string, List<(IAssetFiles Files, string Path)>>? _byKey;
    private Dictionary<string, (IAssetFiles Files, string Path)> _byPath = [];

    public string Place => sources.Length > 0 ? sources[0].Place : "nowhere";

    /// <summary>All files, with their extensions.</summary>
    public IEnumerable<string> Paths
    {
        get
        {
            Index();
            return _byPath.Keys;
        }
    }

    // Earlier sources win, so that a loose file can override a packed one.
    private Dictionary<string, List<(IAssetFiles Files, string Path)>> Index()
    {
        if (_byKey != null) return _byKey;
        var byKey = new Dictionary<string, List<(IAssetFiles, string)>>(StringComparer.OrdinalIgnoreCase);
        _byPath = new(StringComparer.OrdinalIgnoreCase);
        foreach (var files in sources)
        {
            foreach (var path in files.Paths)
            {
                // A path already taken by an earlier source is skipped, so it gets into neither
                // index.
                if (!_byPath.TryAdd(path, (files, path))) continue;
                var key = AssetReaders.WithoutExtension(path);
                if (!byKey.TryGetValue(key, out var same)) byKey[key] = same = [];
                same.Add((files, path));
            }
        }
        return _byKey = byKey;
    }

    public void Refresh()
    {
        // Loaded objects stay cached, so a changed file that was loaded before isn't read again
        // because of this.
        _byKey = null;
        _broken.Clear();
    }

    /// <summary>From now on, files of another source are used instead of those with the same paths. Loaded objects stay with their users.</summary>
    public void Prefer(IAssetFiles newer)
    {
        sources = [newer, .. sources];
        Refresh();
        _loaded.Clear();
    }

    /// <summary>What can be loaded as this type.</summary>
    public IEnumerable<string> KeysOf(Type type) => Index().Keys.Where(key => TryFind(key, type, out _, out _, out _));

    /// <summary>
    /// True even if no reader fits the files of this key.
    /// </summary>
    public bool Has(string key) => Index().ContainsKey(key);

    public byte[] ReadFile(string path)
    {
        Index();
        return _byPath.TryGetValue(path, out var found) ? found.Files.Read(found.Path) : throw new FileNotFoundException($"{Place} has no {path}.");
    }

    /// <summary>Null if there is no such file, or if it is invalid, which is logged.</summary>
    public EngineObject? Load(string key, Type type)
    {
        if (!TryFind(key, type, out var reader, out var files, out var path)) return null;
        if (Cached(path, reader) is { } known) return known;
        if (_broken.Contains((path, reader.Type))) return null;
        // Loads are nested when assets refer to each other. Thrown outside of the try, this keeps
        // the entry of the outer load and ends in the catch of the asset that made the reference:
        // if a loads b and b loads a, then b fails and is logged, and a gets null for it.
        if (!_loading.Add((path, reader.Type)))
            throw new AssetException($"{files.Place}/{path} contains itself.");
        try
        {
            var file = new AssetFile(this, files, path);
            return Keep(reader, file, reader.Make(file, reader.Prepare(file)));
        }
        catch (Exception e)
        {
            LogFailure(reader, files, path, e);
            return null;
        }
        finally
        {
            _loading.Remove((path, reader.Type));
        }
    }

    /// <summary>Reads in the background, completes at the start of a later frame.</summary>
    public AsyncOperation LoadAsync(string key, Type type)
    {
        if (!TryFind(key, type, out var reader, out var files, out var path)) return AssetQueue.Later(null);
        if (Cached(path, reader) is { } known) return AssetQueue.Later(known);
        if (_broken.Contains((path, reader.Type))) return AssetQueue.Later(null);
        // Only Prepare runs in the background, so it must keep away from the caches here. They are
        // asked again before Make, because another load may have finished the same asset
        // meanwhile.
        return AssetQueue.Run(
            () =>
            {
                var file = new AssetFile(this, files, path);
                return (file, reader.Prepare(file));
            },
            ((AssetFile File, object? Prepared) work) => Cached(path, reader) ?? Keep(reader, work.File, reader.Make(work.File, work.Prepared)),
            e => LogFailure(reader, files, path, e));
    }

    public IEnumerable<EngineObject> LoadAll(string folder, Type type)
    {
        // Nothing is loaded until the result is enumerated, then one asset at a time. "Fonts"
        // becomes "Fonts/", so that it doesn't match "Fonts2/a".
        var start = folder.Length == 0 ? "" : folder.TrimEnd('/') + "/";
        foreach (var key in Index().Keys.Where(key => key.StartsWith(start, StringComparison.OrdinalIgnoreCase)).Order().ToArray())
            if (Load(key, type) is { } found) yield return found;
    }

    private bool TryFind(string key, Type type, out AssetReader reader, out IAssetFiles files, out string path)
    {
        if (Index().TryGetValue(key, out var candidates))
        {
            // An update may replace a file by one of another kind.
            foreach (var source in sources)
            {
                // Within a source, the order of the readers decides between files that share a
                // key.
                foreach (var candidate in AssetReaders.All)
                {
                    foreach (var (from, file) in candidates)
                    {
                        if (from != source || !AssetReaders.Fits(candidate, file, type)) continue;
                        (reader, files, path) = (candidate, from, file);
                        return true;
                    }
                }
            }
        }
        (reader, files, path) = (null!, null!, "");
        return false;
    }

    /// <summary>
    /// An entry that compares equal to null counts as not loaded; the asset is then read again and
    /// Keep replaces the entry.
    /// </summary>
    private EngineObject? Cached(string path, AssetReader reader) =>
        _loaded.TryGetValue((path, reader.Type), out var known) && known != null ? known : null;

    private EngineObject Keep(AssetReader reader, AssetFile file, EngineObject made)
    {
        if (made.Name.Length == 0) made.Name = file.Name;
        return _loaded[(file.Path, reader.Type)] = made;
    }

    /// <summary>Logs the error once; later requests return null silently.</summary>
    private void LogFailure(AssetReader reader, IAssetFiles files, string path, Exception e)
    {
        if (_broken.Add((path, reader.Type)))
            Log.Error(e is AssetException ? e.Message : $"{files.Place}/{path}: {e.Message}");
    }

    public void DestroyLoaded()
    {
        // Objects loaded before a call of Prefer are no longer listed here, so they survive.
        foreach (var asset in _loaded.Values) EngineObject.DestroyNow(asset);
        _loaded.Clear();
    }

    public void Dispose()
    {
        // This includes the sources passed to Prefer, which the store owns from then on.
        foreach (var files in sources) files.Dispose();
    }
}
