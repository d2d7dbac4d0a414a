using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.NetworkInformation;
using System.Text.Json;
using Quorrin.Tests;

namespace Quorrin.Journeys;

/// <summary>The servers that a journey's first game starts for itself, on ports that nobody else uses.</summary>
internal sealed class LocalServers(string data)
{
    /// <summary>Of every account that journeys make.</summary>
    public const string Password = "warm-kettle";

    public int Port { get; } = FreePorts.Find();

    private bool IsRunning => IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Any(listener => listener.Port == Port);

    /// <summary>Makes an account unless it is there. Before the game has started its master server, one runs just for this.</summary>
    public void Register(string name)
    {
        using var master = IsRunning ? null : StartMaster();
        try
        {
            using var http = new HttpClient();
            var account = new { username = name, password = Password, email = $"{name}@example.org" };
            using var reply = http.PostAsJsonAsync($"http://127.0.0.1:{Port}/v1/client/register", account).Result;
            if (reply.StatusCode is not (HttpStatusCode.OK or HttpStatusCode.Conflict))
                throw new InvalidOperationException($"'{name}' gets no account: {reply.Content.ReadAsStringAsync().Result}");
        }
        finally
        {
            master?.Kill();
            master?.WaitForExit();
        }
    }

    /// <summary>Asks the master server as a player who is not in any game.</summary>
    public void PostAs(string name, string path, object request)
    {
        using var http = SignIn(name);
        http.PostAsJsonAsync(path, request).Result.EnsureSuccessStatusCode().Dispose();
    }

    /// <summary>A client whose requests come from this player.</summary>
    public HttpClient SignIn(string name)
    {
        Register(name);
        var http = new HttpClient { BaseAddress = new($"http://127.0.0.1:{Port}/v1/client/") };
        using var signIn = http.PostAsJsonAsync("login", new { username = name, password = Password }).Result;
        var token = signIn.Content.ReadFromJsonAsync<JsonElement>().Result.GetProperty("token").GetString();
        http.DefaultRequestHeaders.Authorization = new("Bearer", token);
        return http;
    }

    /// <summary>They go a moment after their last game, and only then leave its folder alone.</summary>
    public void WaitForEnd() => SpinWait.SpinUntil(() => !IsRunning, TimeSpan.FromSeconds(30));

    // That of a game which has just ended may hold the folder for a moment.
    private Process StartMaster()
    {
        for (var end = DateTime.UtcNow.AddSeconds(60); DateTime.UtcNow < end; Thread.Sleep(200))
        {
            var master = Process.Start(new ProcessStartInfo(Project.ServersProgram, ["master", "--port", $"{Port}", "--data", data])
            {
                RedirectStandardOutput = true,
            })!;
            if (master.StandardOutput.ReadLine() != null) return master;
        }

        throw new InvalidOperationException("The master server does not start.");
    }
}
