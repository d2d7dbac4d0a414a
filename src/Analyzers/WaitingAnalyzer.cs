/*
 * Warns at calls and properties that block a thread: Thread.Sleep, the Wait methods of tasks,
 * GetResult on an awaiter, and Result. CheckCall sees each method call and CheckResult each
 * property read; both compare the bound symbol's name, type and namespace, so a method of the game
 * that happens to be called Wait is left alone. An 'await' is an operation of its own and never
 * reaches them.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Quorrin.Analyzers;

/// <summary>Whoever stands still on the main thread freezes the picture, and on the pool it holds up messages.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class WaitingAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor s_task = Rule(
        "QRN004", "'{0}' stands still until the work is done. Write 'await' instead.");

    private static readonly DiagnosticDescriptor s_sleep = Rule(
        "QRN005", "'Thread.Sleep' stands still. Write 'await Wait.Seconds(...)' in the game, 'await Task.Delay(...)' on other threads.");

    /// <summary>
    /// Stands below both descriptors because static initializers run in the order of the text.
    /// </summary>
    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [s_task, s_sleep];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterOperationAction(CheckCall, OperationKind.Invocation);
        context.RegisterOperationAction(CheckResult, OperationKind.PropertyReference);
    }

    private static void CheckCall(OperationAnalysisContext context)
    {
        var method = ((IInvocationOperation)context.Operation).TargetMethod;
        var type = method.ContainingType.Name;
        var space = method.ContainingNamespace.ToDisplayString();
        // Sleep has a rule of its own, as its replacement depends on the thread and the message
        // needs no name filled in.
        if (space == "System.Threading" && type == "Thread" && method.Name == "Sleep")
            context.ReportDiagnostic(Diagnostic.Create(s_sleep, context.Operation.Syntax.GetLocation()));

        // The 'or' belongs to the pattern and binds tighter than '&&', so the namespace is
        // required for all three names.
        var waits = space == "System.Threading.Tasks" && method.Name is "Wait" or "WaitAll" or "WaitAny";
        // Matching the end of the name covers TaskAwaiter, ValueTaskAwaiter and the ones that
        // ConfigureAwait leads to.
        var takesResult = space == "System.Runtime.CompilerServices" && type.EndsWith("Awaiter") && method.Name == "GetResult";
        if (waits || takesResult) Report(context, $"{method.Name}()");
    }

    private static void CheckResult(OperationAnalysisContext context)
    {
        var property = ((IPropertyReferenceOperation)context.Operation).Property;
        // Name leaves out type arguments, so 'Task' also fits Task<T>, where Result lives. Whether
        // the task has already finished plays no part.
        if (property.Name == "Result" && property.ContainingType.Name is "Task" or "ValueTask"
            && property.ContainingNamespace.ToDisplayString() == "System.Threading.Tasks") Report(context, "Result");
    }

    private static void Report(OperationAnalysisContext context, string name) =>
        context.ReportDiagnostic(Diagnostic.Create(s_task, context.Operation.Syntax.GetLocation(), name));

    private static DiagnosticDescriptor Rule(string id, string message) =>
        new(id, "Nobody stands still to wait", message, "Waiting", DiagnosticSeverity.Warning, true);
}
