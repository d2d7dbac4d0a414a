/*
 * Turns the construction data into templates, two for each entry: one that players build and one
 * for the island. AddWorking makes what both share, which is the model, collider, selectable and
 * whatever stations and furnishings the numbers in the data ask for. AddBuilt surrounds it with
 * what a built piece needs: its Construction, placing, hit points, collapse and, for some, being
 * taken back. Most features are switched by data, so that a number above 0 adds the component and
 * 0 leaves it out. The selectable has to exist before stations and furnishings are added, as they
 * append actions to it or change its range.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;
using static KorvelEngine.Usables;

namespace KorvelEngine;

/// <summary>
/// Everything of <c>constructions.json</c>, twice: under its id as a player builds it, and as "island_" and its id for the catalogues,
/// where it works alike and cannot be broken.
/// </summary>
[Templates]
public static class ConstructionTemplates
{
    /// <summary>Its origin is on the mattress, where a sleeper has theirs.</summary>
    public static readonly Template StandInBed = new("Stand-in bed", root =>
    {
        var bed = ConstructionData.Get("bed")!;
        // Shifts the model by the mattress's place in reverse: for a mattress at (0, 0.5, 0.1) the
        // bed moves to (0, -0.5, -0.1), which brings the mattress to the origin.
        AddLooks(root, bed.model).Transform.LocalPosition = -MattressOf(bed);
    });

    private const float Reach = 1.2f;

    /// <summary>
    /// The templates are created and not kept here, since others find them by name. The loop
    /// variable is new in each round, so each builder holds on to its own data.
    /// </summary>
    static ConstructionTemplates()
    {
        foreach (var data in GameContent.Get().Constructions)
        {
            _ = new Template(data.construction_prefab, root => AddBuilt(root, data));
            _ = new Template($"island_{data.id}", root =>
            {
                AddWorking(root, data);
                // The firepit exists only where the data gives a start fuel, hence the test. On
                // the island it is lit at night, without a player to tend it.
                if (root.Get<Firepit>().IsAlive(out var fire)) fire.is_lit_at_night = true;
            });
        }
    }

    private static void AddBuilt(SceneObject root, ConstructionData data)
    {
        // First, so that it has its id when its parts want to save something under that.
        root.Add<Construction>().data = data;
        // Returns the model's copy, which the collapse below needs. Everything from here on is
        // what the island's version lacks.
        var looks = AddWorking(root, data);
        var size = OutlineOf(data.model).Size;
        root.Add<Buildable>(buildable =>
        {
            buildable.type = data.on_grid ? BuildableType.Grid : BuildableType.Default;
            buildable.build_flat_floor = !data.is_ladder;
            // Half of the shorter side, kept between 0.3 and 0.45: a footprint of 2 by 0.7 gives
            // 0.35, and one of 3 by 2 gives 0.45 and not 1.
            buildable.build_obstacle_radius = Math.Clamp(MathF.Min(size.X, size.Z) / 2, 0.3f, 0.45f);
            buildable.manual_rotate = 180;
            buildable.build_audio = data.craft_sound;
            buildable.build_fx = data.is_soil ? WorkEffects.Clods : WorkEffects.Puff;
            buildable.is_rooted = data.is_soil;
            // Soil alone gets this extra test of the place; for other constructions the field
            // stays at its default.
            if (data.is_soil) buildable.may_stand_at = Farmland.HasRoomForSoil;
        });
        AddHitPoints(root, data, size);
        // A fence's model moves into a holder first, and it is the holder that collapses, so that
        // it takes along whatever the joint shows in it.
        root.Add<Collapse>().looks = (data.is_fence ? AddJoint(root, data, looks) : looks).Transform;

        var thing = root.Get<Selectable>()!;
        // What can store things is not offered for taking, even if it has an item. It comes after
        // AddWorking, so this action stands last in the list.
        if (data.take_item_data != null && data.storage_size == 0) thing.actions.Add(new ActionTake());
    }

    /// <summary>Returns what holds the model from now on.</summary>
    private static SceneObject AddJoint(SceneObject root, ConstructionData data, SceneObject looks)
    {
        var holder = new SceneObject("Piece", root);
        // Keeps the local pose, and the new holder sits at the root's origin, so the model stays
        // where it was.
        looks.SetParent(holder, keepWorldPose: false);
        root.Add<FenceJoint>(joint =>
        {
            joint.model = data.is_door ? "" : data.model;
            joint.looks = holder;
            // A fence has to have a radius of 0 in the data, because AddBody then gives it a box;
            // with a radius it would get a post and there would be no rail to hand over.
            joint.rail = root.Get<BoxCollider>()!;
        });
        return holder;
    }

    // What wears out gives back its materials; as an item it would be as good as new.
    private static void AddHitPoints(SceneObject root, ConstructionData data, Vector3 size) => root.Add<Destructible>(life =>
    {
        // True for something that has an item and does not wear out. Otherwise its materials are
        // returned, so that breaking and rebuilding cannot renew a worn piece.
        var comesBackWhole = data.take_item_data != null && data.durability_type == DurabilityType.None;
        life.hp = data.hp;
        life.required_item = GroupData.Get("hammer");
        life.hit_range = MathF.Max(size.X, size.Z) / 2;
        // Half the height but at most 0.8, so that tall pieces are struck within reach: a height
        // of 1 gives 0.5 and one of 3 gives 0.8.
        life.attack_center = AddSpot(root, "Center", Vector3.UnitY * MathF.Min(size.Y / 2, 0.8f));
        life.destroy_delay = 0.25f;
        life.hp_bar = HPBar.Template;
        life.hit_fx = WorkEffects.WoodChips;
        life.death_fx = data.is_soil ? WorkEffects.Clods : WorkEffects.Puff;
        life.hit_sound = "blow";
        life.death_sound = "crumble";
        // Equal materials are counted together: wood, wood, stone becomes two wood and one stone.
        // Without craft items the list is empty and nothing drops.
        life.loots = comesBackWhole
            ? [data.take_item_data!]
            : [.. data.craft_items.CountBy(item => item).Select(cost => new LootData { item = cost.Key, quantity = cost.Value })];
    });

    /// <summary>Returns the copy of the model.</summary>
    private static SceneObject AddWorking(SceneObject root, ConstructionData data)
    {
        root.Layer = Layers.Structure;
        var looks = AddLooks(root, data.model);
        Ornaments.Add(looks);
        AddBody(root, data);
        root.Add<UniqueID>();

        var thing = AddSelectable(root, data.title, data.desc, Reach);
        thing.type = SelectableType.InteractBound;
        // A copy, so that a group added to this one piece does not end up in the data for others.
        thing.groups = [.. data.groups];
        AddStation(root, data, looks);
        AddFurnishing(root, data, looks, thing);
        if (data.batch_size > 0) thing.actions.Add(new ActionTellSmelting());
        if (data.hint != "") thing.actions.Add(new ActionExplain { text = data.hint });
        // Holds when there is at least one action and all are explanations. The pattern is needed
        // because TrueForAll is also true for an empty list. Such a piece can merely be looked at,
        // so it gets a handicap when the key chooses a target.
        if (thing.actions is [ActionExplain, ..] && thing.actions.TrueForAll(static action => action is ActionExplain))
            thing.key_handicap = Selectable.LookHandicap;
        return looks;
    }

    private static void AddBody(SceneObject root, ConstructionData data)
    {
        var outline = OutlineOf(data.model);
        // The given height wins; without one the model's top counts, but at least 0.2, so that
        // flat things such as a mat still have a body to point at.
        var top = data.solid_height > 0 ? data.solid_height : MathF.Max(outline.Max.Y, 0.2f);
        // A radius above 0 gives a round post. Otherwise the box takes the model's outline from
        // the ground up, whatever its lowest point is, and is a mere trigger if the piece is not
        // solid.
        if (data.radius > 0) AddPost(root, data.radius, top);
        else AddBox(root, new Bounds(outline.Min with { Y = 0 }, outline.Max with { Y = top }), isTrigger: !data.is_solid);
    }

    private static void AddStation(SceneObject root, ConstructionData data, SceneObject looks)
    {
        if (data.craft_groups.Count > 0) root.Add<CraftStation>().craft_groups = data.craft_groups;
        if (data.recipes.Count > 0) root.Add<MixingPot>().recipes = data.recipes;
        // A pot with recipes burns from the start: GatherFire returns the fire switched off, and
        // here it is switched on at once.
        if (data.recipes.Count > 0) GatherFire(looks).SetActive(true);

        // One clicks the flames, too, and they are no mesh.
        root.Get<Selectable>()!.has_gaps = data.start_fuel > 0;
        if (data.start_fuel > 0) AddFirepit(root, data, looks);
        if (data.batch_size > 0) AddFurnace(root, data, looks);

        // Whoever can use a station stands near enough for its recipes too.
        if (data.craft_groups.Count > 0 || data.start_fuel > 0 || data.batch_size > 0) root.Get<Selectable>()!.use_range = 1.8f;
    }

    private static void AddFirepit(SceneObject root, ConstructionData data, SceneObject looks) => root.Add<Firepit>(fire =>
    {
        fire.fire_group = GroupData.Get("fire");
        // Stays off for now, as GatherFire returns it; the firepit holds it in order to show the
        // fire.
        fire.fire_fx = GatherFire(looks);
        // The aura sits on the fire's own object and not on the root, so it is active just as long
        // as the flames are.
        fire.fire_fx.Add<BonusAura>(glow =>
        {
            glow.effect = GameContent.Get().Bonuses.Find(bonus => bonus.effect_id == "fireside");
            glow.range = 3.5f;
        });
        // Null if the model has no such child, as is the spawn point of a furnace without
        // "Product".
        fire.fuel_model = looks.FindChild("Fuel");
        fire.start_fuel = data.start_fuel;
        fire.fuel_per_hour = data.fuel_per_hour;
        fire.wood_add_fuel = data.wood_add_fuel;
    });

    private static void AddFurnace(SceneObject root, ConstructionData data, SceneObject looks) => root.Add<Furnace>(furnace =>
    {
        furnace.quantity_max = data.batch_size;
        furnace.spawn_point = looks.FindChild("Product");
        furnace.active_fx = GatherFire(looks);
        furnace.progress_template = ActionProgress.Template;
        furnace.put_audio = "fire";
        furnace.finish_audio = "success";
    });

    /// <summary>Hangs flames, embers and smoke on one object, which is switched off.</summary>
    private static SceneObject GatherFire(SceneObject looks)
    {
        var fire = new SceneObject("Burning", looks);
        foreach (var name in (string[])["Fire", "Embers", "Smoke"])
        {
            var part = looks.FindChild(name);
            // Models need not have all three parts; one that is missing is skipped, and the fire
            // may even be empty.
            if (part == null) continue;

            part.SetParent(fire, keepWorldPose: false);
            // The part itself is switched on, so that from now on the common parent alone decides
            // whether it shows.
            part.SetActive(true);
        }

        fire.SetActive(false);
        return fire;
    }

    /// <summary>
    /// The tests are independent of each other, so one construction can have several uses. Their
    /// order is also the order in which the actions are listed.
    /// </summary>
    private static void AddFurnishing(SceneObject root, ConstructionData data, SceneObject looks, Selectable thing)
    {
        if (data.storage_size > 0) AddStorage(root, data, looks, thing);
        if (data.drink_thirst > 0) thing.actions.Add(new ActionDrinkPond { drink_thirst = data.drink_thirst });
        if (data.sleep_energy_hour > 0) AddBed(root, data, thing);
        if (data.is_door) AddDoor(root, data, looks);
        if (data.is_ladder) root.Add<Ladder>().top_jump_offset = new Vector3(0, 0.1f, 0.9f);
        if (data.trap_damage > 0) AddTrap(root, data, looks, thing);
        if (data.is_soil) PlantTemplates.AddSoil(root, looks, thing);
        if (data.water_range > 0) PlantTemplates.AddSprinkler(root, data.water_range);
        if (data.lure_range > 0) root.Add<Lure>().range = data.lure_range;
    }

    private static void AddStorage(SceneObject root, ConstructionData data, SceneObject looks, Selectable thing)
    {
        root.Add<Storage>().storage_size = data.storage_size;
        thing.actions.Add(new ActionStorage());

        // The lid is optional: without it the storage works just the same but nothing opens
        // visibly.
        var lid = looks.FindChild("Root/Lid");
        if (lid != null) root.Add<ChestAnim>().chest_lid = lid.Transform;
    }

    private static void AddBed(SceneObject root, ConstructionData data, Selectable thing)
    {
        // Marks the place for a sleeper with the same calculation that StandInBed uses, so the two
        // beds agree.
        AddSpot(root, "Mattress", MattressOf(data));
        thing.actions.Add(new ActionSleep { sleep_energy_hour = data.sleep_energy_hour, sleep_hp_hour = data.sleep_hp_hour });
    }

    /// <summary>
    /// The solid height of a bed doubles as the height of its mattress, so changing it in the data
    /// moves the sleeper too.
    /// </summary>
    private static Vector3 MattressOf(ConstructionData bed) => new(0, bed.solid_height, 0.1f);

    private static void AddDoor(SceneObject root, ConstructionData data, SceneObject looks)
    {
        root.Add<Door>();
        // The door component is added in either case; a door whose model is not in GameModels just
        // has no animation.
        if (!GameModels.Has(data.model)) return;

        var model = GameModels.Get(data.model)!;
        var plan = new AnimationPlan().Flag("Open");
        var layer = plan.AddLayer("Door");
        var closed = layer.Add("Closed", model.FindClip("close")!);
        var open = layer.Add("Opened", model.FindClip("open")!);
        // One flag drives both ways: set, it leads from closed to opened, and cleared, back again.
        closed.ChangeTo(open).When("Open");
        open.ChangeTo(closed).Unless("Open");

        var animator = looks.Add<Animator>();
        animator.Plan = plan;
        // Starts the closing clip at time 1 and not at its beginning, so that a new door stands
        // shut instead of first swinging to.
        animator.Play(closed.Name, time: 1);
        looks.Add<PlayAudioAnim>();
    }

    private static void AddTrap(SceneObject root, ConstructionData data, SceneObject looks, Selectable thing)
    {
        thing.actions.Add(new ActionSetTrap());
        root.Add<Trap>(trap =>
        {
            trap.damage = data.trap_damage;
            trap.target_group = GroupData.Get("wild");
            // The model holds both states as children, one for the set trap and one for the sprung
            // trap, and the trap gets both to switch between.
            trap.active_model = looks.FindChild("Set");
            trap.triggered_model = looks.FindChild("Sprung");
        });
    }
}
