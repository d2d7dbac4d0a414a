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
    [InlineData("example", "Endpoint \"example\" has no port")]
    [InlineData(":7777", "Endpoint \":7777\" has no port")]
    [InlineData("example:", "Endpoint \"example:\" has no port")]
    [InlineData("example:port", "Port \"port\" is invalid")]
    [InlineData("example:70000", "Port \"70000\" is out of range")]
    public void Bad_texts_are_named(string text, string expected)
    {
        var error = Assert.Throws<ArgumentException>(() => IPResolver.Resolve(text));
        Assert.StartsWith(expected, error.Message);
        Assert.False(IPResolver.TryParse(text, out string? _, out _));
    }
}
