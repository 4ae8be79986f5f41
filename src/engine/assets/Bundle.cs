namespace Mirad.Engine;

/// <summary>
/// A zip file of assets. They are found by their path or any end of it, such as the file name alone, with or without extension.
/// While a bundle is open, its scenes can be loaded by name and other assets can refer to its content.
/// </summary>
public sealed class Bundle : EngineObject
{
    private static readonly List<Bundle> s_open = [];
    private readonly AssetStore _store;
    private readonly Dictionary<string, string> _keys = new(StringComparer.OrdinalIgnoreCase);

    private Bundle(AssetStore store, string name)
    {
        _store = store;
        Name = name;
        AssetNames = [.. store.Paths];
        foreach (var path in AssetNames)
        {
            var key = AssetReaders.WithoutExtension(path);
            for (var start = 0; start >= 0; start = path.IndexOf('/', start) is >= 0 and var next ? next + 1 : -1)
            {
                _keys.TryAdd(path[start..], key);
                _keys.TryAdd(key[start..], key);
            }
        }
        s_open.Add(this);
    }

    internal static IReadOnlyList<Bundle> AllOpen => s_open;

    public IReadOnlyList<string> AssetNames { get; }

    /// <summary>Null if the file is missing or invalid, which is logged.</summary>
    public static Bundle? Open(string path)
    {
        try
        {
            return new(new(new ZipFiles(File.OpenRead(path), path)), Path.GetFileNameWithoutExtension(path));
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"{path}: {e.Message}");
            return null;
        }
    }

    /// <summary>Copies the bytes, so the caller may reuse the buffer.</summary>
    public static Bundle? OpenBytes(ReadOnlySpan<byte> bytes, string name = "bundle")
    {
        try
        {
            return new(new(new ZipFiles(new MemoryStream(bytes.ToArray()), name)), name);
        }
        catch (InvalidDataException e)
        {
            Log.Error($"{name}: {e.Message}");
            return null;
        }
    }

    /// <summary>The result is the bundle.</summary>
    public static AsyncOperation OpenAsync(string path) => AssetQueue.Run(
        () => File.ReadAllBytes(path),
        bytes => OpenBytes(bytes, path),
        e => Log.Error($"{path}: {e.Message}"));

    public bool Has(string name) => _keys.ContainsKey(name);

    public T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    /// <summary>Null if the bundle has no such asset of this type; an invalid file is logged.</summary>
    public EngineObject? Load(string name, Type type) => _keys.TryGetValue(name, out var key) ? _store.Load(key, type) : null;

    public AsyncOperation LoadAsync<T>(string name) where T : EngineObject => LoadAsync(name, typeof(T));

    public AsyncOperation LoadAsync(string name, Type type) => _store.LoadAsync(_keys.GetValueOrDefault(name, name), type);

    public EngineObject[] LoadAll() => LoadAll<EngineObject>();

    public T[] LoadAll<T>() where T : EngineObject => [.. _store.LoadAll("", typeof(T)).Cast<T>()];

    /// <param name="withObjects">If true, also destroys everything that was loaded from it, even if it is in use.</param>
    public void Close(bool withObjects)
    {
        if (!s_open.Remove(this)) return;
        if (withObjects) _store.DestroyLoaded();
        DestroyNow(this);
    }

    protected override void OnReleased()
    {
        s_open.Remove(this);
        _store.Dispose();
    }

    internal static void CloseAll()
    {
        foreach (var bundle in s_open.ToArray()) bundle.Close(withObjects: false);
    }
}
