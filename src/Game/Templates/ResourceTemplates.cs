/*
 * Builds what can be felled, mined, picked, dug up, fished or drawn from on the island. The static
 * constructor registers one template for each spawn and each source in the game's content.
 * AddResource makes things that are destroyed for their loot and grow again, and AddDigSpot then
 * alters those that lie buried. AddSource gives every source an ItemProvider and leaves the rest
 * to one of three helpers, chosen by its kind.
 */
using System.Numerics;
using Quorrin.Engine;
using static KorvelEngine.Usables;

namespace KorvelEngine;

/// <summary>What the island gives: the trees, rocks and bushes of <c>resources.json</c>, and the places of <c>sources.json</c>.</summary>
[Templates]
public static class ResourceTemplates
{
    /// <summary>
    /// Trees get this as their destroy_delay, everything else the shorter CrumbleSeconds.
    /// </summary>
    private const float FallSeconds = 1.5f;
    private const float CrumbleSeconds = 0.25f;

    static ResourceTemplates()
    {
        foreach (var resource in GameContent.Get().Spawns) _ = new Template(resource.prefab, root => AddResource(root, resource));
        foreach (var source in GameContent.Get().Sources) _ = new Template(source.id, root => AddSource(root, source));
    }

    private static void AddResource(SceneObject root, SpawnData data)
    {
        root.Layer = Layers.Structure;
        var looks = AddLooks(root, data.prefab);
        // Buried things get a flat trigger that people can walk over; the others get a post that
        // blocks the way.
        if (data.is_buried) AddBox(root, new(new(-0.4f, 0, -0.4f), new(0.4f, 0.2f, 0.4f)), isTrigger: true);
        else AddPost(root, data.radius);

        root.Add<UniqueID>();
        root.Add<Spawnable>().data = data;
        // Reach grows with the thing: a rock of radius 0.5 can be used from 1.4 away, while its
        // hit_range is 0.6.
        var thing = AddSelectable(root, data.title, data.desc, data.radius + 0.9f);
        if (data.is_picked) thing.actions = [new ActionDestroy { animation = "Take" }];
        AddHitPoints(root, data);
        // Must follow AddHitPoints, since AddDigSpot fetches the Destructible made there and
        // overwrites parts of it. It also replaces the actions set above.
        if (data.is_buried) AddDigSpot(root, data, thing);
        else if (data.tool != null) root.Add<ToolHint>();

        root.Add<Collapse>(collapse =>
        {
            collapse.looks = looks.Transform;
            collapse.topples = data.stuff == Stuff.Tree;
        });
        root.Add<Regrowth>(regrowth =>
        {
            regrowth.range = 0;
            regrowth.probability = 1;
            regrowth.duration = data.regrow_hours;
        });
    }

    private static void AddDigSpot(SceneObject root, SpawnData data, Selectable thing)
    {
        // The spot keeps its loot and hit points but cannot be attacked; digging with the same
        // tool is the way in.
        var spot = root.Get<Destructible>()!;
        spot.attack_group = AttackGroup.CantAttack;
        spot.death_fx = WorkEffects.Clods;
        thing.actions = [new ActionDigAuto { required_item = data.tool }, new ActionExplain { text = data.desc }];
        root.Add<DigSpot>();
        root.Add<BuildObstacle>();
    }

