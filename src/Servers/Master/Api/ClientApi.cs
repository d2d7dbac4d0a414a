/*
 * Builds the table of the game's requests once, by handing each path and its handler to JsonApi.
 * The form of registration fits what the handler takes: a RequestContext, a Caller with a request
 * body, or the bare HttpContext. Handlers that keep state, such as SignIn and Registration, are
 * created here and held by the registered delegates, so all requests share them and the tries they
 * count. Static handlers keep no such object, and what they need beyond the request is passed in
 * by a lambda.
 */
namespace Quorrin.Servers.Master;

/// <summary>Everything the game can ask: which path leads to which method.</summary>
internal static class ClientApi
{
    public static void Map(Routes routes, MasterServer server)
    {
        // The last argument tells which account a caller belongs to; FindAccount gives null for
        // somebody who is not signed in, so it must not be taken for a check that refuses.
        var api = new JsonApi(routes, server, ClientPaths.Root, caller => caller.FindAccount());

        MapStart(api, server);
        MapAccounts(api, server);
        MapProviders(api, server);
        MapItems(api);
        MapMachines(api);
        MapEvents(api);
        MapIsland(api);
        MapPlay(api, server);

        // Goes to the routes directly instead of through JsonApi, so the root has to be put in
        // front here.
        routes.Add("GET", ClientPaths.Root + ClientPaths.FacebookAuthCode, ProviderSignIn.ReturnToGame);
        EventBanners.Map(routes);
    }

    private static void MapStart(JsonApi api, MasterServer server)
    {
        api.Map("GET", ClientPaths.GameMaintenance, _ => GameAccess.CheckMaintenance(server));
        // The lambda drops the caller and puts the server in its place, because CheckVersion works
        // from the server and the request alone.
        api.PostSlow<ClientRequestGameVersion>(ClientPaths.GameVersion, (_, request) => GameAccess.CheckVersion(server, request));
        api.Map("POST", ClientPaths.Join, http => GameAccess.Join(server, http));
    }

    private static void MapAccounts(JsonApi api, MasterServer server)
    {
        // One instance for every login. Its limits are fields, so a new SignIn for each request
        // would start counting from zero and hold nobody back.
        var signIn = new SignIn(server);
        // Somebody who logs in has no session yet, so EnterAsync takes a Caller, which exists
        // without one, and not a RequestContext, which needs an account.
        api.PostSlow<ClientRequestLogin>(ClientPaths.Login, signIn.EnterAsync);
        // Sessions is static and keeps no counts, so the limit is created here and handed to each
        // Renew, which counts by session. The 30th renewal within ten minutes still passes, the
        // 31st is refused.
        var renewals = new TryLimit(server, tries: 30, TimeSpan.FromMinutes(10));
        api.Post(ClientPaths.Refresh, context => Sessions.Renew(context, renewals));
        api.Post(ClientPaths.Logout, Sessions.End);

        var registration = new Registration(server);
        api.PostSlow<ClientRequestRegister>(ClientPaths.Register, registration.RegisterAsync);

        // A new friend needs one, and each line moves the others up on the console of whoever hosts.
        var codesFromAddress = new TryLimit(server, tries: 20, TimeSpan.FromMinutes(10));
        var passwords = new Passwords(server, codesFromAddress);
        api.PostSlow<ClientRequestSetPassword>(ClientPaths.SetPassword, passwords.ChangeAsync);
        api.PostSlow<ClientRequestForgottenPasswordSendEmail>(ClientPaths.ForgottenPasswordSendEmail, passwords.SendResetCodeAsync);
        api.PostSlow<ClientRequestForgottenPasswordReset>(ClientPaths.ForgottenPasswordReset, passwords.ResetAsync);

        // Gets the same limit object as Passwords above, so what the two count under the same key
        // adds up: after 12 tries through one, 8 are left for the other. Two separate limits would
        // double the allowance.
        var addresses = new EmailAddresses(server, codesFromAddress);
        api.Post<ClientRequestSetEmail>(ClientPaths.SetEmail, addresses.Change);
        // SendCodeAsync takes no request body, so this uses the plain form and makes the Caller
        // itself.
        api.Map("POST", ClientPaths.SendEmailCode, http => addresses.SendCodeAsync(new(server, http)));
        api.PostSlow<ClientRequestVerifyEmailCode>(ClientPaths.VerifyEmailCode, addresses.VerifyAsync);

        api.Get(ClientPaths.Account, Accounts.Show);
        api.Get(ClientPaths.AccountExport, AccountExport.Show);
        api.Get(ClientPaths.WonPoints, WonPoints.Show);
        api.Get(ClientPaths.RefCode, ReferralCodes.Show);
        // Enter writes and is registered with Post, while Show only reads and is registered with
        // Get. A handler that starts to write should not stay under Get.
        api.Post<ClientRequestUpdateRefCode>(ClientPaths.UpdateRefCode, ReferralCodes.Enter);
        api.Post<ClientRequestSendAnalytics>(ClientPaths.SendAnalytics, Accounts.AddPlayTime);
    }

