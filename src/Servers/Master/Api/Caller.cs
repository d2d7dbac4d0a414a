using System.Net;

namespace Quorrin.Servers.Master;

/// <summary>Whoever sent a request that takes longer than one transaction: slow hashes, questions to other servers.</summary>
internal sealed class Caller(MasterServer server, HttpContext http)
{
    public IPAddress Address => http.Connection.RemoteIpAddress ?? IPAddress.None;

    /// <summary>What the caller proves itself with, or empty text.</summary>
    public string Token { get; } = ReadToken(http);

    /// <summary>Looks something up for the signed-in player.</summary>
    public T Read<T>(Func<Visit, T> look) => server.Data.Read(data => look(Enter(data)));

    /// <summary>Changes something for the signed-in player.</summary>
    public Task<T> ChangeAsync<T>(Func<Visit, T> step) => server.Data.ChangeAsync(data => step(Enter(data)));

    private Visit Enter(DatabaseConnection data)
    {
        var (account, session) = Sessions.Find(data, Token, server.Now) ?? throw Refusal.SignedOut();
        GameAccess.RefuseVisit(server, data, account, http);
        return new(server, http, data, account, session);
    }

    private static string ReadToken(HttpContext http)
    {
        const string Bearer = "Bearer ";
        var header = http.Request.Headers.Authorization.ToString();
        return header.StartsWith(Bearer, StringComparison.Ordinal) ? header[Bearer.Length..].Trim() : "";
    }
}