    private static void AddHitPoints(SceneObject root, SpawnData data) => root.Add<Destructible>(life =>
    {
        life.hp = data.hp;
        life.xp = data.xp;
        life.required_item = data.tool;
        life.attack_melee_only = !data.can_be_shot;
        life.hit_range = data.radius + 0.1f;
        life.loots = data.loot == "" ? [] : [.. LootTable.Get(data.loot)];
        life.attack_center = AddSpot(root, "Center", Vector3.UnitY * (data.stuff == Stuff.Tree ? 0.9f : 0.6f));
        life.destroy_delay = data.stuff == Stuff.Tree ? FallSeconds : CrumbleSeconds;
        life.hp_bar = HPBar.Template;
        life.death_fx = WorkEffects.Puff;
        (life.hit_fx, life.hit_sound) = data.stuff switch
        {
            Stuff.Stone => (WorkEffects.StoneChips, "pick"),
            Stuff.Leaves => (WorkEffects.Leaves, "rustle"),
            _ => (WorkEffects.WoodChips, "chop"),
        };
        // Here stone falls to the last case, whereas for hits above it is the tree that does.
        life.death_sound = data.stuff switch
        {
            Stuff.Tree => "tree_fall",
            Stuff.Leaves => "rustle",
            _ => "crumble",
        };
    });

    private static void AddSource(SceneObject root, SourceData data)
    {
        root.Add<UniqueID>();
        var thing = AddSelectable(root, data.title, data.desc, 1.2f);
        // Made before the kinds part ways, because heaps and fishing places add their models to
        // it. The stock starts full.
        var provider = root.Add<ItemProvider>(stock =>
        {
            stock.items = data.items;
            stock.nb_item = data.item_max;
            stock.item_max = data.item_max;
            stock.item_spawn_time = data.item_spawn_time;
            stock.auto_take = data.kind == SourceKind.Heap;
        });

        if (data.kind == SourceKind.Heap) AddHeap(root, data, provider);
        else if (data.kind == SourceKind.FishingPlace) AddFishingPlace(root, data, thing, provider);
        else AddTap(root, data, thing);
    }

    private static void AddHeap(SceneObject root, SourceData data, ItemProvider provider)
    {
        root.Layer = Layers.Item;
        root.Add<BuildObstacle>();
        AddBox(root, new(new(-0.45f, 0, -0.45f), new(0.45f, 0.4f, 0.45f)), isTrigger: true);
        var isSingle = data.item_max == 1;
        for (var i = 0; i < data.item_max; i++)
        {
            // Spreads the pieces evenly on a ring. With three items they lie at 0, 120 and 240
            // degrees, 0.24 from the middle, scaled 0.75, 0.65 and 0.55. A single piece lies in
            // the middle at full size.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / data.item_max);
            var piece = AddSpot(root, "Piece", new Vector3(cos, 0, sin) * (isSingle ? 0 : 0.24f), i * 130);
            if (!isSingle) piece.Transform.LocalScale = new Vector3(0.75f - 0.1f * i);
            AddLooks(piece, data.model);
            // One piece for each item the heap can hold, in the order of the loop.
            provider.item_models.Add(piece);
        }
    }

    // The rings show that there is something to catch.
    private static void AddFishingPlace(SceneObject root, SourceData data, Selectable thing, ItemProvider provider)
    {
        root.Layer = Layers.Item;
        AddBox(root, new(new(-0.8f, -0.1f, -0.8f), new(0.8f, 0.1f, 0.8f)), isTrigger: true);
        // Replaces the 1.2 that AddSource gave, as the water is fished from the shore.
        thing.use_range = 3.2f;
        thing.has_gaps = true;
        provider.take_sound = "splash";
        thing.actions = [new ActionFish { fishing_rod = data.group }, new ActionTellFishing { fishing_rod = data.group, text = data.hint }];

        // Rings and fish hang on one object, which is the only entry in item_models, so they show
        // and vanish together.
        var life = new SceneObject("Life", root);
        life.Add<Ripples>();
        AddLooks(life, data.model).Add<Leaping>();
        provider.item_models.Add(life);
    }

    private static void AddTap(SceneObject root, SourceData data, Selectable thing)
    {
        root.Layer = Layers.Structure;
        AddLooks(root, data.model);
        AddBox(root, OutlineOf(data.model));
        // A tap must name a group in its data; heaps do without one.
        thing.groups = [data.group!];
        thing.actions = [new ActionExplain { text = data.hint }];
    }
}
