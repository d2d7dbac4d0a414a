/*
 * Checks how a text of host and port becomes an endpoint by three ways: the blocking call, the
 * awaited one and the callbacks. The first two must agree on the same rows, while a callback is
 * handed an endpoint or an error. Further tests pin the order in which addresses are sorted and
 * the messages for texts that cannot be read.
 */
using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Util;

namespace Quorrin.Netcode.Tests;

public class ResolverTests
{
    [Theory]
    [InlineData(" 10.0.0.5:7777 ", AddressFamily.InterNetwork, "10.0.0.5:7777")]
    [InlineData("127.0.0.1:80", AddressFamily.InterNetworkV6, "[::ffff:127.0.0.1]:80")]
    [InlineData("::1:7777", AddressFamily.InterNetworkV6, "[::1]:7777")]
    [InlineData("localhost:1", AddressFamily.InterNetwork, "127.0.0.1:1")]
    public async Task Texts_become_endpoints_of_the_wanted_family(string text, AddressFamily family, string expected)
    {
        Assert.Equal(IPEndPoint.Parse(expected), IPResolver.Resolve(text, family));
        Assert.Equal(IPEndPoint.Parse(expected), await IPResolver.ResolveAsync(text, family));
    }

    [Theory]
    [InlineData("127.0.0.1:80", false, "127.0.0.1:80")]
    [InlineData("127.0.0.1:80", true, "[::ffff:127.0.0.1]:80")]
    [InlineData("::1:80", false, "Host \"::1\" has no addresses for \"InterNetwork\"")]
    [InlineData("example", true, "Endpoint \"example\" has no port")]
    public async Task A_callback_gets_the_endpoint_or_the_error(string text, bool isIPv6, string expected)
    {
        var told = new TaskCompletionSource<string>();
        // A null endpoint or error adds nothing to the string, so one expected text serves for
        // success and failure alike.
        void Tell(IPEndPoint? endpoint, Exception? error) => told.SetResult($"{endpoint}{error?.Message}");

        if (isIPv6) IPResolver.ResolveIPv6(text, Tell);
        else IPResolver.ResolveIPv4(text, new Random(1), Tell);

        // The time limit turns a callback that does not come into a failure instead of a hang.
        Assert.StartsWith(expected, await told.Task.WaitAsync(TimeSpan.FromSeconds(15)));
    }

    [Fact]
    public void Addresses_are_ordered_by_family_then_loopback_then_from_the_highest()
    {
        var ordered = Array.ConvertAll(["127.0.0.1", "192.168.1.10", "10.0.0.5", "::1", "fd00::2"], IPAddress.Parse);

        // Order is a stable sort, so a comparer that found all addresses equal would leave the
        // list reversed and fail.
        Assert.Equal(ordered, ordered.Reverse().Order(Comparer<IPAddress>.Create(IPResolver.IPAddressCompare)));
    }

    [Theory]
    [InlineData("example", "Endpoint \"example\" has no port")]
    [InlineData(":7777", "Endpoint \":7777\" has no port")]
    [InlineData("example:", "Endpoint \"example:\" has no port")]
    [InlineData("example:port", "Port \"port\" is invalid")]
    [InlineData("example:70000", "Port \"70000\" is out of range")]
    public void Bad_texts_are_named(string text, string expected)
    {
        var error = Assert.Throws<ArgumentException>(() => IPResolver.Resolve(text));
        // The message of an ArgumentException can end with the name of the parameter, so just its
        // beginning is compared.
        Assert.StartsWith(expected, error.Message);
        Assert.False(IPResolver.TryParse(text, out string? _, out _));
    }
}
