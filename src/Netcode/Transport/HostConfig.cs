using System.Net;

namespace Corvane.Netcode.Transport;

/// <summary>Settings of a host. Those of the socket and the buffers count when the host is made, the others at every use.</summary>
[Serializable]
public class HostConfig
{
    /// <summary>0 lets the system choose.</summary>
    public int Port;

    /// <summary>Null listens on all addresses.</summary>
    public IPAddress? BindAddress;

    /// <summary>IPv6 and IPv4 on one socket, where the system has both.</summary>
    public bool DualMode;

    /// <summary>Whether others may ask to connect. A host that only connects to servers says no, and drops such requests.</summary>
    public bool AcceptsRequests = true;

    public bool Broadcast = true;
    public short TTL = 128;
    public int SendBufferSize = 262144;
    public int ReceiveBufferSize = 1048576;

    /// <summary>How many received datagrams may be in hand at once; more than one only while a listener takes long.</summary>
    public int ReceiveCount = 8;

    /// <summary>The longest datagram that is received whole.</summary>
    public int ReceiveMTU = 1500;

    /// <summary>Checksums: written on what is sent, tested on what comes.</summary>
    public bool CRC32 = true;

    public bool Compression = true;
    public bool Encryption = true;

    /// <summary>Proves to clients that this is the right server.</summary>
    public string? PrivateKey;

    /// <summary>How many buffers of a kind are kept for reuse.</summary>
    public int AllocatorCount = 256;

    /// <summary>Longer buffers are not kept.</summary>
    public int AllocatorPooledLength = 32768;

    public int AllocatorPooledExpandLength = 1024;
    public int AllocatorExpandLength = 65536;

    /// <summary>The longest message.</summary>
    public int AllocatorMaxLength = 16777216;

    /// <summary>Plays a bad network: losses from 0 to 1, times in milliseconds.</summary>
    public bool SimulatorEnabled;

    public float SimulatorOutgoingLoss;
    public float SimulatorOutgoingLatency;
    public float SimulatorOutgoingJitter;
    public float SimulatorIncomingLoss;
    public float SimulatorIncomingLatency;
    public float SimulatorIncomingJitter;
}
