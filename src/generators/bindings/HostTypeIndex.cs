/*
 * Indexes the public, non-generic types of the compiled assembly and of referenced assemblies
 * named "Mirad.…", so that a class listed in a schema can be resolved to a Roslyn symbol. The
 * constructor does the whole walk, through namespaces and then nested types, and fills both the
 * index and Rows; Find only reads them. A name the index lacks is tried as a metadata name in the
 * compilation.
 */
using System.Collections.Generic;
using System.Linq;
using Mirad.Schemas;
using Microsoft.CodeAnalysis;

namespace Mirad.Generators;

/// <summary>The game's types by short name; runtime types are listed with their full name.</summary>
internal sealed class HostTypeIndex
{
    private readonly Compilation _compilation;
    private readonly Dictionary<string, List<INamedTypeSymbol>> _types = new();

    /// <summary>The row classes of the design tables.</summary>
    public List<string> Rows { get; } = new();

    public HostTypeIndex(Compilation compilation)
    {
        _compilation = compilation;
        Add(compilation.Assembly.GlobalNamespace);
        foreach (var assembly in compilation.SourceModule.ReferencedAssemblySymbols)
            if (assembly.Name.StartsWith("Mirad.")) Add(assembly.GlobalNamespace);
    }

    public INamedTypeSymbol? Find(BoundClass listed)
    {
        var name = listed.Name;
        var dot = name.LastIndexOf('.');
        if (!_types.TryGetValue(name.Substring(dot + 1), out var found))
            return _compilation.GetTypeByMetadataName(name);
        // A dotted name is looked up by its last part and then narrowed: "Outer.Item" finds each
        // Item and keeps those whose full display name ends with "Outer.Item".
        var fitting = dot < 0 ? found : found.Where(type => type.ToDisplayString().EndsWith(name)).ToList();
        // Two candidates stop the run with the schema's line, because taking the first would
        // depend on the order of the walk.
        if (fitting.Count > 1)
            throw new SchemaException(listed.Line, $"{name} may be {string.Join(" or ", fitting.Select(type => type.ToDisplayString()))}.");
        return fitting.FirstOrDefault() ?? _compilation.GetTypeByMetadataName(name);
    }

    private void Add(INamespaceSymbol space)
    {
        foreach (var inner in space.GetNamespaceMembers()) Add(inner);
        foreach (var type in space.GetTypeMembers()) Add(type);
    }

    private void Add(INamedTypeSymbol type)
    {
        // Returning here also leaves out the types nested in a skipped one.
        if (type.DeclaredAccessibility != Accessibility.Public || type.IsGenericType) return;
        if (type.Name.EndsWith("Data") && type.ContainingAssembly.Name == "Mirad.Tables"
            && type.BaseType is { IsGenericType: true, Name: "IntKeyedRow" or "TextKeyedRow" })
            Rows.Add(type.Name);
        if (!_types.TryGetValue(type.Name, out var same)) _types.Add(type.Name, same = new List<INamedTypeSymbol>());
        same.Add(type);
        foreach (var inner in type.GetTypeMembers()) Add(inner);
    }
}
