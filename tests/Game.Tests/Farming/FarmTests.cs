/*
 * Plays farm work mostly as a player would, with clicks, keys and a gamepad, and checks beds,
 * crops, tool wear and saved data. xUnit makes a new instance for each test, so the constructor
 * builds a fresh world and Dispose closes it. The helpers at the end carry most tests: Hold equips
 * a tool, Sow prepares a planted bed at s_bed, Use clicks and lets the work finish, and Wait moves
 * the device's clock. Growth follows that clock, while walking and working take played seconds.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Drawing;
using Quorrin.Game.Tests.Avatar;
using Quorrin.Game.Tests.Core;

namespace Quorrin.Game.Tests.Farming;

public sealed class FarmTests : IDisposable
{
    private static readonly Vector3 s_bed = new(2, 0, 2);

    private readonly Clock _clock = new();
    private readonly AvatarWorld _world;

    public FarmTests()
    {
        GameTemplates.Register();
        _world = new AvatarWorld(rules =>
        {
            // Both rules are needed by the assertions: energy is read from the attributes, and
            // ToolWear from the durability.
            rules.playerAttributesEnabled = true;
            rules.itemDurabilityEnabled = true;
        });
        // With this clock in place of the device's, tests can skip minutes of growth without
        // playing them.
        Time.Device = _clock;
        _world.Play(0.1f);
    }

    private PlayerCharacter Ana => _world.Player;

    /// <summary>
    /// Full durability less what the held tool has left, so a new hoe reads 0 and reads 1 after one
    /// bed. An empty hand also reads 0, so a test that expects no wear must hold a tool.
    /// </summary>
    private float ToolWear => Ana.EquipData.GetEquippedItem(EquipSlot.Hand) is { } tool ? tool.GetItem()!.durability - tool.durability : 0;

    /// <summary>
    /// Reading this is itself a check: it fails unless exactly one plant exists.
    /// </summary>
    private static Plant Crop => Assert.Single(Plant.GetAll());

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Clicks_and_key_till_free_ground_only_and_soil_is_levelled_when_that_is_chosen()
    {
        Hold("hoe");
        // Beds snap to whole coordinates: a click at (2.3, 0, 1.7) tills (2, 0, 2).
        Use(s_bed + new Vector3(0.3f, 0, -0.3f));
        Assert.Equal(0, Vector3.Distance(s_bed, Assert.Single(Soil.GetAll()).Position), 0.01f);

        // Neither a second click nor the key may till the same bed again, so the wear stays at 1.
        Use(s_bed);
        Ana.FaceTorward(s_bed);
        _world.Tap(Key.LeftShift);
        _world.Play(1.5f);
        Assert.Equal(1, ToolWear);

        var bed = Assert.Single(Soil.GetAll()).Get<Selectable>()!;
        // Levelling has to be chosen as an action, and must also take the bed out of the saved
        // constructions, or it would return on loading.
        bed.actions.OfType<ActionHoeSoil>().Single().DoAction(Ana, bed);
        _world.Play(1.5f);
        Assert.Empty(Soil.GetAll());
        Assert.Empty(PlayerData.LoadLast().built_constructions);

        Sow("carrot_plant");
        // Calling the hoe directly skips the checks made on a click. Under a plant it must leave
        // the bed alone.
        Ana.Get<PlayerCharacterHoe>()!.HoeGround(s_bed);
        _world.Play(1.5f);
        Assert.Single(Soil.GetAll());
    }

    [Fact]
    public void Who_tills_beside_a_friend_is_told_once_that_nobody_else_sees_it()
    {
        var told = new List<string>();
        EventBus.Listen<PlayerMessage>(Ana, message => told.Add(message.Text));
        Hold("hoe");
        // Drops whatever taking up the hoe made the game say, so the messages of tilling alone are
        // counted.
        told.Clear();
        // Ben merely has to be present; disabled, he does nothing of his own.
        _world.AddPlayer(new Vector3(4, 0, 4), "ben").Enabled = false;
        Use(s_bed);
        Use(s_bed + Vector3.UnitX);
        Assert.Equal(2, Soil.GetAll().Count);
        Assert.StartsWith("Only you can see", Assert.Single(told));
    }

    [Fact]
    public void What_lies_on_a_bed_lies_on_top_of_it_and_on_the_lawn_again_when_that_is_levelled()
    {
        var before = Lay();
        var bed = Construction.Create(ConstructionData.Get("soil")!, s_bed);
        var later = Lay();
        // The stone that lay there first is lifted by the new bed, and the later one lands on it,
        // both at 0.09.
        Assert.Equal((0.09f, 0.09f), (HeightOf(before), HeightOf(later)));

        bed.Kill();
        Assert.Equal((0, 0), (HeightOf(before), HeightOf(later)));

        Item Lay()
        {
            var stone = Item.Create(ItemData.Get("stone")!, s_bed, 1);
            _world.Play(0.1f);
            return stone;
        }

        float HeightOf(Item stone) => MathF.Round(stone.Position.Y, 2);
    }

    [Fact]
    public void A_click_on_a_toadstools_place_walks_there_and_costs_nothing()
    {
        // A fixed id makes the toadstools count as an object placed in the scene.
        Template.Get("toadstools")!.Make(s_bed).Get<UniqueID>()!.SetUID("placed");
        Hold("hoe");
        // z = 1.52 still rounds to the toadstools' cell at 2, so the ground is taken. The player
        // walks there all the same, but the hoe is not used.
        Use(s_bed + new Vector3(0, 0, -0.48f));
        Assert.Equal((0, 0), (Soil.GetAll().Count, ToolWear));
        Assert.Equal(0, Vector3.Distance(s_bed, Ana.Position), 0.6f);
    }

    [Fact]
    public void The_key_that_chops_tills_the_ground_ahead()
    {
        Hold("hoe");
        // The player stands at the start, around the origin, so the bed ahead is a neighbouring
        // cell, once diagonally and once straight. The key does not move the player, which is why
        // both are reached from the same spot.
        foreach (var (way, bed) in new[] { (new Vector3(1, 0, 1), new Vector3(1, 0, 1)), (-Vector3.UnitX, -Vector3.UnitX) })
        {
            Ana.FaceTorward(Ana.Position + way);
            _world.Tap(Key.LeftShift);
            _world.Play(1.5f);
            Assert.Contains(Soil.GetAll(), soil => Vector3.Distance(soil.Position, bed) < 0.01f);
        }

        Assert.Equal(2, Soil.GetAll().Count);
    }

    [Fact]
    public void Who_stands_before_a_cliff_does_not_till_the_ground_on_top_of_it()
    {
        Hold("hoe");
        // The block reaches from x = 0.5 to 4.5 and is 1.5 high, so the cell ahead, at x = 1, lies
        // on top of it.
        _world.AddBlock(new Vector3(2.5f, 0.75f, 0), new Vector3(4, 1.5f, 4), Layers.Cells);
        Ana.FaceTorward(Ana.Position + Vector3.UnitX);
        _world.Tap(Key.LeftShift);
        _world.Play(1.5f);
        Assert.Empty(Soil.GetAll());
    }

    [Fact]
    public void With_a_gamepad_seeds_go_into_the_bed_that_was_tilled_from_the_same_spot()
    {
        using var pad = new TestGamepad(_world);
        Hold("hoe");
        // Standing 0.3 off the centre of a cell shows whether hoe and seeds reach equally far:
        // with different reaches, the two spots could round to different cells.
        Ana.Position = new Vector3(0, Ana.Position.Y, 0.3f);
        Ana.FaceTorward(Ana.Position + Vector3.UnitZ);
        _world.Play(0.5f);
        pad.Tap(GamepadButton.RightShoulder);
        _world.Play(1.5f);

        Ana.Crafting.CraftPlantBuildMode(PlantData.Get("carrot_plant")!, 0, false, static _ => { });
        _world.Play(0.5f);
        pad.Tap(GamepadButton.South);
        // Leaves time to walk up and plant before the positions are compared.
        _world.Play(3);
        Assert.Equal(Assert.Single(Soil.GetAll()).Position, Crop.Position);
    }

    [Fact]
    public void Other_walks_till_nothing()
    {
        Hold("hoe");
        // A walk ordered by code ends on the spot without tilling, even with the hoe in hand.
        Ana.MoveTo(s_bed);
        _world.Play(3);

        // The button stays down while the pointer moves, so the player follows it. Letting go must
        // not count as a click on the ground.
        _world.PointAt(new Vector3(2, 0, 7));
        InputFeed.Press(Key.Mouse0);
        _world.Frame();
        _world.PointAt(new Vector3(5, 0, 7));
        _world.Play(0.8f);
        InputFeed.Release(Key.Mouse0);
        _world.Play(4);

        Assert.True(Ana.Position.Z > 6);
        Assert.Empty(Soil.GetAll());
    }

    [Theory]
    [InlineData("hoe", false)]
    [InlineData("watering_can", true)]
    public void Walking_away_costs_nothing(string tool, bool isSown)
    {
        if (isSown) Sow("carrot_plant");
        Hold(tool);
        var energy = Ana.Attributes!.GetAttributeValue(AttributeType.Energy);

        _world.Click(s_bed);
        // The key has to come after the work has begun and before it takes effect; pressed
        // earlier, it would merely interrupt the walk.
        _world.PlayUntil(Ana.IsDoingAction, "the work to begin");
        _world.Hold(Key.S, 0.3f);
        _world.Play(2);

        // With the can the sown bed is there and still dry; with the hoe there is no bed at all.
        Assert.Equal(isSown ? [false] : [], Soil.GetAll().Select(soil => soil.IsWatered()));
        Assert.Equal(0, ToolWear);
        Assert.True(Ana.Attributes.GetAttributeValue(AttributeType.Energy) > energy - 0.5f);
    }

    [Fact]
    public void A_carrot_needs_water_for_each_stage_and_pays_three()
    {
        Sow("carrot_plant");
        var soil = Soil.GetAll()[0];
        // Wet soil is recognised by its material, so the dry one is kept for comparison by
        // reference.
        var dry = soil.mesh!.Material;
        Hold("watering_can");
        var told = "";
        EventBus.Listen<PlayerMessage>(Ana, message => told = message.Text);

        for (var stage = 0; stage < 2; stage++)
        {
            // Half an hour on dry soil must not count, neither at once nor as credit after
            // watering.
            Wait(minutes: 30);
            Use(s_bed);
            Assert.NotSame(dry, soil.mesh.Material);
            // The soil is wet by now, so this click brings a message about the plant instead. It
            // speaks of "ripe" in the second round, when one stage is left.
            Use(s_bed);
            Assert.Equal(stage == 1, told.Contains("ripe"));
            // A stage takes three minutes from watering: nothing yet after two, one stage more
            // after the third. The water is then used up, so each stage needs its own.
            Wait(minutes: 2);
            Assert.Equal(stage, Crop.growth_stage);

            Wait(minutes: 1);
            Assert.Equal(stage + 1, Crop.growth_stage);
            Assert.Same(dry, soil.mesh.Material);
        }

        Use(s_bed);
        var carrot = ItemData.Get("carrot")!;
        // What is harvested may be in the backpack or on the ground, so both are added up.
        Assert.Equal(3, Ana.Inventory.CountItem(carrot) + Item.GetAll().Where(item => item.data == carrot).Sum(item => item.quantity));
        Assert.Empty(Plant.GetAll());
        Assert.Empty(PlayerData.LoadLast().sowed_plants);
        // The bed outlives its crop and can be used again.
        Assert.True(soil.Get<Selectable>()!.CanBeClicked());
    }

    [Fact]
    public void Watering_what_is_wet_costs_nothing()
    {
        Sow("carrot_plant");
        Hold("watering_can");

        for (var i = 0; i < 2; i++) Use(s_bed);

        Assert.Equal(1, ToolWear);
    }

    [Fact]
    public void With_a_full_backpack_the_fruit_stays()
    {
        Sow("tomato_plant", stage: 3);
        // Filled with axes, the backpack has neither an empty slot nor a stack of tomatoes that
        // the fruit could join.
        while (Ana.InventoryData.HasEmptySlot())
            Ana.Inventory.GainItem(ItemData.Get("axe"), 1);

        Use(s_bed);
        Assert.True(Crop.HasFruit());

        // Frees slot 0, where the tomato has to turn up.
        Ana.InventoryData.RemoveItemAt(0, 1);
        Use(s_bed);
        Assert.False(Crop.HasFruit());
        Assert.Equal("tomato", Ana.InventoryData.GetItem(0)!.item_id);
    }

    [Fact]
    public void Seeds_want_soil_that_is_free()
    {
        Sow("carrot_plant");
        Construction.Create(ConstructionData.Get("soil")!, s_bed + Vector3.UnitX);
        Ana.Crafting.CraftPlantBuildMode(PlantData.Get("wheat_plant")!, 0, pay_craft_cost: false);
        var ghost = Ana.Crafting.GetCurrentBuildable()!;

        // Step -1 has no soil, step 0 has soil with a carrot on it, and step 1 has the free bed.
        Assert.Equal([false, false, true], new[] { -1, 0, 1 }.Select(step =>
        {
            ghost.SetBuildPositionTemporary(s_bed + Vector3.UnitX * step);
            return ghost.CheckIfCanBuild();
        }));
    }

    [Fact]
    public void The_wheat_of_the_island_is_cut_once_and_grows_on_as_the_players_own()
    {
        Template.Get("island_wheat_plant")!.Make(s_bed).Get<UniqueID>()!.SetUID("placed");
        _world.Frame();
        Use(s_bed);
        // The second click must not pay again: two pieces of wheat in all are expected below.
        Use(s_bed);

        // The plant of the scene is marked as removed so that it does not return on loading; in
        // its place stands one with save data of its own, back at stage 0.
        Assert.True(PlayerData.LoadLast().IsObjectRemoved("placed"));
        Assert.Equal(0, Crop.SaveData!.growth_stage);
        Assert.Equal(2, Ana.Inventory.CountItem(ItemData.Get("wheat")!) + Item.GetAll().Where(item => item.data!.id == "wheat")
            .Sum(item => item.quantity));
    }

    [Fact]
    public void A_sprinkler_wets_its_circle_and_rain_all_the_rest()
    {
        // From the sprinkler at x = 0 the beds are 2 and 3 away, so its reach ends between them.
        foreach (var x in new[] { 2, 3 })
            Construction.Create(ConstructionData.Get("soil")!, new Vector3(x, 0, 5));
        Construction.Create(ConstructionData.Get("sprinkler")!, new Vector3(0, 0, 5));
        _world.Play(0.6f);
        Assert.Equal([true, false], Soil.GetAll().Select(soil => soil.IsWatered()));

        var sky = WeatherSystem.Add("test");
        _world.Play(0.1f);
        sky.ChangeWeather(sky.GetWeather("rainy"));
        _world.Play(0.6f);
        Assert.All(Soil.GetAll(), soil => Assert.True(soil.IsWatered()));
        Assert.NotEmpty(Find.First<Rain>()!.Object.GetAllBelow<MeshRenderer>());
    }

    [Fact]
    public void A_shovel_opens_a_dig_spot_which_will_come_back()
    {
        Spawnable.Create(SpawnData.Get("dig_spot")!, s_bed);
        _world.Frame();
        // Without a shovel the click leaves the dig spot as it is.
        Use(s_bed);
        Assert.Single(DigSpot.GetAll());

        Hold("shovel");
        Use(s_bed);
        Assert.Empty(DigSpot.GetAll());
        Assert.NotEmpty(Item.GetAll());
        // The record of regrowth carries the id of the spot, from which it can be made again.
        Assert.Equal("dig_spot", Assert.Single(PlayerData.LoadLast().world_regrowth).Value.data_id);
    }

    private void Hold(string tool)
    {
        // The tool has to be in the backpack first, as it is equipped from its slot there.
        Ana.Inventory.GainItem(ItemData.Get(tool), 1);
        Ana.Inventory.EquipItem(Ana.InventoryData, Ana.InventoryData.GetFirstItemSlot(tool, int.MaxValue));
    }

    /// <summary>
    /// Places bed and plant directly, without tool, seeds or walk, so the soil starts out dry and
    /// no durability is spent.
    /// </summary>
    private void Sow(string plant, int stage = 0)
    {
        Construction.Create(ConstructionData.Get("soil")!, s_bed);
        Plant.Create(PlantData.Get(plant)!, s_bed, stage);
        _world.Play(0.1f);
    }

    private void Use(Vector3 place)
    {
        _world.Click(place);
        // Long enough for the walk to a nearby bed and the work there; a shorter time would check
        // the result halfway through the action.
        _world.Play(3.2f);
    }

    private void Wait(int minutes)
    {
        _clock.Now += TimeSpan.FromMinutes(minutes);
        // A jump of the clock shows no effect by itself: frames have to run before plants and soil
        // take notice.
        _world.Play(0.6f);
    }
}
