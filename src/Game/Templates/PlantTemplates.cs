/*
 * Builds crops, trees and their seedlings out of plant data, and fits soil patches and sprinklers
 * with their parts. The static constructor registers a template for each growth stage, and each
 * one calls AddPlant with its plant and its stage number. AddPlant first settles ripeness, model
 * and scale, then hands the same root through the helpers for looks, body, actions, building rules
 * and hit points. The Plant component comes last, because AddFruit needs both its stage and the
 * looks made at the start.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Everything of <c>plants.json</c>: a template for each stage, and the ripe one again as "island_" and its id for the catalogues.
/// </summary>
[Templates]
public static class PlantTemplates
{
    // The models are made for a close look; from the player's camera seedlings would hide in their furrow.
    private const float SeedlingScale = 2f;
    /// <summary>
    /// For the later stages of crops that neither are trees nor fill their cell. Being above 1, it
    /// also makes AddLooks raise the model.
    /// </summary>
    private const float CropScale = 1.4f;
    private const float FurrowHeight = 0.06f;

    private static readonly Material s_wetSoil = new("Wet soil") { Color = new Color(0.6f, 0.56f, 0.62f) };

    /// <summary>
    /// At 60 a second, each living 0.75 to 0.9 seconds, some 45 to 54 drops are in the air at once.
    /// </summary>
    private static readonly ParticleLook s_spray = new()
    {
        Loops = true,
        PerSecond = 60,
        LifeSeconds = (0.75f, 0.9f),
        Size = (0.04f, 0.07f),
        Speed = (3.2f, 4.2f),
        Spread = 0.4f,
        Gravity = 8,
        Colors = new([(0, Color.White), (1, Color.Parse("8FD6F5"))]),
    };

    static PlantTemplates()
    {
        foreach (var data in GameContent.Get().Plants)
        {
            // The position in the list is the stage number, so the names must stand in order of
            // growth. Three names give stages 0, 1 and 2; plant_prefab then repeats stage 0 and
            // the island_ template stage 2.
            foreach (var (stage, name) in data.growth_stage_prefabs.Index())
                _ = new Template(name, root => AddPlant(root, data, stage));

            _ = new Template(data.plant_prefab, root => AddPlant(root, data, 0));
            _ = new Template($"island_{data.id}", root => AddPlant(root, data, data.growth_stage_prefabs.Count - 1));
        }
    }

    /// <summary>Makes a construction a patch of soil.</summary>
    internal static void AddSoil(SceneObject root, SceneObject looks, Selectable thing)
    {
        // Above the furrows of the island's own fields.
        looks.Transform.LocalPosition = Vector3.UnitY * 0.012f;

        // No lawn shows between neighbours.
        looks.Transform.LocalScale = new Vector3(1.021f, 1, 1.021f);
        thing.type = SelectableType.Interact;
        // Adds to the list, so actions the thing already has stay in it.
        thing.actions.AddRange(Watering(), new ActionHoeSoil());
        root.Add<Soil>(soil =>
        {
            soil.mesh = looks.GetBelow<MeshRenderer>();
            soil.watered_mat = s_wetSoil;
        });
    }

    internal static void AddSprinkler(SceneObject root, float range)
    {
        root.Add<Sprinkler>().range = range;
        Usables.AddSpot(root, "Spray", Vector3.UnitY * 0.42f).Add<ParticleEffect>().Look = s_spray;
    }

    /// <summary>
    /// Makes a new action at each call, so soil and plants do not share one object.
    /// </summary>
    private static ActionWaterPlant Watering() => new() { required_item = GroupData.Get("watering_can") };

    private static void AddPlant(SceneObject root, PlantData data, int stage)
    {
        var isRipe = stage == data.growth_stage_prefabs.Count - 1;
        var fillsCell = isRipe && data.field_model != "";
        var model = fillsCell ? data.field_model : data.GetStagePrefab(stage);
        // Stage 0 is asked first, so a tree's seedling is doubled too. After that trees and field
        // models keep their size, and other crops get 1.4.
        var scale = stage == 0 ? SeedlingScale : data.is_tree || fillsCell ? 1 : CropScale;

        var looks = AddLooks(root, model, scale);
        // The outline is measured unscaled, hence the factor: a seedling 0.3 high gets a body of
        // 0.6.
        AddBody(root, data, Usables.OutlineOf(model).Max.Y * scale, stage);
        root.Add<UniqueID>();
        AddActions(Usables.AddSelectable(root, data.title, data.desc, reach: 1.1f), data, isRipe);
        AddBuildable(root, data);
        AddHitPoints(root, data, isRipe);

        var plant = root.Add<Plant>();
        plant.data = data;
        plant.growth_stage = stage;
        // The same grow_time counts days for a tree and hours for a crop: 3 is three days or three
        // hours.
        plant.time_type = data.is_tree ? TimeType.GameDays : TimeType.GameHours;
        plant.grow_time = data.grow_time;
        plant.soil_range = Farmland.CellRadius;
        if (isRipe && data.fruit != null) AddFruit(plant, data, looks, scale);
    }

    private static SceneObject AddLooks(SceneObject root, string model, float scale)
    {
        var looks = Usables.AddLooks(root, model);
        looks.Transform.LocalScale = new Vector3(scale);
        if (scale > 1) looks.Transform.LocalPosition = Vector3.UnitY * FurrowHeight;
        return looks;
    }

    // A prompt stands before the box. People walk through crops.
    private static void AddBody(SceneObject root, PlantData data, float height, int stage)
    {
        var isSolid = data.is_tree && stage > 0;
        root.Layer = isSolid ? Layers.Structure : Layers.Item;
        // At least 0.25 high, so that the flattest seedling can still be pointed at. As a trigger
        // it stops nobody; only the post of a tree past stage 0 does.
        Usables.AddBox(root, new(new(-0.45f, 0, -0.45f), new(0.45f, MathF.Max(height, 0.25f), 0.45f)), isTrigger: true);
        if (isSolid) Usables.AddPost(root, 0.16f);
    }

    private static void AddActions(Selectable thing, PlantData data, bool isRipe)
    {
        // Ripe plants without fruit are cut, not harvested. Unripe ones get neither action.
        if (isRipe) thing.actions.Add(data.fruit != null ? new ActionHarvest() : new ActionCutPlant());
        thing.actions.AddRange(Watering(), new ActionTellGrowth());
    }

    private static void AddBuildable(SceneObject root, PlantData data) => root.Add<Buildable>(buildable =>
    {
        buildable.type = BuildableType.Grid;
        buildable.is_rooted = true;
        buildable.build_distance = 1.3f;
        buildable.build_obstacle_radius = 0.3f;
        buildable.build_audio = "sow";
        // The ghost shows the last stage, whichever stage this template builds.
        buildable.ghost_model = data.growth_stage_prefabs[^1];
        buildable.may_stand_at = place => Farmland.HasRoomFor(data, place);
        if (!data.is_tree) buildable.refusal = "Seeds want free soil. Till some lawn with the hoe";
    });

    private static void AddHitPoints(SceneObject root, PlantData data, bool isRipe) => root.Add<Destructible>(life =>
    {
        life.attack_group = AttackGroup.CantAttack;
        life.death_fx = WorkEffects.Leaves;
        life.death_sound = "rustle";
        // Before it is ripe, a plant gets no experience or loot here.
        if (!isRipe) return;

        life.xp = 1;
        life.loots = data.loot == "" ? [] : [.. LootTable.Get(data.loot)];
    });

    // It is ripe when it looks ripe. One that bears again looks like the stage before in between.
    private static void AddFruit(Plant plant, PlantData data, SceneObject looks, float scale)
    {
        plant.fruit = data.fruit;
        plant.has_fruit = true;
        plant.fruit_grow_time = data.grow_time;
        plant.death_on_harvest = data.death_on_harvest;
        plant.gather_audio = "take";
        if (data.death_on_harvest) return;

        plant.gather_fx = WorkEffects.Leaves;
        plant.fruit_model = looks;
        // Reads growth_stage, which AddPlant must have set: a plant ripe at stage 3 shows stage 2
        // while bare. It starts hidden because has_fruit starts true.
        plant.bare_model = AddLooks(plant.Object, data.GetStagePrefab(plant.growth_stage - 1), scale);
        plant.bare_model.SetActive(false);
    }
}
