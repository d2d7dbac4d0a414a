namespace Corvane.Netcode.Transport;

/// <summary>Loses and delays datagrams, to see the game as players with a poor connection do.</summary>
internal static class NetworkSimulator
{
    /// <param name="arrive">Gets a copy, unless the datagram is lost.</param>
    public static async Task CarryAsync(byte[] copy, float loss, float latency, float jitter, Action<byte[]> arrive)
    {
        var draw = Random.Shared.NextSingle();
        if (draw < loss) return;

        await Task.Delay((int)Math.Max(latency + draw * jitter, 0)).ConfigureAwait(false);
        arrive(copy);
    }
}
