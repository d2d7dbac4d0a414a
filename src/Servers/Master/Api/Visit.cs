using System.Globalization;

namespace Quorrin.Servers.Master;

/// <summary>
/// One request of a signed-in player, inside its transaction. Who asks comes from the session alone, never from the request.
/// </summary>
internal sealed record Visit(MasterServer Server, HttpContext Http, DatabaseConnection Data, string AccountId, string Session)
{
    /// <summary>The time of this request, in UTC.</summary>
    public DateTime Now { get; } = Server.Now;

    public Season Season => Server.SeasonAt(Now);

    /// <summary>A number behind the question mark of the address.</summary>
    public int QueryNumber(string name)
    {
        if (int.TryParse(Http.Request.Query[name], CultureInfo.InvariantCulture, out var number)) return number;

        throw new Refusal($"The request lacks the number '{name}'.");
    }

    /// <summary>What follows the endpoint's path.</summary>
    public string PathText => Routes.RestOf(Http);
}