    private static void MapProviders(JsonApi api, MasterServer server)
    {
        // The five paths share this one instance. ReturnToGame, mapped further up, belongs to the
        // type and sees nothing that is kept here.
        var providers = new ProviderSignIn(server);
        api.PostSlow<ClientRequestGoogleAuthenticate>(ClientPaths.GoogleAuthenticate, providers.GoogleAsync);
        api.PostSlow<ClientRequestGoogleAuthenticateMobile>(ClientPaths.GoogleAuthenticateMobile, providers.GoogleMobileAsync);
        api.PostSlow<ClientRequestFacebookAuthenticate>(ClientPaths.FacebookAuthenticate, providers.FacebookAsync);
        api.PostSlow<ClientRequestFacebookAuthenticateMobile>(ClientPaths.FacebookAuthenticateMobile, providers.FacebookMobileAsync);
        api.PostSlow<ClientRequestAppleAuthenticate>(ClientPaths.AppleAuthenticate, providers.AppleAsync);
    }

    private static void MapItems(JsonApi api)
    {
        // Items is looked up again at each request, since the lambda goes through the context's
        // server and holds no list of its own.
        api.Get(
            ClientPaths.InventoryDefinitions, context => new ClientResponseInventoryDefinitions { definitions = context.Server.Items.All });
        api.Get(ClientPaths.InventoryItems, Inventory.Show);
        api.Post<ClientRequestInventoryUpdate>(ClientPaths.InventoryUpdate, Inventory.Update);
        api.Post<ClientRequestLazyMint>(ClientPaths.LazyMint, Inventory.Mint);
    }

    private static void MapMachines(JsonApi api)
    {
        // Every kind in ArcadeMachine.All gets three paths here, so a new kind needs no line of
        // its own, only paths that no other kind uses. Each round has its own kind and machine,
        // which the lambdas below can therefore keep.
        foreach (var kind in ArcadeMachine.All)
        {
            var machine = new Machine(kind);
            api.Get(kind.UserDataPath, machine.ShowTurns);
            api.Post(kind.PlayPath, machine.Play);
            // Address means the URL here: such a kind reads the number of turns from the query, as
            // in "?requestTurnToBuy=5", the others from buyTurn in the body. Both end in the same
            // BuyTurns, so rules about buying belong there and not in these lambdas.
            if (kind.BuysByAddress)
                api.Post(kind.BuyTurnPath, context => machine.BuyTurns(context, context.QueryNumber("requestTurnToBuy")));
            else
                api.Post<ClientMinigameWheelOfFortuneRequest>(
                    kind.BuyTurnPath, (context, request) => machine.BuyTurns(context, request.buyTurn));
        }
    }

