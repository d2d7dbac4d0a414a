using System.Diagnostics;
using Quorrin.Tests;

namespace Quorrin.Journeys;

/// <summary>Two region servers that share the island, for a game whose master server knows them from <see cref="Environment"/>.</summary>
internal sealed class TwoRegions : IDisposable
{
    private readonly int[] _ports = [FreePorts.Find(), FreePorts.Find()];
    private readonly List<Process> _servers = [];

    /// <summary>The folder of the master server, whose secret they need.</summary>
    public string Data { get; } = Directory.CreateTempSubdirectory("quorrin-player-").FullName;

    public Dictionary<string, string> Environment => new() { ["QUORRIN_REGION"] = $"127.0.0.1:{_ports[0]} 127.0.0.1:{_ports[1]}" };

    public void Start(LocalServers local)
    {
        foreach (var port in _ports)
        {
            string[] arguments = ["region", "--port", $"{port}", "--master", $"http://127.0.0.1:{local.Port}", "--data", Data];
            _servers.Add(Process.Start(new ProcessStartInfo(Project.ServersProgram, arguments)
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            })!);
        }
    }

    /// <summary>As its keeper would, so that it says goodbye.</summary>
    public void Stop(int region)
    {
        using var signal = Process.Start("sh", ["-c", $"kill {_servers[region].Id}"]);
        _servers[region].WaitForExit();
    }

    public void Dispose()
    {
        foreach (var server in _servers)
        {
            server.Kill();
            server.WaitForExit();
            server.Dispose();
        }

        Directory.Delete(Data, recursive: true);
    }
}
