/*
 * Chooses a job by the first argument, hands it the remaining ones as StartOptions, and turns the
 * outcome into an exit code. Finished jobs give 0, a refused start or unusable files 1, and a
 * missing or unknown job 2 after the usage text; the region server chooses its own code.
 * CheckContent reports its mistakes itself, in a form that build tools understand.
 */
using System.Text.RegularExpressions;
using Quorrin.Servers.Content;
using Quorrin.Servers.Master;
using Quorrin.Servers.Region;

namespace Quorrin.Servers;

/// <summary>Starts one of the servers that the game needs around it; each runs as a process of its own.</summary>
internal static partial class Program
{
    private const string Usage = """
        Name a job and its settings, for example: master --port 5210 --data ~/quorrin-server

          master    accounts, inventories, the map, machines, events and rankings
          region    carries what the players of the shared world do to each other
          content   the content bundles, as files
          export    prints everything that is kept about one account: export --data FOLDER --account NAME
          key       prints the key by which games know your region servers: key --data FOLDER
          check     finds a mistake in the island, the prizes and the rewards: check --content FOLDER

        docs/servers.md lists the settings.
        """;

    private static async Task<int> Main(string[] arguments)
    {
        var options = new StartOptions(arguments.Skip(1));
        try
        {
            // Without arguments this is null, which matches no case and leads to the usage text,
            // as an unknown job does.
            switch (arguments.FirstOrDefault())
            {
                case "master": await MasterServer.RunAsync(options); return 0;
                case "region": return await RegionServer.RunAsync(options);
                case "content": await ContentHost.RunAsync(options); return 0;
                case "export": AccountExport.Print(options); return 0;
                case "key": RegionKey.Print(options); return 0;
                case "check": return CheckContent(options.Folder("content", "content"));
            }
        }
        catch (StartRefusedException refused)
        {
            new HostConsole().WriteError(refused.Message);
            return 1;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            new HostConsole().WriteError($"The server cannot use its files. {error.Message}");
            return 1;
        }

        Console.Error.WriteLine(Usage);
        return 2;
    }

    private static int CheckContent(string folder)
    {
        // Caught here and not in Main, which would print the message without the build's form.
        try
        {
            // The results are dropped; reading is the check. It stops at the first refusal, so one
            // run shows one mistake.
            IslandDesignFile.Read(folder);
            Rewards.Read(folder, ItemCatalogue.Read(folder));
            return 0;
        }
        catch (StartRefusedException refused)
        {
            // In the form of the build's own errors: it shows no others, and a click leads to the line.
            var place = FileAndLine().Match(refused.Message);
            // "prizes.json:12: No such item" becomes "prizes.json(12): error CONTENT: No such
            // item". Without a match the length is 0 and the whole message follows.
            var file = place.Success ? $"{place.Groups[1]}({place.Groups[2]}): " : "";
            Console.Error.WriteLine($"{file}error CONTENT: {refused.Message[place.Length..]}");
            return 1;
        }
    }

    /// <summary>
    /// The shortest match that is followed by a colon, digits and a colon, so the colon of a
    /// Windows drive stays part of the path.
    /// </summary>
    [GeneratedRegex(@"^(.+?):(\d+): ")]
    private static partial Regex FileAndLine();
}
