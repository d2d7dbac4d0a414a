/*
 * Warns at tuple assignments that merely pack separate ones together, at assignments inside other
 * assignments, and at lines longer than MaxColumns. Initialize hooks a static check to each:
 * CheckAssignment and CheckChain receive syntax nodes, CheckLengths a whole file's tree. The
 * checks go by how the text is built and never ask what a name means. They keep no state between
 * calls, which lets Roslyn run them in parallel.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Quorrin.Analyzers;

/// <summary>A line is read without counting and without scrolling: it has one assignment and at most 140 columns.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LineAnalyzer : DiagnosticAnalyzer
{
    private const int MaxColumns = 140;

    private static readonly DiagnosticDescriptor s_tuple = Rule(
        "QRN006", "Write one assignment a line. Tuples are for swaps, and for true pairs such as 'var (row, column) = ...'.");

    private static readonly DiagnosticDescriptor s_chain = Rule(
        "QRN010", "'{0}' is set inside another assignment. Give it a line of its own.");

    private static readonly DiagnosticDescriptor s_length = Rule("QRN007", "This line has {0} columns; break it before column 140.");

    /// <summary>
    /// Static initializers run from top to bottom, so this stays below the descriptors; above them
    /// it would hold nulls. Roslyn rejects a report whose descriptor is not listed here.
    /// </summary>
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [s_tuple, s_chain, s_length];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSyntaxNodeAction(CheckAssignment, SyntaxKind.SimpleAssignmentExpression);
        // EqualsValueClause is the '= value' of a declaration, so 'var a = b = 0' is seen as well
        // as 'a = b = 0'.
        context.RegisterSyntaxNodeAction(CheckChain, SyntaxKind.SimpleAssignmentExpression, SyntaxKind.EqualsValueClause);
        context.RegisterSyntaxTreeAction(CheckLengths);
    }

    private static void CheckAssignment(SyntaxNodeAnalysisContext context)
    {
        var assignment = (AssignmentExpressionSyntax)context.Node;
        // The head of a 'for' has no lines to spread its assignments over, so it is let through.
        if (assignment.Right is not TupleExpressionSyntax values || assignment.Parent is ForStatementSyntax) return;

        // '(a, b) = (b, a)' passes as a swap, '(a, b) = (1, 2)' is refused. 'var (a, b) = (1, 2)'
        // passes, but a third value refuses it. Other targets, as in 'pair = (1, 2)', pass.
        var isRefused = assignment.Left is TupleExpressionSyntax targets
            ? !IsSwap(targets, values)
            : assignment.Left is DeclarationExpressionSyntax && values.Arguments.Count > 2;
        if (isRefused) context.ReportDiagnostic(Diagnostic.Create(s_tuple, assignment.GetLocation()));
    }

    // "a = b ??= c" passes: it reads a value that is made when it is first needed.
    private static void CheckChain(SyntaxNodeAnalysisContext context)
    {
        // In 'a = b = c = 0' the outer assignment reports b and the next one reports c, so no
        // inner target is named twice.
        var value = context.Node is AssignmentExpressionSyntax outer ? outer.Right : ((EqualsValueClauseSyntax)context.Node).Value;
        while (value is ParenthesizedExpressionSyntax brackets) value = brackets.Expression;
        if (value is AssignmentExpressionSyntax inner && !inner.IsKind(SyntaxKind.CoalesceAssignmentExpression))
            context.ReportDiagnostic(Diagnostic.Create(s_chain, inner.GetLocation(), inner.Left.ToString()));
    }

    // A later value or target reads what an earlier target held, so separate lines would mean something else.
    private static bool IsSwap(TupleExpressionSyntax targets, TupleExpressionSyntax values) =>
        targets.Arguments.Where((target, i) => values.Arguments.Skip(i + 1).Concat(targets.Arguments.Skip(i + 1))
            .SelectMany(later => later.DescendantNodes())
            .Any(read => read.IsEquivalentTo(target.Expression, topLevel: false))).Any();

    private static void CheckLengths(SyntaxTreeAnalysisContext context)
    {
        // A line's Span leaves out the line break, and a tab counts as one. 140 characters pass,
        // 141 are reported.
        foreach (var line in context.Tree.GetText(context.CancellationToken).Lines)
        {
            // The inside of a raw string cannot be broken without changing it.
            if (line.Span.Length <= MaxColumns || context.Tree.GetRoot().FindToken(line.Start).SpanStart < line.Start) continue;

            context.ReportDiagnostic(Diagnostic.Create(s_length, Location.Create(context.Tree, line.Span), line.Span.Length));
        }
    }

    private static DiagnosticDescriptor Rule(string id, string message) =>
        new(id, "Lines that can be read", message, "Style", DiagnosticSeverity.Warning, true);
}
