/*
 * Plays the code flow of a sign-in provider from start to end. The browser opens one of three
 * provider paths and gets the page, whose form leads to SendBackAsync; that stores a grant under a
 * new code and redirects to the game. ChangeCodeAsync trades the code for two tokens, and the
 * MapAnswer paths then tell whose a token is. Map creates the one instance whose two dictionaries
 * join these steps, in memory only, so codes and tokens end with the process.
 */
using System.Buffers.Text;
using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Quorrin.Servers.Master;

/// <summary>
/// Plays Google, Facebook and Apple on this machine, to try signing in with them: it believes whatever address is typed in.
/// Therefore it answers nobody on other machines, and on a server for those only the game of whoever runs it.
/// </summary>
/// <param name="ownerSecret">What that game knows; null when everybody on this machine may sign in.</param>
internal sealed class TrialProvider(string? ownerSecret)
{
    /// <summary>
    /// Reported by /tokeninfo and /debug_token as the application that a token was made for, so a
    /// caller that compares it has to expect this very word.
    /// </summary>
    public const string Client = "trial";

    /// <summary>
    /// Filled by SendBackAsync and emptied by ChangeCodeAsync, which removes a code as it reads it,
    /// so each works once. Requests run side by side, hence the concurrent type.
    /// </summary>
    private readonly ConcurrentDictionary<string, Grant> _codes = [];
    private readonly ConcurrentDictionary<string, string> _emailOfToken = [];

    public static void Map(Routes routes, MasterSettings settings)
    {
        // A null secret switches off the proof check in Owned; being on this machine is then
        // enough.
        var trial = new TrialProvider(settings.IsHost ? ServerToken.Read(settings.Folder) : null);
        // The last argument is the query name under which the page's refusal link reports
        // access_denied; Facebook's differs.
        routes.Add("GET", "/o/oauth2/v2/auth", trial.Owned(http => AskWhoAsync(http, "Google", "error")));
        routes.Add("GET", "/v15.0/dialog/oauth", trial.Owned(http => AskWhoAsync(http, "Facebook", "error_reason")));
        routes.Add("GET", "/auth/authorize", trial.Owned(http => AskWhoAsync(http, "Apple", "error")));
        // Needs the proof a second time, which the page's hidden fields bring along with the
        // state.
        routes.Add("GET", "/trial_sign_in", trial.Owned(trial.SendBackAsync));

        // From here on no proof is asked for: the caller shows a code or a token that it got from
        // the steps above.
        routes.Add("POST", "/oauth2/v4/token", Local(trial.ChangeCodeAsync));
        routes.Add("POST", "/auth/token", Local(trial.ChangeCodeAsync));
        routes.Add("GET", "/v15.0/oauth/access_token", Local(trial.ChangeCodeAsync));
        // Here email_verified is the text "true", not a JSON boolean.
        trial.MapAnswer(
            routes, "/tokeninfo", "id_token", email => new { aud = Client, sub = Ids.Of(email), email, email_verified = "true" });
        // Ignores the address, since MapAnswer calls this only for a token it knows; an unknown
        // one gets 400.
        trial.MapAnswer(routes, "/debug_token", "input_token", _ => new { data = new { app_id = Client, is_valid = true } });
        trial.MapAnswer(routes, "/me", "access_token", email => new { id = Ids.Of(email), email });
    }

    private static RequestDelegate Local(RequestDelegate answer) => http =>
    {
        if (WebServer.IsLocal(http)) return answer(http);

        http.Response.StatusCode = StatusCodes.Status403Forbidden;
        return Task.CompletedTask;
    };

    /// <summary>
    /// Local is the outer check, so a request from another machine is refused before its proof is
    /// looked at.
    /// </summary>
    private RequestDelegate Owned(RequestDelegate answer) => Local(http =>
    {
        if (ownerSecret == null || OwnerProof.Matches(http.Request.Query["proof"], ownerSecret, http.Request.Query["state"]))
            return answer(http);

        http.Response.StatusCode = StatusCodes.Status403Forbidden;
        return http.Response.WriteAsync(
            "Only whoever runs this server can sign in here. In the game you can create an account. If you have one, \"Forgot password?\" "
            + "gives it a password.");
    });

