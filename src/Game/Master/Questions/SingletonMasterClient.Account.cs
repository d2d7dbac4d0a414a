/*
 * Sends the requests about an account, its password, email, codes, analytics and inventory. The
 * static methods are the entry for screens and other callers: they take the shared Instance, start
 * the matching Async method and hand its task to RunTask or RunTaskAwaitable, which deliver the
 * outcome. The Async methods pair an endpoint with a request body, if there is one, and leave the
 * sending to Request. Two replies also change state: the account sets the session's username, and
 * the item definitions fill a lookup that needs InventoryDefinitions to be answered first.
 */
namespace KorvelEngine.Game;

// Passwords, addresses, and what an account is and owns.
public partial class SingletonMasterClient
{
    /// <summary>
    /// Keyed by the definition's _id. Only Remember writes to it, and it replaces the whole content
    /// each time.
    /// </summary>
    private readonly Dictionary<string, ClientResponseInventoryDefinition> _definitions = [];

    /// <summary>
    /// False before the first answer, and also after an answer whose list was empty or had no entry
    /// with an _id.
    /// </summary>
    public static bool HasDefinitions => Instance._definitions.Count > 0;

    /// <summary>
    /// A failure comes back in the wrapper's Exception, not as a throw, so a caller that looks only
    /// at Result misses the reason.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseUpdate>> SetPassword(
        ClientRequestSetPassword request, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.SetPasswordAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> SetEmail(
        ClientRequestSetEmail request, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.SetEmailAsync(request), finish);

    /// <summary>To the address of whoever is signed in.</summary>
    public static Task<Exception?> SendEmailCode(Action<Exception?>? finish = null) => RunTask(Instance.SendEmailCodeAsync(), finish);

    public static Task<Exception?> VerifyEmailCode(ClientRequestVerifyEmailCode request, Action<Exception?>? finish = null) =>
        RunTask(Instance.VerifyEmailCodeAsync(request), finish);

    /// <summary>
    /// There is no finish callback here, so the outcome is known only from the returned task: null
    /// for success, otherwise the error.
    /// </summary>
    public static Task<Exception?> ForgotPasswordSendEmail(ClientRequestForgottenPasswordSendEmail request) =>
        RunTask(Instance.ForgotPasswordSendEmailAsync(request));

    public static Task<ResultWrapper<ClientResponseForgottenPasswordReset>> ForgotPasswordResetPassword(
        ClientRequestForgottenPasswordReset request) =>
        RunTask(Instance.ResetPasswordAsync(request));

    /// <summary>
    /// The same request as GetAccountAwaitable, but the wrapper keeps the error. Use this one where
    /// the reason for a failure has to be shown.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseAccount>> Account(Finish<ClientResponseAccount>? finish = null) =>
        RunTask(Instance.AccountAsync(), finish);

    /// <summary>Null when the request has failed.</summary>
    public static Task<ClientResponseAccount?> GetAccountAwaitable() => RunTaskAwaitable(Instance.AccountAsync());

    public static Task<ResultWrapper<ClientResponseUserWonPoints>> GetUserWonPoints(Finish<ClientResponseUserWonPoints>? finish = null) =>
        RunTask(Instance.GetUserWonPointsAsync(), finish);

    public static Task<ResultWrapper<ClientResponseGetRefCode>> GetRefCode(Finish<ClientResponseGetRefCode>? finish = null) =>
        RunTask(Instance.RefCodeAsync(), finish);

