/*
 * Parses our C# sources and reports, as a ContentMistake with file, line and text, each string
 * that looks meant for players. Find reads the files into syntax trees, lets FindShownParameters
 * work out which method parameters end up on screen, and then has TextsIn test the literals of
 * each tree against that set and the other rules. Only syntax is read, without types or symbols,
 * so methods, classes and members are known by their bare names alone.
 */
using System.Text.RegularExpressions;
using KorvelEngine;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Quorrin.Game.Tests.Core;

/// <summary>
/// Finds the texts in our code that players read: by the call that shows them, by the parameter or member that takes them, by the icon or
/// the keys beside them, or by their being a sentence. A single word that waits alone in a variable or a list is not found.
/// </summary>
internal static partial class CodeTexts
{
    private static readonly string[] s_sources = ["Game", "Engine/Interface", "Servers/Master"];

    /// <summary>
    /// Matched as plain substrings of the path with forward slashes: "/Combat/" skips a folder at
    /// any depth, while "InputManager" skips each path that has the word in it.
    /// </summary>
    private static readonly string[] s_ignored =
    [
        "/Samples/", "/Testing/", "/Analytics/", "/Definitions/", "/Combat/", "/Net/Core/", "/Net/Components/", "/Net/Addons/",
        "RegionGrid", "InputManager", "CatalogueCheck", "ContentCommand", "MatchRecord", "Icons.cs",
    ];

    /// <summary>
    /// Compared with the exact name of the call nearest to a text, whichever argument the text is.
    /// </summary>
    private static readonly HashSet<string> s_showingCalls =
    [
        "Translate", "ShowError", "WriteErrorAsync", "AddLabel", "AddNote", "AddButton", "AddLink", "AddSideLink", "AddWindow", "AddInput",
        "AddPassword", "AddTitle", "AddSubmit", "AddFoot", "AddTab", "AddPill", "AddEntry", "AddTooltip",
    ];

    /// <summary>
    /// Compared with the last name before the dot, so Toasts.ShowBad(...) counts whatever its
    /// method is called.
    /// </summary>
    private static readonly string[] s_showingClasses = ["Dialog", "Toasts", "PlayerMessage"];

    /// <summary>
    /// These count only for a text that stands in no call's argument, such as title = "Jam"; see
    /// IsShown.
    /// </summary>
    private static readonly HashSet<string> s_showingMembers = new(StringComparer.OrdinalIgnoreCase)
    {
        "title", "text", "hint", "caption", "description", "button", "loss",
    };

    /// <summary>
    /// Where the search for showing parameters begins: a method with a parameter of such a name
    /// makes texts at that place count, and so do methods that hand their own parameter on to it.
    /// </summary>
    private static readonly HashSet<string> s_showingParameters = new(StringComparer.OrdinalIgnoreCase)
    {
        "text", "title", "heading", "caption", "hint", "note", "about", "deed", "message", "button", "yes", "no", "success", "english",
    };

    /// <summary>
    /// Substrings of the called expression. They hold back just the sentence rule in TextsIn; a
    /// text found by its call, member, icon or keys is reported all the same.
    /// </summary>
    private static readonly string[] s_forDevelopers =
    [
        "Log.", "Logger", "Console.", "Exception", "Warn", "Named", "SceneObject", "AddWidget", "GiveUp", "Pressed", "Held", "Svg", "Icon",
    ];

    public static IEnumerable<ContentMistake> Find(string contentFolder)
    {
        // Made into a list because the trees are walked twice, and all files have to be parsed
        // before the first text is judged: a method may be declared in one file and called in
        // another.
        var files = (from source in s_sources
                     let folder = Path.Combine(contentFolder, "..", "src", source)
                     where Directory.Exists(folder)
                     from path in Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Order()
                     where !s_ignored.Any(path.Replace('\\', '/').Contains)
                     let root = CSharpSyntaxTree.ParseText(File.ReadAllText(path)).GetRoot()
                     select (Name: Path.GetRelativePath(contentFolder, path), Root: root))
            .ToList();
        var parameters = FindShownParameters([.. files.SelectMany(file => StringParameters(file.Root))]);
        return files.SelectMany(file => TextsIn(file.Name, file.Root, parameters));
    }

