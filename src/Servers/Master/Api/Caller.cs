using System.Net;
using System.Net.Sockets;

namespace Quorrin.Servers.Master;

/// <summary>Whoever sent a request that takes longer than one transaction: slow hashes, questions to other servers.</summary>
internal sealed class Caller(MasterServer server, HttpContext http)
{
    private const int BytesOfNetwork = 8;

    public IPAddress Address => http.Connection.RemoteIpAddress ?? IPAddress.None;

    /// <summary>Whose tries are counted together. With IPv6 everybody has more addresses than there are tries.</summary>
    public string Sender => Address is { AddressFamily: AddressFamily.InterNetworkV6, IsIPv4MappedToIPv6: false }
        ? Convert.ToHexString(Address.GetAddressBytes().AsSpan(0, BytesOfNetwork))
        : Address.MapToIPv4().ToString();

    /// <summary>Nobody waits for the answer any more.</summary>
    public CancellationToken Aborted => http.RequestAborted;

    /// <summary>What the caller proves itself with, or empty text.</summary>
    public string Token { get; } = ReadToken(http);

    /// <summary>Null for somebody who is not signed in.</summary>
    public string? FindAccount() => server.Data.Read(data => Sessions.Find(data, Token, server.Now)?.Account);

    /// <summary>Looks something up for the signed-in player.</summary>
    public T Read<T>(Func<RequestContext, T> look) => server.Data.Read(data => look(Enter(data)));

    /// <summary>The same when it is the player's turn.</summary>
    public async Task<T> ReadInTurnAsync<T>(Func<RequestContext, T> look)
    {
        using var turn = await TakeAsync(server.ReadTurns);
        return Read(look);
    }

    /// <summary>Changes something for the signed-in player.</summary>
    public async Task<T> ChangeAsync<T>(Func<RequestContext, T> step)
    {
        using var turn = await TakeAsync(server.ChangeTurns);
        return await server.Data.ChangeAsync(data => step(Enter(data)));
    }

    private Task<RequestTurns.Turn> TakeAsync(RequestTurns turns) =>
        turns.TakeAsync(Read(context => context.AccountId), http.RequestAborted);

    private RequestContext Enter(DatabaseConnection data)
    {
        var (account, session) = Sessions.Find(data, Token, server.Now) ?? throw Refusal.SignedOut();
        GameAccess.RefuseRequest(server, data, account, http);
        return new(server, http, data, account, session);
    }

    private static string ReadToken(HttpContext http)
    {
        const string Bearer = "Bearer ";
        var header = http.Request.Headers.Authorization.ToString();
        return header.StartsWith(Bearer, StringComparison.Ordinal) ? header[Bearer.Length..].Trim() : "";
    }
}
