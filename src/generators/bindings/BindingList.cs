using System;
using System.Collections.Generic;
using System.Linq;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>A bound class with its members in the order of the list.</summary>
internal sealed record BoundClass(string Name, string ScriptName, bool IsSecret, List<BoundMember> Members, int Line);

/// <summary>A member by name. Where the order of overloads matters, the parameter types of the first ones are given.</summary>
internal sealed record BoundMember(string Name, List<string> Order, int Line, bool IsReadOnly = false);

/// <summary>
/// Parses the list of bindings. Classes start at the beginning of a line; "as" sets the name that scripts use, and
/// "secret" keeps arguments out of the log. Members are indented below, one or more per line; after "read-only" they get no setters:
/// <code>
/// TimeSpan as Duration
///     Days Hours
///     Add (TimeSpan) (int)
///     read-only Zero
/// </code>
/// </summary>
internal static class BindingList
{
    public static List<BoundClass> Read(string text)
    {
        var classes = new List<BoundClass>();
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var comment = raw.IndexOf('#');
            var line = (comment < 0 ? raw : raw.Substring(0, comment)).TrimEnd();
            if (line.Length == 0) continue;
            if (!char.IsWhiteSpace(line[0])) classes.Add(ReadClass(line, number));
            else if (classes.Count == 0) throw new SchemaException(number, "A member needs a class above it.");
            else classes[classes.Count - 1].Members.AddRange(ReadMembers(line.Trim(), number));
        }
        return classes;
    }

    private static BoundClass ReadClass(string line, int number)
    {
        var words = line.Split(new[] { ' ' }, StringSplitOptions.RemoveEmptyEntries).ToList();
        var isSecret = words.Remove("secret");
        if (words.Count != 1 && (words.Count != 3 || words[1] != "as"))
            throw new SchemaException(number, $"\"{line}\" is not a class: write its name, or \"Name as ScriptName\".");
        return new BoundClass(words[0], words[words.Count - 1].Split('.').Last(), isSecret, new List<BoundMember>(), number);
    }

    private static IEnumerable<BoundMember> ReadMembers(string line, int number)
    {
        const string ReadOnly = "read-only ";
        var isReadOnly = line.StartsWith(ReadOnly);
        if (isReadOnly) line = line.Substring(ReadOnly.Length);
        var bracket = line.IndexOf('(');
        if (bracket < 0)
            return line.Split(new[] { ' ' }, StringSplitOptions.RemoveEmptyEntries).Select(name => new BoundMember(name, new(), number, isReadOnly));
        var order = line.Substring(bracket).Split(new[] { '(', ')' }, StringSplitOptions.RemoveEmptyEntries)
            .Where(part => part.Trim().Length > 0 || part.Length == 0)
            .Select(part => part.Replace(" ", "")).ToList();
        return new[] { new BoundMember(line.Substring(0, bracket).Trim(), order, number) };
    }
}
