/*
 * Drives the avatar through jumps and through water and checks where it ends up, how it looks and
 * what it costs. Obstacles, water and banks are plain blocks whose layer decides what they mean,
 * and the expected heights follow from their centres and sizes. The last test covers copies of
 * other players, which are judged by their animator or by the depth they are in.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;

namespace Quorrin.Game.Tests.Avatar;

public class JumpAndSwimTests
{
    [Theory]
    [InlineData(0.9f, 0.2f, true)]
    [InlineData(1.5f, 6f, false)]
    public void A_jump_clears_a_fence_but_not_a_terrace(float height, float depth, bool clears)
    {
        using var world = new AvatarWorld();
        // Half the depth is added to the centre so that the front is at z = 3 for both obstacles,
        // however deep they are.
        world.AddBlock(new Vector3(0, height / 2, 3 + depth / 2), new Vector3(10, height, depth), Layers.Structure);
        InputFeed.Press(Key.W);
        world.Play(1.5f);

        world.Tap(Key.Space);
        world.Play(1.5f);
        Assert.Equal(clears, world.Player.Position.Z > 4);
        // This holds in both cases: the player lands on the grass behind the fence or stays on it
        // before the terrace.
        Assert.Equal(0, world.Player.Position.Y, 0.03f);
    }

    [Fact]
    public void The_jump_key_does_nothing_in_the_air()
    {
        using var world = new AvatarWorld();
        var highest = 0f;
        for (var press = 0; press < 15; press++)
        {
            world.Tap(Key.Space);
            highest = MathF.Max(highest, world.Player.Position.Y);
        }

        // Had a second press in the air counted, the height would have grown beyond that of a
        // single jump.
        Assert.InRange(highest, 0.9f, 1.15f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_becomes_busy_or_faints_in_a_jump_comes_down(bool faints)
    {
        using var world = new AvatarWorld();
        world.Tap(Key.Space);
        world.Play(0.1f);
        Assert.True(world.Player.Position.Y > 0.1f);

        if (faints) world.Player.Kill();
        else world.Player.TriggerAction(5);
        world.Play(1);
        Assert.Equal(0, world.Player.Position.Y, 0.03f);
    }

    [Fact]
    public void A_swimmer_is_slow_sunk_and_cannot_jump_until_the_bank()
    {
        using var world = new AvatarWorld(rules => rules.playerAttributesEnabled = true);
        // The surface is at 9.5 + 0.5 = 10. The bank below reaches 9.92 + 0.5 = 10.42 and begins
        // at z = 5, so two seconds of swimming to z = 3 end before it and two more lead onto it.
        world.AddBlock(new Vector3(0, 9.5f, 0), new Vector3(20, 1, 20), Layers.Water);
        world.AddBlock(new Vector3(0, 9.92f, 10), new Vector3(20, 1, 10), Layers.Cells);
        if (TheAudio.Get() == null) TheAudio.Template.Make(Vector3.Zero);
        var ana = world.Player;
        var model = ana.Swimming!.swim_mesh_offset!;
        ana.Position = new Vector3(0, 10.5f, 0);
        ana.Attributes!.AddAttribute(AttributeType.Energy, -50);
        ana.Swimming.swim_energy = 5;
        world.Play(1);
        // Read after a second in the water, so that the difference below covers only the tap and
        // the swim.
        var energy = ana.Attributes.GetAttributeValue(AttributeType.Energy);

        world.Tap(Key.Space);
        Assert.False(ana.IsJumping());
        world.Hold(Key.W, 2);
        Assert.Equal(3, ana.Position.Z, 0.3f);
        Assert.Equal(-0.62f, model.LocalPosition.Y, 0.01f);
        Assert.Equal("stroke.wav", TheAudio.Get()!.GetChannel("steps")!.Clip!.Name);
        // Two seconds at a swim_energy of 5 cost 10.
        Assert.Equal(energy - 10, ana.Attributes.GetAttributeValue(AttributeType.Energy), 1f);

        world.Hold(Key.W, 2);
        Assert.False(ana.IsSwimming());
        Assert.Equal(10.42f, ana.Position.Y, 0.03f);
        Assert.Equal(0, model.LocalPosition.Y);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-0.42f, false)]   // signed in on deep water, and still loading
    public void A_copy_of_another_player_swims_when_its_animator_says_so_or_it_is_in_deep_water(float height, bool animatorSaysSo)
    {
        using var world = new AvatarWorld();
        var ben = AvatarTemplates.Player.Make(new Vector3(1, height, 0)).Get<PlayerCharacter>()!;
        ben.GetBelow<Animator>()!.Set("Swim", animatorSaysSo);
        world.Play(1);

        // Either sign is enough: the first case has the animator's word at height 0, the second
        // only the depth.
        Assert.Equal(-0.62f, ben.Swimming!.swim_mesh_offset!.LocalPosition.Y, 0.01f);
        Assert.NotNull(ben.GetBelow<Ripples>());
    }
}
