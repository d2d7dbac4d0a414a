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
        var ana = new TestPlayer(server, "ana");

        await ana.SignInAsync();
        Assert.Equal("ana@example.org", (await ana.GetAsync("/account")).Text("email"));
        Assert.Equal(8, (await ana.ListItemsAsync()).Count);
        Assert.Equal(3000, await ana.CountPointsAsync());
    }
}
