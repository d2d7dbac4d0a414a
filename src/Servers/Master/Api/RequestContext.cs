using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>
/// One request of a signed-in player, inside its transaction. Who asks comes from the session alone, never from the request:
/// in all statements here, ?1 is the player's account and the given values begin with ?2.
/// </summary>
internal sealed record RequestContext(MasterServer Server, HttpContext Http, DatabaseConnection Data, string AccountId, string Session)
{
    /// <summary>The time of this request, in UTC.</summary>
    public DateTime Now { get; } = Server.Now;

    public Season Season => Server.SeasonAt(Now);

    /// <summary>What follows the endpoint's path.</summary>
    public string PathText => Routes.RestOf(Http);

    /// <summary>A number behind the question mark of the address.</summary>
    public int QueryNumber(string name)
    {
        if (int.TryParse(Http.Request.Query[name], CultureInfo.InvariantCulture, out var number)) return number;

        throw new Refusal($"The request lacks the number '{name}'.");
    }

    /// <summary>Runs a statement and tells how many rows it changed.</summary>
    public int Run(string statement, params ReadOnlySpan<object?> values) => Data.Run(statement, [AccountId, .. values]);

    public List<T> All<T>(string query, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values) =>
        Data.All(query, read, [AccountId, .. values]);

    public T? First<T>(string query, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values) =>
        Data.First(query, read, [AccountId, .. values]);

    public long Number(string query, params ReadOnlySpan<object?> values) => Data.Number(query, [AccountId, .. values]);

    public string? Text(string query, params ReadOnlySpan<object?> values) => Data.Text(query, [AccountId, .. values]);
}