    public static Task<Exception?> UpdateRefCode(ClientRequestUpdateRefCode request, Action<Exception?>? finish = null) =>
        RunTask(Instance.UpdateRefCodeAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseLazyMint>> LazyMint(
        ClientRequestLazyMint request, Finish<ClientResponseLazyMint>? finish = null) =>
        RunTask(Instance.LazyMintAsync(request), finish);

    /// <summary>
    /// Makes no check of its own for a signed-in account; MasterServerLink looks at AuthToken
    /// before it calls.
    /// </summary>
    public static Task<Exception?> SendAnalytics(ClientRequestSendAnalytics request, Action<Exception?>? finish = null) =>
        RunTask(Instance.SendAnalyticsAsync(request), finish);

    /// <summary>Also remembers the definitions, for <see cref="GetDefinition"/>.</summary>
    public static Task<ResultWrapper<ClientResponseInventoryDefinitions>> InventoryDefinitions(
        Finish<ClientResponseInventoryDefinitions>? finish = null) =>
        RunTask(Instance.InventoryDefinitionsAsync(), finish);

    public static Task<ResultWrapper<ClientResponseInventoryItems>> InventoryItems(Finish<ClientResponseInventoryItems>? finish = null) =>
        RunTask(Instance.InventoryItemsAsync(), finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> InventoryUpdate(
        ClientRequestInventoryUpdate request, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.InventoryUpdateAsync(request), finish);

    /// <summary>
    /// One item travels in the same body as a full update, as a list of one, but to an endpoint of
    /// its own. The overload above sends its list to InventoryUpdate instead.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseUpdate>> InventoryUpdate(
        ClientRequestInventoryUpdateItem item, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(
            Instance.Request<ClientResponseUpdate>(Endpoints.InventoryUpdateItem, new ClientRequestInventoryUpdate { items = [item] }),
            finish);

    /// <summary>Null until <see cref="InventoryDefinitions"/> was answered, and for items that the server does not know.</summary>
    public static ClientResponseInventoryDefinition? GetDefinition(ClientResponseInventoryItem item) =>
        GetDefinitionFromDefinitionId(item.itemDefinitionId);

    /// <inheritdoc cref="GetDefinition"/>
    public static ClientResponseInventoryDefinition? GetDefinitionFromDefinitionId(string? itemDefinitionId) =>
        Instance._definitions.GetValueOrDefault(itemDefinitionId ?? "");

    /// <summary>
    /// Called directly, this and the other Async methods give Request's own task, without the
    /// ResultWrapper and finish callback that RunTask adds.
    /// </summary>
    public Task<ClientResponseUpdate?> SetPasswordAsync(ClientRequestSetPassword request) =>
        Request<ClientResponseUpdate>(Endpoints.SetPassword, request);

    public Task<ClientResponseUpdate?> SetEmailAsync(ClientRequestSetEmail request) =>
        Request<ClientResponseUpdate>(Endpoints.SetEmail, request);

    public Task SendEmailCodeAsync() => Request(Endpoints.SendEmailCode);

    public Task VerifyEmailCodeAsync(ClientRequestVerifyEmailCode request) => Request(Endpoints.VerifyEmailCode, request);

    public Task ForgotPasswordSendEmailAsync(ClientRequestForgottenPasswordSendEmail request) =>
        Request(Endpoints.ForgotPasswordSendEmail, request);

    public Task<ClientResponseForgottenPasswordReset?> ResetPasswordAsync(ClientRequestForgottenPasswordReset request) =>
        Request<ClientResponseForgottenPasswordReset>(Endpoints.ForgotPasswordResetPassword, request);

    /// <summary>
    /// The username is taken from the reply, so each way of asking for the account,
    /// GetAccountAwaitable included, also refreshes the name in the session.
    /// </summary>
    public Task<ClientResponseAccount?> AccountAsync() =>
        Request<ClientResponseAccount>(Endpoints.Account, then: (session, account) => session.Username = account.username);

    public Task<ClientResponseUserWonPoints?> GetUserWonPointsAsync() => Request<ClientResponseUserWonPoints>(Endpoints.GetUserWonPoints);

    public Task<ClientResponseGetRefCode?> RefCodeAsync() => Request<ClientResponseGetRefCode>(Endpoints.GetRefCode);

    public Task UpdateRefCodeAsync(ClientRequestUpdateRefCode request) => Request(Endpoints.UpdateRefCode, request);

    public Task<ClientResponseLazyMint?> LazyMintAsync(ClientRequestLazyMint request) =>
        Request<ClientResponseLazyMint>(Endpoints.LazyMint, request);

    public Task SendAnalyticsAsync(ClientRequestSendAnalytics request) => Request(Endpoints.SendAnalytics, request);

    /// <summary>
    /// The callback ignores the session it is given, because the definitions are kept in the client
    /// itself.
    /// </summary>
    public Task<ClientResponseInventoryDefinitions?> InventoryDefinitionsAsync() =>
        Request<ClientResponseInventoryDefinitions>(
            Endpoints.InventoryDefinitions, then: (_, reply) => Remember(reply));

    public Task<ClientResponseInventoryItems?> InventoryItemsAsync() => Request<ClientResponseInventoryItems>(Endpoints.InventoryItems);

    public Task<ClientResponseUpdate?> InventoryUpdateAsync(ClientRequestInventoryUpdate request) =>
        Request<ClientResponseUpdate>(Endpoints.InventoryUpdate, request);

    /// <summary>
    /// Replaces the lookup with the reply's definitions; nothing is merged, so an item missing from
    /// the new list is no longer found.
    /// </summary>
    private void Remember(ClientResponseInventoryDefinitions reply)
    {
        // Has to come before Clear: a reply without a list throws here and leaves the earlier
        // definitions in place. An empty list passes and empties the lookup.
        var definitions = reply.definitions ?? throw new InvalidDataException("The server sent no item definitions.");
        _definitions.Clear();
        // Entries that are null or have no _id are skipped, and the last of several with the same
        // _id wins: the ids a, null, b, a leave two entries, with a from the fourth.
        foreach (var definition in definitions)
            if (definition is { _id: { } id }) _definitions[id] = definition;
    }
}
