namespace Quorrin.Servers.Master;

/// <summary>Everything the game can ask: which path leads to which method. All of it stands below /v1/client.</summary>
internal static class ClientApi
{
    public const string Root = "/v1/client";

    public static void Map(Routes routes, MasterServer server)
    {
        var api = new Endpoints(routes, server, Root, caller => caller.FindAccount());

        MapStart(api, server);
        MapAccounts(api, server);
        MapProviders(api, server);
        MapItems(api);
        MapMachines(api);
        MapEvents(api);
        MapIsland(api);
        MapPlay(api, server);

        routes.Add("GET", Root + "/facebook_auth_code/", ProviderSignIn.ReturnToGame);
    }

    private static void MapStart(Endpoints api, MasterServer server)
    {
        api.Map("GET", "/game_maintenance", _ => GameAccess.CheckMaintenance(server));
        api.PostSlow<ClientRequestGameVersion>("/game_version", (_, request) => GameAccess.CheckVersion(server, request));
        api.Map("POST", "/join", http => GameAccess.Join(server, http));
    }

    private static void MapAccounts(Endpoints api, MasterServer server)
    {
        var signIn = new SignIn(server);
        api.PostSlow<ClientRequestLogin>("/login", signIn.EnterAsync);
        var renewals = new TryLimit(server, tries: 30, TimeSpan.FromMinutes(10));
        api.Post("/refresh", context => Sessions.Renew(context, renewals));
        api.Post("/logout", Sessions.End);

        var registration = new Registration(server);
        api.PostSlow<ClientRequestRegister>("/register", registration.RegisterAsync);

        var passwords = new Passwords(server);
        api.PostSlow<ClientRequestSetPassword>("/set_password", passwords.ChangeAsync);
        api.PostSlow<ClientRequestForgottenPasswordSendEmail>("/forgotten_password_send_email", passwords.SendResetCodeAsync);
        api.PostSlow<ClientRequestForgottenPasswordReset>("/forgotten_password_reset", passwords.ResetAsync);

        var addresses = new EmailAddresses(server);
        api.Post<ClientRequestSetEmail>("/set_email", EmailAddresses.Change);
        api.Map("POST", "/send_email_code", http => addresses.SendCodeAsync(new(server, http)));
        api.PostSlow<ClientRequestVerifyEmailCode>("/verify_email_code", addresses.VerifyAsync);

        api.Get("/account", Accounts.Show);
        api.Get("/account_export", AccountExport.Show);
        api.Get("/get_user_won_points", WonPoints.Show);
        api.Get("/ref_code", ReferralCodes.Show);
        api.Post<ClientRequestUpdateRefCode>("/update_ref_code", ReferralCodes.Enter);
        api.Post<ClientRequestSendAnalytics>("/send_analytics", Accounts.AddPlayTime);
    }

    private static void MapProviders(Endpoints api, MasterServer server)
    {
        var providers = new ProviderSignIn(server);
        api.PostSlow<ClientRequestGoogleAuthenticate>("/google_authenticate", providers.GoogleAsync);
        api.PostSlow<ClientRequestGoogleAuthenticateMobile>("/google_authenticate_mobile", providers.GoogleMobileAsync);
        api.PostSlow<ClientRequestFacebookAuthenticate>("/facebook_authenticate", providers.FacebookAsync);
        api.PostSlow<ClientRequestFacebookAuthenticateMobile>("/facebook_authenticate_mobile", providers.FacebookMobileAsync);
        api.PostSlow<ClientRequestAppleAuthenticate>("/apple_authenticate", providers.AppleAsync);
    }

    private static void MapItems(Endpoints api)
    {
        api.Get("/inventory_definitions", context => new ClientResponseInventoryDefinitions { definitions = context.Server.Items.All });
        api.Get("/inventory_items", Inventory.Show);
        api.Post<ClientRequestInventoryUpdate>("/inventory_update", Inventory.Update);
        api.Post<ClientRequestLazyMint>("/lazy_mint", Inventory.Mint);
    }

