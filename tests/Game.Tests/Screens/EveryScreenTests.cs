/*
 * Walks through the game's screens in Vietnamese and fails where one is badly laid out. Each test
 * builds a world, brings up one window after another, lets time pass and calls See on a
 * ScreenCheck, which measures whatever is showing at that moment at several window sizes. Faults
 * only pile up there, so a test has to end with AssertFine to fail at all, and it then reports
 * them together. The string given to See labels the fault and selects nothing: the right window
 * must already be open. SeeSettings and SeeEventStand hold the steps for windows with several
 * pages.
 */
using System.Numerics;
using Combat;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.Game;
using KorvelEngine.MatchmakingSystem;
using KorvelEngine.Multiplayer;
using KorvelEngine.UI;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Game.Tests.Hub;
using Quorrin.Game.Tests.ItemMaker;
using Quorrin.Game.Tests.MapEditing;
using Quorrin.Game.Tests.Master;

namespace Quorrin.Game.Tests.Screens;

public class EveryScreenTests
{
    [Fact]
    public void The_sign_in()
    {
        // The world comes first, because the forms are taken from its screen; the language is
        // switched before any form is shown.
        using var game = new LoginWorld();
        SpeakVietnamese();
        var check = new ScreenCheck(game.World);
        var forms = game.Screen;
        foreach (var form in (LoginForm[])
            [forms.panelLogin, forms.panelRegister, forms.panelEmailVerification, forms.panelAuthRegister, forms.panelBrowser])
        {
            // The form's own name labels the check, so a fault tells which of the five forms it
            // came from.
            forms.Card.Show(form);
            game.World.Play(0.5f);
            check.See(form.Name);
        }

        // This panel is opened by its own Show and not through the card, which is why it stands
        // outside the loop.
        forms.panelForgotPassword.Show();
        game.World.Play(0.5f);
        check.See("Forgotten password");
        check.AssertFine();
    }

    [Fact]
    public void The_hub()
    {
        using var game = new SignedIn();
        SpeakVietnamese();
        game.EnterHub();
        var check = new ScreenCheck(game.World);
        check.See("Hub");
        BannersLoadingFinishedEvent.Trigger([MakeBanner(), MakeBanner()]);
        game.World.Play(0.5f);
        game.Press(Key.Escape);
        game.Press(Key.Escape);
        SeeBehind("Battle tile", Key.Escape);
        SeeBehind("Leaderboard tile", Key.Escape);
        SeeBehind("Check in", Key.Escape);
        SeeBehind("Events tile", Key.Escape);
        game.Press(Key.Escape);
        SeeBehind("Help", Key.Escape);
        SeeBehind("Backpack tile", Key.Escape);

        // The settings are the only hub window here with several pages, so they go through
        // SeeSettings, which leaves the panel open for the Escapes below.
        game.Click("Settings");
        SeeSettings(check, game, SignedIn.Home.SettingPanel);
        game.Press(Key.Escape);
        game.Press(Key.Escape);
        check.See("Quit question");
        check.AssertFine();

        // Clicks the button, checks what has opened and goes back. The wait after the way back
        // matters as much as the one before the check, since the next click needs the hub in front
        // again. The button's name doubles as the label of its screen.
        void SeeBehind(string button, Key wayBack)
        {
            game.Click(button);
            game.World.Play(0.5f);
            check.See(button);
            game.Press(wayBack);
            game.World.Play(0.5f);
        }
    }

