/*
 * Passes each call on to the general overload in the other half of the class, with the family
 * fixed to IPv4 or IPv6. Parsing, look-up, choice and errors are decided there, so a change of
 * behaviour belongs there and reaches both families.
 */
using System.Net;
using System.Net.Sockets;

namespace Corvane.Netcode.Util;

// The same operations with the address family in their name.
public static partial class IPResolver
{
    private const AddressFamily IPv4 = AddressFamily.InterNetwork;
    private const AddressFamily IPv6 = AddressFamily.InterNetworkV6;

    /// <summary>
    /// An IPv4 literal is answered without a look-up. An IPv6 result is used only if it is a mapped
    /// IPv4 address; if nothing fits, an ArgumentException is thrown.
    /// </summary>
    public static IPEndPoint ResolveIPv4(string endpoint, Random? random = null) => Resolve(endpoint, IPv4, random);

    /// <summary>
    /// A malformed endpoint is not thrown here either: it reaches the callback as the error, with a
    /// null endpoint.
    /// </summary>
    public static void ResolveIPv4(string endpoint, Action<IPEndPoint?, Exception?> callback) => Resolve(endpoint, IPv4, callback);

    public static void ResolveIPv4(string endpoint, Random? random, Action<IPEndPoint?, Exception?> callback) =>
        Resolve(endpoint, IPv4, random, callback);

    /// <summary>
    /// Errors in the text come out when the task is awaited, not at the call.
    /// </summary>
    public static Task<IPEndPoint> ResolveAsyncIPv4(string endpoint, CancellationToken stop = default) =>
        ResolveAsync(endpoint, IPv4, stop);

    public static Task<IPEndPoint> ResolveAsyncIPv4(string endpoint, Random? random, CancellationToken stop = default) =>
        ResolveAsync(endpoint, IPv4, random, stop);

    public static IPAddress[] GetLocalAddressesIPv4() => GetLocalAddresses(IPv4);

    public static IPEndPoint[] GetLocalAddressesIPv4(int port) => GetLocalAddresses(IPv4, port);

    /// <summary>
    /// Takes the first of the sorted list, the numerically highest address; false and null when the
    /// list is empty.
    /// </summary>
    public static bool TryGetLocalAddressIPv4(out IPAddress? address) => TryGetLocalAddress(IPv4, out address);

    public static bool TryGetLocalAddressIPv4(int port, out IPEndPoint? result) => TryGetLocalAddress(IPv4, port, out result);

    /// <summary>
    /// Unlike the IPv4 form, this can use a host that has only IPv4 addresses: they are mapped to
    /// IPv6 when no real IPv6 address is found.
    /// </summary>
    public static IPEndPoint ResolveIPv6(string endpoint, Random? random = null) => Resolve(endpoint, IPv6, random);

    public static void ResolveIPv6(string endpoint, Action<IPEndPoint?, Exception?> callback) => Resolve(endpoint, IPv6, callback);

    public static void ResolveIPv6(string endpoint, Random? random, Action<IPEndPoint?, Exception?> callback) =>
        Resolve(endpoint, IPv6, random, callback);

    public static Task<IPEndPoint> ResolveAsyncIPv6(string endpoint, CancellationToken stop = default) =>
        ResolveAsync(endpoint, IPv6, stop);

    public static Task<IPEndPoint> ResolveAsyncIPv6(string endpoint, Random? random, CancellationToken stop = default) =>
        ResolveAsync(endpoint, IPv6, random, stop);

    public static IPAddress[] GetLocalAddressesIPv6() => GetLocalAddresses(IPv6);

    public static IPEndPoint[] GetLocalAddressesIPv6(int port) => GetLocalAddresses(IPv6, port);

    public static bool TryGetLocalAddressIPv6(out IPAddress? address) => TryGetLocalAddress(IPv6, out address);

    public static bool TryGetLocalAddressIPv6(int port, out IPEndPoint? result) => TryGetLocalAddress(IPv6, port, out result);
}
