/*
 * Plays the four arcade machines and their lobby from the carousel to the saved prize, against a
 * server with prepared replies. The constructor registers the menu scene and gives every machine
 * two turns; a test then sets the result of a play with Answer and goes through Open, which enters
 * the lobby, steps the carousel to the machine and opens it. From there it clicks Play and lets
 * the world run until the screen reaches a state. Machines are given by their index in s_machines,
 * which is also the number of steps to the right in the carousel.
 */
using KorvelEngine;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Hub;

namespace Quorrin.Game.Tests.Minigames;

public sealed class MachineTests : IDisposable
{
    private const string Refusal = """{"message":"No turns."}""";

    /// <summary>
    /// The order must match the carousel: Open takes as many steps as the index says, while Answer
    /// builds the server path from the name at that index.
    /// </summary>
    private static readonly string[] s_machines = ["slot_machine", "wheel_of_fortune", "candy_machine", "egg_grab_machine"];

    private readonly SignedIn _game = new();

    public MachineTests()
    {
        Scenes.Add<ArcadeScene>(SceneNameConfig.MINIGAME_MENU);
        foreach (var machine in s_machines)
            _game.Server.Answer($"/minigame_{machine}_get_userdata", 200, """{"availablePlayTurnCount":2,"wonPoint":300}""");
    }

    /// <summary>
    /// Looked up anew at each use, because entering the menu again builds another lobby.
    /// </summary>
    private static UIMinigameManager Lobby => Find.First<UIMinigameManager>()!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_carousel_stops_at_both_ends_and_keeps_one_machine_alive()
    {
        // The first machine is chosen on entry, so the left arrow has nowhere to go and the count
        // stays at -2.
        Open(0);
        _game.Press(Key.Escape);
        _game.Press(Key.LeftArrow);
        Assert.Equal(-2, MinigameManager.Instance.minigameCount);

        for (var i = 0; i < 5; i++)
            Step();
        // Five cards are in view with the chosen one in the middle. Five steps are tried but three
        // reach the last machine, so the cards hold machines 1, 2 and 3 and then two empty places.
        Assert.Equal(
            ["Wheel of fortune", "Candy machine", "Egg grab", null, null],
            Lobby.MinigameButtonTransforms.Select(card => card.Minigame?.Name));
        Assert.Equal(Lobby.MovePoint, Lobby.MinigameButtonTransforms.Select(card => card.OwnerButton.AnchoredPosition.X));

        OpenChosen();
        // Inactive screens are counted too, so the slot machine opened at the start must be gone
        // and not merely hidden.
        Assert.IsType<UIEggGrabMachineHandle>(Assert.Single(Find.All<MachineScreen>(inactiveToo: true)));
    }

