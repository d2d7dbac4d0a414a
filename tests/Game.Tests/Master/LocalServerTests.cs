/*
 * Checks how the game starts a server process, finds the master server's address and remembers
 * names for it. The search is steered by the environment variables QUORRIN_MASTER and
 * QUORRIN_SERVER_PORT, which hold for the whole process, so Dispose clears them after each test.
 * Tasks are waited for through the TestWorld.
 */
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using KorvelEngine.Game;

namespace Quorrin.Game.Tests.Master;

/// <summary>The game and the servers that it starts itself.</summary>
public sealed class LocalServerTests : IDisposable
{
    private readonly TestWorld _world = new();

    public void Dispose()
    {
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", null);
        Environment.SetEnvironmentVariable("QUORRIN_SERVER_PORT", null);
        _world.Dispose();
    }

    [Fact]
    public void A_server_that_tells_of_damaged_data_first_is_found_and_its_codes_reach_the_game()
    {
        var folder = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
        // Not a database, so the server has something to report before it gives its address. Start
        // has to read past that.
        File.WriteAllText(Path.Combine(folder, "master.db"), "rubbish");
        // Port 0 lets the system choose a free one, so the real port is known only from the
        // address that Start returns.
        var address = _world.Await(
            ServerProcess.Start("master", "--port", "0", "--data", folder, "--region", "none", "--password-rounds", "1"));

        using var http = new HttpClient();
        var client = address + ClientPaths.Root;
        var ana = new { username = "ana", password = "warm-kettle", email = "ana@example.org" };
        _world.Await(http.PostAsJsonAsync(client + ClientPaths.Register, ana)).EnsureSuccessStatusCode();
        _world.Await(http.PostAsJsonAsync(client + ClientPaths.ForgottenPasswordSendEmail, ana)).EnsureSuccessStatusCode();
        // The leading space and the capital letter are deliberate: the code has to be found
        // however the address was typed. For an address that asked for no code there is null.
        Assert.Matches("^[0-9]{6}$", _world.Await(ServerCodes.Take(" Ana@example.org", ConsoleLines.ResetPassword)));
        Assert.Null(_world.Await(ServerCodes.Take("ben@example.org", ConsoleLines.ResetPassword)));
    }

    [Fact]
    public void Another_program_at_the_port_that_agrees_to_everything_is_not_the_games_server()
    {
        using var other = new ScriptedMaster();
        other.Answer($"/join?process={Environment.ProcessId}", 200, "{}");
        // Creating the ScriptedMaster has put its address into QUORRIN_MASTER. The variable is
        // cleared again so that Find is not led there by name, and only the port is passed on, as
        // if the game expected its own server at it.
        var address = Environment.GetEnvironmentVariable("QUORRIN_MASTER")!;
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", null);
        Environment.SetEnvironmentVariable("QUORRIN_SERVER_PORT", $"{new Uri(address).Port}");

        Assert.NotEqual(address, _world.Await(MasterServerAddress.Find(), 60));
        Assert.True(MasterServerAddress.IsOwn);
    }

    [Fact]
    public void What_a_server_says_keeps_its_letters_whatever_the_systems_own_encoding_is()
    {
        var before = Environment.GetEnvironmentVariable("LC_ALL");
        // The started process inherits this variable. In ISO-8859-1 the letter ä is one byte and
        // in UTF-8 two, so a mismatch between writer and reader would spoil the message.
        Environment.SetEnvironmentVariable("LC_ALL", "de_DE.ISO-8859-1");
        var refusal = Assert.Throws<IOException>(() => _world.Await(ServerProcess.Start("master", "Käse")));
        // Put back before the message is compared, so that a failed comparison does not leave the
        // variable changed for other tests.
        Environment.SetEnvironmentVariable("LC_ALL", before);
        Assert.StartsWith("'Käse' stands alone", refusal.Message);
    }

    /// <summary>Behind many routers a machine does not reach its own public address, and many hosts give out a name for it.</summary>
    [Fact]
    public void The_host_finds_the_server_beside_the_game_under_the_name_that_friends_use()
    {
        var name = Dns.GetHostName();
        var own = FindAddress(name);
        Assert.SkipWhen(own == null, "This machine does not know its own name.");
        var folder = Directory.CreateTempSubdirectory("quorrin-test-").FullName;
        // The server gets the loopback address as its own and the machine's address as its public
        // one. The name with this port then leads to an address where it does not listen, and Find
        // has to return the loopback address instead.
        var here = _world.Await(ServerProcess.Start(
            "master", "--port", "0", "--data", folder, "--region", "none", "--address", "127.0.0.1", "--public-address", $"{own}"));

        Environment.SetEnvironmentVariable("QUORRIN_MASTER", $"{name}:{new Uri(here).Port}");
        Assert.Equal(here, _world.Await(MasterServerAddress.Find()));
        Assert.True(MasterServerAddress.IsHostedHere);
    }

    [Fact]
    public void Each_server_has_its_last_name_and_a_host_is_new_to_who_has_played_alone()
    {
        Environment.SetEnvironmentVariable("QUORRIN_SERVER_PORT", "1");   // its accounts lie in the folder of this test
        File.WriteAllText(Path.Combine(App.DataFolder, "master.db"), "accounts");
        LastName.Set("ana");

        Environment.SetEnvironmentVariable("QUORRIN_MASTER", "192.0.2.1:5210/");
        // The address is reserved for documentation, so no server answers there. Find still
        // returns it, with the scheme added and the slash at the end removed.
        Assert.Equal("http://192.0.2.1:5210", _world.Await(MasterServerAddress.Find()));
        // The name used when playing alone must not appear at the host, although accounts already
        // exist on this machine.
        Assert.Equal((true, ""), (LastName.IsNewAtHost, LastName.Get()));
        LastName.Set("ana of the hill");
        Assert.Equal((false, "ana of the hill"), (LastName.IsNewAtHost, LastName.Get()));

        // Without a host the game's own server counts again, and its name has not been overwritten
        // by the one set for the host.
        Environment.SetEnvironmentVariable("QUORRIN_MASTER", null);
        Assert.Equal("ana", LastName.Get());
    }

    private static IPAddress? FindAddress(string name)
    {
        try
        {
            // Null stands for both cases: the name has no IPv4 address, or it cannot be resolved
            // at all, which throws.
            return Dns.GetHostAddresses(name, AddressFamily.InterNetwork).FirstOrDefault();
        }
        catch (SocketException)
        {
            return null;
        }
    }
}