    private static IEnumerable<ContentMistake> TextsIn(string file, SyntaxNode root, HashSet<(string, int)> parameters)
    {
        foreach (var literal in root.DescendantNodes().OfType<ExpressionSyntax>())
        {
            // A sum is reported once, as a whole: in "a" + "b" both halves are passed over because
            // their parent has a text. In "a" + name the sum has none, so "a" is judged by itself.
            if (TextOf(literal) is not { } text || literal.Parent is ExpressionSyntax whole && TextOf(whole) != null) continue;

            var call = CallAround(literal);
            var isTranslated = call?.Name == "Translate";
            // Holes are taken out first, so "{0}%" has no letters left and is dropped. Inside
            // Translate two letters in a row are enough; elsewhere the text must look like words,
            // which keeps out keys such as "jam".
            if (!(isTranslated ? Letters() : Words()).IsMatch(Hole().Replace(text, ""))) continue;

            // && binds tighter than ||, so the last two conditions limit the sentence rule alone.
            // In files with "Servers" in their path a sentence counts only when it is returned
            // directly.
            var isShown = isTranslated || IsShown(literal, parameters) || HasIconBeside(literal) || HasKeysBeside(literal)
                || Sentence().IsMatch(text) && !IsForDevelopers(literal) && (!file.Contains("Servers") || IsReturned(literal));
            // SQL is dropped whichever rule found it. Roslyn counts lines from 0, hence the + 1.
            if (isShown && !Query().IsMatch(text))
                yield return new(file, literal.GetLocation().GetLineSpan().StartLinePosition.Line + 1, text);
        }
    }

    /// <summary>Of a literal, or several joined by "+"; the holes of an interpolated one become {0}, {1} and so on.</summary>
    private static string? TextOf(ExpressionSyntax expression)
    {
        switch (expression)
        {
            case LiteralExpressionSyntax literal when literal.IsKind(SyntaxKind.StringLiteralExpression):
                return literal.Token.ValueText;
            case InterpolatedStringExpressionSyntax interpolated:
                var holes = 0;
                // Each hole becomes its number in order, whatever expression or format it holds:
                // $"Only {jars.Count} jars are left" gives "Only {0} jars are left".
                return string.Concat(interpolated.Contents.Select(
                    part => part is InterpolatedStringTextSyntax plain ? plain.TextToken.ValueText : $"{{{holes++}}}"));
            case BinaryExpressionSyntax sum when sum.IsKind(SyntaxKind.AddExpression):
                // Both sides count their holes from 0, so those on the right move up: "{0} of "
                // and "{0} left" give "{0} of {1} left". If either side is no text, neither is the
                // sum.
                return TextOf(sum.Left) is { } left && TextOf(sum.Right) is { } right ? left + CountOn(right, Hole().Count(left)) : null;
            default:
                return null;
        }
    }

    private static string CountOn(string text, int holes) => Hole().Replace(text, hole => $"{{{int.Parse(hole.Value[1..^1]) + holes}}}");

    /// <summary>
    /// Inside an argument the nearest call decides alone, and the member that takes the call's
    /// result is not looked at. Also used for the uses of a parameter, where the node is an
    /// identifier and not a literal.
    /// </summary>
    private static bool IsShown(SyntaxNode text, HashSet<(string, int)> parameters)
    {
        if (CallAround(text) is not { } call) return IsShowingMember(MemberTaking(text));

        return s_showingCalls.Contains(call.Name) || s_showingClasses.Contains(call.Class)
            || call.Name.StartsWith("Refus") || call.Class.StartsWith("Refus") || parameters.Contains((call.Name, call.Place));
    }

    /// <summary>The call that a node is an argument of, whatever brackets and choices lie between.</summary>
    private static (string Class, string Name, int Place)? CallAround(SyntaxNode node)
    {
        // Climbs until an argument list is reached, and node is then its direct child, which the
        // cast below relies on. The innermost call wins: in AddLabel(Format("x")) it is Format.
        // Statements and member declarations end the climb.
        for (; node.Parent is { } parent and not (StatementSyntax or MemberDeclarationSyntax); node = parent)
        {
            // A list or a group of values is read by its own rules.
            if (parent is InitializerExpressionSyntax or CollectionExpressionSyntax or TupleExpressionSyntax) return null;
            if (parent is not ArgumentListSyntax arguments) continue;

            var place = arguments.Arguments.IndexOf((ArgumentSyntax)node);
            // Toasts.ShowBad("x") gives ("Toasts", "ShowBad", 0) and AddLabel("x") gives ("",
            // "AddLabel", 0). A bare new("Jelly", Icons.Jar) is still a call but has no name, so
            // it takes an icon or another rule to find its text.
            return arguments.Parent switch
            {
                InvocationExpressionSyntax { Expression: MemberAccessExpressionSyntax member } =>
                    (NameOf(member.Expression), NameOf(member.Name), place),
                InvocationExpressionSyntax call => ("", NameOf(call.Expression), place),
                ObjectCreationExpressionSyntax creation => ("", NameOf(creation.Type), place),
                _ => ("", "", place),
            };
        }

        return null;
    }

