using System.Net.NetworkInformation;

namespace Quorrin.Tests;

/// <summary>Ports of this machine that nobody has, for servers that cannot pick one themselves.</summary>
public static class FreePorts
{
    // A master server's own comes first, and its other servers count on from there.
    private const int Together = 10;

    /// <summary>The first of ten, free for TCP and UDP. They lie below those that the system hands out by itself.</summary>
    public static int Find()
    {
        var system = IPGlobalProperties.GetIPGlobalProperties();
        var taken = system.GetActiveTcpListeners().Concat(system.GetActiveUdpListeners()).Select(listener => listener.Port).ToHashSet();
        while (true)
        {
            var first = Random.Shared.Next(2000, 3000) * Together;
            if (!Enumerable.Range(first, Together).Any(taken.Contains)) return first;
        }
    }
}
