/*
 * Passes every listener call on to the matching event, on the thread that made the call. Handlers
 * therefore run on threads of the transport, perhaps several at once, and may use a reader only
 * until they return. An event without handlers does nothing. A derived class that overrides a
 * method keeps its event only by calling the base.
 */
using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>An <see cref="IHostListener"/> for those who prefer events.</summary>
public class HostEvents : IHostListener
{
    public event Action<IPEndPoint, byte[], int>? OnReceiveSocket;
    public event Action<IPEndPoint, Reader>? OnReceiveUnconnected;
    public event Action<IPEndPoint, Reader>? OnReceiveBroadcast;
    public event Action<ConnectionRequest, Reader>? OnReceiveRequest;
    public event Action<IPEndPoint?, Exception>? OnException;
    public event Action? OnShutdown;

    public virtual void OnHostReceiveSocket(IPEndPoint remote, byte[] buffer, int length) =>
        OnReceiveSocket?.Invoke(remote, buffer, length);
    public virtual void OnHostReceiveUnconnected(IPEndPoint remote, Reader reader) => OnReceiveUnconnected?.Invoke(remote, reader);
    public virtual void OnHostReceiveBroadcast(IPEndPoint remote, Reader reader) => OnReceiveBroadcast?.Invoke(remote, reader);
    /// <summary>
    /// The answer has to come from a handler before this returns; without handlers the other side
    /// asks again.
    /// </summary>
    public virtual void OnHostReceiveRequest(ConnectionRequest request, Reader reader) => OnReceiveRequest?.Invoke(request, reader);
    public virtual void OnHostException(IPEndPoint? remote, Exception exception) => OnException?.Invoke(remote, exception);
    public virtual void OnHostShutdown() => OnShutdown?.Invoke();
}
