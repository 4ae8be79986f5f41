/*
 * Checks the source, errors and incremental behaviour of the protocol and table generators. Run
 * passes schemas held in memory to both generators as additional files and returns the driver,
 * from which the tests read sources, diagnostics or tracked steps. Expected sources come from
 * files on disk, while the error and edit tests write their schemas inline.
 */
using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Text;
using Mirad.Generators;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// Each schema in "cases" has its expected source beside it. After an intended change, run the tests once with MIRAD_ACCEPT=1, which
/// writes those sources again, and review the diff.
/// </summary>
public class SchemaGeneratorTests
{
    /// <summary>
    /// The compiler fills in the path of this source file, so the cases are read from and written
    /// to the source tree, not the build output.
    /// </summary>
    private static string Cases([CallerFilePath] string file = "") => Path.Combine(Path.GetDirectoryName(file)!, "cases");

    [Theory]
    [InlineData("protocol", "chat")]
    [InlineData("tables", "food")]
    public void A_schema_generates_the_expected_source(string folder, string name)
    {
        var expected = Path.Combine(Cases(), folder, name + ".cs");
        var made = Run(new Schema($"src/{folder}/{name}.schema", File.ReadAllText(Path.ChangeExtension(expected, ".schema"))))
            .GetRunResult().Results.SelectMany(result => result.GeneratedSources)
            .Single(source => source.HintName == name + ".g.cs").SourceText.ToString();
        // Writing comes before the comparison, so an accepting run passes with the new source in
        // place.
        if (Environment.GetEnvironmentVariable("MIRAD_ACCEPT") == "1") File.WriteAllText(expected, made);
        Assert.Equal(File.ReadAllText(expected), made);
    }

    [Theory]
    [InlineData("protocol", "= Nod 1002\n? Wave 1003 m_hand:u8\n", 2, "?")]
    [InlineData("protocol", "= Nod 1002\n\n< Wave 1002\n< Bow 1003\n", 3, "id 1002 of Nod (wrong.schema:1). The next free one is 1004.")]
    [InlineData("tables", "Food int ID:i32\n\nSpice number Index:asc\n", 3, "number")]
    public void A_schema_error_is_reported_at_its_line(string folder, string text, int line, string says)
    {
        // Exactly one diagnostic may come out of both generators together.
        var message = Assert.Single(Run(new Schema($"src/{folder}/wrong.schema", text)).GetRunResult().Diagnostics);
        Assert.Equal(DiagnosticSeverity.Error, message.Severity);
        Assert.Contains(says, message.GetMessage());
        Assert.Equal(($"src/{folder}/wrong.schema", line - 1),
            (message.Location.GetLineSpan().Path, message.Location.GetLineSpan().StartLinePosition.Line));
    }

    [Fact]
    public void An_edit_regenerates_only_its_own_schema()
    {
        Schema kept = new("src/protocol/kept.schema", "= Nod 1002\n"), old = new("src/protocol/edited.schema", "= Wave 1003\n");
        // The driver is immutable, so the edit and the second run continue from the returned one.
        // The file to replace is identified by the same instance that was passed in first.
        var run = Run(kept, old).ReplaceAdditionalText(old, new Schema(old.Path, "= Wave 1003 m_hand:u8\n"))
            .RunGenerators(Empty, TestContext.Current.CancellationToken);
        var reasons = run.GetRunResult().Results.SelectMany(result => result.TrackedOutputSteps).SelectMany(step => step.Value)
            .SelectMany(step => step.Outputs).Select(output => output.Reason).ToList();
        // One output is modified, for the edited schema; the others must come from the cache.
        Assert.Single(reasons, IncrementalStepRunReason.Modified);
        Assert.All(reasons, reason => Assert.True(reason is IncrementalStepRunReason.Modified or IncrementalStepRunReason.Cached, $"{reason}"));
    }

    /// <summary>
    /// Both runs share this instance, so the edited text is the only input that differs between
    /// them.
    /// </summary>
    private static readonly CSharpCompilation Empty = CSharpCompilation.Create("empty");

    /// <summary>
    /// Step tracking must be switched on here, or TrackedOutputSteps would hold nothing for the
    /// edit test to examine.
    /// </summary>
    private static GeneratorDriver Run(params Schema[] schemas) => CSharpGeneratorDriver.Create(
        [new ProtocolGenerator().AsSourceGenerator(), new TableGenerator().AsSourceGenerator()], schemas,
        driverOptions: new(IncrementalGeneratorOutputKind.None, trackIncrementalGeneratorSteps: true))
            .RunGenerators(Empty, TestContext.Current.CancellationToken);

    private sealed class Schema(string path, string text) : AdditionalText
    {
        public override string Path => path;
        public override SourceText GetText(CancellationToken stop = default) => SourceText.From(text);
    }
}
