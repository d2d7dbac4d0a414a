/*
 * Checks that settings outlast a restart, a damaged file and a process killed in the middle of
 * writing. Each test works on settings.json in the data folder of its own TestWorld. For the kill,
 * StartWriter runs this same test program again with just the explicit test
 * Write_settings_until_killed, which gets the folder through an environment variable.
 */
using System.Diagnostics;
using System.Text.Json;

namespace Quorrin.Engine.Tests;

public class SettingsTests
{
    private static string FilePath => Path.Combine(App.DataFolder, "settings.json");

    [Fact]
    public void What_was_set_is_there_after_a_restart_and_the_rest_is_empty()
    {
        using (new TestWorld())
        {
            var folder = App.DataFolder;
            Settings.Set("QualityLevel", "High");
            Settings.Set("VSync", 1);
            Loop.End();

            // Points the settings at the same folder again after the loop has ended, as a second
            // start of the game would.
            App.DataFolder = folder;
            Assert.Equal("High", Settings.GetText("QualityLevel"));
            Assert.Equal(1, Settings.GetNumber("VSync"));
            Assert.Equal("", Settings.GetText("Resolution"));
            // A text that is no number reads as 0, just like a missing one.
            Assert.Equal(0, Settings.GetNumber("QualityLevel"));
        }
    }

    [Fact]
    public void A_damaged_file_is_kept_and_the_game_starts_with_fresh_settings()
    {
        using var world = new TestWorld();
        File.WriteAllText(FilePath, "{ \"VSync\": ");
        Assert.Equal(0, Settings.GetNumber("VSync"));
        Settings.Set("VSync", 1);
        Assert.Equal("{ \"VSync\": ", File.ReadAllText($"{FilePath}.damaged"));
        Assert.Contains("1", File.ReadAllText(FilePath));
    }

    [Fact]
    public void A_program_that_is_killed_while_it_writes_leaves_whole_settings()
    {
        using var world = new TestWorld();
        for (var i = 0; i < 4; i++)
        {
            using var writer = StartWriter(App.DataFolder);
            // Starting the other program takes a while. If no file is there after 20 seconds,
            // reading it below fails the test.
            var end = DateTime.UtcNow.AddSeconds(20);
            while (!File.Exists(FilePath) && DateTime.UtcNow < end) Thread.Sleep(1);
            // Up to 29 ms more let the kill hit a different moment of the writing in each round.
            Thread.Sleep(Random.Shared.Next(30));
            writer.Kill();
            writer.WaitForExit();

            using var settings = JsonDocument.Parse(File.ReadAllBytes(FilePath));
            Assert.Equal(s_filler.Length, settings.RootElement.GetProperty("filler").GetString()!.Length);
            // The next round waits for this file to appear, so it must not find the old one.
            File.Delete(FilePath);
        }
    }

    /// <summary>
    /// About a million characters make each write long enough to be hit halfway.
    /// </summary>
    private static readonly string s_filler = new('x', 1 << 20);

    /// <summary>The other program of the test above.</summary>
    [Fact(Explicit = true)]
    public void Write_settings_until_killed()
    {
        App.DataFolder = Environment.GetEnvironmentVariable("QUORRIN_DATA")!;
        // The filler goes first, so that even the first file to appear has to hold it in full.
        Settings.Set("filler", s_filler);
        for (var i = 0; ; i++) Settings.Set("count", i);
    }

    /// <summary>
    /// The asterisk stands for the namespace and class in front of the method's name. The caller
    /// has to kill the process, which does not end by itself.
    /// </summary>
    private static Process StartWriter(string dataFolder)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
        foreach (var argument in new[] { "-explicit", "only", "-method", $"*.{nameof(Write_settings_until_killed)}" })
            start.ArgumentList.Add(argument);
        start.Environment["QUORRIN_DATA"] = dataFolder;
        return Process.Start(start)!;
    }
}
