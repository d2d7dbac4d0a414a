/*
 * Builds the trial sign-in page as one string and keeps nothing between calls. Make carries the
 * game's query values in hidden fields, so the form hands them to /trial_sign_in with the typed
 * address, and a second link returns to the game with a refusal.
 */
using System.Net;

namespace Quorrin.Servers.Master;

/// <summary>The page on which a trial player says who to be.</summary>
internal static class TrialPage
{
    /// <summary>
    /// The handler of /trial_sign_in sees only what its own request brings. Without redirect_uri
    /// here it would answer 400, and without proof or state the owner's check could not be
    /// repeated.
    /// </summary>
    private static readonly string[] s_passedOn = ["redirect_uri", "state", "code_challenge", "proof"];

    /// <param name="provider">The name on the page.</param>
    /// <param name="errorName">The word by which this provider tells that somebody does not want to.</param>
    /// <param name="query">What the game asked for.</param>
    public static string Make(string provider, string errorName, IQueryCollection query)
    {
        // A value the game did not send becomes an empty field, because Escape turns null into "".
        var fields = string.Concat(s_passedOn.Select(name => $"""<input type="hidden" name="{name}" value="{Escape(query[name])}">"""));
        // With error_reason and the state "a b" this ends in
        // ?error_reason=access_denied&state=a%20b. The state is escaped for the address here, and
        // the whole link again for HTML below.
        var refuse = $"{query["redirect_uri"]}?{errorName}=access_denied&state={Uri.EscapeDataString(query["state"].ToString())}";
        // With two dollar signs only double braces insert a value, so the single braces of the CSS
        // stay text.
        return $$"""
            <!doctype html>
            <html lang="en">
            <head>
              <meta charset="utf-8">
              <meta name="viewport" content="width=device-width">
              <title>{{provider}} (trial)</title>
              <style>
                body { font: 16px system-ui, sans-serif; background: #eef3ec; color: #24352b; margin: 0 }
                body { display: grid; place-items: center; min-height: 100vh }
                main { background: #fff; border-radius: 16px; padding: 32px; width: 320px; box-shadow: 0 8px 30px #24352b22 }
                h1 { font-size: 22px; margin: 0 0 8px }
                p { margin: 0 0 20px; color: #5c6f63 }
                input, button { font: inherit; width: 100%; box-sizing: border-box; padding: 12px; border-radius: 10px }
                input { border: 1px solid #b9c8bd; margin-bottom: 12px }
                button { border: 0; background: #2f7d4f; color: #fff; cursor: pointer }
                a { display: block; text-align: center; margin-top: 16px; color: #5c6f63 }
              </style>
            </head>
            <body>
              <main>
                <h1>Sign in with {{provider}}</h1>
                <p>This page only plays {{provider}}, for trials. Be whoever you like.</p>
                <form action="/trial_sign_in">
                  {{fields}}
                  <input type="email" name="email" placeholder="E-mail address" required autofocus>
                  <button>Continue to Quorrin</button>
                </form>
                <a href="{{Escape(refuse)}}">No, back to the game</a>
              </main>
            </body>
            </html>
            """;
    }

    /// <summary>
    /// Encodes quotes too, which keeps a value inside its attribute.
    /// </summary>
    private static string Escape(string? text) => WebUtility.HtmlEncode(text ?? "");
}
