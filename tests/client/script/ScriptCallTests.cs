using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// "calls.txt" holds the functions that scripts call in several ways: what they may leave out, and what stands for it then. Scripts that others
/// wrote rely on it, so a difference is a bug of the game, not of the table.
/// </summary>
[Collection("game")]
public sealed class ScriptCallTests
{
    [Fact]
    public void Every_call_keeps_its_overloads_and_defaults()
    {
        Type? type = null;
        var wrong = new List<string>();
        foreach (var line in File.ReadLines(Table()))
        {
            if (!char.IsWhiteSpace(line[0]))
            {
                type = GlobalBinder.FindType(line);
                Assert.True(type != null, line);
                continue;
            }
            var name = line.Trim().Split(' ')[0];
            var now = $"    {name} {FormsOf(type!, name)}";
            if (now != line) wrong.Add($"{type!.Name}: {now.Trim()}, and not: {line.Trim()}");
        }
        Assert.Empty(wrong);
    }

    private static string Table([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "calls.txt");

    private static string FormsOf(Type type, string name) => string.Join(" | ", type
        .GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.FlattenHierarchy)
        .Where(method => method.Name == name && !method.IsGenericMethod)
        .Select(method => method.GetParameters().Select(p => TypeOf(p) + (p.HasDefaultValue ? $" = {Text(p.DefaultValue)}" : "")))
        .Select(parameters => $"({string.Join(", ", parameters)})")
        .Order(StringComparer.Ordinal).Distinct());

    private static string TypeOf(ParameterInfo parameter) =>
        (Nullable.GetUnderlyingType(parameter.ParameterType) ?? parameter.ParameterType).Name.Split('`')[0];

    private static string Text(object? value) => value switch
    {
        null => "nil",
        string text => $"\"{text}\"",
        bool flag => flag ? "true" : "false",
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };
}
