/*
 * Presses keys and gamepad buttons more often than needed on the island's windows and asserts that
 * no game is replaced, no gold spent and nothing bought unasked. The constructor prepares the
 * server's answers and enters the world; xUnit builds a new instance for each case, so no case
 * sees another's state. Open brings up a window by name, Press taps buttons with time between
 * them, and Chosen tells where the focus ring stands.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Hub;

namespace Quorrin.Game.Tests.Screens;

/// <summary>One press too many costs nothing, on the real screens of the island.</summary>
public sealed class PressTests : IDisposable
{
    /// <summary>
    /// Two JSON members without the braces around them, so that each answer can add its own. In a
    /// string with two dollar signs, three opening braces are one literal brace followed by the
    /// start of the inserted value.
    /// </summary>
    private const string Dates = """ "eventStartDate":"2030-05-30T00:00:00Z","eventEndDate":"2030-06-26T23:59:59Z" """;

    private readonly SignedIn _game = new();

    public PressTests()
    {
        GameTemplates.Register();
        _game.Server.Answer("/get_minigame_diamond_hunter_event_data", 200, $$"""{{{Dates}},"totalDiamondCount":2}""");
        _game.Server.Answer("/minigame_diamond_hunter_get_userdata", 200, """{"diamondIds":["old"]}""");
        _game.Server.Answer("/minigame_slot_machine_get_userdata", 200, """{"availablePlayTurnCount":0,"wonPoint":300}""");
        _game.Server.Answer("/event_shop_buy_item", 200, "{}");
        // The slot numbers 4 and 9 differ from the places 0 and 1 in the list on purpose of the
        // purchase test: a request that sent the place instead of the slot would be noticed.
        _game.Server.Answer("/event_shop_get_data", 200, """
            {"prizeDefinitions":[
                {"prizeReferenceId":"d-hat","slotIndex":4,"cost":800},{"prizeReferenceId":"d-axe","slotIndex":9,"cost":900}]}
            """);
        _game.EnterWorld().AddGround();
    }

    /// <summary>
    /// What the ring stands on, as text to compare: a button's caption, another widget's name, or
    /// an empty string when nothing has the focus.
    /// </summary>
    private static string Chosen => Focus.Current is Button button ? button.Text : Focus.Current == null ? "" : Focus.Current.Name;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The pause menu must stay shut while another window has the focus. If it did open behind the
    /// window, the presses that follow could start or load a game, which would replace the
    /// PlayerData instance.
    /// </summary>
    [Theory]
    [InlineData("Slot machine")]
    [InlineData("Event stand")]
    [InlineData("Hunt dialogue")]
    [InlineData("Check-in dialogue")]
    [InlineData("Event shop")]
    [InlineData("Crafting")]
    [InlineData("Chest")]
    [InlineData("Cooking pot")]
    [InlineData("Shop")]
    [InlineData("Backpack")]
    public void Start_opens_nothing_while_a_window_has_the_keys(string window)
    {
        using var pad = new TestGamepad(_game.World);
        // One piece of gold is less than any ware in the shop case costs, so the presses of South
        // cannot lead to a purchase there, and a changed amount shows up at the end.
        SignedIn.Player.Data.gold = 1;
        var before = PlayerData.Get();
        Open(window, pad);
        // The window has to hold the focus before Start is pressed, or the case would test the
        // bare island.
        _game.World.PlayUntil(() => Focus.IsInWindow, window);
        _game.World.Play(0.3f);

        Press(pad, GamepadButton.Start);
        Assert.False(PausePanel.Get()!.IsVisible());

        Press(pad, GamepadButton.Down, GamepadButton.Down, GamepadButton.Down, GamepadButton.South, GamepadButton.South);
        _game.World.Play(2);
        Assert.Same(before, PlayerData.Get());
        Assert.Equal(1, SignedIn.Player.Data.gold);
    }

    [Fact]
    public void Who_faints_before_a_machine_reads_so_when_it_is_closed()
    {
        var machine = Template.Get("slot_machine")!.Make(SignedIn.Player.Position + Vector3.UnitZ * 9);
        machine.Get<IMinigame>()!.OpenMinigame();
        // The blow falls while the machine is open. Six seconds later the focus must still be
        // inside the machine, and the message must be held back until it is closed.
        SignedIn.Player.Get<PlayerCharacterCombat>()!.TakeDamage(500);
        _game.World.Play(6);
        Assert.True(machine.GetBelow<MachineScreen>()!.Screen.Contains(Focus.Current));
        Assert.False(SignedIn.Shows("You fainted"));

        _game.Press(Key.Escape);
        _game.WaitFor("You fainted");
        Assert.Equal("Load last save", Chosen);
    }

    [Fact]
    public void The_event_stand_and_its_shop_start_on_their_first_offer_and_buy_only_what_was_chosen()
    {
        using var pad = new TestGamepad(_game.World);
        // Holds back the server's answer until SetResult, so that the player can move the ring
        // before the dates arrive.
        var dates = new TaskCompletionSource();
        _game.Server.Answer("/get_minigame_diamond_hunter_event_data", 200, $$"""{{{Dates}}}""", dates.Task);
        Press(pad, GamepadButton.Right);
        ArcadeTemplates.EventStand.Make(SignedIn.Player.Position + Vector3.UnitZ * 9).Get<ClientNPCController>()!.ShowEventDashboard();
        _game.World.Play(0.5f);
        Assert.StartsWith("Diamond hunt", Chosen);

        // The ring moves on while the answer is still pending. When the dates come in and the
        // dashboard is updated, it must stay on the second entry and not jump back to the first.
        Press(pad, GamepadButton.Down);
        dates.SetResult();
        _game.World.Play(0.5f);
        Assert.Equal("Daily check-in", Chosen);

        Press(pad, GamepadButton.Down, GamepadButton.South);
        // The price of the first offer, which shows that the shop's data has arrived.
        _game.WaitFor("800");
        _game.World.Play(0.3f);
        // Three presses in the freshly opened shop, without a move to an offer, must not send a
        // purchase.
        Press(pad, GamepadButton.South, GamepadButton.South, GamepadButton.South);
        Assert.DoesNotContain(_game.Server.Asked, request => request.Contains("buy_item"));

        Press(pad, GamepadButton.Right, GamepadButton.South);
        // Reloads the offers between two choices, so the purchase below has to survive a rebuilt
        // list.
        Find.First<EventShopCanvas>()!.RefreshData();
        _game.World.Play(0.5f);
        Press(pad, GamepadButton.Right, GamepadButton.South);
        _game.WaitFor("It is yours!");
        Press(pad, GamepadButton.South, GamepadButton.South, GamepadButton.South);
        // Exactly one purchase may have been sent, in spite of the three presses after it, and it
        // must name slot 9, the second offer. Assert.Single fails on none as well as on two.
        Assert.EndsWith("""{"slotIndex":9}""", Assert.Single(_game.Server.Asked, request => request.Contains("buy_item")));
    }

    [Theory]
    [InlineData("New game")]
    [InlineData("Load last save")]
    public void A_double_press_in_the_pause_menu_loses_nothing(string entry)
    {
        // Saves first, so that there is a last save to load.
        TheGame.Get()!.Save();
        var before = PlayerData.Get();
        _game.Press(Key.Escape);
        // Goes down until the entry is reached, nine steps at most. If it is never found, the last
        // assertion fails on the name.
        for (var step = 0; step < 9 && Chosen != entry; step++) _game.Press(Key.DownArrow);
        _game.Press(Key.Return);
        _game.Press(Key.Return);
        _game.World.Play(2);
        Assert.Same(before, PlayerData.Get());
        Assert.Equal(entry, Chosen);
    }

    /// <summary>
    /// Opens the named window and leaves it open. A name without a case of its own falls to the
    /// event stand.
    /// </summary>
    private void Open(string window, TestGamepad pad)
    {
        var player = SignedIn.Player;
        switch (window)
        {
            case "Slot machine": Make("slot_machine").Get<IMinigame>()!.OpenMinigame(); break;
            case "Crafting": CraftPanel.Get()!.Show(); break;
            case "Chest": StoragePanel.Get()!.ShowStorage(player, "the chest", 20); break;
            case "Cooking pot": MixingPanel.Get()!.ShowMixing(player, Make("cooking_pot").Get<MixingPot>()!, "the pot"); break;
            case "Backpack": Press(pad, GamepadButton.Back); break;
            case "Shop":
                // Only wares dearer than the single piece of gold that the player is given.
                var goods = ItemData.GetAll().Where(item => item.buy_cost > 1).Take(20);
                var keeper = new SceneObject("Keeper").Add<ShopNPC>(shop => shop.items = [.. goods]);
                EventBus.Raise(new ShopOpened(player, keeper));
                break;
            default:
                Make("event_stand").Get<ClientNPCController>()!.ShowEventDashboard();
                _game.World.Play(0.5f);
                // The place in this list is the number of steps down. "Event shop" is 2, so two
                // presses of Down and one of South; "Event stand" is not in it and gives -1, so
                // nothing is pressed and the dashboard stays as it is.
                var choice = Array.IndexOf(["Hunt dialogue", "Check-in dialogue", "Event shop"], window);
                for (var row = 0; row < choice; row++) Press(pad, GamepadButton.Down);
                if (choice >= 0) Press(pad, GamepadButton.South);
                break;
        }
    }

    private static SceneObject Make(string template) => Template.Get(template)!.Make(SignedIn.Player.Position + Vector3.UnitX);

    /// <summary>
    /// Half a second passes after each button, so the next one acts on what the last one has
    /// brought about.
    /// </summary>
    private void Press(TestGamepad pad, params GamepadButton[] buttons)
    {
        foreach (var button in buttons)
        {
            pad.Tap(button);
            _game.World.Play(0.5f);
        }
    }
}
