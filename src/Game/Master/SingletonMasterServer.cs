using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>How a battle server announces itself to the master server. Players' games never use it.</summary>
public class SingletonMasterServer : Singleton
{
    private static string s_baseURL = "";
    private static string s_getPublicIPv4Url = "";
    private static string s_authToken = "";

    static SingletonMasterServer() => Statics.OnReset(() =>
    {
        PublicIPv4 = "";
        Configure(null, null, null);
    });

    /// <summary>This machine as players reach it; empty until it was found out.</summary>
    public static string PublicIPv4 { get; private set; } = "";

    /// <summary>
    /// From the battle server's own settings. Without a public address, or a page that tells it, the server is for this machine alone.
    /// </summary>
    public static void Configure(string? masterServerUrl, string? getPublicIPv4Url, string? devToken, string? publicIPv4 = null)
    {
        if (!string.IsNullOrEmpty(publicIPv4)) PublicIPv4 = publicIPv4;
        s_baseURL = $"{masterServerUrl?.TrimEnd('/')}{ServerPaths.Root}";
        s_getPublicIPv4Url = getPublicIPv4Url ?? "";
        s_authToken = devToken ?? "";
    }

    public static async Task<ResultWrapper<string>> GetPublicIPv4Address()
    {
        if (PublicIPv4 == "" && s_getPublicIPv4Url == "") PublicIPv4 = "127.0.0.1";
        if (PublicIPv4 != "") return new(PublicIPv4, null);

        var reply = await HttpRequest.Get(s_getPublicIPv4Url)
            .With("Content-Type", "application/json")
            .Send(Get<SingletonMasterServer>().UntilDestroyed);
        var text = reply.Text.Trim();
        if (reply.Status != 200)
            return new(null, new InvalidOperationException(text != "" ? text : $"{s_getPublicIPv4Url}: {reply.Error}"));

        // A proxy or a login page answers with status 200 too.
        if (!IPAddress.TryParse(text, out var address) || address.AddressFamily != AddressFamily.InterNetwork || address.ToString() != text)
            return new(null, new InvalidOperationException($"{s_getPublicIPv4Url} did not answer with an IPv4 address."));

        PublicIPv4 = text;
        return new(text, null);
    }

    /// <summary>Tells where the room is and who is in it.</summary>
    public static Task<ResultWrapper<ServerResponseBattleRoyaleRoom>> CreateOrUpdateMinigameServer(
        ServerUpdateBattleRoyaleServer request) =>
        Post<ServerResponseBattleRoyaleRoom>(ServerPaths.BattleRoyaleUpdateServer, request);

    /// <summary>Names for the computer's fighters.</summary>
    public static Task<ResultWrapper<ClientBattleRoyaleUsernamesResponse>> FetchRandomUsernames(
        ClientBattleRoyaleUsernamesRequest request) =>
        Post<ClientBattleRoyaleUsernamesResponse>(ServerPaths.FetchRandomUsernames, request);

    /// <summary>The items that only the master server gives out and that the account does not own.</summary>
    public static Task<ResultWrapper<List<string>>> FindForeignPrizes(string accountId) =>
        Post<List<string>>(ServerPaths.ForeignPrizes, new Dictionary<string, string> { ["accountId"] = accountId });

    private static async Task<ResultWrapper<T>> Post<T>(string path, object request) where T : class
    {
        var reply = await HttpRequest.Post($"{s_baseURL}{path}", Json.Write(request))
            .With("Content-Type", "application/json")
            .With("Authorization", $"Bearer {s_authToken}")
            .Send(Get<SingletonMasterServer>().UntilDestroyed);
        if (reply.Status != 200) return new(null, MasterServerError.From(reply, s_baseURL, isPlain: reply.Status == 0));

        try
        {
            return new(Json.Read<T>(reply.Text), null);
        }
        catch (JsonException error)
        {
            return new(null, error);
        }
    }
}