    [Fact]
    public void The_island()
    {
        using var game = new SignedIn();
        SpeakVietnamese();
        // The templates are registered before the world is entered, as the pot and other objects
        // are later made from them by name.
        GameTemplates.Register();
        game.EnterWorld().AddGround();
        var check = new ScreenCheck(game.World);
        var player = SignedIn.Player;
        // Fills the chat log, so that the island is checked with lines of text in it.
        foreach (var line in (string[])["The tide is going out.", "Ana has caught a pike.", "Somebody has left a boat at the jetty."])
            Find.First<UIChatLog>()!.Add(new ServerAnnouncement(line));
        check.See("Island");

        CraftPanel.Get()!.Show();
        game.World.Play(0.5f);
        check.See("Crafting");
        // Each panel is hidden before the next one opens. The ring walk in ScreenCheck takes only
        // the last window that has the focus, and a panel left open could also be reported as
        // lying over its successor.
        CraftPanel.Get()!.Hide();

        StoragePanel.Get()!.ShowStorage(player, "the chest", 20);
        game.World.Play(0.5f);
        check.See("Chest");
        StoragePanel.Get()!.Hide();

        var pot = Template.Get("cooking_pot")!.Make(player.Position + Vector3.UnitX);
        MixingPanel.Get()!.ShowMixing(player, pot.Get<MixingPot>()!, "the pot");
        game.World.Play(0.5f);
        check.See("Cooking pot");
        MixingPanel.Get()!.Hide();

        // The shop opens in answer to an event, so a keeper built on the spot is enough. Only
        // items with a price above zero are offered, and at most 20 of them.
        EventBus.Raise(new ShopOpened(player, new SceneObject("Keeper").Add<ShopNPC>(keeper =>
        {
            keeper.title = "Fruit and tools";
            keeper.greeting = "Fresh today!";
            keeper.items = [.. ItemData.GetAll().Where(item => item.buy_cost > 0).Take(20)];
        })));
        game.World.Play(0.5f);
        check.See("Shop");
        // Chooses the first ware by raising the slot's own click event, without a pointer. It
        // needs at least one buy slot. No wait follows, because See plays a moment at each size
        // before it looks.
        ShopPanel.Get()!.buy_slots[0].View.Object.Get<UISlot>()!.onClick.Raise(ShopPanel.Get()!.buy_slots[0]);
        check.See("Shop with something chosen");
        game.Press(Key.Escape);

        SeeEventStand(check, game);

        game.Press(Key.I);
        game.World.Play(1);
        check.See("Backpack");
        game.Press(Key.Escape);

        // The wheel key stays down across the check, since letting go of it ends the choice. The
        // arrow keys choose a face meanwhile, so the ring walk is switched off with usesArrows.
        InputFeed.Press(UIEmotionCanvas.WheelKey);
        game.World.Play(0.5f);
        Assert.True(EmotionSelector.Get()!.IsActiveAndEnabled);
        check.See("Emotes", usesArrows: true);
        InputFeed.Release(UIEmotionCanvas.WheelKey);
        game.World.Play(0.5f);

        game.Press(Key.P);
        Assert.True(Find.First<UITakePhoto>()!.IsOpen);
        check.See("Photo", usesArrows: true);
        game.Press(Key.Escape);

        // The Escape before this one only leaves photo mode and does not pause; this second one
        // brings up the pause panel.
        game.Press(Key.Escape);
        game.World.Play(0.5f);
        check.See("Pause");
        PausePanel.Get()!.settings.Open();
        // The same steps as in the hub, on the pause panel's own settings.
        SeeSettings(check, game, PausePanel.Get()!.settings);
        game.Press(Key.Escape);
        game.Press(Key.Escape);

        TheUI.Get()!.ShowGameOver();
        game.World.Play(0.5f);
        check.See("Fainted");
        check.AssertFine();
    }

    [Fact]
    public void The_island_under_a_finger()
    {
        // Set before the world is built, so that whatever asks for the platform while the screens
        // are made already gets the answer for a touch device.
        App.IsMobile = true;
        using var game = new SignedIn();
        SpeakVietnamese();
        GameTemplates.Register();
        game.EnterWorld();
        var check = new ScreenCheck(game.World);
        check.See("Island");
        CraftPanel.Get()!.Show();
        game.World.Play(0.5f);
        check.See("Crafting");
        CraftPanel.Get()!.Hide();
        StoragePanel.Get()!.ShowStorage(SignedIn.Player, "the chest", 20);
        game.World.Play(0.5f);
        check.See("Chest");
        check.AssertFine();
    }

