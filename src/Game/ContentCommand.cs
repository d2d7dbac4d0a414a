/*
 * Serves the "content" commands and turns their outcome into an exit code. Run picks the command
 * by the exact shape of the arguments. Check is the long one: it loads the content, makes
 * templates from it, loads it again with their names known, and then looks at catalogue, waypoints
 * and supply. A stage that finds mistakes throws them as a ContentException, so later stages do
 * not run and their mistakes show up once the earlier ones are mended.
 */
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>"Quorrin content ...": what the build and people ask about the content files.</summary>
internal static class ContentCommand
{
    private const string Usage = """
        Quorrin content check FOLDER [WORKS]   finds the mistakes in content files; with the workshop's folder missing models too
        Quorrin content list                   names everything that can be made, with what it takes
        Quorrin content publish FOLDER         packs models and sounds as bundles, for a content host to hand out
        """;

    // Whoever tries out a new item may look at it before somebody offers it. ./test sets this.
    private static bool IsStrict => Environment.GetEnvironmentVariable("QUORRIN_STRICT_BUILD") == "true";

    /// <summary>
    /// Gives 0 when done, 1 when a check fails and 2 for arguments that fit no pattern, which
    /// includes a surplus word.
    /// </summary>
    public static int Run(string[] arguments)
    {
        switch (arguments)
        {
            case ["content", "check", var folder]:
                return Check(folder, null);
            case ["content", "check", var folder, var works]:
                return Check(folder, Directory.EnumerateFiles(works, "*", SearchOption.AllDirectories));
            case ["content", "list"]:
                foreach (var craft in GameContent.Get().Crafts) Console.WriteLine($"{craft.id,-18} {craft.title,-24} {CostOf(craft)}");
                return 0;
            case ["content", "publish", var folder]:
                BundlePublisher.Publish(GameModels.WorksFile, folder);
                return 0;
            default:
                Console.Error.WriteLine(Usage);
                return 2;
        }
    }

    /// <summary>
    /// An empty cost text stands for something that has no recipe.
    /// </summary>
    private static string CostOf(CraftData craft) => craft.GetCraftCost().ToString() is { Length: > 0 } cost ? cost : "(not crafted)";

    private static int Check(string folder, IEnumerable<string>? works)
    {
        try
        {
            // Templates are made from content, so that has to be sound first.
            GameContent.Load(folder, works);
            // The first load could not check template names, as the templates did not exist yet.
            // With them registered, the second load can refuse a field that names an unknown one.
            GameTemplates.Register();
            var templates = Template.All.Select(template => template.Name).ToHashSet();
            var content = GameContent.Load(folder, null, templates);
            if (CatalogueCheck.FindMistakes(folder, templates) is [_, ..] mistakes) throw new ContentException(mistakes);
            if (FindWaypointMistakes(folder) is [_, ..] wrongWays) throw new ContentException(wrongWays);

            ItemData.Set(content.Items);
            GameModels.OpenWorks();
            var unobtainable = SupplyCheck.FindMistakes(folder, content);
            Report(folder, unobtainable, IsStrict ? "error" : "warning");
            // Things that nobody can obtain fail the check in strict mode; otherwise they are
            // printed as warnings and the result stays 0.
            return IsStrict && unobtainable.Count > 0 ? 1 : 0;
        }
        catch (ContentException error)
        {
            Report(folder, error.Mistakes, "error");
            return 1;
        }
    }

    private static List<ContentMistake> FindWaypointMistakes(string folder) =>
        [.. File.ReadLines(Path.Combine(folder, IslandFolk.WaypointFile))
            .Select((line, index) => new ContentMistake(IslandFolk.WaypointFile, index + 1, Waypoint.FindMistake(line) ?? ""))
            .Where(mistake => mistake.Text != "")];

    // In the form in which the build shows its own errors, so that a click leads to the line.
    private static void Report(string folder, IReadOnlyList<ContentMistake> mistakes, string severity)
    {
        foreach (var mistake in mistakes)
            Console.Error.WriteLine(
                $"{Path.GetFullPath(Path.Combine(folder, mistake.File))}({mistake.Line}): {severity} CONTENT: {mistake.Text}");
    }
}
