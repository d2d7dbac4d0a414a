/*
 * Starts servers on old, damaged or missing database files and checks that the accounts survive.
 * The settings callback of StartAsync and RestartAsync is where a test puts, spoils or deletes
 * master.db, before the server opens it. A sign-in by a player from before proves that the data
 * came back, and the notice of /game_maintenance tells players what happened.
 */
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Tests;

public class OldFileTests
{
    /// <summary>This database was written by version 0.1.0 and is never written again.</summary>
    [Fact]
    public async Task An_account_of_the_first_version_still_signs_in_and_has_its_things()
    {
        await using var server = await TestServer.StartAsync(settings =>
        {
            File.Copy(Path.Combine(AppContext.BaseDirectory, "old-files", "0.1.0.db"), settings.Folder.File("master.db"));
            return settings;
        });
        // The account is already in the file, so the player is made without AddPlayerAsync.
        var ana = new TestPlayer(server, "ana");

        await ana.SignInAsync();
        Assert.Equal("ana@example.org", (await ana.GetAsync("/account")).Text("email"));
        Assert.Equal(8, (await ana.ListItemsAsync()).Count);
        Assert.Equal(3000, await ana.CountPointsAsync());
    }

    [Fact]
    public async Task An_old_address_that_hides_signs_is_forgotten_and_its_account_stays()
    {
        await using var server = await TestServer.StartAsync(settings =>
        {
            var file = settings.Folder.File(MasterServer.DatabaseName);
            File.Copy(Path.Combine(AppContext.BaseDirectory, "old-files", "0.1.0.db"), file);
            // The connection is closed when the callback returns, before the server opens the
            // file. The address written below holds an escape sequence that clears a line in a
            // terminal.
            using var data = new DatabaseConnection(file);
            data.Run("UPDATE accounts SET email = ?1", "ana\u001b[2K@example.org");
            return settings;
        });
        var ana = new TestPlayer(server, "ana");

        await ana.SignInAsync();
        Assert.Null((await ana.GetAsync("/account"))["email"]);
    }

    [Theory]
    [InlineData(0, 0)]              // an empty file is damage too
    [InlineData(0, 100)]            // no database
    [InlineData(8192, 100_000)]     // a database with rubbish in it
    public async Task A_damaged_file_is_set_aside_and_its_last_copy_takes_over(int start, int length)
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        Assert.Equal("", (await ana.GetAsync("/game_maintenance")).Text("notice"));
        // Gives the server the chance to copy the database with Ana in it before the next restart
        // spoils the file.
        await server.RestartAsync();

        await server.RestartAsync(settings =>
        {
            // OpenWrite does not cut the file, so bytes outside the given range stay. With length
            // 0, SetLength empties it; the third case leaves the first 8192 bytes and writes zeros
            // after them.
            using var file = File.OpenWrite(settings.Folder.File("master.db"));
            if (length == 0) file.SetLength(0);
            file.Position = start;
            file.Write(new byte[length]);
            return settings;
        });
        await ana.SignInAsync();
        Assert.Contains("master.db.damaged", await ReadNewsAsync(ana));
        Assert.True(File.Exists(server.Folder.File("master.db.damaged")));
        // Linux shows an open file under its present name even after a rename, so a handle still
        // held on the file set aside would be found here.
        if (OperatingSystem.IsLinux()) Assert.DoesNotContain(ListOpenFiles(), file => file.Contains("master.db.damaged"));

        // Who comes another day reads it too.
        await server.RestartAsync();
        Assert.Contains("master.db.damaged", await ReadNewsAsync(ana));
        server.Advance(TimeSpan.FromDays(30));
        Assert.Equal("", await ReadNewsAsync(ana));
    }

    [Fact]
    public async Task An_empty_database_never_replaces_the_copy_of_one_that_is_missing()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        await server.RestartAsync();

        await server.RestartAsync(settings =>
        {
            // The copy is the one file that stays. Others whose names begin with master.db go too,
            // so nothing of the database is left beside it.
            foreach (var file in Directory.GetFiles(settings.Folder.Path, "master.db*"))
                if (!file.EndsWith(".previous")) File.Delete(file);
            return settings;
        });
        await ana.SignInAsync();
        Assert.Contains("missing", await ReadNewsAsync(ana));
    }

    [Fact]
    public async Task A_server_that_runs_copies_its_database_now_and_then()
    {
        await using var server = await TestServer.StartAsync();
        var ben = await server.AddPlayerAsync("ben");
        await server.CopyDataAsync();

        await server.RestartAsync(settings =>
        {
            File.Delete(settings.Folder.File("master.db"));
            return settings;
        });
        await ben.SignInAsync();
    }

    /// <summary>Linux lets somebody delete the file of a running server.</summary>
    [Fact]
    public async Task A_file_that_vanishes_while_the_server_runs_costs_no_copy()
    {
        if (OperatingSystem.IsWindows()) return;

        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        await server.CopyDataAsync();
        // The next copy finds no file and must leave the first one in place, since the restart has
        // nothing else to bring Ana back from.
        File.Delete(server.Folder.File("master.db"));
        await server.CopyDataAsync();

        await server.RestartAsync();
        await ana.SignInAsync();
    }

    private static async Task<string> ReadNewsAsync(TestPlayer player) => (await player.GetAsync("/game_maintenance")).Text("notice");

    private static IEnumerable<string> ListOpenFiles() =>
        new DirectoryInfo("/proc/self/fd").GetFiles().Select(file => file.LinkTarget ?? "");
}
