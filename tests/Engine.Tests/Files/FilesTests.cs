using System.Diagnostics;

namespace Quorrin.Engine.Tests;

public class FilesTests
{
    [Theory]
    [InlineData(28, true)]
    [InlineData(0x80070070, true)]
    [InlineData(0x80070027, true)]
    [InlineData(0x80070005, false)]   // access denied
    [InlineData(0x80070020, false)]   // somebody else has it open
    public void A_full_disk_is_told_from_other_troubles_on_every_system(long code, bool isFull) =>
        Assert.Equal(isFull, Files.IsDiskFull(new IOException("", (int)code)));

    /// <summary>Virus scanners and backups do so with what was just written.</summary>
    [Fact]
    public async Task A_file_that_somebody_holds_is_written_when_they_let_go_within_a_second_and_else_the_error_says_so()
    {
        var path = Path.Combine(Directory.CreateTempSubdirectory("quorrin-test-").FullName, "game");
        FileStream Hold() => new($"{path}.new", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

        var scanner = Hold();
        var letGo = Task.Delay(300).ContinueWith(_ => scanner.Dispose(), TaskScheduler.Default);
        Files.Replace(path, "spring");
        await letGo;
        Assert.Equal("spring", File.ReadAllText(path));

        using (Hold())
        {
            Assert.True(Files.IsHeld(Assert.Throws<IOException>(() => Files.Replace(path, "summer"))));

            // Who plays on does not wait again for each save.
            var watch = Stopwatch.StartNew();
            Assert.Throws<IOException>(() => Files.Replace(path, "summer"));
            Assert.InRange(watch.Elapsed.TotalSeconds, 0, 0.9);
        }

        // It was free meanwhile, and a scanner looks at it once more.
        scanner = Hold();
        letGo = Task.Delay(20).ContinueWith(_ => scanner.Dispose(), TaskScheduler.Default);
        Files.Replace(path, "autumn");
        await letGo;
        Assert.Equal("autumn", File.ReadAllText(path));
    }
}