    /// <summary>
    /// The last part of a dotted name. A generic name on its own gives "", so
    /// AddWidget&lt;Panel&gt;("Lid") matches no name in the lists.
    /// </summary>
    private static string NameOf(SyntaxNode expression) => expression switch
    {
        IdentifierNameSyntax name => name.Identifier.Text,
        MemberAccessExpressionSyntax member => member.Name.Identifier.Text,
        QualifiedNameSyntax name => name.Right.Identifier.Text,
        _ => "",
    };

    // What a text is assigned to, also through "a ? b : c".
    private static string MemberTaking(SyntaxNode text)
    {
        // Climbs out of choices first, so both texts in title = a ? "x" : "y" are taken by title.
        while (text.Parent is ConditionalExpressionSyntax or ParenthesizedExpressionSyntax or SwitchExpressionArmSyntax
            or SwitchExpressionSyntax)
            text = text.Parent;
        return text.Parent switch
        {
            AssignmentExpressionSyntax assignment => NameOf(assignment.Left),
            EqualsValueClauseSyntax { Parent: VariableDeclaratorSyntax variable } => variable.Identifier.Text,
            EqualsValueClauseSyntax { Parent: ParameterSyntax parameter } => parameter.Identifier.Text,
            EqualsValueClauseSyntax { Parent: PropertyDeclarationSyntax property } => property.Identifier.Text,
            ArrowExpressionClauseSyntax { Parent: PropertyDeclarationSyntax property } => property.Identifier.Text,
            _ => "",
        };
    }

    private static bool IsShowingMember(string name) => s_showingMembers.Contains(name);

    // An entry of a menu or a tab: ("Hats", Icons.Hat).
    private static bool HasIconBeside(SyntaxNode text) =>
        NextTo(text) is { } next && next.ToString() is var beside && (beside.StartsWith("Icons.") || beside.StartsWith("EditorIcons."))
        && !IsName(text);

    // The first argument of calls such as AddWidget<Panel>("Lid") names a widget.
    private static bool IsName(SyntaxNode text) =>
        text.Parent?.Parent?.Parent is InvocationExpressionSyntax call
        && call.Expression is GenericNameSyntax or MemberAccessExpressionSyntax { Name: GenericNameSyntax }
            or MemberAccessExpressionSyntax { Expression: IdentifierNameSyntax { Identifier.Text: "MessageCard" } };

    // A line of the key help: ("Jump", ["Space"]).
    private static bool HasKeysBeside(SyntaxNode text) =>
        NextTo(text) is CollectionExpressionSyntax { Elements: [ExpressionElementSyntax { Expression: LiteralExpressionSyntax }, ..] };

    /// <summary>
    /// The argument after the text in the same call or tuple, passing over those that begin with
    /// "State.": in ("Hats", State.Open, Icons.Hat) it is Icons.Hat. Null if the text is last, is a
    /// named argument or is no direct argument.
    /// </summary>
    private static ExpressionSyntax? NextTo(SyntaxNode text)
    {
        if (text.Parent is not ArgumentSyntax { NameColon: null } argument) return null;

        var all = argument.Parent switch
        {
            ArgumentListSyntax list => list.Arguments,
            TupleExpressionSyntax tuple => tuple.Arguments,
            _ => default,
        };
        // For any other kind of parent the list is empty, IndexOf gives -1, nothing is skipped and
        // the result is null.
        var next = all.Skip(all.IndexOf(argument) + 1).FirstOrDefault(other => !other.ToString().StartsWith("State."));
        return next?.Expression;
    }

    /// <summary>
    /// Unlike CallAround, this looks at all calls up to the statement, so a sentence nested in
    /// another call inside Log.Info is still for developers. The called expression includes the
    /// chain before it, and so a sentence in x.AddNote("...").Named("Lid") meets "Named" too.
    /// </summary>
    private static bool IsForDevelopers(SyntaxNode text)
    {
        for (; text.Parent is { } parent and not (StatementSyntax or MemberDeclarationSyntax); text = parent)
        {
            var callee = parent switch
            {
                InvocationExpressionSyntax call => call.Expression.ToString(),
                BaseObjectCreationExpressionSyntax creation => creation.ToString().Split('(')[0],
                _ => "",
            };
            if (s_forDevelopers.Any(callee.Contains)) return true;
        }

        return false;
    }

