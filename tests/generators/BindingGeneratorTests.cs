/*
 * Checks that the binding generator reports wrong names in a bindings list at the right line. A
 * small game class is compiled in memory, the list is passed in as an additional file, and the
 * diagnostics of the run are inspected.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Text;
using Mirad.Generators;
using Xunit;

namespace Mirad.Tests;

public class BindingGeneratorTests
{
    /// <summary>
    /// Lock has no access modifier and is therefore private, so listing it must fail just like a
    /// misspelt name.
    /// </summary>
    private const string Game = "public class Door { public int Width; public void Open() { } void Lock() { } }";

    /// <summary>
    /// Lines count from 1 and include blank ones; 0 means that no error is expected.
    /// </summary>
    [Theory]
    [InlineData("Door\n    Width Open\n", 0, "")]
    [InlineData("Door\n    Width\n    Opne\n", 3, "Door has no public member Opne")]
    [InlineData("Door\n    Lock\n", 2, "Door has no public member Lock")]
    [InlineData("\nDoro\n    Open\n", 2, "The game has no class Doro")]
    public void An_unknown_name_is_an_error_at_its_line(string list, int line, string message)
    {
        var stop = TestContext.Current.CancellationToken;
        // The reference to the core library lets int and void resolve.
        var game = CSharpCompilation.Create("game", [CSharpSyntaxTree.ParseText(Game, cancellationToken: stop)],
            [MetadataReference.CreateFromFile(typeof(object).Assembly.Location)]);
        var found = CSharpGeneratorDriver.Create([new BindingGenerator().AsSourceGenerator()], [new BindingFile(list)])
            .RunGenerators(game, stop).GetRunResult().Diagnostics;
        if (line == 0)
        {
            Assert.Empty(found);
            return;
        }
        var error = Assert.Single(found);
        Assert.Equal(DiagnosticSeverity.Error, error.Severity);
        // Roslyn counts lines from 0, hence the subtraction.
        Assert.Equal(("src/bindings.list", line - 1), (error.Location.GetLineSpan().Path, error.Location.GetLineSpan().StartLinePosition.Line));
        Assert.StartsWith(message, error.GetMessage());
    }

    private sealed class BindingFile(string text) : AdditionalText
    {
        public override string Path => "src/bindings.list";
        public override SourceText GetText(CancellationToken stop = default) => SourceText.From(text);
    }
}