    [Theory]
    [InlineData(401, SceneNameConfig.LOGIN_SCENE)]
    [InlineData(503, SceneNameConfig.MINIGAME_MENU)]
    public void Only_a_refusal_signs_the_player_out(int status, string scene)
    {
        _game.World.ExpectError("No error");
        _game.Server.Answer("/account", status, "");
        SceneNav.Leave(SceneNameConfig.MINIGAME_MENU);

        // Waits for either outcome, the login scene or a toast, so that a wrong one fails at the
        // comparison below and not by running out of time.
        _game.World.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.LOGIN_SCENE || Find.First<Toast>() != null, "the reply");
        Assert.Equal(scene, Scenes.ActiveName);
    }

    [Fact]
    public void The_lobby_learns_who_plays_when_the_server_is_back()
    {
        _game.World.ExpectError("No error");
        _game.Server.Answer("/account", 503, "");
        SceneNav.Leave(SceneNameConfig.MINIGAME_MENU);
        _game.World.PlayUntil(() => Find.First<Toast>() != null, "the complaint");

        // The account is answered now, but the lobby has already failed to load it. Closing a
        // minigame is the moment at which it asks again.
        _game.Server.Answer("/account", 200, """{"id":"ana","username":"Ana Lake"}""");
        OnCloseMinigameEvent.Trigger();
        _game.WaitFor("Ana Lake");
        _game.WaitFor("120 Points");
    }

    [Fact]
    public void The_reels_stop_in_order_on_the_values_of_the_server()
    {
        // The values are 4, 0 and 2, and the reels have to rest at heights 340, -340 and 0 in that
        // order.
        Answer(0, """{"slotValues":[4,0,2],"prizeType":"nothing"}""");
        Open(0);
        var reels = Find.First<UIMinigameSlotMachine>()!.slotRolls;
        _game.Click("Play button");

        // Once the first reel has reached its height, one more frame must still move the third,
        // which shows that they stop one after another.
        _game.World.PlayUntil(() => reels[0].LocalPosition.Y == 340, "the first reel");
        var last = reels[2].LocalPosition.Y;
        _game.World.Frame();
        Assert.NotEqual(last, reels[2].LocalPosition.Y);

        _game.WaitFor("Better luck next time!");
        Assert.Equal([340, -340, 0], reels.Select(reel => reel.LocalPosition.Y));
    }

    [Fact]
    public void Without_turns_the_reels_go_back_to_what_stood_there()
    {
        _game.World.ExpectError("No turns.");
        Answer(0, Refusal, 400);
        Open(0);
        var screen = Find.First<UIMinigameSlotMachine>()!;
        // Remembered before the play, because the reels have to come back to these exact heights
        // when the server refuses.
        var before = screen.slotRolls.Select(reel => reel.LocalPosition.Y).ToArray();

        _game.Click("Play button");
        _game.World.PlayUntil(() => screen.uiPopupInfo.Object.IsActive, "the refusal");
        Assert.Equal(before, screen.slotRolls.Select(reel => reel.LocalPosition.Y));
        // Three different heights make the comparison above telling: reels that were mixed up or
        // all reset to one height would not pass.
        Assert.Equal(3, before.Distinct().Count());
    }

    [Theory]
    [InlineData(0, 350, false)]
    [InlineData(3, 100, false)]
    [InlineData(7, 0, true)]
    public void The_wheel_rests_in_the_won_segment_and_gold_is_saved(int segment, float from, bool isClosedEarly)
    {
        // The rows cover different segments and starting angles, and one leaves the screen during
        // the spin. In every row the prize must be saved and the popup filled.
        Answer(1, $$"""{"slotValues":[{{segment}}],"prizeType":"gold","amount":250}""");
        Open(1);
        var wheel = Find.First<UIMinigameWheelOfFortune>()!;
        wheel.Angle = from;

        _game.Click("Play button");
        // The second click comes while the wheel turns and must not start another spin; a second
        // prize would show as 500 gold below.
        _game.Click("Play button");
        if (isClosedEarly) _game.Press(Key.Escape);
        _game.World.PlayUntil(() => !wheel.panelBlockClick.IsActive, "the end of the spin");

        // Takes the vector from the centre of the wheel to the picture of the won segment. With X
        // given first, Atan2 measures from the upward Y axis: (0, 1) gives 0 degrees and (1, 0)
        // gives 90. The picture may rest up to 20 degrees to either side, with 0.01 for rounding.
        var picture = wheel.wheelPrize.Object.GetChild(segment).GetChild(0).Position - wheel.wheelPrize.Position;
        Assert.InRange(float.RadiansToDegrees(MathF.Atan2(picture.X, picture.Y)), -20.01f, 20.01f);
        Assert.Equal("Congratulation! You got 250 gold", wheel.uiPopupInfo.textInfo.Text);
        // Unload drops the player data in memory, so the gold compared next has to come from what
        // was saved.
        PlayerData.Unload();
        Assert.Equal(250, PlayerData.OpenAccount("ana").GetPlayerCharacter("ana").gold);
    }

    [Theory]
    [InlineData(0, "1,1,1", false)]
    [InlineData(0, "1,1,1", true)]
    [InlineData(1, "5", true)]
    [InlineData(2, "3", false)]
    [InlineData(2, "3", true)]
    public void Gold_from_any_machine_is_saved_once_and_told_also_to_who_has_left(int machine, string slots, bool hasLeft)
    {
        Answer(machine, $$"""{"slotValues":[{{slots}}],"prizeType":"gold","amount":250}""");
        Open(machine);
        _game.Click("Play button");
        if (machine == 2) TurnKnob();
        // A player who leaves is told by a toast. The machine is then opened again, since a screen
        // that is built anew must not pay the same prize a second time.
        if (hasLeft)
        {
            _game.Press(Key.Escape);
            _game.World.PlayUntil(() => Find.All<Label>().Exists(label => label.Text.EndsWith(": 250 gold")), "the toast");
            OpenChosen();
        }
        else if (machine == 2)
        {
            // The candy machine needs one more action: its prize lies in a capsule that has to be
            // clicked before the amount is shown.
            _game.World.PlayUntil(() => Find.First<UICandyMachineHandle>()!.elipsePrize.Object.IsActive, "the capsule");
            _game.Click("Capsule");
            _game.WaitFor("250");
        }

        // Get may return null, and a comparison of null with 0 is false, so the wait simply goes
        // on until the account is there and holds gold.
        _game.World.PlayUntil(() => PlayerData.Get()?.GetPlayerCharacter("ana").gold > 0, "the gold");
        // Eight more seconds give a second payment time to happen, so that exactly 250 means the
        // gold was added once.
        _game.World.Play(8);
        PlayerData.Unload();
        Assert.Equal(250, PlayerData.OpenAccount("ana").GetPlayerCharacter("ana").gold);
    }

    [Fact]
    public void An_item_is_named_also_to_who_has_left()
    {
        // The prize carries just the reference hat, which is matched with the _id of a definition;
        // the name told is that definition's name.
        _game.Server.Answer("/inventory_definitions", 200, """{"definitions":[{"_id":"hat","assetId":"straw_hat","name":"Straw hat"}]}""");
        Answer(1, """{"slotValues":[2],"prizeType":"item","prizeReferenceId":"hat","amount":1}""");
        Open(1);
        _game.Click("Play button");
        _game.Press(Key.Escape);
        _game.World.PlayUntil(() => Find.All<Label>().Exists(label => label.Text == "Wheel of fortune: Straw hat"), "the toast");
    }

    /// <summary>
    /// The replies are well formed but do not fit the screen, such as one value for three reels or
    /// no slotValues at all, or they are refusals. Each must end in a popup with the given words;
    /// the prize without an amount counts as none and gives Better luck next time!
    /// </summary>
    [Theory]
    [InlineData(0, 200, """{"slotValues":[1],"prizeType":"point","amount":5}""", "Congratulation! You got 5 point")]
    [InlineData(0, 200, """{"slotValues":[1,1,9],"prizeType":"Point"}""", "Better luck next time!")]
    [InlineData(1, 200, """{"slotValues":[8],"prizeType":"item","prizeReferenceId":"new","amount":1}""", "<color=red>item</color>")]
    [InlineData(2, 200, """{"prizeType":"point","amount":5}""", "Congratulation! You got 5 point")]
    [InlineData(0, 400, Refusal, "No turns.")]
    [InlineData(1, 400, Refusal, "No turns.")]
    [InlineData(2, 400, Refusal, "No turns.")]
    [InlineData(3, 400, Refusal, "No turns.")]
    public void What_a_machine_cannot_show_is_told_and_it_plays_again(int machine, int status, string reply, string text)
    {
        if (status != 200) _game.World.ExpectError("No turns.");
        Answer(machine, reply, status);
        Open(machine);
        var popup = Find.First<MachineScreen>()!.uiPopupInfo;

        // The second round proves that the first left the machine playable. The count of requests
        // must equal the round, so each click on Play asks the server once.
        for (var play = 1; play <= 2; play++)
        {
            _game.Click("Play button");
            if (machine == 2) TurnKnob();
            _game.World.PlayUntil(() => popup.Object.IsActive, "the popup");
            Assert.Contains(text, popup.textInfo.Text);
            _game.Click("OK");
            Assert.Equal(play, _game.Server.Asked.Count(request => request.Contains("_play")));
        }
    }

    [Fact]
    public void The_crane_brings_the_nearest_egg_and_a_second_press_does_nothing()
    {
        Answer(3, """{"amount":75}""");
        Open(3);
        var screen = Find.First<UIEggGrabMachineHandle>()!;
        // Both calls come before a frame has passed, so the second finds the grab already begun.
        // The single play request at the end shows that it had no effect.
        screen.Grab();
        screen.Grab();

        _game.World.PlayUntil(() => screen.crane.turnCount == 1, "the claw at an egg");
        // The egg that was taken is the one that is no longer enabled in the list. The claw has to
        // hang within 2 units of it, and the prize picture must show its sprite.
        var egg = screen.crane.listEggs.Single(egg => !egg.Enabled);
        Assert.Equal(egg.AnchoredPosition.X, screen.crane.craneImage.AnchoredPosition.X, 2f);

        _game.WaitFor("75");
        Assert.Same(egg.Sprite, screen.EggGrabANM.Main.Sprite);
        _game.Click("OK");
        Assert.True(screen.crane.isPickUp && !screen.isGrab);
        Assert.Single(_game.Server.Asked, request => request.Contains("_play"));
    }

    /// <summary>
    /// Typing 5 is cut to 2, the most that can be paid here; from -a1 just the digit is kept; x
    /// leaves the field empty.
    /// </summary>
    [Theory]
    [InlineData("5", "2")]
    [InlineData("-a1", "1")]
    [InlineData("x", "")]
    public void The_field_takes_digits_up_to_what_can_be_paid(string typed, string shown)
    {
        _game.Server.Answer($"/minigame_slot_machine_buyturn?requestTurnToBuy={shown}", 200, """{"createdCount":1}""");
        Open(0);
        _game.Click("Get more");
        var panel = Find.First<UIMinigameSlotMachine_UIBuyTurn>()!;
        // maxTurnToBuy rises above 0 once the balance is in. Typing before that would be measured
        // against a limit not yet known.
        _game.World.PlayUntil(() => panel.maxTurnToBuy > 0, "the balance");

        panel.inputfieldTurnToBuy.Text = "";
        Focus.Set(panel.inputfieldTurnToBuy);
        InputFeed.Type(typed);
        _game.World.Frame();
        Assert.Equal(shown, panel.inputfieldTurnToBuy.Text);

        panel.buttonBuyTurn.Click();
        // The second click meets a purchase under way, so one request is expected; with an empty
        // field there is nothing to buy and none is sent.
        panel.buttonBuyTurn.Click();
        _game.World.PlayUntil(() => panel.buttonBuyTurn.IsInteractable, "the purchase");
        Assert.Equal(shown == "" ? 0 : 1, _game.Server.Asked.Count(request => request.Contains("buyturn")));
    }

    [Fact]
    public void A_press_on_the_number_of_turns_buys_none_with_a_gamepad()
    {
        Open(0);
        using var pad = new TestGamepad(_game.World);
        _game.Click("Get more");
        var panel = Find.First<UIMinigameSlotMachine_UIBuyTurn>()!;
        _game.World.PlayUntil(() => panel.maxTurnToBuy > 0, "the balance");

        Focus.Set(panel.inputfieldTurnToBuy);
        // Neither the first nor the second press on the focused field may buy. The half second
        // after them gives a request time to appear before the list is searched.
        pad.Tap(GamepadButton.South);
        pad.Tap(GamepadButton.South);
        _game.World.Play(0.5f);
        Assert.DoesNotContain(_game.Server.Asked, request => request.Contains("buyturn"));
        Assert.True(panel.inputfieldTurnToBuy.HasFocus);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_buying_turns_Return_plays_them(bool isBoughtByClick)
    {
        _game.Server.Answer("/minigame_slot_machine_buyturn?requestTurnToBuy=1", 200, """{"createdCount":1}""");
        Answer(0, """{"slotValues":[4,0,2],"prizeType":"nothing"}""");
        Open(0);
        _game.Click("Get more");
        var panel = Find.First<UIMinigameSlotMachine_UIBuyTurn>()!;
        _game.World.PlayUntil(() => panel.maxTurnToBuy > 0, "the balance");

        Focus.Set(panel.inputfieldTurnToBuy);
        InputFeed.Type("1");
        _game.World.Frame();
        // In both cases Return is the key pressed; the flag chooses whether the focus is on the
        // buy button or still in the number field.
        Focus.Set(isBoughtByClick ? panel.buttonBuyTurn : panel.inputfieldTurnToBuy);
        PressReturn();
        Assert.False(panel.buttonBuyTurn.IsInteractable, "It is buying.");
        _game.World.PlayUntil(() => panel.buttonBuyTurn.IsInteractable, "the purchase");

        // The second one closes the message.
        PressReturn();
        PressReturn();
        // An enabled buy button means that no purchase is running, and a disabled play button that
        // a play has begun: the last Return went to Play and not to another purchase.
        Assert.True(panel.buttonBuyTurn.IsInteractable, "It buys nothing more.");
        Assert.False(panel.context.buttonPlay.IsInteractable, "It plays.");

        // Time passes before the key and just one frame after it, so the checks that follow a call
        // see the state right after the press, such as a purchase still waiting for its reply.
        void PressReturn()
        {
            _game.World.Play(0.7f);
            InputFeed.Type(new Typed(TypedKind.Key, Key.Return, KeyModifiers.None));
            _game.World.Frame();
        }
    }

    private void Answer(int machine, string reply, int status = 200) =>
        _game.Server.Answer($"/minigame_{s_machines[machine]}_play", status, reply);

    /// <summary>
    /// Waits for the points before stepping, so that the lobby is loaded, and at the end for the
    /// number of turns, the 2 that the constructor prepared.
    /// </summary>
    private void Open(int machine)
    {
        SceneNav.Leave(SceneNameConfig.MINIGAME_MENU);
        _game.WaitFor("120 Points");
        for (var i = 0; i < machine; i++)
            Step();
        OpenChosen();
        _game.WaitFor("2");
    }

    // The lobby composes a slot machine ahead, whose button says "Play" too.
    private void OpenChosen()
    {
        Lobby.PlayButton.Click();
        _game.World.Play(0.3f);
    }

    /// <summary>
    /// Waits until the carousel has come to rest, so that the next press is not lost. At the end of
    /// the row nothing moves and the wait has to end as well, which the carousel test relies on.
    /// </summary>
    private void Step()
    {
        _game.Press(Key.RightArrow);
        _game.World.PlayUntil(() => Lobby.isFinishSwitch, "the carousel");
    }

    /// <summary>
    /// The candy machine asks for its knob after Play, so the prompt must have appeared before the
    /// click.
    /// </summary>
    private void TurnKnob()
    {
        _game.WaitFor("Turn the knob!");
        _game.Click("Knob");
    }
}
