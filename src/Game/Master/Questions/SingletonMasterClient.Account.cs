namespace KorvelEngine.Game;

// Passwords, addresses, and what an account is and owns.
public partial class SingletonMasterClient
{
    private readonly Dictionary<string, ClientResponseInventoryDefinition> _definitions = [];

    public static bool HasDefinitions => Get<SingletonMasterClient>()._definitions.Count > 0;

    public static Task<ResultWrapper<ClientResponseUpdate>> SetPassword(
        ClientRequestSetPassword request, Finish<ClientResponseUpdate>? finish = null) =>
        Ask(Endpoints.SetPassword, request, finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> SetEmail(
        ClientRequestSetEmail request, Finish<ClientResponseUpdate>? finish = null) =>
        Ask(Endpoints.SetEmail, request, finish);

    /// <summary>To the address of whoever is signed in.</summary>
    public static Task<Exception?> SendEmailCode(Action<Exception?>? finish = null) => Tell(Endpoints.SendEmailCode, null, finish);

    public static Task<Exception?> VerifyEmailCode(ClientRequestVerifyEmailCode request, Action<Exception?>? finish = null) =>
        Tell(Endpoints.VerifyEmailCode, request, finish);

    public static Task<Exception?> ForgotPasswordSendEmail(ClientRequestForgottenPasswordSendEmail request) =>
        Tell(Endpoints.ForgotPasswordSendEmail, request);

    public static Task<Exception?> ForgotPasswordResetPassword(ClientRequestForgottenPasswordReset request) =>
        Tell(Endpoints.ForgotPasswordResetPassword, request);

    public static Task<ResultWrapper<ClientResponseAccount>> Account(Finish<ClientResponseAccount>? finish = null) =>
        Ask(Endpoints.Account, null, finish, (session, account) => session.Username = account.username);

    /// <summary>Null when the server has not said who this is.</summary>
    public static async Task<ClientResponseAccount?> GetAccountAwaitable() => (await Account()).Result;

    public static Task<ResultWrapper<ClientResponseUserWonPoints>> GetUserWonPoints(Finish<ClientResponseUserWonPoints>? finish = null) =>
        Ask(Endpoints.GetUserWonPoints, null, finish);

    public static Task<ResultWrapper<ClientResponseGetRefCode>> GetRefCode(Finish<ClientResponseGetRefCode>? finish = null) =>
        Ask(Endpoints.GetRefCode, null, finish);

    public static Task<Exception?> UpdateRefCode(ClientRequestUpdateRefCode request, Action<Exception?>? finish = null) =>
        Tell(Endpoints.UpdateRefCode, request, finish);

    public static Task<ResultWrapper<ClientResponseLazyMint>> LazyMint(
        ClientRequestLazyMint request, Finish<ClientResponseLazyMint>? finish = null) =>
        Ask(Endpoints.LazyMint, request, finish);

    public static Task<Exception?> SendAnalytics(ClientRequestSendAnalytics request, Action<Exception?>? finish = null) =>
        Tell(Endpoints.SendAnalytics, request, finish);

    /// <summary>Also remembers the definitions, for <see cref="GetDefinition"/>.</summary>
    public static Task<ResultWrapper<ClientResponseInventoryDefinitions>> InventoryDefinitions(
        Finish<ClientResponseInventoryDefinitions>? finish = null) =>
        Ask(Endpoints.InventoryDefinitions, null, finish, (_, reply) => Get<SingletonMasterClient>().Remember(reply));

    public static Task<ResultWrapper<ClientResponseInventoryItems>> InventoryItems(Finish<ClientResponseInventoryItems>? finish = null) =>
        Ask(Endpoints.InventoryItems, null, finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> InventoryUpdate(
        ClientRequestInventoryUpdate request, Finish<ClientResponseUpdate>? finish = null) =>
        Ask(Endpoints.InventoryUpdate, request, finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> InventoryUpdate(
        ClientRequestInventoryUpdateItem item, Finish<ClientResponseUpdate>? finish = null) =>
        InventoryUpdate(new ClientRequestInventoryUpdate { items = [item] }, finish);

    /// <summary>Null until <see cref="InventoryDefinitions"/> was answered, and for items that the server does not know.</summary>
    public static ClientResponseInventoryDefinition? GetDefinition(ClientResponseInventoryItem item) =>
        GetDefinitionFromDefinitionId(item.itemDefinitionId);

    /// <inheritdoc cref="GetDefinition"/>
    public static ClientResponseInventoryDefinition? GetDefinitionFromDefinitionId(string? itemDefinitionId) =>
        Get<SingletonMasterClient>()._definitions.GetValueOrDefault(itemDefinitionId ?? "");

    private void Remember(ClientResponseInventoryDefinitions reply)
    {
        var definitions = reply.definitions ?? throw new InvalidDataException("The server sent no item definitions.");
        _definitions.Clear();
        foreach (var definition in definitions)
            if (definition is { _id: { } id }) _definitions[id] = definition;
    }
}
