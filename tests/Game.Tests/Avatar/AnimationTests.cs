/*
 * Checks which animation the avatar plays, and what changes with it: face, held tool and animator
 * flags. Each test makes an AvatarWorld, triggers something by key or by a direct call, plays some
 * time and compares the result. Most comparisons go through StateOf, which gives the name of the
 * state that the lowest layer is in or heading for. As it shows a single moment, tests about a
 * sequence sample it in a loop.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;

namespace Quorrin.Game.Tests.Avatar;

public class AnimationTests
{
    [Fact]
    public void Who_stands_for_13_seconds_makes_gestures_and_none_twice_running()
    {
        using var world = new AvatarWorld();
        world.Play(10);
        // The short walk has to start the wait afresh. Ten seconds before it and 13 after would
        // otherwise be far more than a gesture needs, and Idle would be over.
        world.Hold(Key.W, 0.2f);
        world.Play(13);
        Assert.Equal("Idle", StateOf(world));

        var seen = new List<string>();
        for (var time = 0f; time < 120; time += 0.5f)
        {
            // Five frames of 0.1 seconds make one step of 0.5, so the state is sampled 240 times
            // in 120 seconds. A state is noted when it differs from the last one noted.
            for (var frame = 0; frame < 5; frame++) world.Frame(0.1f);
            if (seen.LastOrDefault() != StateOf(world)) seen.Add(StateOf(world));
        }

        // One that came twice would leave fewer changes than fit into the time.
        float[] seconds = world.Player.Animation!.idleAnimationDurations;
        Assert.All(seen, state => Assert.StartsWith("Idle_", state));
        // The last digit of a state's name is its index into the durations: a name ending in 2
        // adds the third one. A gesture played twice in a row is noted once, so its second
        // duration would be missing from the 120 seconds.
        Assert.True(seen.Sum(state => seconds[state[^1] - '0']) >= 119.5f);
    }

    [Fact]
    public void A_single_gesture_is_never_played()
    {
        using var world = new AvatarWorld();
        // With one gesture to choose from, any second one would be a repeat. After 14 seconds,
        // when a gesture is otherwise due, the avatar still stands idle.
        world.Player.Animation!.idleTriggers = ["Idle_00"];
        world.Play(14);
        Assert.Equal("Idle", StateOf(world));
    }

    [Fact]
    public void An_emote_changes_the_face_until_the_player_walks_on()
    {
        using var world = new AvatarWorld();
        var laugh = world.Player.GetBelow<AvatarFace>()!.Object.FindChild("Eyes.Laugh")!;
        world.Player.Emotions!.PlayEmotion(EmotionType.Clap);
        world.Play(0.5f);
        Assert.Equal(("Clap", true), (StateOf(world), laugh.IsActive));

        world.Hold(Key.W, 0.2f);
        Assert.Equal(("Walk", false), (StateOf(world), laugh.IsActive));
    }

    [Fact]
    public void The_hand_lets_the_hoe_go_for_a_meal()
    {
        using var world = new AvatarWorld();
        GameTemplates.Register();
        var ana = world.Player;
        ana.EquipData.EquipItem(EquipSlot.Hand, "hoe", 1, "hoe");
        world.Play(0.5f);
        // The same object is looked at during and after the meal, so the hoe has to be hidden and
        // shown again, not replaced. The check covers its parents too, as switching off one of
        // them also hides it.
        var hoe = ana.Inventory.GetEquippedItemMesh(EquipSlot.Hand)!.Object;
        ana.Inventory.EatItem(ana.InventoryData.AddItem("apple", 2, 1, "apples"));
        world.Play(0.5f);
        Assert.Equal(("Eat", true, false), (StateOf(world), ana.GetBelow<AvatarHands>()!.IsEating, hoe.IsActiveInHierarchy));

        world.Play(2);
        Assert.Equal(("Idle", false, true), (StateOf(world), ana.GetBelow<AvatarHands>()!.IsEating, hoe.IsActiveInHierarchy));
    }

    [Fact]
    public void Who_pauses_while_running_stands_still_in_the_flags_that_others_get()
    {
        using var world = new AvatarWorld();
        var animator = world.Player.GetBelow<Animator>()!;
        // The key stays down through the pause. The flag has to drop because of the pause, not
        // because the player let go.
        InputFeed.Press(Key.W);
        world.Play(0.5f);
        Assert.True(animator.IsSet("Move"));

        world.Game.Pause();
        world.Frame();
        Assert.False(animator.IsSet("Move"));
    }

    [Fact]
    public void An_angler_casts_once_whatever_happens_until_the_bite()
    {
        using var world = new AvatarWorld();
        var pond = world.AddThing(new Vector3(0, 0, 3)).Object.Add<ItemProvider>(spot =>
        {
            spot.items = [ItemData.Get("fish")!];
            spot.nb_item = 1;
        });
        world.Player.FishItem(pond, 1);
        world.Play(1.2f);
        world.Tap(Key.Space);

        var states = new List<string>();
        // Ends when the fishing does, and records one state for each frame until then.
        while (world.Player.IsFishing())
        {
            states.Add(StateOf(world));
            world.Frame();
        }

        // What came before the jump is dropped, and Distinct keeps each name where it first
        // appears. Another cast after the landing would add a name between Land and Fish.
        Assert.Equal(["Jump", "Fall", "Land", "Fish"], states.SkipWhile(state => state != "Jump").Distinct());
    }

    [Fact]
    public void Who_gets_out_of_bed_does_not_jump()
    {
        using var world = new AvatarWorld();
        world.Player.Sleep(new ActionSleep());
        // Starts a hop in the middle of sleep. It must not replace the Sleep state, nor leave the
        // avatar off its place when it gets up, which the check of z at the end covers.
        world.Player.Get<AvatarVault>()!.Begin(new Vector3(0, 0.4f, 1), 0.2f);
        world.Play(1.5f);
        Assert.Equal("Sleep", StateOf(world));

        world.Tap(Key.Space);
        // A jump state may be short, so each of 60 frames is checked and not just the last.
        for (var frame = 0; frame < 60; frame++)
        {
            Assert.Equal("Idle", StateOf(world));
            world.Frame();
        }

        Assert.Equal(0, world.Player.Position.Z, 0.1f);
    }

    /// <summary>
    /// The animator gives a hash, so the name is found by comparing it with the states of layer 0.
    /// First throws if none of them matches.
    /// </summary>
    private static string StateOf(AvatarWorld world)
    {
        var animator = world.Player.GetBelow<Animator>()!;
        return animator.Plan!.Layers[0].States.First(state => state.Hash == animator.GetNextState(0).Hash).Name;
    }
}
