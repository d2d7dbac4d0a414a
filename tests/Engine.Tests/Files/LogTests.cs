namespace Quorrin.Engine.Tests;

public class LogTests
{
    [Fact]
    public void An_error_in_each_frame_is_told_once_with_its_count_and_half_an_emoji_stops_nothing()
    {
        using var world = new TestWorld();
        Log.OpenFile(Directory.CreateDirectory(App.DataFolder).FullName);

        for (var frame = 0; frame < 100; frame++) Log.Error("The hen is lost.");
        Log.Info("Half an emoji: \ud83d");
        Log.Info("The hen is back.");
        Log.TellRepeated();

        world.ExpectError("The hen is lost.");
        using var file = new StreamReader(new FileStream(Log.FilePath!, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        var lines = file.ReadToEnd().Split('\n');
        Assert.Equal(2, lines.Count(line => line.Contains("The hen is lost.")));
        Assert.Contains(lines, line => line.EndsWith("The hen is lost. (99 more times)"));
        Assert.Contains(lines, line => line.EndsWith("The hen is back."));
    }
}