    [Fact]
    public void The_arcade()
    {
        using var game = new SignedIn();
        SpeakVietnamese();
        Scenes.Add<ArcadeScene>(SceneNameConfig.MINIGAME_MENU);
        // One answer for each of the four machines, with the path made from its name:
        // "slot_machine" gives "/minigame_slot_machine_get_userdata". They have to be in place
        // before the scene is entered.
        foreach (var machine in (string[])["slot_machine", "wheel_of_fortune", "candy_machine", "egg_grab_machine"])
            game.Server.Answer($"/minigame_{machine}_get_userdata", 200, """{"availablePlayTurnCount":2,"wonPoint":300}""");
        SceneNav.Leave(SceneNameConfig.MINIGAME_MENU);
        // Waits for a Vietnamese text, so it would run out of time if the language had not been
        // switched.
        game.WaitFor("120 điểm");
        var check = new ScreenCheck(game.World);
        check.See("Lobby", usesArrows: true);

        var lobby = Find.First<UIMinigameManager>()!;
        // See was told to leave the arrows of the lobby alone, so the way from one button to the
        // next is asserted here by hand.
        game.Press(Key.DownArrow);
        Assert.True(lobby.TurtorialButton.HasFocus);
        // One round for each machine answered above. A round has to end back in the lobby with the
        // next machine in front, because the play button starts whichever one the carousel shows.
        for (var machine = 0; machine < 4; machine++)
        {
            lobby.PlayButton.Click();
            game.World.Play(1);
            check.See($"Machine {machine}");
            game.Click("Help");
            game.World.Play(0.5f);
            check.See($"Help of machine {machine}");
            game.Press(Key.Escape);
            game.Click(Languages.Translate("Get more"));
            // The machines do not share one window for buying turns: either of the two types ends
            // the wait.
            game.World.PlayUntil(() => Find.First<BuyTurnPanel>() != null || Find.First<UIEggGrabBuyTurns>() != null, "the price");
            game.World.Play(0.5f);
            check.See($"Turns of machine {machine}");
            while (Find.All<MachineScreen>().Exists(screen => screen.Screen.IsShown)) game.Press(Key.Escape);
            // By now no machine screen is shown, so the arrow reaches the lobby and turns the
            // carousel. Without the wait for the end of the turn, the next click on the play
            // button could come in the middle of it.
            game.Press(Key.RightArrow);
            game.World.PlayUntil(() => lobby.isFinishSwitch, "the carousel");
        }

        check.AssertFine();
    }

    [Fact]
    public void The_battle()
    {
        using var game = new SignedIn();
        SpeakVietnamese();
        game.Server.Answer("/start_new_offline_battle_royale_game", 200, "{}");
        game.Server.Answer("/end_offline_battle_royale_game", 200, "{}");
        game.Server.Answer("/fetch_random_usernames", 200, """{"usernames":["ben","cleo"]}""");
        GameTemplates.Register();
        Scenes.Add<BattleScene>(SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE);
        Scenes.Load(SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE);
        // Twenty fighters must be there, and one of them must have an Input: that one is the
        // player, and First finds it by the same test further down.
        game.World.PlayUntil(() => Fighter.All.Count == 20 && Fighter.All.Any(fighter => fighter.Input != null), "the fighters");
        // Stops the computer's fighters, so that the battle does not run on by itself while its
        // screens are measured.
        foreach (var brain in Find.All<AIBrain>()) brain.IsBrainActive = false;
        game.World.Play(1);

        var check = new ScreenCheck(game.World);
        check.See("Battle");
        game.Press(Key.Escape);
        game.World.Play(0.5f);
        check.See("Battle pause");
        game.Press(Key.Escape);
        var player = Fighter.All.First(fighter => fighter.Input != null);
        // Raises the level event directly instead of earning it in a fight. The choice that
        // follows uses the arrow keys itself, hence usesArrows.
        EventBus.Raise(new CharacterLevelEvent(0, 10, 2, player.Object));
        game.World.Play(1);
        check.See("Level up", usesArrows: true);
        player.Health.Kill();
        // The defeat screen comes some time after the death, so the test waits for its translated
        // text before it looks.
        game.WaitFor(Languages.Translate("Place"));
        game.World.Play(1);
        check.See("Defeat");
        check.AssertFine();
    }

