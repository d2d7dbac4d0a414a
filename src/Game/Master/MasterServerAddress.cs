using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Text.Json;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// Where the master server is: "--master ADDRESS", QUORRIN_MASTER or the file server.txt beside the program say so; otherwise it is on this
/// machine.
/// </summary>
internal static class MasterServerAddress
{
    private static readonly TimeSpan s_timeout = TimeSpan.FromSeconds(5);

    // A host hands out the game with it.
    private static readonly string s_file = Path.Combine(Path.GetDirectoryName(Environment.ProcessPath) ?? "", "server.txt");
    private static readonly string? s_handedOut = File.Exists(s_file) ? File.ReadAllText(s_file).Trim() : null;

    private static Task<string>? s_found;
    private static string? s_foundFor;
    private static volatile bool s_isNamedOneHere;

    static MasterServerAddress() => Statics.OnReset(static () =>
    {
        s_found = null;
        s_isNamedOneHere = false;
        IsHostedHere = false;
    });

    /// <summary>Nobody has named one, so the game uses that of this machine.</summary>
    public static bool IsLocal => string.IsNullOrWhiteSpace(Named);

    /// <summary>This game has started the server itself, for the players of this machine.</summary>
    public static bool IsOwn => IsLocal && LocalMaster.IsOwn;

    /// <summary>The server keeps the accounts of this machine, also when friends play there. Known once it was found.</summary>
    public static bool IsOnThisMachine => IsLocal || s_isNamedOneHere || IsHostedHere;

    /// <summary>This machine offers the island to others, and the game was told the address for them.</summary>
    public static bool IsHostedHere { get; private set; }

    /// <summary>The key of a setting that every server has for itself.</summary>
    public static string SettingFor(string key) => IsOnThisMachine ? key : $"{key} {Complete(Named!)}";

    private static string? Named =>
        App.GetArgument("--master") ?? Environment.GetEnvironmentVariable("QUORRIN_MASTER") ?? s_handedOut;

    /// <summary>
    /// Without a slash at its end. The first call may start the server; an <see cref="IOException"/> says why there is none.
    /// </summary>
    public static Task<string> Find()
    {
        var named = Named;
        if (s_found is null or { IsFaulted: true } || s_foundFor != named)
        {
            s_foundFor = named;
            s_found = IsLocal ? Task.Run(() => LocalMaster.Open()) : FindNamed(Complete(named!));
        }

        return s_found;
    }

    /// <summary>The server has not answered. When it is the one on this machine and has died, it is started again.</summary>
    public static void ReportNoAnswer()
    {
        if (s_found is not { IsCompletedSuccessfully: true } last) return;

        s_found = IsLocal ? Task.Run(async () => await LocalMaster.Open(lastPort: $"{new Uri(await last).Port}")) : null;
    }

    /// <summary>People write "192.168.1.20:5210".</summary>
    internal static string Complete(string address)
    {
        address = address.Trim().TrimEnd('/');
        return address.Contains("://", StringComparison.Ordinal) ? address : $"http://{address}";
    }

    /// <summary>
    /// The host plays with the same game as the friends, but behind many routers a machine does not reach its own public address.
    /// </summary>
    private static async Task<string> FindNamed(string address)
    {
        var isUrl = Uri.TryCreate(address, UriKind.Absolute, out var url);
        s_isNamedOneHere = isUrl && url!.IsLoopback;
        IsHostedHere = false;
        if (!isUrl || url!.Scheme != Uri.UriSchemeHttp || s_isNamedOneHere || !IsPortOpenHere(url.Port)) return address;

        var here = $"http://127.0.0.1:{url.Port}";
        using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = s_timeout };
        try
        {
            var answer = Json.Read<ClientResponseGameMaintenance>(
                await http.GetStringAsync($"{here}{ClientPaths.Root}{ClientPaths.GameMaintenance}").ConfigureAwait(false));
            IsHostedHere = IPAddress.TryParse(answer?.host, out var host) && await LeadsTo(url.Host, host).ConfigureAwait(false);
            return IsHostedHere ? here : address;
        }
        catch (Exception error) when (error is HttpRequestException or SocketException or OperationCanceledException or JsonException)
        {
            return address;
        }
    }

    /// <param name="name">An address itself, or the name that a host without a lasting address has from a service for that.</param>
    /// <param name="address">Where the server on this machine is offered.</param>
    private static async Task<bool> LeadsTo(string name, IPAddress address)
    {
        using var limit = new CancellationTokenSource(s_timeout);
        return (await Dns.GetHostAddressesAsync(name, limit.Token).ConfigureAwait(false)).Contains(address);
    }

    // Windows takes two seconds to say that nobody listens.
    private static bool IsPortOpenHere(int port) =>
        IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Any(listener => listener.Port == port);
}
