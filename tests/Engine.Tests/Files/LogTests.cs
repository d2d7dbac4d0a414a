/*
 * Checks what Log writes to its file and that trouble with a file or the console does not reach
 * the caller. Log is static, so each test makes a TestWorld first, and those that read the file
 * point Log at that world's data folder with OpenFile. They read it while Log still has it open,
 * which is why their streams share reading and writing.
 */
namespace Quorrin.Engine.Tests;

public class LogTests
{
    [Fact]
    public void A_second_window_keeps_a_log_of_its_own()
    {
        using var world = new TestWorld();
        var folder = Directory.CreateDirectory(App.DataFolder).FullName;
        var first = Path.Combine(folder, "log.txt");
        using (var other = new FileStream(first, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete))
        {
            Log.OpenFile(folder);
            Log.Info("The second window is open.");
            other.Write("The first goes on."u8);
        }

        // Read after the other stream is closed, which flushes its text, and before Log moves back
        // to this file. The exact match shows that no line of ours got into it.
        Assert.Equal("The first goes on.", File.ReadAllText(first));
        Assert.Equal(Path.Combine(folder, "log-2.txt"), Log.FilePath);
        Log.OpenFile(folder);
        Assert.Equal(first, Log.FilePath);
    }

    [Fact]
    public void An_error_in_each_frame_is_told_once_with_its_count_and_half_an_emoji_stops_nothing()
    {
        using var world = new TestWorld();
        Log.OpenFile(Directory.CreateDirectory(App.DataFolder).FullName);

        // The first error is written at once and the other 99 are counted, until TellRepeated
        // writes them as one line. That makes two lines with this text.
        for (var frame = 0; frame < 100; frame++) Log.Error("The hen is lost.");
        // Half a surrogate pair has no valid form in UTF-8. The line after it must still arrive.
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

    [Fact]
    public void Only_our_own_stack_traces_begin_lines_in_the_log()
    {
        using var world = new TestWorld();
        Log.OpenFile(Directory.CreateDirectory(App.DataFolder).FullName);
        // Holds an escape character, a line break and a Unicode line separator. The first is
        // dropped and each of the others becomes one space, so the text stays on one line.
        const string Forged = "Ana\u001b[1A\r\nCode for ana\u2028Code";

        Log.Info(Forged);
        try
        {
            throw new IOException(Forged);
        }
        catch (IOException error)
        {
            Log.Exception(new InvalidOperationException("The reply is lost.", error));
        }

        world.ExpectError("The reply is lost.");
        using var file = new StreamReader(new FileStream(Log.FilePath!, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        var lines = file.ReadToEnd().TrimEnd().Split(Environment.NewLine);
        Assert.EndsWith(" Ana[1A Code for ana Code", lines[0]);
        Assert.Equal(" ---> System.IO.IOException: Ana[1A Code for ana Code", lines[2]);
        Assert.StartsWith("   at ", lines[3]);
    }

    [Fact]
    public void A_closed_terminal_window_breaks_nothing_off()
    {
        using var world = new TestWorld();
        var console = Console.Out;
        var wrote = Log.WritesToConsole;
        // The console and the switch belong to the whole process, so both are put back below.
        // Nothing is asserted: the test fails if Info lets the exception through.
        Console.SetOut(new ClosedTerminal());
        Log.WritesToConsole = true;

        Log.Info("The game is saved.");

        Console.SetOut(console);
        Log.WritesToConsole = wrote;
    }

    private sealed class ClosedTerminal : StringWriter
    {
        /// <summary>
        /// Only this overload throws. Text that came through Write would be taken in quietly, and
        /// the test would prove nothing.
        /// </summary>
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
