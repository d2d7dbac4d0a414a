/*
 * Tests the hub scene from sign-in to leaving it: account texts, backpack and gifts, minting,
 * settings, languages and the quit question. A SignedIn game supplies a world and a server whose
 * replies are set per path, so a test first sets a reply, then acts by key, click or direct call,
 * then plays frames until the result shows. Errors that a reply will cause are announced with
 * ExpectError beforehand. Replies tied to a TaskCompletionSource arrive when the test releases
 * them, which lets other actions happen while a request is still on its way.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using static Quorrin.Game.Tests.Hub.SignedIn;

namespace Quorrin.Game.Tests.Hub;

public class HubTests
{
    [Fact]
    public void Escape_closes_the_quit_question_when_the_hub_arrives_under_it()
    {
        using var game = new SignedIn();
        SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
        game.World.PlayUntil(() => Find.First<LoadingCover>() != null, "the loading cover");
        game.Press(Key.Escape);
        Assert.True(QuitCanvas.IsOpen);
        // Three seconds pass with the question open, time for the hub to arrive while it is
        // showing. The next Escape must still reach the question.
        game.World.Play(3);

        game.Press(Key.Escape);
        Assert.False(QuitCanvas.IsOpen);
        // Waited for only after the question is closed, to show that the interrupted change of
        // scene still finishes and takes its cover away.
        game.World.PlayUntil(() => Find.First<LoadingCover>() == null, "the hub");
    }

    [Fact]
    public void One_cover_leads_home_from_the_pause_menu()
    {
        using var game = new SignedIn().EnterWorld();
        TheUI.Get()!.OnClickPause();
        game.World.Play(0.5f);
        TheUI.Get()!.pause_panel!.Get<PausePanelController>()!.OnYesClick();
        // The condition holds assertions, so they run at each poll and not just at the end. A
        // single moment without a fully opaque cover on top fails the test, including the poll in
        // which the hub is first active.
        game.World.PlayUntil(
            () =>
            {
                var cover = Find.First<LoadingCover>();
                Assert.True(cover is { IsShown: true, Alpha: 1 } && cover.Parent!.Object.GetAllBelow<UIPanel>().TrueForAll(IsBelow));
                return Scenes.ActiveName == SceneNameConfig.MENU_MOBILE_SCENE;

                // Sibling order says something only among children of the same parent, so panels
                // deeper down pass here and are judged through the ancestor they belong to.
                bool IsBelow(UIPanel panel) =>
                    panel.Object.Parent != cover.Object.Parent || panel.Object.SiblingIndex < cover.Object.SiblingIndex;
            },
            "the hub");
    }

    [Fact]
    public void The_hub_shows_the_account_and_what_it_owns_in_the_servers_order()
    {
        using var game = new SignedIn().EnterHub();
        game.WaitFor("120 Points");
        Assert.True(Shows("ana") && Shows("abcd...cdefgh") && Shows("Items: 3, gifts: 1"));
        Assert.Equal(["hoe", "axe", "straw_hat"], Carried);
        Assert.Equal("hoodie", Player.EquipData.GetEquippedItem(EquipSlot.Body)!.item_id);
        // Shorten keeps the first four and last six characters, as in "abcd...cdefgh" above. Seven
        // characters are too few for that and give "N/A".
        Assert.Equal("N/A", AccountTexts.Shorten("abcdefg"));

        game.SetPoints(75);
        // The new number is set before the event goes out, so whatever the event starts already
        // finds 75.
        WonPointUpdateEvent.Trigger();
        game.WaitFor("75 Points");
    }

    [Fact]
    public void The_profile_that_a_silent_server_left_blank_is_there_when_the_settings_open_again()
    {
        using var game = new SignedIn();
        game.Server.Answer("/ref_code", 503, """{"message":"The tide is out"}""");
        game.EnterHub();
        // The failed request has to be over before the reply is replaced. Otherwise the first
        // request could receive the good answer, and opening the settings would prove nothing.
        game.World.AwaitError("The tide is out");

        game.Server.Answer("/ref_code", 200, """{"refCode":"KETTLE","totalRefs":2}""");
        game.Click("Settings");
        game.WaitFor("KETTLE");
    }

    [Fact]
    public void The_avatar_stands_on_the_lawn()
    {
        using var game = new SignedIn().EnterHub();
        // Gives the avatar two seconds to settle, so that a short fall on arrival does not count.
        game.World.Play(2);
        Assert.False(Player.Get<PlayerCharacterAnim>()!.IsShown("Air"));
    }

    [Fact]
    public void The_avatar_turns_when_it_is_dragged_but_not_through_a_window()
    {
        using var game = new SignedIn().EnterHub();
        Home.SettingPanel.Open();
        game.World.Play(0.5f);
        // A cosine of 1 means no turn at all: with the settings open, the drag belongs to the
        // window and not to the avatar.
        Assert.Equal(1, TurnByDrag(), 0.001f);

        Home.SettingPanel.Close();
        game.World.Play(0.5f);
        // A cosine below 0.9 is a turn of more than about 26 degrees, so a slight wobble of the
        // avatar would not pass.
        Assert.InRange(TurnByDrag(), -1, 0.9f);

        // The cosine of the turn.
        float TurnByDrag()
        {
            var before = Player.Transform.Forward;
            // The pointer goes to the middle a frame before the button is pressed, so this first
            // jump is not part of the drag. Only the 120 to the right are.
            InputFeed.MovePointer(Window.Size / 2);
            game.World.Frame();
            InputFeed.Press(Key.Mouse0);
            game.World.Frame();
            InputFeed.MovePointer(Window.Size / 2 + new Vector2(120, 0));
            game.World.Play(0.1f);
            InputFeed.Release(Key.Mouse0);
            game.World.Frame();
            return Vector3.Dot(before, Player.Transform.Forward);
        }
    }

    [Fact]
    public void Only_a_refusal_signs_the_player_out()
    {
        using var game = new SignedIn();
        game.World.ExpectError("No error");
        game.Server.Answer("/account", 503, "");
        game.EnterHub();
        Assert.True(Shows("That did not work"));

        // The same request now fails with 401. The 503 before left the player in the hub with a
        // way to try again, while a refusal has to lead to the sign-in screen.
        game.Server.Answer("/account", 401, "");
        game.Click("Try again");
        game.World.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.LOGIN_SCENE, "the sign-in screen");
    }

    [Fact]
    public void Without_a_server_the_hub_says_so_and_its_buttons_work_again()
    {
        using var game = new SignedIn().EnterHub();
        game.World.ExpectError("No servers");
        game.Server.Answer("/servers", 200, """{"servers":[]}""");
        game.Click("Go to the island");
        game.WaitFor("No servers");

        game.World.ExpectError("The tide is out");
        game.Server.Answer("/servers", 503, """{"message":"The tide is out"}""");
        // Return, not a click: it works only if the focus has stayed on the button and the button
        // accepts presses again after the first failure.
        game.Press(Key.Return);
        game.WaitFor("The tide is out");
        Assert.False(Home.LoadPanel.IsShown);
    }

    [Fact]
    public void Gifts_are_taken_only_when_the_server_agrees_and_a_filter_loses_nothing()
    {
        using var game = new SignedIn().EnterHub();
        Player.InventoryData.AddItemAt("wood", 5, 7, 0, "gathered");
        game.Press(Key.I);
        var backpack = Home.InventoryPanel;
        backpack.filterDropdown.Value = 2;
        // Reads what the slots show, not the data behind them. Empty slots give a null id, which
        // OfType drops.
        Assert.Equal(["straw_hat"],
            Find.All<ItemSlot>().Where(slot => slot.GetParent() == backpack.Inventory).Select(slot => slot.GetItem()?.id).OfType<string>());
        // The filter may hide things on the screen but must not touch the inventory itself, so the
        // wood and the tools are still carried.
        Assert.Equal(["hoe", "axe", "wood", "straw_hat"], Carried);

        game.World.ExpectError("Not now");
        game.Server.Answer("/inventory_update", 500, """{"message":"Not now"}""");
        backpack.GetBelow<Tabs>()!.Value = 1;
        game.Click("Take all");
        game.WaitFor("Not now");
        // After the 500 the gift must still be a gift. Moving it before the server agrees would
        // show it as taken when the server knows nothing of it.
        Assert.Single(Player.GiftData.items);

        game.Server.Answer("/inventory_update", 200, "{}");
        game.Click("Take all");
        game.WaitFor("No gifts today");
        Assert.Equal(["hoe", "axe", "axe", "wood", "straw_hat"], Carried);
        // The request must clear the gift flag and name a slot together. The check is on the end
        // of the line, so the rest of the request may change.
        Assert.Contains(
            game.Server.Asked, line => line.EndsWith("""{"items":[{"inventoryItemId":"4","equipped":false,"gift":false,"slot":12}]}"""));
    }

    [Fact]
    public void A_full_backpack_takes_the_gifts_that_fit_and_says_how_many_stay()
    {
        using var game = new SignedIn();
        game.Server.Answer("/inventory_items", 200, """
            {"items":[
                {"inventoryItemId":"1","itemDefinitionId":"d-axe","gift":true,"slot":1},
                {"inventoryItemId":"2","itemDefinitionId":"d-hat","gift":true,"slot":2},
                {"inventoryItemId":"3","itemDefinitionId":"d-hoe","gift":true,"slot":3}]}
            """);
        game.EnterHub();
        var bag = Player.InventoryData;
        // Fills each slot but slot 0 with one piece of wood, each with its own id. Exactly one of
        // the three gifts then fits.
        for (var slot = 1; slot < bag.size; slot++) bag.AddItemAt("wood", slot, 1, 0, $"{slot}");
        game.Press(Key.I);
        Home.InventoryPanel.GetBelow<Tabs>()!.Value = 1;

        game.Click("Take all");
        game.WaitFor("Your backpack is full. Gifts that stay here: 2");
        // The axe, first in the server's order, gets slot 0, and 3 - 1 = 2 gifts stay behind, the
        // same number as in the message.
        Assert.Equal(("axe", 2), (bag.GetItem(0)!.item_id, Player.GiftData.items.Count));
        // Guards against gifts stored under keys past the end of the backpack, where the data
        // would hold them but no slot would show them.
        Assert.DoesNotContain(bag.items.Keys, slot => slot >= bag.size);
    }

    [Fact]
    public void A_slow_list_does_not_take_off_what_was_put_on_meanwhile()
    {
        using var game = new SignedIn().EnterHub();
        var slow = new TaskCompletionSource();
        game.Server.Answer("/inventory_items", 200, Items, slow.Task);
        var sync = ServerInventory.Sync("ana");
        // Happens while the list is held back. The reply describes the time before, with the hoe
        // not worn, and applying it blindly would take the hoe off again.
        Player.Inventory.EquipItem(Player.InventoryData, 0);
        slow.SetResult();
        game.World.Await(sync);
        Assert.Equal("hoe", Player.EquipData.GetEquippedItem(EquipSlot.Hand)?.item_id);
    }

    [Fact]
    public void A_slow_list_does_not_put_gifts_back_that_were_taken_meanwhile()
    {
        using var game = new SignedIn().EnterHub();
        game.Server.Answer("/inventory_update", 200, "{}");
        var slow = new TaskCompletionSource();
        game.Server.Answer("/inventory_items", 200, Items, slow.Task);
        var sync = ServerInventory.Sync("ana");
        // Entering the hub has already asked once, so a count above 1 means that the slow request
        // has been received. Changing the reply earlier could give this request the quick answer.
        game.World.PlayUntil(() => game.Server.Asked.Count(line => line.Contains("inventory_items")) > 1, "the slow request");
        // From here on the list is answered at once, so that taking the gifts does not wait for
        // the reply that is being held back.
        game.Server.Answer("/inventory_items", 200, Items);
        game.World.Await(ServerInventory.TakeAllGifts("ana"));
        // Now the older list arrives, asked for before the gifts were taken. Sync has to notice
        // that it is out of date and leave the gifts gone.
        slow.SetResult();
        game.World.Await(sync);
        Assert.Empty(Player.GiftData.items);
    }

    [Fact]
    public void A_change_of_clothes_that_the_server_did_not_keep_is_told()
    {
        using var game = new SignedIn().EnterHub();
        game.World.ExpectError("503");
        game.Server.Answer("/inventory_update", 503, "");
        // Putting something on starts a request to the server. Its failure comes back later, so
        // the message is waited for.
        Player.Inventory.EquipItem(0);
        game.WaitFor("Your change of clothes could not be saved");
    }

    [Fact]
    public void Nothing_is_wasted_in_the_hub_which_has_no_hunger_and_no_ground()
    {
        using var game = new SignedIn().EnterHub();
        var own = Player.InventoryData;
        own.AddItem("bread", 1, 90, "baked");
        game.Press(Key.I);
        // The bread lies in slot 2, behind the hoe and the axe. Eating is refused here, since
        // without hunger it would use the bread up for nothing.
        Assert.False(new ActionEat().CanDoAction(Player, Home.InventoryPanel.Inventory.GetSlotByIndex(2)!));

        while (own.HasEmptySlot()) own.AddItem("wood", 20, 0, "gathered");
        // Each slot is taken by now, and the hub has no ground to drop things on. The cookbook
        // must be kept somewhere until there is room, not vanish.
        Player.Inventory.GainItem(ItemData.Get("cookbook"), 1);
        // Takes away the single bread and so frees slot 2. The next sync is expected to put the
        // waiting cookbook there.
        own.RemoveItemAt(2, 1);
        game.World.Await(ServerInventory.Sync("ana"));
        Assert.True(own.IsItemIn("cookbook", 2));
    }

    [Fact]
    public void Minting_says_why_it_failed_and_marks_the_piece_also_after_a_sync_in_between()
    {
        using var game = new SignedIn();
        game.Server.Answer(
            "/inventory_items", 200, """{"items":[{"inventoryItemId":"1","itemDefinitionId":"d-axe","nftConvertible":true}]}""");
        game.EnterHub().Press(Key.I);
        game.World.ExpectError("No error");
        game.Server.Answer("/lazy_mint", 503, "");
        Mint();
        game.WaitFor("Minting");
        // "No error" is the text that the log gets from a failed reply with an empty body. It
        // would only puzzle a player, so it must not reach the screen.
        Assert.False(Shows("No error"));
        game.Click("Try Again");

        var slow = new TaskCompletionSource();
        game.Server.Answer("/lazy_mint", 200, """{"nftItemId":"token"}""", slow.Task);
        Mint();
        // A sync while minting is under way may rebuild the inventory. The reply that follows must
        // mark the piece that is in the inventory then, not one remembered from before.
        game.World.Await(ServerInventory.Sync("ana"));
        slow.SetResult();
        game.WaitFor("Mint successfully");
        // Reads slot 0 afresh after the sync, so a token written to a stale item would be missed
        // here and fail the test.
        Assert.Equal("token", Player.InventoryData.GetItem(0)!.nftitem_id);

        void Mint()
        {
            foreach (var key in (Key[])[Key.Return, Key.DownArrow, Key.Return]) game.Press(key);
        }
    }

    [Fact]
    public void Two_accounts_on_one_machine_keep_their_own_things()
    {
        string folder;
        using (var first = new SignedIn().EnterHub())
        {
            // Kept so that the last part can start a second game on the same folder, as on the
            // same machine.
            folder = first.World.Folder;
            Player.InventoryData.AddItemAt("wood", 5, 7, 0, "gathered");
            first.World.Game.unique_ids["tree_felled"] = 1;
            // Nothing here saves for the first account by hand, so the seven pieces of wood found
            // at the end must have been stored by the game itself.
            first.Click("Log out");

            // The name holds characters that mean something in a path. Save still has to return
            // true for it, so it cannot go into a file name just as it is.
            first.SignInAs("../ben");
            first.EnterHub();
            Assert.DoesNotContain("wood", Carried);
            Assert.Empty(first.World.Game.unique_ids);
            Assert.True(first.World.Manager.Save());
        }

        using var again = new SignedIn("ana", folder).EnterHub();
        Assert.Equal(7, Player.InventoryData.GetItem(5)!.quantity);
    }

    [Fact]
    public void Escape_closes_one_thing_at_a_time_and_then_asks_to_quit()
    {
        using var game = new SignedIn().EnterHub();
        game.Click("Settings");
        Home.SettingPanel.GetAbove<Widget>()!.GetBelow<Tabs>()!.Value = 1;
        Home.SettingPanel.qualityDropdown.Open();

        (bool, bool, float) AfterEscape()
        {
            game.Press(Key.Escape);
            return (Find.First<Popup>() != null, Home.SettingPanel.IsOpen, Time.Scale);
        }

        // The five presses in turn: the dropdown's popup closes, the settings close, the quit
        // question opens and stops time, the question closes and time runs, and the question opens
        // again.
        Assert.Equal([(false, true, 1), (false, false, 1), (true, false, 0), (false, false, 1), (true, false, 0)],
            Enumerable.Range(0, 5).Select(_ => AfterEscape()).ToList());

        // Leaves while the question is open and time stands still. The scale must return to 1, or
        // the next scene would be frozen.
        SceneNav.Leave(SceneNameConfig.LOGIN_SCENE);
        game.World.Frame();
        Assert.Equal(1, Time.Scale);
    }

    [Fact]
    public void Another_language_changes_the_screen_at_once_and_leaves_names_alone()
    {
        // The player's name is an ordinary English word, so a translation that ran over each text
        // on the screen could change it.
        using var game = new SignedIn("Battle");
        GameContent.OpenLanguages();
        game.EnterHub();
        Find.First<LocalizationDropdown>()!.dropdown.Value = 1;
        Assert.Equal(("Ra đảo thôi", "Battle"), (Home.MetaverseButton.Text, Home.Account.Username.Text));

        // Loads the languages again and builds the hub anew, to show that the choice was stored
        // and not just applied to the labels of the old screen.
        Languages.Load();
        game.EnterHub();
        Assert.Equal("Ra đảo thôi", Home.MetaverseButton.Text);
        Find.First<LocalizationDropdown>()!.dropdown.Value = 0;
        Assert.Equal("Go to the island", Home.MetaverseButton.Text);
    }

    [Fact]
    public void A_refusal_that_arrives_with_its_numbers_filled_in_is_translated()
    {
        using var game = new SignedIn();
        GameContent.OpenLanguages();
        Languages.Selected = Languages.All[1];

        // The sentence comes with 150 and 20 already in it, so it cannot be looked up word for
        // word. It must be matched against a text with gaps, and the numbers carried over into the
        // translation.
        Assert.Equal("Cần 150 điểm, mà bạn chỉ có 20.", Languages.Translate("This costs 150 points, and you have 20."));
        // Begins like the sentence above but matches no known text, and so comes back unchanged.
        Assert.Equal("This costs a lot.", Languages.Translate("This costs a lot."));
    }

    [Theory]
    [InlineData(0, 1280, 720)]
    [InlineData(1, 1280, 720)]
    [InlineData(1, 800, 450)]
    public void No_caption_of_the_hub_is_cut(int language, int width, int height)
    {
        using var game = new SignedIn();
        GameContent.OpenLanguages();
        // Language and window size are set before the hub is built, so its layout is made for them
        // from the start.
        Languages.Selected = Languages.All[language];
        Window.SetSize(width, height);
        game.EnterHub().Click("Settings");
        Home.SettingPanel.OnclickGameSetting();
        game.Click("Help");

        // Compares texts rather than a count, so a failure names the captions that do not fit.
        Assert.Empty(Find.All<Label>().Where(label => label.IsCut).Select(label => label.Text));
    }
}