    [Fact]
    public void The_search_for_a_battle()
    {
        using var game = new SignedIn();
        SpeakVietnamese();
        Scenes.Add<RoomClientScene>(SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE);
        Scenes.Load(SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE);
        game.World.Play(1);
        var check = new ScreenCheck(game.World);
        check.See("Matchmaking");
        check.AssertFine();
    }

    /// <summary>
    /// Runs once for each scene with a world of its own; the scene's name is also the label of the
    /// check.
    /// </summary>
    [Theory]
    [InlineData(SceneNameConfig.ITEM_MAKER_MENU)]
    [InlineData(SceneNameConfig.ITEM_MAKER)]
    [InlineData(SceneNameConfig.WARDROBE_SCENE)]
    [InlineData(SceneNameConfig.MODEL_SELECTION)]
    public void The_item_maker(string scene)
    {
        SpeakVietnamese();
        using var world = new StudioWorld(scene);
        var check = new ScreenCheck(world);
        check.See(scene);
        // Only the wardrobe goes on to a second screen, which is reached through a button found by
        // its translated text.
        if (scene == SceneNameConfig.WARDROBE_SCENE)
        {
            world.Click(Languages.Translate("Pose and photo"));
            world.Play(0.5f);
            check.See("Photo of the outfit");
        }

        check.AssertFine();
    }

    [Fact]
    public void The_map_editor()
    {
        using var world = new EditorWorld();
        SpeakVietnamese();
        world.Open();
        world.Play(0.5f);
        var check = new ScreenCheck(world);
        // Counts through the key values themselves, which needs Digit1 to Digit8 to follow one
        // another in Key. The eight rounds are labelled "Tool Digit1" to "Tool Digit8".
        for (var tool = Key.Digit1; tool <= Key.Digit8; tool++)
        {
            world.Tap(tool);
            world.Play(0.5f);
            check.See($"Tool {tool}");
        }

        check.AssertFine();
    }

    // Its texts are longer than the English ones.
    private static void SpeakVietnamese()
    {
        // The languages are opened before one is picked from the list. The choice goes by
        // position, so a new order in Languages.All would silently check another language.
        GameContent.OpenLanguages();
        Languages.Selected = Languages.All[1];
    }

    private static BannerData MakeBanner() => new(new Sprite(new Texture(new Picture(9, 5))), "https://example.org/", true, true);

    /// <summary>
    /// Opens the stand's dashboard and from there its shop. Both server answers are set before the
    /// window that asks for them is opened.
    /// </summary>
    private static void SeeEventStand(ScreenCheck check, SignedIn game)
    {
        game.Server.Answer("/get_minigame_diamond_hunter_event_data", 200, "{}");
        // Six offers in slots 0 to 5. With two dollar signs only doubled braces are filled in, so
        // the single ones stay as JSON.
        var offers = Enumerable.Range(0, 6)
            .Select(slot => $$"""{"prizeReferenceId":"d-hat","slotIndex":{{slot}},"cost":90,"amount":3,"startAmount":5}""");
        game.Server.Answer("/event_shop_get_data", 200, $$"""{"prizeDefinitions":[{{string.Join(',', offers)}}]}""");
        ArcadeTemplates.EventStand.Make(SignedIn.Player.Position + new Vector3(9, 0, 0)).Get<ClientNPCController>()!.ShowEventDashboard();
        game.World.Play(0.5f);
        check.See("Event stand");
        game.Click(Languages.Translate("Event shop"));
        // This text comes from amount 3 and startAmount 5 of the offers, so it shows that the
        // answer has arrived and is drawn.
        game.WaitFor("3/5");
        game.World.Play(0.5f);
        check.See("Event shop");
        game.Press(Key.Escape);
    }

    /// <summary>
    /// Checks the profile page, then the game settings at quality 2 and at 0. It neither opens nor
    /// closes the panel, which is the caller's task, and it leaves the quality at 0.
    /// </summary>
    private static void SeeSettings(ScreenCheck check, SignedIn game, SettingsPanel settings)
    {
        settings.OnclickProfile();
        game.World.Play(0.5f);
        check.See("Profile");
        settings.OnclickGameSetting();
        foreach (var quality in (int[])[2, 0])
        {
            settings.SetQuality(quality);
            check.See($"Settings at quality {quality}");
        }
    }
}
