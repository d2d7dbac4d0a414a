using System.Net;

namespace KorvelEngine.Game;

/// <summary>
/// What players read when a server does not answer. It names what was tried, so that the host can open a port, or correct an address.
/// </summary>
internal static class NoAnswer
{
    /// <param name="address">Of a server that speaks HTTP.</param>
    public static string Explain(string address) => Uri.TryCreate(address, UriKind.Absolute, out var url)
        ? Explain(url.Host, url.Port, "TCP")
        : $"There can be no server at {address}. Addresses look like 192.168.1.20:5210.";

    public static string Explain(string host, int port, string protocol = "UDP") =>
        host == "localhost" || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address)
            ? $"The server on this machine does not answer at {protocol} port {port}. Try again in a moment."
            : $"No answer from {host}, {protocol} port {port}. Check your connection, and ask the host whether that port is open.";
}
