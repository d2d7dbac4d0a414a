using System.Diagnostics;
using System.Net;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>A real master server with data of its own, which ends with this program.</summary>
internal sealed class BenchMaster
{
    /// <param name="more">Further arguments for the server.</param>
    public BenchMaster(params string[] more)
    {
        var server = Start(out var address, "master", ["--password-rounds", "1000", "--registrations", "10000", .. more]);
        Address = address;
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            server.Kill();
            server.WaitForExit();
            Directory.Delete(Folder, recursive: true);
        };
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("quorrin-bench-").FullName;
    public string Address { get; }

    /// <summary>Starts a region server of this master. It does not end by itself.</summary>
    public Process StartRegion(out IPEndPoint address)
    {
        var server = Start(out var text, "region", ["--master", Address]);
        address = IPEndPoint.Parse(text);
        return server;
    }

    /// <summary>Makes this program a game without a window and without a scene, signed in with a new account.</summary>
    public void SignIn(string name)
    {
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", Address);
        Log.WritesToConsole = false;
        Loop.Claim();
        App.DataFolder = Path.Combine(Folder, name);
        GameModels.OpenWorks();
        GameTemplates.Register();
        var signIn =
            SingletonMasterClient.Register(new() { username = name, password = Guid.NewGuid().ToString(), email = $"{name}@example.org" });
        PlayUntil(() => signIn.IsCompleted);
        if (signIn.Result.Exception is { } error) throw error;
    }

    /// <summary>Plays frames while the server works.</summary>
    public static void PlayUntil(Func<bool> condition)
    {
        var start = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The master server does not answer.");

            Loop.Frame(1 / 60f);
            Thread.Sleep(5);
        }
    }

    /// <param name="address">Where it listens.</param>
    private Process Start(out string address, string job, string[] settings)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "../../Servers/release/Quorrin.Servers");
        var server = Process.Start(new ProcessStartInfo(program, [job, "--port", "0", "--data", Folder, .. settings])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        var line = server.StandardOutput.ReadLine()
            ?? throw new InvalidOperationException($"The {job} server did not start; its own words stand above.");
        address = line.Split(' ')[^1];
        return server;
    }
}
