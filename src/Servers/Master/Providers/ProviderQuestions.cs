/*
 * Asks Google, Facebook and Apple over HTTP and turns their JSON answers into tokens or an
 * Identity. The Check and Change methods first call Require, which stops before any request when
 * the provider has no client id. They then ask through AskAsync (GET) or SendAsync (form POST),
 * and both end in ReadAsync. It turns refusals and outages into a Refusal, so the methods only
 * read answers that came with a success status. One HttpClient, made at the first question, serves
 * them all until Dispose.
 */
using System.Buffers.Text;
using System.Text.Json;

namespace Quorrin.Servers.Master;

/// <summary>What the server asks Google, Facebook and Apple: who somebody is, and whether the proof was made for us.</summary>
internal sealed class ProviderQuestions(Func<ProviderSettings> settings) : IDisposable
{
    // Most servers never ask, and all of them have to start quickly.
    private readonly Lazy<HttpClient> _http = new(() => new() { Timeout = TimeSpan.FromSeconds(10) });

    private ProviderSettings Settings => settings();

    public async Task<Identity> CheckGoogleAsync(string? idToken)
    {
        Require("Google", Settings.GoogleClients.Count > 0);
        var answer = await AskAsync("Google", $"{Settings.GoogleTokenInfo}?id_token={Escape(idToken)}");
        // Google confirms genuine tokens of other programs too; only aud tells for whom this one
        // was made.
        if (!Settings.GoogleClients.Contains(Text(answer, "aud"))) throw NotForUs("Google");

        // An address that Google has not verified is dropped, not refused: the sign-in goes on
        // with the subject alone.
        var email = IsYes(answer, "email_verified") ? Text(answer, "email") : null;
        return new("Google", Text(answer, "sub")!, email);
    }

    /// <summary>Changes the code that a phone got for us into tokens.</summary>
    public async Task<(string AccessToken, string IdToken)> ChangeGoogleCodeAsync(string? code)
    {
        // GoogleWebClient below takes the last id of the list and would throw on an empty one.
        Require("Google", Settings.GoogleClients.Count > 0);
        var answer = await SendAsync("Google", Settings.GoogleTokens, new()
        {
            ["code"] = code ?? "",
            ["client_id"] = Settings.GoogleWebClient,
            ["client_secret"] = Settings.GoogleSecret,
            ["redirect_uri"] = "",
            ["grant_type"] = "authorization_code",
        });
        return (Text(answer, "access_token")!, Text(answer, "id_token")!);
    }

    /// <summary>
    /// The redirectUri has to be the one with which the browser fetched the code, since Facebook
    /// compares the two.
    /// </summary>
    public async Task<string> ChangeFacebookCodeAsync(string? code, string? redirectUri)
    {
        Require("Facebook", Settings.FacebookClient != "");
        var us = $"client_id={Escape(Settings.FacebookClient)}&client_secret={Escape(Settings.FacebookSecret)}";
        var answer = await AskAsync(
            "Facebook", $"{Settings.FacebookGraph}/v15.0/oauth/access_token?{us}&redirect_uri={Escape(redirectUri)}&code={Escape(code)}");
        return Text(answer, "access_token")!;
    }

    public async Task<Identity> CheckFacebookAsync(string? accessToken)
    {
        Require("Facebook", Settings.FacebookClient != "");
        // Facebook takes id and secret, joined by a bar, as the app's own access token. Escaped,
        // "ab" and "cd" give "ab%7Ccd".
        var us = Escape(Settings.FacebookClient + "|" + Settings.FacebookSecret);
        var answer = await AskAsync(
            "Facebook", $"{Settings.FacebookGraph}/debug_token?input_token={Escape(accessToken)}&access_token={us}");
        var proof = answer.GetProperty("data");
        // A valid token may still belong to another app, so app_id has to match as well.
        if (!IsYes(proof, "is_valid") || Text(proof, "app_id") != Settings.FacebookClient) throw NotForUs("Facebook");

        var person = await AskAsync("Facebook", $"{Settings.FacebookGraph}/me?fields=id,email&access_token={Escape(accessToken)}");
        return new("Facebook", Text(person, "id")!, Text(person, "email"));
    }

    public async Task<Identity> ChangeAppleCodeAsync(string? code)
    {
        Require("Apple", Settings.AppleClient != "");
        var answer = await SendAsync("Apple", Settings.AppleTokens, new()
        {
            ["code"] = code ?? "",
            ["client_id"] = Settings.AppleClient,
            ["client_secret"] = Settings.AppleSecret,
            ["grant_type"] = "authorization_code",
        });

        // It came straight from Apple, so its signature has nothing to add.
        var person = JsonDocument.Parse(Base64Url.DecodeFromChars(Text(answer, "id_token")!.Split('.')[1])).RootElement;
        var email = Text(person, "email");
        // Without an address, or with one marked private, this is true; an address without that
        // mark gives false.
        return new("Apple", Text(person, "sub")!, email, HidesEmail: email == null || IsYes(person, "is_private_email"));
    }

    public void Dispose()
    {
        // Reading Value unasked would create a client only to dispose of it.
        if (_http.IsValueCreated) _http.Value.Dispose();
    }

    private Task<JsonElement> AskAsync(string provider, string question) => ReadAsync(provider, () => _http.Value.GetAsync(question));

    private Task<JsonElement> SendAsync(string provider, string address, Dictionary<string, string> form) =>
        ReadAsync(provider, () => _http.Value.PostAsync(address, new FormUrlEncodedContent(form)));

    /// <summary>
    /// Takes a function, not a running task, so that the request starts inside the try and its
    /// failures are caught there.
    /// </summary>
    private static async Task<JsonElement> ReadAsync(string provider, Func<Task<HttpResponseMessage>> send)
    {
        try
        {
            using var reply = await send();
            // Any status outside 200 to 299 ends here, a 400 for a used code like a 500. The 502
            // below is for no answer, or one that is not JSON.
            if (!reply.IsSuccessStatusCode) throw Refusal.NotProven($"{provider} does not confirm who you are. Please sign in once more.");

            // The document is not disposed, because its RootElement is still read by the callers.
            return (await JsonDocument.ParseAsync(await reply.Content.ReadAsStreamAsync())).RootElement;
        }
        catch (Exception error) when (error is HttpRequestException or TaskCanceledException or JsonException)
        {
            // HttpClient reports its ten-second timeout as a TaskCanceledException.
            throw new Refusal($"{provider} does not answer. Please try again later.", StatusCodes.Status502BadGateway);
        }
    }

    private static void Require(string provider, bool isSetUp)
    {
        if (!isSetUp) throw new Refusal($"This server does not offer to sign in with {provider}.", StatusCodes.Status501NotImplemented);
    }

    private static Refusal NotForUs(string provider) =>
        Refusal.NotProven($"{provider} did not vouch for you to this game. Please sign in once more.");

    /// <summary>
    /// A missing field and a JSON null both give null. Numbers and booleans become text, and true
    /// becomes "True", which is why IsYes ignores case.
    /// </summary>
    private static string? Text(JsonElement answer, string name) =>
        answer.TryGetProperty(name, out var value) && value.ValueKind != JsonValueKind.Null ? value.ToString() : null;

    // Some providers write true, others "true".
    private static bool IsYes(JsonElement answer, string name) =>
        string.Equals(Text(answer, name), "true", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Keeps a value from adding parameters of its own: "a&amp;b" becomes "a%26b". Null is sent as
    /// an empty value.
    /// </summary>
    private static string Escape(string? text) => Uri.EscapeDataString(text ?? "");
}