    private static async Task AskWhoAsync(HttpContext http, string provider, string errorName)
    {
        http.Response.ContentType = "text/html; charset=utf-8";
        await http.Response.WriteAsync(TrialPage.Make(provider, errorName, http.Request.Query));
    }

    /// <summary>Sends the browser back to the game, with a code for the address that was typed in.</summary>
    private async Task SendBackAsync(HttpContext http)
    {
        string Query(string name) => http.Request.Query[name].ToString();

        // A missing or relative address fails here as well, before any code exists.
        if (!Uri.TryCreate(Query("redirect_uri"), UriKind.Absolute, out var back) || !back.IsLoopback)
        {
            http.Response.StatusCode = StatusCodes.Status400BadRequest;
            await http.Response.WriteAsync("The game has to be on this machine.");
            return;
        }

        var code = NewToken();
        // Keeps redirect_uri as it was sent, not the parsed form: Fits compares the text exactly,
        // and parsing may change it, for example by adding a final slash.
        _codes[code] = new(Query("email").Trim(), Query("redirect_uri"), Query("code_challenge"));
        http.Response.Redirect($"{back}?code={code}&state={Uri.EscapeDataString(Query("state"))}");
    }

    private async Task ChangeCodeAsync(HttpContext http)
    {
        // Two of the token paths are POST and one is GET, so the fields come from the form if
        // there is one and otherwise from the query.
        var form = http.Request.HasFormContentType ? await http.Request.ReadFormAsync() : null;
        string Field(string name) => (form == null ? http.Request.Query[name] : form[name]).ToString();

        // The code is removed before Fits is asked, so a failed attempt uses it up too.
        if (!_codes.TryRemove(Field("code"), out var grant) || !grant.Fits(Field("code_verifier"), Field("redirect_uri")))
        {
            http.Response.StatusCode = StatusCodes.Status400BadRequest;
            await http.Response.WriteAsJsonAsync(new { error = "invalid_grant" });
            return;
        }

        var accessToken = NewToken();
        // Header, content and a third part, joined by dots like a JWT. The third part is random
        // rather than a signature, and makes two ID tokens for the same address differ.
        var idToken = $"{Encode(new { alg = "none" })}.{Encode(new { sub = Ids.Of(grant.Email), email = grant.Email })}.{NewToken()}";
        _emailOfToken[accessToken] = grant.Email;
        // Both tokens lead to the address, as /tokeninfo is asked with this one and /me with the
        // other.
        _emailOfToken[idToken] = grant.Email;
        await http.Response.WriteAsJsonAsync(new { access_token = accessToken, id_token = idToken, token_type = "Bearer" });
    }

    /// <summary>Answers what the server asks about the holder of a token.</summary>
    private void MapAnswer(Routes routes, string path, string tokenName, Func<string, object> tell) => routes.Add("GET", path, Local(http =>
    {
        // A missing parameter gives "", which is no token, and so ends in 400.
        var token = http.Request.Query[tokenName].ToString();
        if (_emailOfToken.TryGetValue(token, out var email)) return http.Response.WriteAsJsonAsync(tell(email));

        http.Response.StatusCode = StatusCodes.Status400BadRequest;
        return Task.CompletedTask;
    }));

    /// <summary>
    /// 24 random bytes become 32 characters that need no escaping in an address.
    /// </summary>
    private static string NewToken() => Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(24));

    private static string Encode(object part) => Base64Url.EncodeToString(JsonSerializer.SerializeToUtf8Bytes(part));

    private sealed record Grant(string Email, string RedirectUri, string Challenge)
    {
        /// <summary>A code works only for the program that asked for it, which alone knows what its challenge was made of.</summary>
        public bool Fits(string verifier, string redirectUri)
        {
            // The S256 method of PKCE: the game sent this hash at the start and shows the verifier
            // only now.
            var challenge = Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(verifier)));
            // A comparison is left out when the game sent no challenge, or the exchange names no
            // redirect address.
            return (Challenge == "" || Challenge == challenge) && (redirectUri == "" || redirectUri == RedirectUri);
        }
    }
}
