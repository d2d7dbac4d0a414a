using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Quorrin.Analyzers;

/// <summary>The folders of src/Game lie in layers: each uses its own layer and those below, and tells those above by a signal.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LayerAnalyzer : DiagnosticAnalyzer
{
    private const string Root = "/src/Game/";

    // They lie in the engine, but showing them is the interface's business.
    private const string Toasts = "Toasts";

    // From the bottom. Files directly in src/Game stand above all.
    private static readonly string[][] s_layers =
    [
        ["Core"],
        ["Net", "Master"],
        ["Island", "Combat"],
        ["World", "Character"],
        ["Play"],
        ["UI"],
        ["Online", "Minigames", "Editor", "ItemMaker", "Samples"],
        ["Scenes", "Templates"],
        ["Testing"],
    ];

    // The modes share a layer, but none uses another.
    private static readonly int s_modes = LayerOf("Online");

    // Whether the game is paused or a panel is open, and the slot that an action is used from.
    private static readonly string[] s_askedByThings = ["TheGame", "TheUI", "ItemSlot", "EquipSlotUI", "ItemSlotPanel"];

    /// <summary>Uses of a higher layer that fixed names and signatures force: the folder, and the types that it may name.</summary>
    private static readonly Dictionary<string, string[]> s_exceptions = new()
    {
        // Items list their actions, crafts ask what a player knows, and TheData brings up the interface.
        ["Core"] = ["SAction", "AAction", "MAction", "ItemSlot", "Selectable", "Craftable", "PlayerCharacter", "ActionProgress",
            "TheGame", "TheUI", "ActionSelector"],
        ["Net"] = ["PlayerCharacter", "TestHooks"],
        ["Master"] = ["TestHooks"],
        ["Island"] = ["PlayerCharacter", "PlacedTemplates", "TestHooks"],
        ["World"] = s_askedByThings,
        ["Character"] = s_askedByThings,
    };

    private static readonly DiagnosticDescriptor s_rule = new(
        "QRN008",
        "Folders use the layers below them",
        "{0} may not use '{1}' of {2}. Move one of them, or raise a signal that {2} hears.",
        "Layers",
        DiagnosticSeverity.Warning,
        true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [s_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            var folders = new ConcurrentDictionary<string, string[]>();
            string[] FoldersOf(string name) =>
                [.. start.Compilation.GetSymbolsWithName(name, SymbolFilter.Type).Select(FolderOf).OfType<string>()];
            start.RegisterSyntaxNodeAction(
                node =>
                {
                    // Finding out what a name means is slow, so only those of types in higher folders are looked at.
                    if (FolderOf(node.Node.SyntaxTree) is not { } user) return;
                    var name = ((SimpleNameSyntax)node.Node).Identifier.ValueText;
                    if (name == Toasts || folders.GetOrAdd(name, FoldersOf).Any(owner => !MayUse(user, owner))) CheckName(node, user);
                },
                SyntaxKind.IdentifierName, SyntaxKind.GenericName);
        });
    }

    private static void CheckName(SyntaxNodeAnalysisContext context, string user)
    {
        if (context.Node.IsPartOfStructuredTrivia()) return;
        if (context.SemanticModel.GetSymbolInfo(context.Node).Symbol is not INamedTypeSymbol type) return;
        if (FolderOf(type) is not { } owner || MayUse(user, owner)) return;
        if (s_exceptions.TryGetValue(user, out var allowed) && allowed.Contains(type.Name)) return;

        context.ReportDiagnostic(Diagnostic.Create(s_rule, context.Node.GetLocation(), user, type.Name, owner));
    }

    private static bool MayUse(string user, string owner) =>
        user == owner || LayerOf(owner) < LayerOf(user) || (LayerOf(owner) == LayerOf(user) && LayerOf(user) != s_modes);

    private static int LayerOf(string folder) => Array.FindIndex(s_layers, layer => layer.Contains(folder)) is >= 0 and var found
        ? found
        : s_layers.Length;

    private static string? FolderOf(ISymbol type) =>
        type.Name == Toasts ? "UI" : FolderOf(type.Locations.FirstOrDefault()?.SourceTree);

    private static string? FolderOf(SyntaxTree? file)
    {
        var path = file?.FilePath.Replace('\\', '/') ?? "";
        var start = path.LastIndexOf(Root, StringComparison.Ordinal);
        if (start < 0) return null;

        start += Root.Length;
        var end = path.IndexOf('/', start);
        return end < 0 ? "Program" : path.Substring(start, end - start);
    }
}
