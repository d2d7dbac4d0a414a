namespace Corvane.Netcode.Transport;

/// <summary>The ports that hosts of this process use.</summary>
internal static class LocalPorts
{
    // Two hosts may share a port on different addresses.
    private static readonly int[] s_users = new int[ushort.MaxValue + 1];

    public static bool IsUsed(int port) => port is >= 0 and <= ushort.MaxValue && Volatile.Read(ref s_users[port]) > 0;

    public static void Add(int port) => Interlocked.Increment(ref s_users[port]);

    public static void Remove(int port) => Interlocked.Decrement(ref s_users[port]);
}
