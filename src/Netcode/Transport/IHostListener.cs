using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>
/// Hears what reaches a host outside its connections. All calls come from threads of the transport, some at the same time.
/// </summary>
public interface IHostListener
{
    /// <summary>Every datagram, before anything is made of it.</summary>
    void OnHostReceiveSocket(IPEndPoint remote, byte[] buffer, int length);

    /// <summary>The reader is valid until this returns.</summary>
    void OnHostReceiveUnconnected(IPEndPoint remote, Reader reader);

    /// <inheritdoc cref="OnHostReceiveUnconnected"/>
    void OnHostReceiveBroadcast(IPEndPoint remote, Reader reader);

    /// <summary>
    /// Somebody wants to connect: accept or reject before this returns. Without an answer they ask again.
    /// The reader holds what they said.
    /// </summary>
    void OnHostReceiveRequest(ConnectionRequest request, Reader reader);

    /// <param name="remote">Null when nobody in particular is concerned.</param>
    void OnHostException(IPEndPoint? remote, Exception exception);

    void OnHostShutdown();
}
