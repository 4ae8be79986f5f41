using System.Collections.Generic;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Mirad.Generators;

/// <summary>What the game has a way of its own for, so that tests can move its clock and repeat its dice, and its log is complete.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class BannedRule : DiagnosticAnalyzer
{
    private const string Game = "Mirad.Client";

    private static readonly DiagnosticDescriptor Rule = new(
        "MIR002",
        "The game has its own way for this",
        "{0} is not for the game: use {1}",
        "Game",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    private static readonly Dictionary<string, string> s_insteadOf = new()
    {
        ["System.DateTime.Now"] = "WallClock.LocalNow",
        ["System.DateTime.UtcNow"] = "WallClock.Now",
        ["System.DateTimeOffset.Now"] = "WallClock.LocalNow",
        ["System.DateTimeOffset.UtcNow"] = "WallClock.Now",
        ["System.Random.Shared"] = "Dice, or RandomNumberGenerator for what nobody may guess",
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
            if (start.Compilation.AssemblyName == Game)
                start.RegisterOperationAction(Check, OperationKind.PropertyReference, OperationKind.Invocation);
        });
    }

    private static void Check(OperationAnalysisContext context)
    {
        ISymbol member = context.Operation is IInvocationOperation call
            ? call.TargetMethod
            : ((IPropertyReferenceOperation)context.Operation).Property;
        if (!member.IsStatic) return;
        var name = $"{member.ContainingType}.{member.Name}";
        if (s_insteadOf.TryGetValue(name, out var instead))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), name, instead));
    }
}
