using System.Diagnostics;
using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>
/// The game without a window that moves the island's walkers. It is started when the first player has come, signs in with an account of
/// its own, and ends with this server.
/// </summary>
internal sealed class FolkProcess(MasterServer server) : IDisposable
{
    private const string AccountFact = "folk account";

    // The player's own arrival has the machine to itself.
    private static readonly TimeSpan s_headStart = TimeSpan.FromSeconds(8);

    private readonly CancellationTokenSource _stop = new();
    private ChildProcess? _child;
    private bool _isWanted;

    /// <summary>From any thread, as often as players come.</summary>
    public void NoteArrival()
    {
        if (server.Settings.StartsFolk && !Interlocked.Exchange(ref _isWanted, true)) _ = StartAsync();
    }

    /// <summary>Null until the process has been started for the first time.</summary>
    public static string? FindAccount(DatabaseConnection data) => data.Text("SELECT value FROM facts WHERE name = ?1", AccountFact);

    /// <summary>With a new password for each run, which is never written down.</summary>
    public async Task<(string Name, string Password)> OpenAccountAsync()
    {
        var password = RandomNumberGenerator.GetHexString(32);
        var hash = await server.Passwords.MakeAsync(password, caller: null);
        return (await server.Data.ChangeAsync(data => OpenAccount(data, hash)), password);
    }

    public void Dispose()
    {
        _stop.Cancel();
        _child?.Dispose();
    }

    private async Task StartAsync()
    {
        try
        {
            await Task.Delay(s_headStart, _stop.Token);
            if (ChildProcess.GameProgram is not { } game) throw new FileNotFoundException("The game is not beside this server.");

            var (name, password) = await OpenAccountAsync();
            _child = new ChildProcess(Describe(game, name, password), server.Settings.Console);
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            server.Settings.Console.WriteLine($"The island has no walkers: {error.Message}");
        }
    }

    private string OpenAccount(DatabaseConnection data, string passwordHash)
    {
        if (FindAccount(data) is not { } id)
        {
            var name = "folk" + RandomNumberGenerator.GetHexString(8, lowercase: true);
            id = Accounts.Create(server, data, new(name, passwordHash, Email: null, Sender: "", IsProven: true));
            data.Run("INSERT INTO facts (name, value) VALUES (?1, ?2)", AccountFact, id);
        }

        data.Run("UPDATE accounts SET password = ?2, won_points = 0 WHERE id = ?1", id, passwordHash);
        return data.Text("SELECT username FROM accounts WHERE id = ?1", id)!;
    }

    private ProcessStartInfo Describe(string game, string name, string password)
    {
        var start = ChildProcess.DescribeGame(game, ["--npc-server", "--master", server.LocalUrl, "-user", name]);
        start.Environment["QUORRIN_PASSWORD"] = password;
        start.Environment["QUORRIN_DATA"] = server.Settings.Folder.File("folk");
        return start;
    }
}
