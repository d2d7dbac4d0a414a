using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;

namespace Corvane.Addon;

/// <summary>A networked component whose messages others may read too, like the values that are kept the same through it.</summary>
public interface IMessageSource
{
    /// <summary>This side has authority and accepts nothing from others.</summary>
    bool IsAuthority { get; }

    /// <summary>For every message, on the thread that it came on.</summary>
    event Action<Peer, Reader, MessageReceived>? OnNetworkMessageEvent;
}
