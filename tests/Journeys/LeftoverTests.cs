/*
 * Kills a game outright and checks that the processes started for it end by themselves within 30
 * seconds. Family collects them from /proc by their parents' ids, and CommandOf tells what each
 * one runs, or nothing once it has ended. This needs Linux.
 */
using System.Diagnostics;

namespace Quorrin.Journeys;

/// <summary>The real game without a window, and everything that is started for it.</summary>
public class LeftoverTests
{
    [Fact]
    public async Task A_killed_game_leaves_no_server_no_room_and_no_walkers_behind()
    {
        using var game = new Game(
            size: "320x200", arguments: ["--headless"], player: "ana", environment: new() { ["QUORRIN_FOLK"] = "on" });
        game.WaitUntil(
            "the walkers", () => Family(game.ProcessId).Any(child => CommandOf(child).Contains("--npc-server")), limitSeconds: 90);
        using var http = game.Servers.SignIn("ben");
        await http.GetStringAsync("battle_royale_servers", TestContext.Current.CancellationToken);

        // Listed before the kill, because orphans get another parent and could no longer be found
        // from the game's id.
        var family = Family(game.ProcessId).ToList();
        foreach (var job in (string[])["master", "region", "Room Server"])
            Assert.Contains(family, child => CommandOf(child).Contains(job));

        Process.GetProcessById(game.ProcessId).Kill();
        SpinWait.SpinUntil(() => family.TrueForAll(child => CommandOf(child).Length == 0), TimeSpan.FromSeconds(30));

        // The commands are noted before the kill, after which they could not be read. The
        // assertion comes last, so that a failing test still clears up what was left.
        var left = family.FindAll(child => CommandOf(child).Length > 0);
        var commands = left.ConvertAll(child => string.Join(' ', CommandOf(child)));
        left.ForEach(child => Process.GetProcessById(child).Kill());
        Assert.Empty(commands);
    }

    /// <summary>
    /// Goes down through children of children, each after its own descendants. Folders without a
    /// number count as 0 and drop out. The line break after the id keeps parent 12 from matching
    /// 123.
    /// </summary>
    private static IEnumerable<int> Family(int parent) =>
        from folder in Directory.EnumerateDirectories("/proc")
        let child = int.TryParse(Path.GetFileName(folder), out var id) ? id : 0
        where child > 0 && Read(child, "status").Contains($"\nPPid:\t{parent}\n")
        from member in Family(child).Append(child)
        select member;

    /// <summary>Empty for a process that has ended.</summary>
    private static string[] CommandOf(int process) => Read(process, "cmdline").Split('\0', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// A process may end between being listed and being read; its missing file then counts as
    /// empty.
    /// </summary>
    private static string Read(int process, string file)
    {
        try
        {
            return File.ReadAllText($"/proc/{process}/{file}");
        }
        catch (IOException)
        {
            return "";
        }
    }
}
