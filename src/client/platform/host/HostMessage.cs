using System.Globalization;
using System.Text.Json;

namespace Mirad;

/// <summary>A JSON object from the host. Numbers and booleans may be quoted, so all values are read as strings first.</summary>
public readonly struct HostMessage(JsonElement members)
{
    /// <exception cref="JsonException"/>
    public static HostMessage Parse(string json) => new(JsonSerializer.Deserialize<JsonElement>(json));

    /// <exception cref="JsonException"/>
    public static IEnumerable<HostMessage> ParseList(string json) =>
        (JsonSerializer.Deserialize<JsonElement[]>(json) ?? []).Select(element => new HostMessage(element));

    public string Text(string key, string otherwise = "") =>
        members.ValueKind == JsonValueKind.Object && members.TryGetProperty(key, out var value) && value.ValueKind != JsonValueKind.Null
            ? value.ToString()
            : otherwise;

    public int Int(string key) => int.TryParse(Text(key), CultureInfo.InvariantCulture, out var number) ? number : 0;

    public float Float(string key) => float.TryParse(Text(key), CultureInfo.InvariantCulture, out var number) ? number : 0;

    public bool Flag(string key, bool otherwise = false) => bool.TryParse(Text(key), out var flag) ? flag : otherwise;
}