    private static void MapMachines(Endpoints api)
    {
        MapMachine(api, Machines.SlotMachine, "/minigame_slot_machine");
        MapMachine(api, Machines.EggGrab, "/minigame_egg_grab_machine");
        MapMachine(api, Machines.Candy, "/minigame_candy_machine");
        MapMachine(api, Machines.Wheel, "/minigame_wheel_of_fortune");

        // Two machines name the number of turns in the address, two in the body.
        api.Post("/minigame_slot_machine_buyturn",
            context => Machines.SlotMachine.BuyTurns(context, context.QueryNumber("requestTurnToBuy")));
        api.Post("/minigame_egg_grab_machine_buyturn",
            context => Machines.EggGrab.BuyTurns(context, context.QueryNumber("requestTurnToBuy")));
        api.Post<ClientMiniGameCandyMachineRequest>(
            "/minigame_candy_machine_buyturn", (context, request) => Machines.Candy.BuyTurns(context, request.buyTurn));
        api.Post<ClientMinigameWheelOfFortuneRequest>(
            "/minigame_wheel_of_fortune_buyturn", (context, request) => Machines.Wheel.BuyTurns(context, request.buyTurn));
    }

    private static void MapMachine(Endpoints api, Machine machine, string path)
    {
        api.Get(path + "_get_userdata", machine.ShowTurns);
        api.Post(path + "_play", machine.Play);
    }

    private static void MapEvents(Endpoints api)
    {
        api.Get("/fetch_event_data", CheckIn.ShowEvent);
        api.Ask("/fetch_check_in_data", CheckIn.Show);
        api.Post("/daily_check_in", CheckIn.ClaimToday);
        api.Post<ClientRequestLateCheckIn>("/late_check_in", CheckIn.MakeUp);
        api.Post<ClientRequestSpecialCheckIn>("/special_check_in", CheckIn.ClaimWeek);

        api.Get("/event_shop_get_data", EventShop.Show);
        api.Post<ClientEventShopRequestBuyItem>("/event_shop_buy_item", EventShop.Buy);

        api.Get("/get_minigame_diamond_hunter_event_data", DiamondHunt.ShowEvent);
        api.Ask("/minigame_diamond_hunter_get_userdata", DiamondHunt.Show);
        api.Post("/minigame_diamond_hunter_activate_progress", DiamondHunt.Begin);
        api.Post<ClientMinigameDiamondHunterRequestUpdateProgress>("/minigame_diamond_hunter_update_progress", DiamondHunt.AddDiamond);
    }

    private static void MapIsland(Endpoints api)
    {
        api.Ask<ClientRequestLoadMapCubes>("/load_map_cubes", MapCells.Load);
        api.Post<ClientRequestUpdateMapCubes>("/update_map_cubes", MapCells.Update);
        api.Post<ClientRequestUpdateMapCube>("/update_map_cube", MapCells.UpdateOne);

        api.Ask<ClientRequestLoadMapObjects>("/load_map_objects", MapObjects.Load);
        api.Ask<ClientRequestLoadMapObjectsOfAccount>("/load_map_objects_of_account", MapObjects.LoadOwn);
        api.Get("/find_map_object/", MapObjects.Find);
        api.Post<ClientRequestCreateMapObjects>("/create_map_objects", MapObjects.Create);
        api.Post<ClientRequestCreateMapObject>("/create_map_object", MapObjects.CreateOne);
        api.Post<ClientRequestUpdateMapObjects>("/update_map_objects", MapObjects.Update);
        api.Post("/delete_map_object/", MapObjects.Delete);
    }

    private static void MapPlay(Endpoints api, MasterServer server)
    {
        api.Get("/servers", context => context.Server.Regions.Show());
        api.Map("GET", "/battle_royale_servers", http => RoomServers.ShowAsync(server, http));

        api.Post("/start_new_offline_battle_royale_game", Battles.Start);
        api.Post<ClientBattleRoyaleRequestEndGame>("/end_offline_battle_royale_game", Battles.End);
        api.Ask<ClientBattleRoyaleUsernamesRequest>("/fetch_random_usernames", (_, request) => FighterNames.Draw(request));

        api.Get("/minigame_leaderboard", Rankings.Machines.ShowTop);
        api.Get("/minigame_current_user_ranking", Rankings.Machines.ShowOwn);
        api.Get("/battleroyale_leaderboard", Rankings.BattlePoints.ShowTop);
        api.Get("/battleroyale_current_user_ranking", Rankings.BattlePoints.ShowOwn);
        api.Get("/battleroyale_leaderboard_victories", Rankings.Victories.ShowTop);
        api.Get("/battleroyale_current_user_ranking_victories", Rankings.Victories.ShowOwn);
    }
}
