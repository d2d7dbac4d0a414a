using System.Diagnostics;

namespace Quorrin.Bench;

/// <summary>A real master server with data of its own, which ends with this program.</summary>
internal sealed class BenchMaster
{
    /// <param name="more">Further arguments for the server.</param>
    public BenchMaster(params string[] more)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "../../Servers/release/Quorrin.Servers");
        string[] arguments = ["master", "--port", "0", "--data", Folder, "--password-rounds", "1000", "--registrations", "10000"];
        var server = Process.Start(new ProcessStartInfo(program, [.. arguments, .. more]) { RedirectStandardOutput = true })!;
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            server.Kill();
            server.WaitForExit();
            Directory.Delete(Folder, recursive: true);
        };
        var line = server.StandardOutput.ReadLine()
            ?? throw new InvalidOperationException("The master server did not start; its own words stand above.");
        Address = line.Split(' ')[^1];
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("quorrin-bench-").FullName;
    public string Address { get; }
}
