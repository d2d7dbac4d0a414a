using Corvane.Netcode.Transport;

namespace Corvane.Netcode.Messages;

/// <summary>
/// How games and region servers set up their connections. Checksums, compression and encryption have to be the same on both sides.
/// </summary>
public static class RegionConnection
{
    /// <summary>For servers. Nothing in the game speaks on a higher one, and each costs memory for everybody who hears it.</summary>
    public const byte HighestChannel = 15;

    public static HostConfig CreateHostConfig(int port = 0) =>
        new() { Port = port, CRC32 = true, Compression = true, Encryption = true, DualMode = false, Broadcast = false };

    public static PeerConfig CreatePeerConfig() => new()
    {
        ConnectAttempts = 25,
        ConnectDelay = 300,
        PingDelay = 1000,
        SendDelay = 15,
        ResendCount = 25,
        ResendDelayJitter = 80,
        ResendDelayMin = 400,
        ResendDelayMax = 2000,
        FragmentTimeout = 16000,
        DuplicateTimeout = 8000,
        DisconnectDelay = 800,
        TimeStability = 0.6f,
    };
}
