/*
 * Warns where ?., ??, ??= or a null pattern tests a stored engine object. Initialize looks up the
 * engine's base class in each compilation and passes it to Check. Check takes the tested operand
 * from the operation, StoredType decides whether it is a stored value, and Derives whether its
 * type belongs to the engine.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Mirad.Generators;

/// <summary>
/// A destroyed engine object equals null, but ?., ?? and patterns only check the reference. If the object comes from a field or
/// property of the game, it may be destroyed, and they would treat it as alive.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NullRule : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "MIR001",
        "A null check misses destroyed objects",
        "{0} treats a destroyed {1} as alive: use x.OrNull(), or compare with ==",
        "Engine",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // Symbols belong to one compilation, so the type is looked up at each start. A project
            // that doesn't know it gets no check.
            if (start.Compilation.GetTypeByMetadataName("Mirad.Engine.EngineObject") is not { } engineObject) return;
            start.RegisterOperationAction(
                operation => Check(operation, engineObject),
                OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment, OperationKind.IsPattern);
        });
    }

    private static void Check(OperationAnalysisContext context, INamedTypeSymbol engineObject)
    {
        // The operand is the part that is compared with null, so the left side of ??. A pattern
        // that doesn't test for null gives no operand and ends the check below.
        var (value, sign) = context.Operation switch
        {
            IConditionalAccessOperation access => (access.Operation, "?."),
            ICoalesceOperation coalesce => (coalesce.Value, "??"),
            ICoalesceAssignmentOperation assignment => (assignment.Target, "??="),
            IIsPatternOperation pattern when ChecksForNull(pattern.Pattern) => (pattern.Value, "is"),
            _ => (null, ""),
        };
        if (value != null && StoredType(value) is { } type && Derives(type, engineObject))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), sign, type.Name));
    }

    /// <summary>The type of an object in a field or property. The result of a call was just created or found, so it is alive.</summary>
    private static ITypeSymbol? StoredType(IOperation value)
    {
        while (value is IConversionOperation conversion) value = conversion.Operand;
        // Fields and properties must be declared in this project's source. Array elements count
        // wherever the array comes from; locals, parameters and calls give null and are not
        // reported.
        return value switch
        {
            IFieldReferenceOperation field when field.Field.Locations.Any(place => place.IsInSource) => field.Type,
            IPropertyReferenceOperation property when property.Property.Locations.Any(place => place.IsInSource) => property.Type,
            IArrayElementReferenceOperation element => element.Type,
            _ => null,
        };
    }

    /// <summary>
    /// "is null", "is not null" and "is { }" match. "is { Name: null }" doesn't, because it has a
    /// property subpattern, and neither do patterns joined by "and" or "or".
    /// </summary>
    private static bool ChecksForNull(IPatternOperation pattern) => pattern switch
    {
        INegatedPatternOperation not => ChecksForNull(not.Pattern),
        IConstantPatternOperation constant => constant.Value.ConstantValue is { HasValue: true, Value: null },
        IRecursivePatternOperation recursive => recursive.DeconstructionSubpatterns.IsEmpty && recursive.PropertySubpatterns.IsEmpty,
        _ => false,
    };

    /// <summary>
    /// The class itself counts as derived. An interface has no base type, so the loop ends after
    /// one step with false.
    /// </summary>
    private static bool Derives(ITypeSymbol type, INamedTypeSymbol from)
    {
        for (var at = type; at != null; at = at.BaseType)
            if (SymbolEqualityComparer.Default.Equals(at, from)) return true;
        return false;
    }
}
