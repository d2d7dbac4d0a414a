namespace Corvane.Netcode.Transport;

/// <summary>Settings of a connection. Peers may share one; a change counts from its next use on. Times are milliseconds.</summary>
[Serializable]
public class PeerConfig
{
    /// <summary>How often a client asks before it gives up.</summary>
    public int ConnectAttempts = 24;

    public int ConnectDelay = 250;

    /// <summary>The longest datagram; what is longer travels in parts.</summary>
    public int MTU = 1350;

    /// <summary>The pause between an answered ping and the next.</summary>
    public int PingDelay = 1000;

    /// <summary>The longest that a message waits for others to share its datagram.</summary>
    public int SendDelay = 15;

    /// <summary>How often a reliable message is sent before the other side counts as gone.</summary>
    public byte ResendCount = 12;

    /// <summary>A message is sent again after the time there and back plus this, within the next two limits.</summary>
    public int ResendDelayJitter = 40;

    public int ResendDelayMin = 120;
    public int ResendDelayMax = 800;

    /// <summary>How long the first parts of a long message wait for the rest.</summary>
    public int FragmentTimeout = 16000;

    /// <summary>Messages on higher channels are refused. Each channel that the other side uses costs up to 9 kB here.</summary>
    public byte HighestChannel = byte.MaxValue;

    /// <summary>How long a unique message is remembered, so that copies are dropped; 0 delivers copies.</summary>
    public int DuplicateTimeout = 2000;

    /// <summary>After so many plain messages on a channel one carries its number, so that the other side can count losses.</summary>
    public int UnsequencedMax = 64;

    /// <summary>0 delivers reliable ordered messages as they come. Above that they wait for those before them.</summary>
    public int OrderedDelayMax = 8;

    /// <summary>The longest that such a message waits; then the missing ones are skipped.</summary>
    public int OrderedDelayTimeout = 4000;

    /// <summary>The pause before a closed connection is forgotten, for what is still on its way.</summary>
    public int DisconnectDelay = 300;

    /// <summary>The weight of the past when the difference of the two clocks is averaged.</summary>
    public float TimeStability = 0.98f;

    /// <summary>The server's public key. When set, a client connects only to a host that has the private one.</summary>
    public string? RemotePublicKey;

    /// <summary>
    /// Messages that wait leave before <see cref="SendDelay"/> when none has joined them for this long, and the first after such a silence
    /// at once. With the value of <see cref="SendDelay"/> all wait that long.
    /// </summary>
    public int SendPause = 1;
}
