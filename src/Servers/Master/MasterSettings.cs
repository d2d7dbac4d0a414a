using System.Net;
using System.Net.Sockets;

namespace Quorrin.Servers.Master;

/// <summary>How a master server runs. docs/servers.md explains each setting.</summary>
internal sealed record MasterSettings
{
    public const int UsualPort = 5210;

    public required DataFolder Folder { get; init; }
    public IPAddress Address { get; init; } = IPAddress.Loopback;
    public int Port { get; init; } = UsualPort;
    public int ParentProcess { get; init; }

    /// <summary>Where games reach the region and room servers that it starts.</summary>
    public IPAddress PublicAddress { get; init; } = IPAddress.Loopback;

    /// <summary>Players of other machines come to this one, so its servers keep to the ports that a firewall lets through.</summary>
    public bool IsHost { get; init; }

    /// <summary>The folder with the items, rewards.json, catalogues.json and the island.</summary>
    public string Content { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Whether new players have to confirm their e-mail address.</summary>
    public bool AskForCodes { get; init; }

    /// <summary>Why nobody may play at the moment; empty while everybody may.</summary>
    public string Maintenance { get; init; } = "";

    /// <summary>The oldest game that may play; null admits all.</summary>
    public Version? OldestVersion { get; init; }

    /// <summary>Addresses of the region servers, with their UDP ports.</summary>
    public IReadOnlyList<string> Regions { get; init; } = ["127.0.0.1:5212"];

    /// <summary>It runs for games on this machine or for friends, and nobody named a region server: it starts one itself.</summary>
    public bool StartsRegion { get; init; }

    /// <summary>It starts room servers when players look for a match.</summary>
    public bool StartsRooms { get; init; }

    /// <summary>More arguments for those, such as a shorter countdown.</summary>
    public IReadOnlyList<string> RoomArguments { get; init; } = [];

    /// <summary>It starts the process that moves the island's walkers.</summary>
    public bool StartsFolk { get; init; }

    public ProviderSettings Providers { get; init; } = new();

    /// <summary>
    /// Lets everybody on this machine sign in as anybody, through pages that play Google, Facebook and Apple. On a server for other
    /// machines that is whoever runs it, and nobody else.
    /// </summary>
    public bool TrialSignIn { get; init; }

    /// <summary>How much work each password is; this takes about a tenth of a second.</summary>
    public int PasswordRounds { get; init; } = 210_000;

    /// <summary>How many cells of the island an account may own.</summary>
    public int MostCells { get; init; } = 120;

    /// <summary>How many objects an account may have on the island.</summary>
    public int MostObjects { get; init; } = 300;

    /// <summary>How many accounts may be made from one address in an hour.</summary>
    public int MostRegistrations { get; init; } = 20;

    /// <summary>The web servers in front of this one, which are believed when they say whom they speak for.</summary>
    public IReadOnlyList<IPAddress> Proxies { get; init; } = [];

    /// <summary>Where a database may lie from the time before the server had its present folder.</summary>
    public IReadOnlyList<string> FormerFolders { get; init; } = [];

    /// <summary>The UDP ports that a host opens in its firewall, as far as they are known before the start.</summary>
    public IEnumerable<int> PublicPorts
    {
        get
        {
            if (!IsHost || Port == 0) return [];

            int[] region = StartsRegion ? [IPEndPoint.Parse(Regions[0]).Port] : [];
            return [.. region, .. LocalRooms.PortsBeside(Port)];
        }
    }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Where codes are printed in the place of e-mails.</summary>
    public HostConsole Console { get; init; } = new();

    public static MasterSettings From(StartOptions options)
    {
        var usual = new MasterSettings { Folder = DataFolder.From(options) };
        var regions = options.All("region");
        var port = options.Number("port", usual.Port);
        var parent = options.Number("parent", 0);
        var publicAddress = ReadPublicAddress(options);
        var isHost = options.Text("public-address") != "";
        var startsServers = parent != 0 || isHost;
        var startsRegion = startsServers && regions.Count == 0;
        var providers = ProviderSettings.From(options);
        var settings = usual with
        {
            Address = options.Address("address", IPAddress.IsLoopback(publicAddress) ? usual.Address : IPAddress.Any),
            PublicAddress = publicAddress,
            IsHost = isHost,
            Port = port,
            ParentProcess = parent,
            Content = options.Folder("content", usual.Content),
            AskForCodes = options.Has("codes"),
            Maintenance = options.Text("maintenance"),
            OldestVersion = ReadVersion(options.Text("oldest-version")),
            Regions = regions.Count > 0
                ? [.. regions.Where(region => region != "none")]
                : [LocalRegion.ChooseAddress(publicAddress, port, mayMove: startsRegion && (!isHost || port == 0))],
            StartsRegion = startsRegion,
            StartsRooms = startsServers,
            RoomArguments = options.Text("room-arguments").Split(' ', StringSplitOptions.RemoveEmptyEntries),
            StartsFolk = options.Text("folk", startsRegion ? "on" : "off") == "on",
            Providers = providers,
            TrialSignIn = options.Has("trial-sign-in") || isHost && !providers.AreSetUp,   // that is how the host has played alone
            PasswordRounds = Math.Max(1, options.Number("password-rounds", usual.PasswordRounds)),
            MostCells = options.Number("cells", usual.MostCells),
            MostObjects = options.Number("objects", usual.MostObjects),
            MostRegistrations = options.Number("registrations", usual.MostRegistrations),
            Proxies = options.Addresses("proxy"),
            FormerFolders = options.Text("data") == ""
                ? [.. options.All("take-over"), Path.GetDirectoryName(usual.Folder.Path)!]
                : options.All("take-over"),
        };
        options.RefuseOthers();
        return settings;
    }

    private static IPAddress ReadPublicAddress(StartOptions options)
    {
        var address = options.Address("public-address", IPAddress.Loopback);
        return address.AddressFamily == AddressFamily.InterNetwork && !address.Equals(IPAddress.Any)
            ? address
            : throw new StartRefusedException($"--public-address {address}: this has to be the IPv4 address that players connect to");
    }

    private static Version? ReadVersion(string text)
    {
        if (text == "") return null;

        return Version.TryParse(text, out var version)
            ? version
            : throw new StartRefusedException($"--oldest-version {text}: versions look like 1.2.0");
    }
}
