using System.Net;
using System.Net.Sockets;

namespace Corvane.Netcode.Util;

/// <summary>
/// Turns texts like "example.com:7777" into endpoints of the wanted family. A name with several addresses gives
/// a random one each time. An IPv6 address is written without brackets: "::1:7777" is port 7777 of ::1.
/// </summary>
public static partial class IPResolver
{
    /// <summary>Gives the host and the port behind the last colon.</summary>
    public static string Parse(string endpoint, out int port)
    {
        if (endpoint == null) throw new ArgumentNullException(nameof(endpoint), "Endpoint is null");

        port = 0;
        var (host, portText) = Split(endpoint);
        if (host.Length == 0 || portText.Length == 0)
            throw new ArgumentException($"Endpoint \"{endpoint.Trim()}\" has no port", nameof(endpoint));
        if (!int.TryParse(portText, out var number)) throw new ArgumentException($"Port \"{portText}\" is invalid", nameof(endpoint));
        if (!IsPort(number)) throw new ArgumentException($"Port \"{number}\" is out of range", nameof(endpoint));

        port = number;
        return host;
    }

    /// <summary>Reads an address and a port, without asking anybody for names.</summary>
    public static IPEndPoint Parse(string endpoint) => Parse(endpoint, out _, out _);

    /// <inheritdoc cref="Parse(string)"/>
    public static IPEndPoint Parse(string endpoint, out string host, out int port)
    {
        host = Parse(endpoint, out port);
        return new IPEndPoint(IPAddress.Parse(host), port);
    }

    public static bool TryParse(string? endpoint, out string? host, out int port)
    {
        host = null;
        port = 0;
        if (endpoint == null) return false;

        var (name, portText) = Split(endpoint);
        if (name.Length == 0 || !int.TryParse(portText, out port) || !IsPort(port)) return false;

        host = name;
        return true;
    }

    public static bool TryParse(string? endpoint, out IPEndPoint? result) => TryParse(endpoint, out result, out _, out _);

    public static bool TryParse(string? endpoint, out IPEndPoint? result, out string? host, out int port)
    {
        result = TryParse(endpoint, out host, out port) && IPAddress.TryParse(host, out var address)
            ? new IPEndPoint(address, port)
            : null;
        return result != null;
    }

    /// <summary>Blocks while the system looks for the name.</summary>
    public static IPEndPoint Resolve(string endpoint, AddressFamily family = AddressFamily.InterNetwork, Random? random = null)
    {
        var host = Parse(endpoint, out var port);
        return TryRead(host, port, family) ?? Choose(Dns.GetHostAddresses(host), host, port, family, random);
    }

    /// <summary>Returns at once; the callback gets the endpoint or the error, on any thread.</summary>
    public static void Resolve(string endpoint, AddressFamily family, Random? random, Action<IPEndPoint?, Exception?> callback) =>
        ResolveAsync(endpoint, family, random).ContinueWith(
            done => callback(done.IsCompletedSuccessfully ? done.Result : null, done.Exception?.InnerException), TaskScheduler.Default);

    /// <inheritdoc cref="Resolve(string, AddressFamily, Random, Action{IPEndPoint, Exception})"/>
    public static void Resolve(string endpoint, AddressFamily family, Action<IPEndPoint?, Exception?> callback) =>
        Resolve(endpoint, family, null, callback);

    public static Task<IPEndPoint> ResolveAsync(
        string endpoint, AddressFamily family = AddressFamily.InterNetwork, CancellationToken stop = default) =>
        ResolveAsync(endpoint, family, null, stop);

    /// <param name="random">Chooses among several addresses; null for the shared one.</param>
    public static async Task<IPEndPoint> ResolveAsync(
        string endpoint, AddressFamily family, Random? random, CancellationToken stop = default)
    {
        var host = Parse(endpoint, out var port);
        if (TryRead(host, port, family) is { } literal) return literal;

        return Choose(await GetHostAddressesAsync(host, stop).ConfigureAwait(false), host, port, family, random);
    }

    /// <summary>Ends as soon as it is cancelled; the system's own look-up may hang on for many seconds.</summary>
    public static Task<IPAddress[]> GetHostAddressesAsync(string host, CancellationToken stop) =>
        Dns.GetHostAddressesAsync(host, stop).WaitAsync(stop);

    /// <summary>IPv4 comes before IPv6, the loopback before the others, and a higher address before a lower one.</summary>
    public static int IPAddressCompare(IPAddress a, IPAddress b)
    {
        if (a.AddressFamily != b.AddressFamily) return a.AddressFamily == AddressFamily.InterNetwork ? -1 : 1;
        if (IPAddress.IsLoopback(a) != IPAddress.IsLoopback(b)) return IPAddress.IsLoopback(a) ? -1 : 1;

        return b.GetAddressBytes().AsSpan().SequenceCompareTo(a.GetAddressBytes());
    }

    /// <param name="random">Null for the shared one.</param>
    public static void Shuffle(IPAddress[] array, Random? random) => (random ?? Random.Shared).Shuffle(array);

    /// <summary>The machine's own addresses without the loopback, the numerically highest first.</summary>
    public static IPAddress[] GetLocalAddresses(AddressFamily family = AddressFamily.InterNetwork) =>
        [.. Dns.GetHostAddresses(Dns.GetHostName())
            .Where(address => address.AddressFamily == family && !IPAddress.IsLoopback(address))
            .Order(Comparer<IPAddress>.Create(IPAddressCompare))];

    public static bool TryGetLocalAddress(AddressFamily family, out IPAddress? address)
    {
        address = GetLocalAddresses(family).FirstOrDefault();
        return address != null;
    }

    public static IPEndPoint[] GetLocalAddresses(AddressFamily family, int port) =>
        Array.ConvertAll(GetLocalAddresses(family), address => new IPEndPoint(address, port));

    public static bool TryGetLocalAddress(AddressFamily family, int port, out IPEndPoint? result)
    {
        result = GetLocalAddresses(family, port).FirstOrDefault();
        return result != null;
    }

    private static (string Host, string Port) Split(string endpoint)
    {
        var text = endpoint.Trim();
        var colon = text.LastIndexOf(':');
        return colon < 0 ? (text, "") : (text[..colon], text[(colon + 1)..]);
    }

    private static bool IsPort(int number) => number is >= 0 and <= ushort.MaxValue;

    private static IPEndPoint? TryRead(string host, int port, AddressFamily family) =>
        IPAddress.TryParse(host, out var address) && address.AddressFamily == family ? new IPEndPoint(address, port) : null;

    private static IPEndPoint Choose(IPAddress[] addresses, string host, int port, AddressFamily family, Random? random)
    {
        if (addresses.Length == 0) throw new ArgumentException($"Host \"{host}\" has no addresses");

        Shuffle(addresses, random);
        var address = Array.Find(addresses, a => a.AddressFamily == family)
            ?? addresses.Select(a => Convert(a, family)).FirstOrDefault(a => a != null)
            ?? throw new ArgumentException($"Host \"{host}\" has no addresses for \"{family}\"");
        return new IPEndPoint(address, port);
    }

    private static IPAddress? Convert(IPAddress address, AddressFamily family)
    {
        if (family == AddressFamily.InterNetworkV6) return address.MapToIPv6();
        return address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : null;
    }
}
