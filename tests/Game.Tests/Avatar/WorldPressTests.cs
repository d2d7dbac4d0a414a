/*
 * Checks what a press of the mouse, the action key, a gamepad button or the on-screen prompt does
 * in the world, above all while the player still has seeds or a fence in hand. Most tests follow
 * one path: Take puts something in the player's hand, Put or the world's own methods place a
 * target, a press is sent, and Describe turns the player's state into a few words to compare. The
 * hand comes before the target, because Take itself clicks in the world for "sowing". Where the
 * prompt matters, UsePrompt is added to the screen, and FloorAt finds the ground that lies behind
 * it.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.ChatSystem;
using KorvelEngine.Editor;
using KorvelEngine.UsernameSystem;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Panels;
using Quorrin.Game.Tests.Work;

namespace Quorrin.Game.Tests.Avatar;

public class WorldPressTests
{
    /// <summary>
    /// Where presses go. Put sets beds and plants at X = 3 instead, so a press here lands half a
    /// unit off their centre and must still mean them.
    /// </summary>
    private static readonly Vector3 s_place = new(2.5f, 0, 4);

    // What is pressed, what is in the hand ("sowing" is seeds that are left after a first bed), and whether it is a double click.
    [Theory]
    [InlineData("lawn", "", false, "walks")]
    [InlineData("lawn", "sowing", false, "walks and sows on")]
    [InlineData("soil", "sowing", false, "places and sows on")]
    [InlineData("soil", "sowing", true, "places and sows on")]
    [InlineData("soil behind a lamp", "seeds", false, "places and sows on")]
    [InlineData("soil behind a lamp", "sowing", false, "places and sows on")]
    [InlineData("seedling", "sowing", false, "walks and sows on")]
    [InlineData("ripe plant", "sowing", false, "uses carrot_plant_3")]
    [InlineData("market_stall", "sowing", false, "uses Keeper")]
    [InlineData("market_stall", "seeds", false, "stays and sows on")]
    [InlineData("horse", "sowing", false, "uses horse")]
    [InlineData("pebbles", "sowing", false, "uses pebbles")]
    [InlineData("pebbles", "", true, "uses pebbles")]
    [InlineData("tree", "sowing", false, "walks and sows on")]
    [InlineData("tree", "axe", false, "fells tree")]
    [InlineData("tree", "", false, "uses tree")]
    [InlineData("lawn", "fence", false, "places")]
    [InlineData("lawn", "fence", true, "places")]
    public void A_press_means_one_thing(string there, string inHand, bool isDouble, string meant)
    {
        // The seeds come first in the bag because Take looks for them in slot 0 of the bar. An axe
        // is held from the start, and Take has nothing to do for it.
        using var world = new WorkWorld("carrot_seeds*3 wood*4", holds: inHand == "axe" ? "axe" : "hoe");
        Take(world, inHand);
        Put(world, there);

        // Lawn and soil are pressed at ground level, other targets a little above it, where their
        // bodies are.
        var pressed = s_place + Vector3.UnitY * (there is "lawn" || there.StartsWith("soil") ? 0 : 0.25f);
        // At the stall the press goes to the keeper's upper body. Whether the keeper or the stall
        // answers is part of the case.
        world.Click(there == "market_stall" ? Find.First<ShopNPC>()!.Position + Vector3.UnitY : pressed);
        if (isDouble) world.Tap(Key.Mouse0);
        // Read without further play, while the player is still on the way, because the targets
        // that Describe looks at belong to a deed not yet done.
        Assert.Equal(meant, Describe(world));
    }

    // 0.4 s between two presses may have been 0.2 when each picture takes as long.
    [Theory]
    [InlineData(0.2f, 2, "places")]
    [InlineData(0.02f, 20, "walks")]
    public void On_the_way_to_a_far_spot_a_double_click_does_not_give_up_the_fence_but_a_second_click_does(
        float frame, int framesBetween, string meant)
    {
        using var world = new WorkWorld("wood*4");
        Take(world, "fence");
        // Far enough that the player is still walking when the second press comes.
        world.PointAt(new Vector3(2.5f, 0, 8));
        for (var press = 0; press < 2; press++)
        {
            InputFeed.Press(Key.Mouse0);
            Loop.Frame(frame);
            InputFeed.Release(Key.Mouse0);
            // Fills up the time between the presses. Counting the frame of the press itself, both
            // cases take 0.4 s: 2 frames of 0.2 or 20 of 0.02. Only the length of a frame differs,
            // and with it the meaning of the second press.
            if (press == 0) for (var i = 1; i < framesBetween; i++) Loop.Frame(frame);
        }

        Assert.Equal(meant, Describe(world));
    }

    // Where the press goes on the screen: what one sees there is behind a tree that has faded.
    [Theory]
    [InlineData("player", "lawn", "axe", "walks")]
    [InlineData("player", "sea", "axe", "fells tree")]
    [InlineData("player", "sea", "", "uses tree")]
    [InlineData("player", "next crown", "axe", "fells next tree")]
    [InlineData("chest", "chest", "axe", "uses chest")]
    [InlineData("chest", "crown", "axe", "fells tree")]
    public void Through_a_faded_tree_a_press_goes_to_things_of_use_and_near_ground(
        string hidden, string pressed, string inHand, string meant)
    {
        using var world = new WorkWorld(holds: inHand);
        var chest = hidden == "chest" ? world.Build("chest", new Vector3(-2.4f, 0, 1)) : null;
        // The tree stands on the side of the camera, in front of the player or of the chest, and
        // therefore fades.
        var tree = world.Put("tree", chest == null ? new Vector3(0.25f, 0, -2.5f) : new Vector3(-1.56f, 0, -2.6f));
        // A second tree for the presses on a crown. Its own name lets Describe tell which of the
        // two was meant.
        if (pressed.Contains("crown")) world.Put("tree", chest == null ? new(0.4f, 0, 1.2f) : new(-3, 0, 4)).Name = "next tree";
        // Reaches from Z = 2 to 102, so the spot that is lawn in the first case lies under water
        // in the others.
        if (pressed == "sea") world.AddBlock(new Vector3(0, 0.1f, 52), new Vector3(100, 0.2f, 100), Layers.Water);
        world.Play(1);
        // Every case rests on the tree having faded, so this is made sure of before the press.
        Assert.True(tree.GetBelow<Quorrin.Engine.Drawing.Renderer>()!.Opacity < 1);

        world.Click(pressed switch
        {
            "chest" => chest!.Position + Vector3.UnitY * 0.4f,
            "crown" => tree.Position + Vector3.UnitY * 2.2f,
            "next crown" => new Vector3(0.4f, 2, 1.2f),
            _ => new Vector3(0.5f, 0, 5),
        });
        Assert.Equal(meant, Describe(world));
    }

    [Fact]
    public void Over_a_low_rock_a_press_reaches_what_one_sees_there()
    {
        using var world = new WorkWorld();
        world.Put("rock", new Vector3(1.5f, 0, 2));
        var lawn = new Vector3(2.15f, 0, 7);
        world.Click(lawn);
        // The target is compared, not the player's position, since the walk has only begun.
        Assert.Equal(0, Vector3.Distance(lawn, world.Player.Walk.Target), 0.1f);

        var thing = world.AddThing(lawn);
        world.PointAt(lawn);
        Assert.Same(thing, PlayerControlsMouse.Get()!.GetPointedThing());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void With_seeds_left_a_held_button_or_finger_leads_the_avatar(bool isMobile)
    {
        using var world = new WorkWorld("carrot_seeds*3", holds: "hoe");
        // Set before the seeds are taken, so that taking, pressing and releasing all happen under
        // the same setting.
        App.IsMobile = isMobile;
        Take(world, "sowing");
        world.PointAt(new Vector3(3, 0, 3));
        InputFeed.Press(Key.Mouse0);
        world.Frame();
        // The pointer moves while the button is down, which makes the press a lead and not a click
        // on a spot for the seed.
        world.PointAt(new Vector3(5, 0, 5));
        world.Play(2.5f);
        InputFeed.Release(Key.Mouse0);
        world.Frame();
        // Past the 5 that was pointed at: the spot under the resting pointer moves on with the
        // view.
        Assert.True(world.Player.Position.X > 6);
        Assert.True(world.Player.IsBuildMode());
        // After a mouse button is released the walk goes on to its last target, but lifting a
        // finger ends it.
        Assert.Equal(!isMobile, world.Player.Walk.IsUnderWay);
    }

    [Fact]
    public void With_seeds_left_the_key_uses_what_is_at_hand()
    {
        using var world = new WorkWorld("carrot_seeds*3");
        UsePrompt.AddTo(world.Screen);
        Take(world, "sowing");
        world.Put("horse", world.Player.Position + Vector3.UnitX * 1.5f);
        // The prompt has to be offered although the player is still in build mode. The key is only
        // pressed once that is sure.
        Assert.True(Find.Object("Prompt")!.IsActive);
        world.Tap(Key.LeftControl);
        world.PlayUntil(() => world.Menu.Contains("Ride"), "the menu of the horse");
        // Using the horse ends the sowing, so the player is not left with a seed in hand behind
        // the menu.
        Assert.False(world.Player.IsBuildMode());
    }

    [Fact]
    public void With_seeds_left_a_gamepad_takes_what_is_at_hand_and_Return_is_free_for_the_chat()
    {
        using var world = new WorkWorld("carrot_seeds*3");
        // Declared after the world and so disposed of before it, as `using` works in reverse
        // order.
        using var pad = new TestGamepad(world);
        Take(world, "sowing");
        var refusals = 0;
        world.Crafting.onSpotRefused.Add(() => refusals++);
        world.Tap(Key.Return);
        // If Return still confirmed the spot for the seed, the crafting would have been asked to
        // build here and could have refused.
        Assert.Equal(0, refusals);

        world.Put("pebbles", world.Player.Position + Vector3.UnitX);
        pad.Tap(GamepadButton.South);
        // The pebbles may yield either item, so both are counted.
        world.PlayUntil(() => world.Count("pebble") + world.Count("stone") > 0, "a stone in the bag");
    }

    [Fact]
    public void The_key_does_what_the_prompt_offers()
    {
        using var world = new WorkWorld();
        UsePrompt.AddTo(world.Screen);
        // The chest is behind the player at 1.9, the news ahead at 3. What matters is that the
        // prompt and the key settle on the same one.
        world.Build("chest", new Vector3(0, 0, -1.9f));
        world.Put("island_news", new Vector3(0, 0, 3));
        world.Player.FaceTorward(Vector3.UnitZ);
        world.Play(1);
        Assert.Contains(Find.Object("Prompt")!.GetAllBelow<Label>(), label => label.Text == "Open");

        world.Player.InteractWithNearest();
        Assert.Equal("chest", world.Player.GetAutoSelectTarget()?.Name);
    }

    [Fact]
    public void A_double_click_on_the_prompt_uses_what_it_names_once_and_not_the_thing_behind_it()
    {
        using var world = new WorkWorld();
        UsePrompt.AddTo(world.Screen);
        var named = AddCounted(new Vector3(1.6f, 0, 0));
        world.Player.FaceTorward(Vector3.UnitX);
        world.Play(1);
        // The place of the prompt on the screen is known only once it is shown, so the thing
        // behind it can be added no earlier than this.
        var prompt = Find.Object("Prompt")!.Get<Widget>()!.ScreenArea.Center;
        var behind = AddCounted(FloorAt(world, prompt));
        world.Play(0.5f);

        world.ClickAt(prompt, thenWait: 0.1f);
        world.ClickAt(prompt, thenWait: 2);
        // One use from two clicks, and none for the thing whose ground lies under the same pixel.
        // Either click passing through the prompt would raise the second number.
        Assert.Equal((1, 0), (named(), behind()));

        // Adds a thing and returns a function that reads its counter. Each call has a counter of
        // its own, which goes on counting after the method has returned.
        Func<int> AddCounted(Vector3 at)
        {
            var uses = 0;
            world.AddThing(at).onUse.Add(_ => uses++);
            return () => uses;
        }
    }

    // At ten pictures a second, the prompt may look around in the very frame of the first press.
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void On_a_slow_machine_a_double_click_on_the_prompt_presses_its_key_once(int picturesBefore)
    {
        using var world = new WorkWorld();
        UsePrompt.AddTo(world.Screen);
        world.AddThing(new Vector3(1.6f, 0, 0)).onUse.Add(static _ => { });
        world.Player.FaceTorward(Vector3.UnitX);
        world.Play(1);
        // One or two slow frames beforehand shift the moment at which the prompt looks around
        // against the moment of the press.
        for (var picture = 0; picture < picturesBefore; picture++) world.Frame(0.1f);
        InputFeed.MovePointer(Find.Object("Prompt")!.Get<Widget>()!.ScreenArea.Center);
        for (var click = 0; click < 2; click++)
        {
            // Press and release are fed without a frame between them, so both clicks wait in the
            // input before the next picture is made.
            InputFeed.Press(Key.Mouse0);
            InputFeed.Release(Key.Mouse0);
        }

        var presses = 0;
        for (var picture = 0; picture < 8; picture++)
        {
            world.Frame(0.1f);
            // Counts the frames in which the key reads as pressed, over 0.8 s, so a press delayed
            // by some frames is found as well.
            if (Input.IsPressed(Key.LeftControl)) presses++;
        }

        Assert.Equal(1, presses);
    }

    [Theory]
    [InlineData("bed", 1, 0, 2)]
    [InlineData("lawn", 2, 1, 1)]
    public void While_one_sows_a_double_click_on_the_prompt_means_a_bed_behind_it_or_else_what_it_names(
        string behind, int seedsLeft, int stones, int beds)
    {
        using var world = new WorkWorld("carrot_seeds*3", holds: "hoe");
        UsePrompt.AddTo(world.Screen);
        // The first bed has used one of three seeds, so two are left and one bed exists when the
        // clicks come.
        Take(world, "sowing");
        world.Put("pebbles", world.Player.Position + 1.3f * Vector3.UnitX);
        world.Player.FaceTorward(Vector3.UnitX);
        world.PointAt(new Vector3(4, 0, 0));
        world.Play(1);
        var prompt = Find.Object("Prompt")!.Get<Widget>()!.ScreenArea.Center;
        // With a bed behind the prompt the click sows there: seeds fall from 2 to 1, the pebbles
        // stay and there are two beds. Over lawn the prompt gets its way: a stone is gained, and
        // both seeds and the one bed remain.
        if (behind == "bed") Construction.Create(ConstructionData.Get("soil")!, FloorAt(world, prompt));
        world.Play(0.1f);

        world.ClickAt(prompt, thenWait: 0.1f);
        world.ClickAt(prompt, thenWait: 4);
        Assert.Equal((seedsLeft, stones), (world.Count("carrot_seeds"), world.Count("pebble") + world.Count("stone")));
        Assert.Equal(beds, Soil.GetAll().Count);
    }

    [Fact]
    public void No_prompt_of_a_wet_bed_keeps_a_click_from_the_next_one()
    {
        using var world = new WorkWorld(holds: "watering_can");
        UsePrompt.AddTo(world.Screen);
        // Watered at once, so this bed needs nothing more from the can, while the bed built behind
        // the prompt below is dry.
        world.Build("soil", 0.8f * Vector3.UnitX).Get<Soil>()!.Water();
        world.Player.FaceTorward(Vector3.UnitX);
        world.Play(1);
        var prompt = Find.Object("Prompt")!.Get<Widget>()!.ScreenArea.Center;
        var next = world.Build("soil", FloorAt(world, prompt)).Get<Soil>()!;

        world.ClickAt(prompt, thenWait: 3);
        Assert.True(next.IsWatered());
    }

    [Fact]
    public void A_button_that_is_held_and_the_wheel_pass_over_the_prompt()
    {
        using var world = new WorkWorld();
        UsePrompt.AddTo(world.Screen);
        world.AddThing(new Vector3(1.6f, 0, 0), new ActionSleep());
        world.Play(1);
        world.PointAt(new Vector3(-3, 0, 3));
        InputFeed.Press(Key.Mouse0);
        world.Play(0.3f);
        var prompt = Find.Object("Prompt")!.Get<Widget>()!.ScreenArea.Center;
        InputFeed.MovePointer(prompt);
        world.Frame();
        // The button was pressed away from the prompt, so moving onto the prompt must go on
        // leading the player, now to the ground behind it.
        Assert.Equal(0, Vector3.Distance(FloorAt(world, prompt), world.Player.Walk.Target), 0.3f);

        InputFeed.Release(Key.Mouse0);
        world.Frame();
        var zoom = world.Camera.current_zoom;
        // Looked up again because the player has walked in the meantime and the prompt may have
        // moved on the screen.
        InputFeed.MovePointer(Find.Object("Prompt")!.Get<Widget>()!.ScreenArea.Center);
        InputFeed.TurnWheel(Vector2.UnitY);
        world.Frame();
        Assert.NotEqual(zoom, world.Camera.current_zoom);
    }

    [Fact]
    public void No_key_levels_a_fresh_bed_but_a_click_offers_it()
    {
        using var world = new WorkWorld(holds: "hoe");
        UsePrompt.AddTo(world.Screen);
        var bed = world.Build("soil", Vector3.UnitZ);
        world.Play(1);
        Assert.Null(Find.Object("Prompt"));
        world.Tap(Key.LeftControl);
        world.Play(0.5f);
        // An empty text means that no menu is open. The key must stay without effect where no
        // prompt is shown.
        Assert.Equal("", world.Menu);

        // The click is the deliberate way to the same bed, and there the menu has to offer the
        // levelling.
        world.Click(bed.Position);
        world.Play(0.5f);
        Assert.Equal("Level it", world.Menu);
    }

    [Theory]
    [InlineData(false, 1.2f, "soil")]
    [InlineData(true, 1.2f, "pebbles")]
    [InlineData(false, -0.7f, "soil")]
    [InlineData(true, -0.7f, "pebbles")]
    public void The_key_takes_what_lies_beside_or_behind_when_a_bed_needs_nothing(bool isWet, float ahead, string meant)
    {
        using var world = new WorkWorld(holds: "watering_can");
        var bed = world.Build("soil", 0.8f * Vector3.UnitZ);
        // The bed at 0.8 is nearer than the pebbles in each case, about 1.39 away when ahead and
        // 0.99 when behind. So it is the watering that decides, not the distance.
        world.Put("pebbles", new(0.7f, 0, ahead));
        world.Player.FaceTorward(Vector3.UnitZ);
        if (isWet) bed.Get<Soil>()!.Water();
        world.Play(0.5f);
        Assert.Equal(meant, WorldPress.FindAtHand(world.Player)?.Name);
    }

    [Theory]
    [InlineData("dog", true)]
    [InlineData("wolf", false)]
    public void An_animal_waits_while_its_menu_is_open_unless_it_attacks(string kind, bool waits)
    {
        using var world = new WorkWorld();
        var animal = world.Put(kind, 1.2f * Vector3.UnitZ).Get<Character>()!;
        ActionSelector.Get()!.Show(world.Player, animal.GetSelectable(), animal.Position);
        var there = animal.Position;
        animal.MoveTo(there + Vector3.UnitX);
        world.Play(1);
        // The dog must not have moved at all and its menu must still be open. For the wolf it is
        // enough that one of the two no longer holds.
        Assert.Equal(waits, animal.Position == there && world.Menu != "");

        ActionSelector.Get()!.Hide();
        world.Play(1);
        // Once the menu is closed the dog has to move as well, which shows that it was only held
        // up.
        Assert.NotEqual(there, animal.Position);
    }

    [Fact]
    public void A_click_on_a_name_leaves_the_seedling_on_the_bed_that_was_chosen_for_it()
    {
        using var world = new WorkWorld("carrot_seeds*3", holds: "hoe");
        Talk.AddTo(world.Screen);
        Take(world, "sowing");
        var bed = world.Build("soil", new Vector3(3, 0, 9)).Position;
        // An object that stands in for another player, needed only to carry a name label that can
        // be clicked.
        var friend = new SceneObject("Friend") { Position = new Vector3(-2, 0, 5) };
        var name = Find.First<UIPlayerUsernameDisplayManager>()!.Take(friend);
        name.textUsername.Text = "Ben";
        world.Click(bed);
        // Comes 0.1 s after the click on the bed or little more, while the player is still on the
        // way there.
        world.ClickAt(name.Frame.ScreenArea.Center, thenWait: 0.1f);
        Assert.Equal("places and sows on", Describe(world));
        // The preview of the plant must stay on the chosen bed and not jump to the ground behind
        // the name.
        Assert.Equal(bed, world.Crafting.GetCurrentBuildable()!.Position);
    }

    [Theory]
    [InlineData("sowing", "lawn")]
    [InlineData("sowing", "soil")]
    [InlineData("fence", "lawn")]
    public void While_one_sows_or_builds_an_item_that_is_dragged_onto_the_ground_is_laid_down_there(string inHand, string ground)
    {
        using var world = new WorkWorld("carrot_seeds*3 wood*4 stone", holds: "hoe");
        Take(world, inHand);
        Put(world, ground);
        // Counted after Take, since sowing has used one seed by then. The stone's landing must not
        // cost another.
        var seeds = world.Count("carrot_seeds");
        var spot = s_place with { X = 3 };
        // Slot 2 holds the stone, after the seeds and the wood. On soil the spot is the middle of
        // the bed, where a release of the button could be taken for sowing.
        world.Drag(ItemWorld.At(world.Bar, 2), world.At(spot));
        world.PlayUntil(() => WorkWorld.CountLying("stone") == 1, "the stone on the ground");
        Assert.Equal(0, Vector3.Distance(spot, Item.GetAll()[0].Position), 0.5f);
        Assert.Equal((seeds, true), (world.Count("carrot_seeds"), world.Player.IsBuildMode()));
    }

    [Fact]
    public void Who_lays_down_the_last_seeds_sows_no_more()
    {
        using var world = new WorkWorld("carrot_seeds*3", holds: "hoe");
        Take(world, "sowing");
        world.Drag(ItemWorld.At(world.Bar, 0), world.At(s_place with { X = 3 }));
        // Take has sown one of the three, so the two that are left lie on the ground and the bag
        // has none to go on with.
        world.PlayUntil(() => WorkWorld.CountLying("carrot_seeds") == 2, "the seeds on the ground");
        world.Play(0.1f);
        Assert.False(world.Player.IsBuildMode());
    }

    [Fact]
    public void The_prompt_shows_and_presses_the_key_that_the_controls_have()
    {
        using var world = new WorkWorld();
        UsePrompt.AddTo(world.Screen);
        // Changed after the prompt has been added, so the prompt has to read the key from the
        // controls and not rely on a fixed one.
        PlayerControls.Get()!.action_key = Key.F;
        world.Build("chest", Vector3.UnitZ * 1.5f);
        var prompt = Find.Object("Prompt")!;
        Assert.Equal("F", prompt.GetBelow<KeyCap>()!.Text);

        world.ClickAt(prompt.Get<Widget>()!.ScreenArea.Center);
        world.PlayUntil(StoragePanel.Get()!.IsFullyVisible, "the chest to open");
    }

    private static Vector3 FloorAt(WorkWorld world, Vector2 pixel)
    {
        // Follows the ray through the pixel down to height 0. With the camera 10 high and a
        // direction of -0.5 in Y, the distance is -10 / -0.5 = 20, and 10 - 0.5 * 20 = 0. The ray
        // must point downwards, as a level one never meets the ground.
        var ray = world.Camera.GetCam()!.RayThrough(pixel);
        return ray.At(-ray.Origin.Y / ray.Direction.Y);
    }

    /// <summary>
    /// Brings the player into the state a case names. "fence" starts building, "seeds" stops with
    /// the first seed in hand, and "sowing" goes on until one bed is sown and the next seed is
    /// ready. Other words change nothing.
    /// </summary>
    private static void Take(WorkWorld world, string inHand)
    {
        if (inHand == "fence") world.Crafting.StartCraftingOrBuilding(ConstructionData.Get("fence")!);
        if (inHand is "sowing" or "seeds")
        {
            world.ClickAt(ItemWorld.At(world.Bar, 0));
            world.Choose("Sow");
        }

        if (inHand != "sowing") return;

        // To the left of the player and away from the spots that are pressed later, so that the
        // first bed does not get in their way.
        var bed = new Vector3(-1, 0, 1);
        Construction.Create(ConstructionData.Get("soil")!, bed);
        world.Play(0.2f);
        world.Click(bed);
        // The preview in the hand is a Plant too, so ghosts are left out. Only a real plant
        // together with build mode means that the first seed is in the ground and the next one is
        // up.
        world.PlayUntil(() => Plant.GetAll().Exists(plant => !Buildable.IsGhost(plant)) && world.Player.IsBuildMode(), "the next seed");
        // Build mode may be back before the sowing movement has ended, and a press during it would
        // not be a fair start for the case.
        world.PlayUntil(() => !world.Player.IsDoingAction(), "the end of the first");
    }

    private static void Put(WorkWorld world, string there)
    {
        // "soil behind a lamp" begins with "soil" and so gets its bed here too. The chain below
        // then adds only what stands on the bed or in front of it.
        var isBed = there.StartsWith("soil") || there is "seedling" or "ripe plant";
        if (isBed) Construction.Create(ConstructionData.Get("soil")!, s_place with { X = 3 });
        if (there is "seedling" or "ripe plant")
            Plant.Create(PlantData.Get("carrot_plant")!, s_place with { X = 3 }, there == "seedling" ? 0 : 2);
        else if (there == "soil behind a lamp")
            Catalogues.Get().Prop.First(prop => prop.name == "lamp").prefab.Make(new(2.3f, -MapPlace.PivotDepthOf(State.Prop), 3));
        else if (there is not ("lawn" or "soil")) world.Put(there, s_place);
        world.Play(0.6f);
    }

    private static string Describe(WorkWorld world)
    {
        var player = world.Player;
        // The order matters: a target to fell or use comes first, then a spot to build on, and a
        // walk counts as "walks" only if none of these explains it. "stays" is what remains.
        var deed = player.GetAutoAttackTarget() is { } felled ? $"fells {felled.Name}"
            : player.GetAutoSelectTarget() is { } used ? $"uses {used.Name}"
            : world.Crafting.ClickedBuild() ? "places"
            : player.IsAutoMove() ? "walks" : "stays";
        // A fence in hand is also a current buildable, so only one that has a Plant counts as
        // sowing. A press on the lawn with seeds left gives "walks and sows on", with a fence just
        // "places".
        var isSowing = world.Crafting.GetCurrentBuildable() is { } ghost && ghost.Object.Has<Plant>();
        return isSowing ? $"{deed} and sows on" : deed;
    }
}
