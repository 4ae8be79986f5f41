/*
 * Looks up the static properties and methods that the game's assembly uses in a table of names,
 * and warns with the replacement where one is listed. Initialize registers Check when the
 * assembly's name equals Game. Check turns the used member into a name such as
 * "System.DateTime.Now" and searches s_replacements for it.
 */
using System.Collections.Generic;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Mirad.Generators;

/// <summary>Reports .NET members that the game replaces, so that tests can control its clock and random numbers, and its log is complete.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class BannedRule : DiagnosticAnalyzer
{
    private const string Game = "Mirad.Client";

    private static readonly DiagnosticDescriptor Rule = new(
        "MIR002",
        "The game has its own replacement",
        "Instead of {0}, the game uses {1}",
        "Game",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    /// <summary>
    /// The keys must have the form that Check builds: the containing type with its namespace, a dot
    /// and the member's name, without parameters. So one key covers all overloads of a method.
    /// </summary>
    private static readonly Dictionary<string, string> s_replacements = new()
    {
        ["System.DateTime.Now"] = "WallClock.LocalNow",
        ["System.DateTime.UtcNow"] = "WallClock.Now",
        ["System.DateTimeOffset.Now"] = "WallClock.LocalNow",
        ["System.DateTimeOffset.UtcNow"] = "WallClock.Now",
        ["System.Random.Shared"] = "Dice, or RandomNumberGenerator for secrets",
        ["System.Console.Write"] = "Log",
        ["System.Console.WriteLine"] = "Log",
    };

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            // In an assembly of another name no check is registered, so nothing is reported there.
            if (start.Compilation.AssemblyName == Game)
                start.RegisterOperationAction(Check, OperationKind.PropertyReference, OperationKind.Invocation);
        });
    }

    private static void Check(OperationAnalysisContext context)
    {
        // Initialize registers two kinds of operation, so what isn't a call must be a property
        // reference, and the cast can't fail.
        ISymbol member = context.Operation is IInvocationOperation call
            ? call.TargetMethod
            : ((IPropertyReferenceOperation)context.Operation).Property;
        if (!member.IsStatic) return;
        var name = $"{member.ContainingType}.{member.Name}";
        if (s_replacements.TryGetValue(name, out var replacement))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), name, replacement));
    }
}
