namespace Quorrin.Servers.Master;

/// <summary>
/// Which method answers which path. A plain table, since the framework's routing takes two tenths of a second to warm up,
/// and that at the moment when the game waits for its first answers.
/// </summary>
internal sealed class Routes
{
    private static readonly object s_rest = new();

    private readonly Dictionary<(string Verb, string Path), RequestDelegate> _answers = [];

    /// <param name="verb">GET or POST.</param>
    /// <param name="path">With a slash at the end, one more part follows, which the method gets from <see cref="RestOf"/>.</param>
    /// <param name="answer">The method.</param>
    public void Add(string verb, string path, RequestDelegate answer) => _answers.Add((verb, path), answer);

    public Task AnswerAsync(HttpContext http)
    {
        var path = (http.Request.Path.Value ?? "").TrimEnd('/');
        if (_answers.TryGetValue((http.Request.Method, path), out var answer)) return answer(http);

        var end = path.LastIndexOf('/') + 1;
        http.Items[s_rest] = path[end..];
        if (_answers.TryGetValue((http.Request.Method, path[..end]), out answer)) return answer(http);

        return RefuseUnknownAsync(http);
    }

    public static Task RefuseUnknownAsync(HttpContext http) => JsonApi.WriteErrorAsync(
        http, StatusCodes.Status404NotFound, "This server does not know what the game asks for. One of the two is out of date.");

    public static string RestOf(HttpContext http) => http.Items[s_rest] as string ?? "";
}
