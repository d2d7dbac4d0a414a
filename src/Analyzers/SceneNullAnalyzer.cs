/*
 * Warns where code tests a scene object for null by a way that skips its own == and !=: '?.',
 * '??', '??=' and patterns. Initialize looks up the scene type once for each compilation and hands
 * it to the checks, which take the operations that Roslyn has already bound to types. Each check
 * first asks IsSceneThing about the tested value, then passes the rule, the place and the texts
 * for the message to Report. The symbol travels as an argument and is not kept in a field, because
 * it belongs to one compilation.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Quorrin.Analyzers;

/// <summary>
/// A destroyed scene object or component equals null, but only for <c>==</c> and <c>!=</c>.
/// Everything else that asks for null looks past them.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class SceneNullAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// Report fills {0} with the text of the tested value and the later places with what the check
    /// adds. 'door?.Open()' gives '.Open()' as {1}, so the message suggests 'if (door != null)
    /// door.Open()'.
    /// </summary>
    private static readonly DiagnosticDescriptor s_conditionalAccess = Rule(
        "QRN001", "'?.' does not see that '{0}' was destroyed. Write 'if ({0} != null) {0}{1}'.");

    private static readonly DiagnosticDescriptor s_coalesce = Rule(
        "QRN002", "'{1}' does not see that '{0}' was destroyed. Ask with '{0} != null' or '{0} == null' first.");

    private static readonly DiagnosticDescriptor s_pattern = Rule(
        "QRN003", "'is {1}' does not see that '{0}' was destroyed. Write '{0} {2} null'.");

    private static readonly DiagnosticDescriptor s_declaration = Rule(
        "QRN009", "'is {1}' is a null test that does not see that '{0}' was destroyed. Write '{0}.IsAlive(out var {2})'.");

    /// <summary>
    /// Has to follow the descriptors, since static initializers run in the order of the text.
    /// </summary>
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [s_conditionalAccess, s_coalesce,
        s_pattern, s_declaration];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            // A project that does not know the scene type registers nothing and costs no more than
            // this lookup.
            if (start.Compilation.GetTypeByMetadataName("Quorrin.Engine.SceneThing") is not { } sceneThing) return;

            start.RegisterOperationAction(op => CheckConditionalAccess(op, sceneThing), OperationKind.ConditionalAccess);
            start.RegisterOperationAction(op => CheckCoalesce(op, sceneThing), OperationKind.Coalesce, OperationKind.CoalesceAssignment);
            start.RegisterOperationAction(
                op => CheckPattern(op, sceneThing), OperationKind.ConstantPattern, OperationKind.RecursivePattern);
            start.RegisterOperationAction(op => CheckDeclaration(op, sceneThing), OperationKind.IsPattern);
        });
    }

    private static void CheckConditionalAccess(OperationAnalysisContext context, INamedTypeSymbol sceneThing)
    {
        var access = (IConditionalAccessOperation)context.Operation;
        if (!IsSceneThing(access.Operation.Type, sceneThing)) return;

        // WhenNotNull begins with its own dot or bracket, so the message can put it straight
        // behind the value.
        var rest = ((ConditionalAccessExpressionSyntax)access.Syntax).WhenNotNull.ToString();
        Report(context, s_conditionalAccess, access.Syntax, access.Operation.Syntax, rest);
    }

    private static void CheckCoalesce(OperationAnalysisContext context, INamedTypeSymbol sceneThing)
    {
        // The two operators arrive as different operations: '??' calls its left side Value, '??='
        // calls it Target.
        var (value, sign) = context.Operation is ICoalesceOperation coalesce
            ? (coalesce.Value, "??")
            : (((ICoalesceAssignmentOperation)context.Operation).Target, "??=");
        if (IsSceneThing(value.Type, sceneThing)) Report(context, s_coalesce, context.Operation.Syntax, value.Syntax, sign);
    }

    private static void CheckPattern(OperationAnalysisContext context, INamedTypeSymbol sceneThing)
    {
        var pattern = (IPatternOperation)context.Operation;
        if (!IsSceneThing(pattern.InputType, sceneThing)) return;

        // Two shapes are null tests: the constant null, and a recursive pattern without a type,
        // such as '{ }', which matches whatever is not null. With a type, as in 'Foo { }', it is
        // left to CheckDeclaration.
        var asksForNull = pattern is IConstantPatternOperation { Value.ConstantValue: { HasValue: true, Value: null } };
        var asksForAnything = pattern.Syntax is RecursivePatternSyntax { Type: null };
        if (!asksForNull && !asksForAnything) return;

        // Roslyn wraps 'not' around the pattern as a parent, so the inner pattern has to look
        // upwards to know its sense.
        var isNegated = pattern.Parent is INegatedPatternOperation;
        // In a switch there may be no 'is' expression around the pattern; then the pattern's own
        // text stands in for the value.
        var whole = pattern.Syntax.FirstAncestorOrSelf<IsPatternExpressionSyntax>();
        var text = isNegated ? pattern.Parent!.Syntax.ToString() : pattern.Syntax.ToString();
        // 'is null' gives true != false, so '=='. 'is not null' gives true != true, so '!='. 'is {
        // }' gives '!=' and 'is not { }' gives '=='.
        Report(context, s_pattern, pattern.Syntax, whole?.Expression ?? pattern.Syntax, text, asksForNull != isNegated ? "==" : "!=");
    }

    // 'x is Foo y' where x is a Foo already asks for nothing but null.
    private static void CheckDeclaration(OperationAnalysisContext context, INamedTypeSymbol sceneThing)
    {
        var test = (IIsPatternOperation)context.Operation;
        // 'x is not Foo y' asks the same question as 'x is Foo y', so one 'not' is taken off
        // before the pattern is sorted.
        var pattern = test.Pattern is INegatedPatternOperation negated ? negated.Pattern : test.Pattern;
        // 'var y' matches null too, so MatchesNull keeps it out. Patterns of other kinds leave the
        // type null and end at the next test.
        var (type, variable) = pattern switch
        {
            IDeclarationPatternOperation { MatchesNull: false } declared => (declared.MatchedType, declared.DeclaredSymbol),
            IRecursivePatternOperation { Syntax: RecursivePatternSyntax { Type: not null } } inner =>
                (inner.MatchedType, inner.DeclaredSymbol),
            _ => (null, null),
        };
        if (type == null || !IsSceneThing(type, sceneThing) || !IsSceneThing(test.Value.Type, sceneThing)) return;
        // If the value's static type already converts to the asked one, only null can make the
        // test fail. From a base type to a derived one there is no implicit conversion, so that
        // real type test passes unreported.
        if (!context.Compilation.HasImplicitConversion(test.Value.Type, type)) return;

        // A pattern without a variable, such as 'Foo { }', still needs a name for the suggested
        // 'out var', so it gets 'alive'.
        Report(context, s_declaration, test.Syntax, test.Value.Syntax, test.Pattern.Syntax.ToString(), variable?.Name ?? "alive");
    }

    private static bool IsSceneThing(ITypeSymbol? type, INamedTypeSymbol sceneThing)
    {
        if (type is ITypeParameterSymbol parameter)
        {
            // A type parameter is known only by its constraints. The call goes round again for 'T
            // : U' where U is itself constrained; without a fitting constraint the answer is no.
            foreach (var constraint in parameter.ConstraintTypes)
                if (IsSceneThing(constraint, sceneThing)) return true;
            return false;
        }

        // Starts at the type itself, so the scene type counts as well as what derives from it.
        // Interfaces have no base type and end the walk at once.
        for (var at = type; at != null; at = at.BaseType)
            if (SymbolEqualityComparer.Default.Equals(at, sceneThing)) return true;
        return false;
    }

    /// <summary>
    /// The value's text goes first to match {0}; the others are spread behind it, since a nested
    /// array would fill one place only.
    /// </summary>
    private static void Report(
        OperationAnalysisContext context, DiagnosticDescriptor rule, SyntaxNode place, SyntaxNode thing, params object[] more) =>
        context.ReportDiagnostic(Diagnostic.Create(rule, place.GetLocation(), [thing.ToString(), .. more]));

    private static DiagnosticDescriptor Rule(string id, string message) =>
        new(id, "Destroyed scene objects equal null only for == and !=", message, "Scenes", DiagnosticSeverity.Warning, true);
}
