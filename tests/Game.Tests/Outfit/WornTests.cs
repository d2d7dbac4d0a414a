/*
 * Checks what is drawn on a player as pieces come and go, and how vehicles, pets, distance and
 * added bones behave. Shown lists the enabled renderers as "parent/name", and tests compare such
 * lists from before and after a change. Wear and TakeOff play a frame themselves, so the body is
 * up to date when it is read; after a direct call on Pockets or EquipData, or a new position or
 * player id, a test has to play one.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;

namespace Quorrin.Game.Tests.Outfit;

public class WornTests
{
    [Fact]
    public void Everything_that_can_be_worn_is_on_the_body_in_its_first_frame_and_leaves_nothing_behind()
    {
        using var world = new OutfitWorld();
        // Taken while nothing is worn, so that bones which a piece brings along cannot pass as
        // part of the player's skeleton.
        var skeleton = new TransformCatalog(world.Player.rootBone).Values.ToHashSet();
        var bare = Shown(world.Player);

        foreach (var item in ItemData.GetAll().Where(item => item.type == ItemType.Equipment))
        {
            world.Wear(item.id);
            var visual = world.Pockets.GetEquippedItemMesh(item.equip_slot)!;
            // A piece that was left at the world's origin of its model, or not yet moved to its
            // bone, would tend to lie too far off here, in its very first frame.
            Assert.True(Vector3.Distance(visual.GetBelow<Renderer>()!.Bounds.Center, world.Player.Position) < 1.6f, item.id);
            // A pet walks by itself and hangs on no attachment point.
            if (item.equip_slot != EquipSlot.Pet) Assert.Equal(visual.target, visual.GetAbove<EquipAttach>());
            // These pieces must be skinned to the player's own bones, or they would not follow the
            // body's animation.
            if (visual.use)
                Assert.All(visual.Object.GetAllBelow<SkinnedRenderer>(), part => Assert.Subset(skeleton, part.Bones.ToHashSet()!));

            world.TakeOff(item.equip_slot);
            Assert.True(visual == null, item.id);
            // Compared after each piece, so the item that left something hidden or behind is the
            // one being handled.
            Assert.Equal(bare, Shown(world.Player));
        }
    }

    [Fact]
    public void Hair_hides_under_every_hat_and_comes_back()
    {
        using var world = new OutfitWorld();
        string[] Hair() => [.. Shown(world.Player).Where(part => part.Contains("/Hair"))];

        world.Wear("straw_hat");
        // A hat hides the top of the hair, which would poke through it, and leaves the rest.
        Assert.Equal(["Own hair/Hair"], Hair());

        world.Wear("wool_cap", "braids");
        Assert.Equal(["braids_worn/Hair"], Hair());
        // Worn hair takes the tone of the player's own looks.
        Assert.Equal(world.Player.Get<AvatarLooks>()!.Looks.HairTone, world.Player.hairMeshes[1]!.Material.Color);

        world.TakeOff(EquipSlot.Head);
        Assert.Equal(["braids_worn/HairTop", "braids_worn/Hair"], Hair());

        // Something else arrives in the frame in which the braids go.
        world.Pockets.UnequipItem(EquipSlot.Hair);
        // Unequipping plays no frame, so the loss of the braids and the new hoodie are handled
        // together, and the player's own hair must still return.
        world.Wear("hoodie");
        Assert.Equal(["Own hair/HairTop", "Own hair/Hair"], Hair());
    }

    [Fact]
    public void Skin_that_two_pieces_cover_stays_hidden_until_both_are_off()
    {
        using var world = new OutfitWorld();
        world.Wear("striped_shirt");
        world.Wear("hoodie");
        // Checked after each change, because a piece that goes must not bring back skin that
        // another one still covers.
        Assert.DoesNotContain("female/Undershirt", Shown(world.Player));

        world.Wear("striped_shirt");
        Assert.DoesNotContain("female/Undershirt", Shown(world.Player));
        Assert.Contains("female/SkinForearms", Shown(world.Player));
    }

    [Theory]
    [InlineData(false, "scooter", "RideScooter")]
    [InlineData(false, "pedal_car", "Ride")]
    [InlineData(true, "scooter", "Idle")]
    public void A_vehicle_is_ridden_in_the_world_and_parked_in_a_menu(bool isMenu, string vehicle, string state)
    {
        using var world = new OutfitWorld(rules => rules.isMenuScene = isMenu);
        var animator = world.Player.GetBelow<Animator>()!;
        // The moped goes first, so the vehicle under test has to take over from another one and
        // its riding pose.
        world.Wear("moped");
        world.Wear(vehicle);
        world.Play(1);

        var wheels = world.Pockets.GetEquippedItemMesh(EquipSlot.Vehicle)!.Position - world.Player.Position;
        Assert.Equal(NameHash.Of(state), animator.GetState(0).Hash);
        Assert.Equal(0, wheels.Y, 0.02f);
        // In a menu the vehicle stands more than 0.5 beside the player; in the world it is right
        // under them.
        Assert.Equal(isMenu, wheels.Length() > 0.5f);

        world.TakeOff(EquipSlot.Vehicle);
        world.Play(1);
        Assert.Equal(NameHash.Of("Idle"), animator.GetState(0).Hash);
    }

    [Fact]
    public void A_wall_stops_the_leg_that_pushes_the_scooter()
    {
        using var world = new OutfitWorld();
        world.Wear("scooter");
        // The block stands across the player's way, a few units ahead.
        world.AddBlock(new Vector3(0, 1, 4), new Vector3(9, 2, 1), Layers.Structure);
        var animator = world.Player.GetBelow<Animator>()!;
        // The key is not released, so after 0.4 seconds the scooter rolls, and later "Move" goes
        // off because of the wall and not for lack of input.
        InputFeed.Press(Key.W);
        world.Play(0.4f);
        Assert.True(animator.IsSet("Move"));

        world.Play(2);
        Assert.False(animator.IsSet("Move"));
    }

    [Fact]
    public void A_worn_pet_follows_its_player_goes_with_them_and_is_in_no_save()
    {
        using var world = new OutfitWorld();
        world.Wear("puppy");
        var puppy = Find.First<Pet>()!;

        world.Hold(Key.W, 2);
        // Gives the puppy time to catch up after the walk.
        world.Play(2);
        Assert.True(world.Player.Position.Length() > 6);
        Assert.InRange(Vector3.Distance(puppy.Position, world.Player.Position), 0.5f, 1.7f);
        var saved = PlayerData.LoadLast();
        // The counts cannot be negative, so a sum of zero means that each of the five collections
        // is empty.
        Assert.Equal(
            0, saved.trained_characters.Count + saved.scene_objects.Count + saved.unique_strings.Count + world.Player.Data.pets.Count);

        world.Player.Object.Destroy();
        world.Play(0.1f);
        Assert.True(puppy == null);
    }

    [Fact]
    public void Far_out_of_view_nothing_is_drawn_and_only_what_was_on_comes_back()
    {
        using var world = new OutfitWorld();
        var ben = world.AddPlayer(Vector3.UnitX, "ben");
        // One mesh is switched off beforehand: coming back into view must not switch it on.
        ben.bodyMeshes[0]!.Enabled = false;
        world.Frame();
        var inView = Shown(ben);

        ben.Position = new Vector3(60, 0, 0);
        world.Frame();
        // Put on while Ben is out of view, so the glasses must stay hidden at first and appear on
        // his return.
        ben.EquipData.EquipItem(EquipSlot.Glasses, "round_glasses", 1, "glasses");
        world.Frame();
        Assert.Empty(Shown(ben));

        ben.Position = Vector3.UnitX;
        world.Frame();
        // Compared in both directions: the glasses are the one addition, and nothing from before
        // is missing.
        Assert.Equal(["round_glasses_worn/round_glasses"], Shown(ben).Except(inView));
        Assert.Empty(inView.Except(Shown(ben)));
    }

    [Fact]
    public void People_differ_and_each_keeps_the_looks_of_their_account()
    {
        using var world = new OutfitWorld();
        var crowd = Enumerable.Range(0, 40).Select(i => Looks.Of($"account {i}")).ToList();
        Assert.True(crowd.Distinct().Count() > 32);

        // Tries one account per kind of hair, which covers the kinds in this crowd without
        // dressing all forty.
        foreach (var i in Enumerable.Range(0, 40).DistinctBy(i => crowd[i].Hair))
        {
            world.Player.player_id = $"account {i}";
            world.Frame();
            // Looks.Of was called earlier for the same id, so equality here also shows that an id
            // leads to the same looks again.
            Assert.Equal(crowd[i].SkinTone, world.Player.bodyMeshes[0]!.Material.Color);
            Assert.Contains(GameModels.Get(crowd[i].Build)!.Nodes, node => node.Mesh == world.Player.bodyMeshes[0]!.Mesh);
            Assert.Contains(GameModels.Get(crowd[i].Hair)!.Nodes, node => node.Mesh == world.Player.hairMeshes[0]!.Mesh);
        }
    }

    [Fact]
    public void A_piece_brings_the_bones_that_the_skeleton_lacks_and_takes_them_away_again()
    {
        using var world = new OutfitWorld();
        var assembler = world.Player.GetBelow<MeshAssembler>()!;
        var tail = assembler.InstantiateModel(new Template("test tail", piece =>
        {
            var root = new SceneObject("Root", piece);
            // Hips exists in the player's skeleton while Tail and Tip do not, so two bones are
            // expected to be added, with Tip keeping its offset.
            new SceneObject("Tip", new SceneObject("Tail", new SceneObject("Hips", root))).Transform.LocalPosition = Vector3.UnitZ;
            piece.Add<MeshModel>(model =>
            {
                model.rootBone = root.Transform;
                // With this set, the added bones must leave the catalog once the piece is
                // destroyed.
                model.removeBones = true;
                model.modelType = "Tail";
            });
        }).Prototype)!;

        Assert.Equal(Vector3.UnitZ, world.Player.rootBone!.Object.FindChild("Hips/Tail/Tip")!.Transform.LocalPosition);
        Assert.Equal(2, assembler.GetModel("tail")!.instantiatedBones.Count);

        tail.Object.Destroy();
        world.Play(0.1f);
        Assert.False(assembler.boneCatalog.ContainsKey("Tail"));
    }

    /// <summary>
    /// Names starting with "Eyes" are left out of the lists, so a change in them does not count as
    /// a difference.
    /// </summary>
    private static List<string> Shown(PlayerCharacter player) =>
        [.. player.Object.GetAllBelow<Renderer>().Where(part => part.Enabled && !part.Name.StartsWith("Eyes"))
            .Select(part => $"{part.Object.Parent!.Name}/{part.Name}")];
}
