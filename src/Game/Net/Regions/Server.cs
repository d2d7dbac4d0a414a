using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Util;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A region server as the master server named it.</summary>
public sealed class Server(ClientResponseServer named, int index)
{
    private static readonly TimeSpan s_timeout = TimeSpan.FromSeconds(10);

    private Task<IPEndPoint>? _lookUp;
    private volatile IPEndPoint? _endPoint;

    public string? Id { get; } = named.id;
    public string Address { get; } = named.address ?? "";

    /// <summary>What it has to prove itself with; null when the master server does not say.</summary>
    public string? PublicKey { get; } = named.publicKey;

    /// <summary>How many players were there.</summary>
    public int Connections { get; } = named.connections;

    /// <summary>Its place in the master server's list.</summary>
    public int Index => index;

    /// <summary>Null until the address was looked up.</summary>
    public IPEndPoint? EndPoint => _endPoint;

    /// <summary>In the background, unless it is done or under way. A failure is logged, and the next call tries again.</summary>
    public Task<IPEndPoint> StartResolving(AddressFamily family) =>
        _lookUp is null or { IsFaulted: true } or { IsCanceled: true } ? _lookUp = Resolve(family) : _lookUp;

    private async Task<IPEndPoint> Resolve(AddressFamily family)
    {
        try
        {
            return _endPoint = await IPResolver.ResolveAsync(Address, family).WaitAsync(s_timeout).ConfigureAwait(false);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            throw;
        }
    }
}
