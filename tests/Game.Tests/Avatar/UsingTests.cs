/*
 * Checks how the avatar uses things: picking, fishing, sleeping, brushing past, and being chosen
 * by the pointer or the action key, along with the objects that bring new items into the world.
 * Every test builds its own AvatarWorld, which `using` disposes of at the end, sets things up in
 * it, feeds it clicks, keys or direct calls, and lets time pass with Frame, Play or PlayUntil
 * before it looks at the result. The lengths of play are therefore part of what is checked. Knock
 * counts how often an action ran, and Plant makes apple trees that share one identity.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Drawing;

namespace Quorrin.Game.Tests.Avatar;

public class UsingTests
{
    private static readonly Vector3 s_spot = new(2, 0, 6);
    /// <summary>
    /// Lies at (2, 2, 6), two units above the foot, so that the pointer has to find the crown and
    /// not the ground at the trunk.
    /// </summary>
    private static readonly Vector3 s_crown = s_spot + new Vector3(0, 2, 0);

    [Fact]
    public void A_fruit_tree_is_outlined_walked_to_and_picked_bare_and_grows_again()
    {
        using var world = new AvatarWorld();
        var tree = Plant();
        var apple = ItemData.Get("apple")!;
        world.PointAt(s_crown);
        Assert.True(tree.GetBelow<Renderer>()!.IsOutlined);
        Assert.NotNull(Selectable.GetNearestAutoInteract(s_spot, 1));

        var told = new List<string>();
        EventBus.Listen<PlayerMessage>(world.Player, message => told.Add(message.Text));
        // One click more than there are apples. The fourth must add neither an apple nor a
        // message, so the bag and the list both end at three.
        for (var click = 0; click < 4; click++)
        {
            world.Click(s_crown);
            world.Play(2.5f);
        }

        Assert.InRange(Vector3.Distance(world.Player.Position, s_spot), 0.5f, 1.5f);
        Assert.Equal(3, world.Player.Inventory.CountItem(apple));
        Assert.Equal(["+1 Apple", "+1 Apple", "+1 Apple"], told);
        // A bare tree is no longer offered for automatic use, and a single renderer below it means
        // that no fruit is drawn any more.
        Assert.Null(Selectable.GetNearestAutoInteract(s_spot, 1));
        Assert.Single(tree.GetAllBelow<Renderer>());

        // The player stands at most 1.5 from the trunk, so three units to the side of the player
        // the pointer is off the tree.
        world.PointAt(world.Player.Position - Vector3.UnitX * 3);
        Assert.False(tree.GetBelow<Renderer>()!.IsOutlined);

        // As when its part of the island is loaded anew.
        tree.DestroyNow();
        // Plant gives this tree the same UID as the destroyed one. Only through that can the new
        // provider know that it was picked bare and start without an apple.
        var again = Plant().Get<ItemProvider>()!;
        world.Frame();
        Assert.False(again.HasItem());

        // The speed grows with the spawn time itself, so the wait stays equally short whatever
        // value the provider has.
        world.Game.SetGameSpeedMultiplier(again.item_spawn_time * 3600);
        world.PlayUntil(again.HasItem, "the next apple");
    }

    [Theory]
    [InlineData(SelectableType.Interact, true, true)]
    [InlineData(SelectableType.InteractBound, true, true)]
    [InlineData(SelectableType.CantInteract, true, false)]
    [InlineData(SelectableType.CantSelect, false, false)]
    public void A_click_runs_the_first_automatic_action_that_applies(SelectableType type, bool isSelected, bool isUsed)
    {
        using var world = new AvatarWorld();
        // The first knock refuses, the second applies and the third would apply too. Counts of 0,
        // 1, 0 thus show that a refusal is passed over and that the search ends at the first
        // match.
        Knock[] knocks = [new() { Applies = false }, new(), new()];
        var thing = world.AddThing(s_spot, knocks);
        var selects = 0;
        var uses = 0;
        thing.type = type;
        thing.onSelect.Add(() => selects++);
        thing.onUse.Add(_ => uses++);

        world.Click(s_spot + Vector3.UnitY * 0.5f);
        world.Play(3);
        Assert.Equal([0, isUsed ? 1 : 0, 0], knocks.Select(knock => knock.Count));
        // CantInteract is the case that parts the two counters: the thing is selected once and
        // used zero times.
        Assert.Equal((isSelected ? 1 : 0, isUsed ? 1 : 0), (selects, uses));
    }

    [Fact]
    public void Whoever_is_near_enough_takes_no_step_at_a_low_frame_rate_either()
    {
        using var world = new AvatarWorld();
        var knock = new Knock();
        var thing = world.AddThing(new Vector3(0, 0, 1.5f), knock);
        world.Player.InteractWith(thing, thing.Position);
        // At the walking speed of 4, a single frame of 0.1 s would carry the player 0.4 forward,
        // well outside the 0.05 allowed below, so even one needless step shows.
        for (var frame = 0; frame < 5; frame++) world.Frame(0.1f);
        Assert.Equal(1, knock.Count);
        Assert.InRange(world.Player.Position.Z, -0.05f, 0.05f);
    }

    [Fact]
    public void The_pointer_takes_what_is_in_front_and_nothing_behind_a_house()
    {
        using var world = new AvatarWorld();
        var mouse = PlayerControlsMouse.Get()!;
        var point = new Vector3(2, 1.3f, 3);
        // The unit vector from the camera to the point. Things set along it lie behind one another
        // on the screen, whatever the angle of the camera.
        var sight = Vector3.Normalize(point - world.Camera.Position);
        var front = world.AddThing(point with { Y = 0 });
        var back = world.AddThing((point + sight * 3) with { Y = 0 });
        world.PointAt(point);
        // The thing behind is hit by the pointer as well, so being hovered is not enough: the
        // mouse has to pick the front one out of both.
        Assert.True(back.IsHovered());
        Assert.Same(front, mouse.GetPointedThing());

        // Three units nearer to the camera on the same line, a block of the Structure layer covers
        // both things, and neither may be reached through it.
        world.AddBlock(point - sight * 3, Vector3.One, Layers.Structure);
        world.Frame();
        Assert.Null(mouse.GetPointedThing());
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void Brushing_past_a_thing_uses_it_only_if_it_asks_for_that(bool isAutomatic, int uses)
    {
        using var world = new AvatarWorld();
        var knock = new Knock();
        world.AddThing(new Vector3(0.6f, 0, 3), knock).AutoAction = isAutomatic;
        world.Player.MoveTo(new Vector3(0, 0, 8));
        world.Player.UpdateMoveTo(new Vector3(0, 0, 8));   // straight on, without a way round
        world.Play(3);
        Assert.Equal(uses, knock.Count);
        // Using the thing must not end the walk. Eight units at speed 4 take two of the three
        // seconds, so the goal is reached in either case.
        Assert.Equal(8, world.Player.Position.Z, 0.3f);
    }

    [Fact]
    public void The_action_key_prefers_a_thing_to_the_surface_beside_it()
    {
        using var world = new AvatarWorld();
        var pond = new Knock();
        var chest = new Knock();
        world.AddThing(new Vector3(1.9f, 0, 0), pond).type = SelectableType.InteractSurface;
        world.AddThing(new Vector3(0, 0, 3), chest);
        // The nearest of the three, but without an action. Had the key chosen it, the chest would
        // not have been used.
        world.AddThing(new Vector3(-1, 0, 0));
        world.Tap(Key.LeftControl);
        world.Play(1);
        Assert.Equal((0, 1), (pond.Count, chest.Count));
    }

    [Theory]
    [InlineData(0, 1, "keeper")]
    [InlineData(1, 0, "tomato")]
    public void The_action_key_means_whom_one_faces_and_not_the_fruit_beside(float x, float z, string meant)
    {
        using var world = new AvatarWorld();
        world.AddThing(new Vector3(0, 0, 1.45f), new Knock()).Object.Name = "keeper";
        // The tomato is nearer, about 1.33 away against 1.45 for the keeper, but some 56 degrees
        // off when the player faces the keeper. Distance alone would give the wrong answer in that
        // case.
        Item.Create(ItemData.Get("tomato")!, new Vector3(1.1f, 0, 0.75f), 1).Object.Name = "tomato";
        world.Player.FaceTorward(new Vector3(x, 0, z));
        // Gives the player time to finish turning, because the choice below depends on the
        // direction faced.
        world.Play(0.5f);

        world.Player.InteractWithNearest();
        Assert.Equal(meant, world.Player.Walk.SelectTarget?.Name);
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void A_step_cancels_an_action_with_a_bar_and_no_other(bool hasBar, int effects)
    {
        using var world = new AvatarWorld();
        var done = 0;
        if (hasBar) world.Player.TriggerProgressAction(1, () => done++);
        else world.Player.TriggerAction(1, () => done++);
        // Comes while the first action is still running and has to be ignored. If it ran, the sum
        // would be 10 or more instead of 0 or 1.
        world.Player.TriggerAction(0.1f, () => done += 10);

        world.Hold(Key.W, 0.5f);
        world.Play(1);
        Assert.Equal(effects, done);
        // Only the action with a bar lets the player go. The other keeps the player on the spot
        // although the key is held.
        Assert.Equal(hasBar, world.Player.Position.Z > 0.01f);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Only_who_stands_still_catches_a_fish_and_casting_again_changes_nothing(bool fidgets, int caught)
    {
        using var world = new AvatarWorld();
        var fish = ItemData.Get("fish")!;
        var pond = world.AddThing(s_spot).Object.Add<ItemProvider>(spot =>
        {
            spot.items = [fish];
            spot.nb_item = 3;
        });
        world.Player.FishItem(pond, 1);
        world.Play(1);
        // The second cast falls into the first. It must neither bring a second fish nor prevent
        // the one that is due.
        world.Player.FishItem(pond, 1);
        // B takes as long as A but does not move the player, so the two cases differ in the step
        // alone.
        world.Hold(fidgets ? Key.A : Key.B, 0.2f);
        world.Play(2.3f);
        // What the bag gains the pond loses: (1, 2) after a catch and (0, 3) after fidgeting.
        Assert.Equal((caught, 3 - caught), (world.Player.Inventory.CountItem(fish), pond.GetNbItem()));
        Assert.False(world.Player.IsFishing());
    }

    [Theory]
    [InlineData(Key.S)]
    [InlineData(Key.Space)]
    public void Sleep_hurries_the_clock_until_the_sleeper_moves_or_gets_up(Key key)
    {
        using var world = new AvatarWorld();
        world.Player.Sleep(new ActionSleep());
        world.Play(1);
        Assert.Equal(8, world.Game.GetGameTimeSpeed());

        world.Hold(key, 0.2f);
        Assert.Equal(1, world.Game.GetGameTimeSpeed());
    }

    [Fact]
    public void Who_quits_in_bed_stands_beside_it_the_next_time()
    {
        using var world = new AvatarWorld();
        GameTemplates.Register();
        var bed = Construction.Create(ConstructionData.Get("bed")!, new Vector3(0, 0, 1.5f)).Get<Selectable>()!;
        world.Play(0.2f);
        bed.actions.OfType<ActionSleep>().Single().DoAction(world.Player, bed);
        // The height shows that the player is really up on the bed. Without this wait the check
        // for the ground at the end would pass for someone who never lay down.
        world.PlayUntil(() => world.Player.Position.Y > 0.3f, "the hop into bed");
        world.Play(1);
        world.Player.StopSleep();

        world.Player.LeaveBed();
        world.Play(0.5f);
        Assert.Equal(0, world.Player.Position.Y, 0.03f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Coming_near_again_wakes_only_what_the_distance_put_to_rest(bool wholeObject)
    {
        using var world = new AvatarWorld();
        var thing = world.AddThing(s_spot);
        var running = thing.Object.Add<Spawner>();
        // Switched off before the thing is put to rest, so waking the thing must not switch it on.
        var resting = thing.Object.Add<Spawner>(spawner => spawner.Enabled = false);
        thing.SetActive(false, wholeObject);
        Assert.False(running.IsActiveAndEnabled);
        Assert.Null(Selectable.GetNearest(s_spot, 1));

        thing.SetActive(true, wholeObject);
        Assert.Equal((true, false), (running.IsActiveAndEnabled, resting.Enabled));
        Assert.Same(thing, Selectable.GetNearest(s_spot, 1));
    }

    [Fact]
    public void A_spawner_stocks_its_patch_up_to_its_limit_and_rests_in_a_pause()
    {
        using var world = new AvatarWorld();
        var stone = ItemData.Get("stone")!;
        var spawner = world.Add<Spawner>(at: new Vector3(20, 0, 0));
        spawner.spawn_data = [stone];
        spawner.spawn_max = 2;
        spawner.spawn_radius = 5;
        // The speed is scaled by the interval, which brings the first stone within 1.2 s and would
        // bring the second during the pause if the pause did not hold.
        world.Game.SetGameSpeedMultiplier(spawner.spawn_interval * 3600);
        world.Play(1.2f);
        world.Game.Pause();
        world.Play(2);
        Assert.Equal(1, SObject.CountSceneObjects(stone, spawner.Position, 5.1f));

        world.Game.Unpause();
        world.Play(5);
        // Five seconds are enough for several more stones, so the limit of two is what ends it.
        // This count takes in the whole scene and would also find a stone outside the patch.
        Assert.Equal(2, SObject.CountSceneObjects(stone));
    }

    private static SceneObject Plant()
    {
        var tree = FruitTreeTemplates.Apple.Make(s_spot);
        tree.Get<UniqueID>()!.SetUID("old apple tree");
        return tree;
    }

    /// <summary>
    /// An action that does nothing but count its runs. A test can make it refuse by setting Applies
    /// to false, which CanDoAction hands on.
    /// </summary>
    private sealed class Knock : AAction
    {
        public bool Applies = true;
        public int Count;

        public override bool CanDoAction(PlayerCharacter character, Selectable select) => Applies;
        public override void DoAction(PlayerCharacter character, Selectable select) => Count++;
    }
}