    private static void MapEvents(JsonApi api)
    {
        api.Get(ClientPaths.FetchEventData, CheckIn.ShowEvent);
        api.Ask(ClientPaths.FetchCheckInData, CheckIn.Show);
        api.Post(ClientPaths.DailyCheckIn, CheckIn.ClaimToday);
        api.Post<ClientRequestLateCheckIn>(ClientPaths.LateCheckIn, CheckIn.MakeUp);
        api.Post<ClientRequestSpecialCheckIn>(ClientPaths.SpecialCheckIn, CheckIn.ClaimWeek);

        api.Get(ClientPaths.EventShopData, EventShop.Show);
        api.Post<ClientEventShopRequestBuyItem>(ClientPaths.EventShopBuyItem, EventShop.Buy);

        api.Get(ClientPaths.DiamondHunterEventData, DiamondHunt.ShowEvent);
        api.Ask(ClientPaths.DiamondHunterUserData, DiamondHunt.Show);
        api.Post(ClientPaths.DiamondHunterActivateProgress, DiamondHunt.Begin);
        api.Post<ClientMinigameDiamondHunterRequestUpdateProgress>(ClientPaths.DiamondHunterUpdateProgress, DiamondHunt.AddDiamond);
    }

    private static void MapIsland(JsonApi api)
    {
        api.Ask<ClientRequestLoadMapCubes>(ClientPaths.LoadMapCubes, MapCells.Load);
        api.Post<ClientRequestUpdateMapCubes>(ClientPaths.UpdateMapCubes, MapCells.Update);
        api.Post<ClientRequestUpdateMapCube>(ClientPaths.UpdateMapCube, MapCells.UpdateOne);
        api.Post<ClientRequestUseMapCubes>(ClientPaths.UseMapCubes, MapCells.NoteUse);
        api.Get(ClientPaths.Estate, Estate.Show);

        api.Ask<ClientRequestLoadMapObjects>(ClientPaths.LoadMapObjects, MapObjects.Load);
        api.Ask<ClientRequestLoadMapObjectsOfAccount>(ClientPaths.LoadMapObjectsOfAccount, MapObjects.LoadOwn);
        // Find is given no request body, so what it looks for has to come out of the context. The
        // same goes for Delete below.
        api.Get(ClientPaths.FindMapObject, MapObjects.Find);
        api.Post<ClientRequestCreateMapObjects>(ClientPaths.CreateMapObjects, MapObjects.Create);
        api.Post<ClientRequestCreateMapObject>(ClientPaths.CreateMapObject, MapObjects.CreateOne);
        api.Post<ClientRequestUpdateMapObjects>(ClientPaths.UpdateMapObjects, MapObjects.Update);
        api.Post(ClientPaths.DeleteMapObject, MapObjects.Delete);
    }

    private static void MapPlay(JsonApi api, MasterServer server)
    {
        // Regions is fetched from the server at each request, unlike Arrivals two lines down.
        api.Get(ClientPaths.Servers, context => context.Server.Regions.Show(context));
        api.Map("GET", ClientPaths.BattleServers, http => RoomServers.ShowAsync(server, http));
        // This delegate is bound to the Arrivals object when the paths are mapped. The server must
        // have it by then, and an object put in its place later would not be called.
        api.Ask<ServerUpdateBattleRoyaleServer>(ClientPaths.MissedRoom, server.Arrivals.NoteMissedRoom);

        api.Post(ClientPaths.StartBattle, Battles.Start);
        api.Post<ClientBattleRoyaleRequestEndGame>(ClientPaths.EndBattle, Battles.End);
        // Draw sees only the request; the context, and with it the account, is dropped.
        api.Ask<ClientBattleRoyaleUsernamesRequest>(ClientPaths.FetchRandomUsernames, (_, request) => FighterNames.Draw(request));

        // Each ranking has the same pair of methods, so the path alone decides which one is read.
        // A mixed-up line here would still compile and show the wrong list.
        api.Get(ClientPaths.MachineLeaderboard, Rankings.Machines.ShowTop);
        api.Get(ClientPaths.MachineRanking, Rankings.Machines.ShowOwn);
        api.Get(ClientPaths.BattleLeaderboardWonPoints, Rankings.BattlePoints.ShowTop);
        api.Get(ClientPaths.BattleRankingWonPoints, Rankings.BattlePoints.ShowOwn);
        api.Get(ClientPaths.BattleLeaderboardVictories, Rankings.Victories.ShowTop);
        api.Get(ClientPaths.BattleRankingVictories, Rankings.Victories.ShowOwn);
    }
}
