/*
 * Runs the built server program as a process of its own with a temporary folder for its data. The
 * constructor returns once the server has told its address, and Dispose stops the process before
 * it deletes the folder.
 */
using System.Diagnostics;

namespace Quorrin.Game.Tests.Master;

/// <summary>The real master server with a folder of its own. The client finds it until it ends.</summary>
public sealed class RealMaster : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
    private readonly Process _server;

    public RealMaster()
    {
        var program = Path.Combine(AppContext.BaseDirectory, "../../Servers/release/Quorrin.Servers");
        _server = Process.Start(new ProcessStartInfo(program, ["master", "--port", "0", "--data", _folder, "--password-rounds", "1"])
        {
            RedirectStandardOutput = true,
        })!;
        // The last word of the first line is the address. ReadLine blocks until it is printed.
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", _server.StandardOutput.ReadLine()!.Split(' ')[^1]);
    }

    public void Dispose()
    {
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", null);
        _server.Kill();
        _server.WaitForExit();
        Directory.Delete(_folder, recursive: true);
    }
}
