/*
 * Picks a task by the shape of the arguments and reports through the exit code: 0 for success, 1
 * for a failed build or an error in names or content, 2 for arguments that fit nothing. Main turns
 * only the two expected kinds of exception into a plain message; others pass through.
 */
using Quorrin.Art.Files;
using Quorrin.Art.Preview;
using Quorrin.Art.Workshop;

namespace Quorrin.Art;

/// <summary>Makes every model, picture and sound of the game.</summary>
internal static class Program
{
    private const string Usage = """
        Art FOLDER                  makes what is missing or out of date in a folder
        Art FOLDER BUNDLE.zip       does that and packs everything for the game
        Art list                    names every work
        Art preview NAMES FILE.png  draws models; see docs/art.md
        """;

    private static int Main(string[] arguments)
    {
        try
        {
            return Run(arguments);
        }
        catch (Exception error) when (error is ArtException or ArgumentException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    private static int Run(string[] arguments)
    {
        // Order matters: "list" is tested before the folder, so it can't name one. Anything
        // starting with a dash falls through to the usage text.
        switch (arguments)
        {
            case ["list"]:
                foreach (var design in Family.All().SelectMany(family => family.Designs)) Console.WriteLine(design.Path);
                return 0;
            case ["preview", var names, var file]:
                PreviewCommand.Run(names, file);
                return 0;
            case [var folder] when !folder.StartsWith('-'):
                return Builder.Build(folder) ? 0 : 1;
            case [var folder, var bundle] when !folder.StartsWith('-'):
                // A failed build ends here, so no bundle is packed from an incomplete folder.
                if (!Builder.Build(folder)) return 1;
                BundleFile.Pack(folder, bundle);
                return 0;
            default:
                Console.Error.WriteLine(Usage);
                return 2;
        }
    }
}
