using System.Net;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Region;

/// <summary>How a region server runs. docs/servers.md explains each setting.</summary>
internal sealed record RegionSettings
{
    public required DataFolder Folder { get; init; }
    public string Master { get; init; } = $"http://127.0.0.1:{MasterSettings.UsualPort}";
    public IPAddress Address { get; init; } = IPAddress.Loopback;
    public int Port { get; init; }
    public int ParentProcess { get; init; }

    /// <summary>The address under which the master server offers it to games; empty for that of this machine alone.</summary>
    public string Name { get; init; } = "";

    public int MostPlayers { get; init; } = 1000;

    /// <summary>Connections that are not signed in yet; the oldest makes room for a new one.</summary>
    public int MostWaiting { get; init; } = 256;

    /// <summary>A player who leaves more bytes than this unacknowledged is dropped.</summary>
    public int LargestBacklog { get; init; } = 2 * 1024 * 1024;

    /// <summary>Plays a bad network: percent of the datagrams that are lost, each way.</summary>
    public int Loss { get; init; }

    /// <summary>Milliseconds that the way from one player to another takes longer.</summary>
    public int Delay { get; init; }

    /// <summary>For how long a player may stay without a valid token.</summary>
    public TimeSpan TokenTimeout { get; init; } = TimeSpan.FromSeconds(10);

    /// <summary>How often the master server hears where everybody stands, and is asked who is still signed in.</summary>
    public TimeSpan SavePause { get; init; } = TimeSpan.FromSeconds(30);

    public HostConsole Console { get; init; } = new();

    public static RegionSettings From(StartOptions options)
    {
        var usual = new RegionSettings { Folder = DataFolder.From(options) };
        var master = options.Text("master", usual.Master).TrimEnd('/');
        if (!Uri.TryCreate(master, UriKind.Absolute, out var url) || url.Scheme is not ("http" or "https"))
            throw new StartRefusedException($"--master {master}: this has to look like {usual.Master}");

        var settings = usual with
        {
            Master = master,
            Address = options.Address("address", usual.Address),
            Port = options.Number("port", LocalRegion.PortBeside(url.Port)),
            ParentProcess = options.Number("parent", 0),
            Name = options.Text("name"),
            MostPlayers = options.Number("players", usual.MostPlayers),
            Loss = options.Number("loss", 0),
            Delay = options.Number("delay", 0),
        };
        options.RefuseOthers();
        return settings;
    }

    public HostConfig CreateHostConfig()
    {
        var config = RegionConnection.CreateHostConfig(Port);
        config.BindAddress = Address;
        config.PrivateKey = RegionKey.Read(Folder);
        config.AllocatorMaxLength = 128 * 1024;   // what a small datagram may unfold to
        config.SendBufferSize = 4 * 1024 * 1024;
        config.ReceiveBufferSize = 4 * 1024 * 1024;
        config.SimulatorEnabled = Loss > 0 || Delay > 0;
        config.SimulatorIncomingLoss = Loss / 100f;
        config.SimulatorOutgoingLoss = Loss / 100f;
        config.SimulatorIncomingLatency = Delay / 2f;
        config.SimulatorOutgoingLatency = Delay / 2f;
        return config;
    }

    public static PeerConfig CreatePeerConfig()
    {
        var config = RegionConnection.CreatePeerConfig();
        config.SendPause = 2 * Relay.LongestPause;   // the relay says when datagrams leave
        config.SendDelay = 2 * Relay.LongestPause;
        config.DisconnectDelay = 50;                 // others see at once that somebody has left
        config.HighestChannel = RegionConnection.HighestChannel;
        config.TimeStability = 0.9f;                 // a restless clock shows as restless walking
        return config;
    }
}
