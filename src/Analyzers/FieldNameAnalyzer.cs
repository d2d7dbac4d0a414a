/*
 * Warns of private fields whose names break the pattern for instance or static fields. The
 * compiler calls CheckField for each field symbol, maybe on several threads at once, so it may use
 * no changing state.
 */
using System.Collections.Immutable;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Quorrin.Analyzers;

/// <summary>A private field is <c>_camelCase</c>, a static one <c>s_camelCase</c>, so that a reader sees what an object remembers.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FieldNameAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// Lets _frames pass, but not frames, _Frames or _my_field.
    /// </summary>
    private static readonly Regex s_ofObject = new("^_[a-z][a-zA-Z0-9]*$");
    private static readonly Regex s_ofClass = new("^s_[a-z][a-zA-Z0-9]*$");

    private static readonly DiagnosticDescriptor s_rule = new(
        "QRN011", "Private fields look alike", "Call the private field '{0}' {1}", "Style", DiagnosticSeverity.Warning, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [s_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSymbolAction(CheckField, SymbolKind.Field);
    }

    private static void CheckField(SymbolAnalysisContext context)
    {
        var field = (IFieldSymbol)context.Symbol;
        // Skips constants and what the compiler declares itself, such as the fields behind
        // auto-properties.
        if (field.DeclaredAccessibility != Accessibility.Private || field.IsConst || field.IsImplicitlyDeclared) return;
        if ((field.IsStatic ? s_ofClass : s_ofObject).IsMatch(field.Name)) return;

        // Fills the second gap of the message: Call the private field 'count' like '_camelCase'.
        var example = field.IsStatic ? "like 's_camelCase'" : "like '_camelCase'";
        context.ReportDiagnostic(Diagnostic.Create(s_rule, field.Locations[0], field.Name, example));
    }
}
