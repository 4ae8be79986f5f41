using System.Text.Json;

namespace Mirad.Engine;

/// <summary>
/// Persistent key-value settings. They are written shortly after a change; <see cref="Save"/> writes them at once.
/// Keys that end in "Token" are credentials, and are stored in a separate file that only its owner may read.
/// </summary>
public static class StoredSettings
{
    private static Dictionary<string, JsonElement>? s_values;
    private static List<string> s_unread = [];
    private static bool s_changed;
    private static float s_savedAt;

    /// <summary>In seconds.</summary>
    private const float SaveDelay = 1;

    private static string FilePath => Path.Combine(AppPaths.PersistentData, "settings.json");

    private static string TokensPath => Path.Combine(AppPaths.PersistentData, "tokens.json");

    private static Dictionary<string, JsonElement> Values
    {
        get
        {
            if (s_values != null) return s_values;
            (s_values, s_unread) = ([], [FilePath, TokensPath]);
            var attempts = 10;
            while (!TryReadRest() && --attempts > 0) Thread.Sleep(100);
            if (attempts == 0) Log.Warning("Another program holds the settings. They are read before the next save.");
            return s_values;
        }
    }

    public static int GetInt(string key, int fallback = 0) =>
        Values.TryGetValue(key, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out var number) ? number : fallback;

    public static float GetFloat(string key, float fallback = 0f) =>
        Values.TryGetValue(key, out var value) && value.ValueKind == JsonValueKind.Number ? value.GetSingle() : fallback;

    public static string GetText(string key, string fallback = "") =>
        Values.TryGetValue(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : fallback;

    public static void SetInt(string key, int value) => Set(key, value);

    public static void SetFloat(string key, float value) => Set(key, value);

    public static void SetText(string key, string value) => Set(key, value);

    public static bool Has(string key) => Values.ContainsKey(key);

    public static void Delete(string key) => s_changed |= Values.Remove(key);

    public static void DeleteAll()
    {
        Values.Clear();
        s_unread.Clear();
        s_changed = true;
    }

    public static void Save()
    {
        if (!s_changed) return;
        if (!TryReadRest()) return;
        var byKind = Values.ToLookup(pair => pair.Key.EndsWith("Token", StringComparison.Ordinal));
        try
        {
            Write(FilePath, byKind[false].ToDictionary(), isSecret: false);
            if (byKind.Contains(true))
                Write(TokensPath, byKind[true].ToDictionary(), isSecret: true);
            else
                File.Delete(TokensPath);
            s_changed = false;
        }
        // Such as on a full disk. They are written once there is space again.
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The settings can't be saved: {e.Message}");
        }
    }

    /// <summary>Called once a frame. Batches writes, because a dragged slider changes its value in every frame.</summary>
    internal static void Frame()
    {
        if (!s_changed || Clock.UnscaledTime - s_savedAt < SaveDelay) return;
        s_savedAt = Clock.UnscaledTime;
        Save();
    }

    // Written to a temporary file and then moved, so that a crash leaves either the old file or the new one.
    private static void Write(string path, Dictionary<string, JsonElement> values, bool isSecret)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (isSecret && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(path + ".new", options))
            JsonSerializer.Serialize(file, values, s_readable);
        File.Move(path + ".new", path, true);
    }

    private static readonly JsonSerializerOptions s_readable = new() { WriteIndented = true };

    private static void Set<T>(string key, T value)
    {
        Values[key] = JsonSerializer.SerializeToElement(value);
        s_changed = true;
    }

    /// <summary>For a new game, which may use another player folder: the next access reads the file again.</summary>
    internal static void Reset()
    {
        s_values = null;
        s_changed = false;
        s_savedAt = 0;
    }

    // A virus scanner or a backup may hold a file for a while. Until it has been read, nothing is written, which would replace it.
    private static bool TryReadRest()
    {
        try
        {
            while (s_unread is [var path, ..])
            {
                // The game has gone on without the player's choices, and may have stored its own.
                foreach (var (key, value) in Read(path)) Values[key] = value;
                s_unread.RemoveAt(0);
            }
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    private static Dictionary<string, JsonElement> Read(string path)
    {
        if (!File.Exists(path)) return [];
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(File.ReadAllText(path)) ?? [];
        }
        // Damaged, or readable for another user only.
        catch (Exception e) when (e is JsonException or UnauthorizedAccessException)
        {
            Log.Warning($"{path}: {e.Message} The settings are reset; the old file is kept as {Path.GetFileName(path)}.broken.");
            SetAside(path);
            return [];
        }
    }

    private static void SetAside(string path)
    {
        try
        {
            File.Move(path, path + ".broken", true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be renamed: {e.Message}");
        }
    }
}
