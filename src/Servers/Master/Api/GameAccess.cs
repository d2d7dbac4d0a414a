namespace Quorrin.Servers.Master;

/// <summary>Who may come in: not during maintenance, not when it is too old, not without a confirmed address.</summary>
internal static class GameAccess
{
    // What a player needs to get an address confirmed, or to give up.
    private static readonly string[] s_openToUnconfirmed =
        [
        ClientPaths.Account, ClientPaths.SetEmail, ClientPaths.SendEmailCode, ClientPaths.VerifyEmailCode, ClientPaths.Refresh,
        ClientPaths.Logout, ClientPaths.SendAnalytics,
    ];

    public static Task<object> CheckMaintenance(MasterServer server)
    {
        RefuseDuringMaintenance(server);
        return Task.FromResult<object>(new ClientResponseGameMaintenance
        {
            access = true,
            notice = server.Loss,
            host = server.Settings.IsHost ? $"{server.Settings.PublicAddress}" : null,
        });
    }

    public static Task<object> CheckVersion(MasterServer server, ClientRequestGameVersion request) =>
        Task.FromResult<object>(new ClientResponseGameVersion { access = IsNewEnough(server, request.version) });

    /// <summary>For every way to a new session.</summary>
    public static void RefuseSignIn(MasterServer server, string? version)
    {
        RefuseDuringMaintenance(server);
        if (!IsNewEnough(server, version))
            throw new Refusal("This game is too old. Please update it.", StatusCodes.Status426UpgradeRequired);
    }

    /// <summary>For every request of a signed-in player.</summary>
    public static void RefuseRequest(MasterServer server, DatabaseConnection data, string account, HttpContext http)
    {
        RefuseDuringMaintenance(server);
        if (server.Settings.AskForCodes && !s_openToUnconfirmed.Any(path => http.Request.Path == ClientPaths.Root + path))
            RefuseUnconfirmed(server, data, account);
    }

    public static void RefuseDuringMaintenance(MasterServer server)
    {
        if (server.Settings.Maintenance != "") throw new Refusal(server.Settings.Maintenance, StatusCodes.Status503ServiceUnavailable);
    }

    public static void RefuseUnconfirmed(MasterServer server, DatabaseConnection data, string account)
    {
        if (server.Settings.AskForCodes && data.Number("SELECT email_confirmed FROM accounts WHERE id = ?1", account) == 0)
            throw Refusal.NotYours("Please confirm your e-mail address first.");
    }

    /// <summary>Another game on this machine uses this server, which will not end before it.</summary>
    public static Task<object> Join(MasterServer server, HttpContext http)
    {
        if (!WebServer.IsLocal(http) || !int.TryParse(http.Request.Query["process"], out var process))
            throw new Refusal("Only games on this machine can join.");
        if (!server.Games.TryJoin(process)) throw new Refusal("This server is closing.", StatusCodes.Status503ServiceUnavailable);

        return Task.FromResult<object>(new ClientResponseJoin { game = ClientResponseJoin.Game });
    }

    private static bool IsNewEnough(MasterServer server, string? version)
    {
        var number = version?.Split('+', '-')[0];   // without the mark of the build
        return server.Settings.OldestVersion is not { } oldest || Version.TryParse(number, out var read) && read >= oldest;
    }
}