    private static bool IsReturned(SyntaxNode text) => text.Parent is ReturnStatementSyntax;

    /// <summary>
    /// One entry for each string or string? parameter. A "this" parameter is removed before
    /// counting, since the caller writes it before the dot; otherwise the places would be one off
    /// from those of CallAround.
    /// </summary>
    private static IEnumerable<Parameter> StringParameters(SyntaxNode root) =>
        from node in root.DescendantNodes()
        let name = node switch
        {
            MethodDeclarationSyntax method => method.Identifier.Text,
            ConstructorDeclarationSyntax constructor => constructor.Identifier.Text,
            LocalFunctionStatementSyntax function => function.Identifier.Text,
            TypeDeclarationSyntax type => type.Identifier.Text,
            _ => null,
        }
        where name != null && NameOfOurs().IsMatch(name)
        let list = node.ChildNodes().OfType<ParameterListSyntax>().FirstOrDefault()
        where list != null
        from parameter in list.Parameters.Where(parameter => !parameter.Modifiers.Any(SyntaxKind.ThisKeyword)).Index()
        where parameter.Item.Type?.ToString().TrimEnd('?') == "string"
        select new Parameter((name, parameter.Index), parameter.Item.Identifier.Text, node);

    // Methods are told apart only by their names, so all that share one have to agree.
    private static HashSet<(string Method, int Place)> FindShownParameters(List<Parameter> all)
    {
        var shown = new HashSet<(string, int)>();
        // Repeats until a pass adds nothing. With ShowA(string fruit) => ShowB(fruit) and
        // ShowB(string caption), (ShowB, 0) is found by name and lets (ShowA, 0) follow, at the
        // latest in the next pass. The set only grows and cannot outgrow the parameters, so the
        // loop ends.
        for (var before = -1; before < shown.Count;)
        {
            before = shown.Count;
            shown.UnionWith(all.GroupBy(one => one.Where).Where(same => same.All(one => one.IsShown(shown))).Select(same => same.Key));
        }

        return shown;
    }

    // Names of one word, like "Add" or "Set", are mostly those of the engine, which is not read.
    [GeneratedRegex("^[A-Z][a-z]+[A-Z]|^Show$")]
    private static partial Regex NameOfOurs();

    [GeneratedRegex(@"\{\d+\}")]
    private static partial Regex Hole();

    [GeneratedRegex("^(SELECT|INSERT|UPDATE|DELETE) ")]
    private static partial Regex Query();

    /// <summary>
    /// A capital or a hole, then either three more words or at least one more and an end mark: "Jar
    /// lost!" passes, "Jar lost" and "Sticky." do not. Texts that begin with "Player " are left
    /// out.
    /// </summary>
    [GeneratedRegex(@"^(?!Player )[A-Z{]\S*((\s\S+){3,}|\s.*[.!?])$", RegexOptions.Singleline)]
    private static partial Regex Sentence();

    /// <summary>
    /// Passes "Jam", "OK" and "jars left", but not "jam" or "berry_red".
    /// </summary>
    [GeneratedRegex(@"^[A-Z].*[a-zA-Z]{2}|^[A-Z][a-zA-Z]$|[a-z]{2} [a-z]{2}", RegexOptions.Singleline)]
    private static partial Regex Words();

    [GeneratedRegex("[a-zA-Z]{2}")]
    private static partial Regex Letters();

    private sealed record Parameter((string Method, int Place) Where, string Name, SyntaxNode Owner)
    {
        /// <summary>
        /// Found once, because IsShown is asked again in each pass of FindShownParameters. A use
        /// may also be an assignment: title = fruit makes fruit a shown parameter.
        /// </summary>
        private readonly SyntaxNode[] _uses =
            [.. Owner.DescendantNodes().OfType<IdentifierNameSyntax>().Where(name => name.Identifier.Text == Name)];

        /// <summary>Its name says so, or its method hands it on to be shown.</summary>
        public bool IsShown(HashSet<(string, int)> shown) =>
            s_showingParameters.Contains(Name) || _uses.Any(use => CodeTexts.IsShown(use, shown));
    }
}
