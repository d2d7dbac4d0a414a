/*
 * Turns catalogue entries into objects that stand on the island or in the map editor. For picks a
 * control by kind, hangs a "Look" child under it and fills that with an editor look, a template or
 * a plain model; colliders, doors, table slots and walls follow. Whether the scene is the map
 * editor is asked when the object is made, and it decides which of these parts are added. The
 * control stays on the root, while what is seen and touched mostly belongs to the look.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What stands on the island: a template for each entry of the catalogues.</summary>
public static class PlacedTemplates
{
    /// <summary>The grid gives it its kind and piece.</summary>
    public static readonly Template Fence = new("Fence", fence =>
    {
        var control = fence.Add<RemoveFence>();
        var look = AddLook(control);
        look.Add<MeshRenderer>();
        look.Add<MeshCollider>().IsConvex = true;
        // Only the editor needs something to point at besides the mesh.
        if (TheGameplay.Get().isMapEditorScene) control.colliders = [Solids.AddTrigger(look, new(0.4f, 0.9f, 0.4f))];
    });

    public static Template For(State kind, ObjectEntry entry) => new($"{kind} {entry.name}", placed =>
    {
        // The control must exist before AddLook, which stores the look in it. Kinds without a case
        // of their own share the last one.
        MapObjectControl control = kind switch
        {
            State.Building => placed.Add<BuildingCollisionControl>(house => house.fitColliderToMesh = entry.solid == Solid.None),
            State.BridgeIncline => placed.Add<BridgeInclineCollisionControl>(),
            State.NaturalFeature => placed.Add<RemoveTree>(),
            State.WallDecoration => placed.Add<WallCollisionControl>(),
            _ => placed.Add<ObjectCollisionControl>(),
        };
        control.entry = entry;
        var look = AddLook(control);
        // Raises the look alone, so the root stays at the place it was given while the model's
        // pivot is made up for.
        look.Transform.LocalPosition = Vector3.UnitY * MapPlace.PivotDepthOf(kind);
        // The first that fits wins: the editor never runs an entry's template, and on the island a
        // template goes before the model. If neither is found, the look stays empty but still gets
        // its solids.
        if (TheGameplay.Get().isMapEditorScene) AddEditorLook(look, kind, entry);
        else if (Template.Get(entry.template) is { } template) template.MakeUnder(look);
        else if (GameModels.Get(entry.ModelName) is { } model) AddModel(look, model, entry);
        Solids.Add(look, entry);
        // A building with a template of its own is left to that template, and the editor has no
        // use for a door.
        if (entry is BuildingEntry { template: "" } && !TheGameplay.Get().isMapEditorScene) AddDoor(look, entry);
        // Has to follow the editor look and the solids, since it searches the look for the "Editor
        // box" and the mesh collider.
        if (TheGameplay.Get().isMapEditorScene) AddToolColliders(control, entry);

        // Flowers make way for what is built, and one builds below what flies.
        if (entry.solid == Solid.Heap || (kind == State.Prop && entry is { solid: Solid.None, template: "", circles: 0 }))
            look.Add<BuildObstacle>();
        if (entry is TableEntry table) AddSlots(placed.Add<TableHandler>(), look, table);
        if (entry is WallEntry) placed.Add<WallHandler>();
    });

    /// <summary>Nobody is ever at home, but whoever clicks a door wants to know that.</summary>
    private static void AddDoor(SceneObject look, ObjectEntry entry)
    {
        var door = Usables.AddSpot(look, "Front door", Solids.FindDoor(entry));
        Usables.AddBox(door, Bounds.Around(Vector3.UnitY * 1.05f, new(0.55f, 1.05f, 0.15f)), isTrigger: true);
        var thing = Usables.AddSelectable(door, "Front door", "", reach: 1.6f);
        thing.key_handicap = Selectable.LookHandicap;
        thing.actions.Add(new ActionKnock());
    }

    /// <summary>Only the model: in the editor nothing can be picked, opened or taken, and animals stay where they were put.</summary>
    private static void AddEditorLook(SceneObject look, State kind, ObjectEntry entry)
    {
        var model = entry.FindModel();
        if (model != null) AddModel(look, model, entry);
        Solids.AddEditorBox(look, entry, model, isFlat: kind == State.Decal || entry is FloorDecorationEntry { isCarpet: true });
    }

    /// <summary>Those that are switched with the editor's tool.</summary>
    private static void AddToolColliders(MapObjectControl control, ObjectEntry entry)
    {
        // Scattered plants and those that cannot be placed are passed over, as is an entry without
        // a model.
        if (control.Get<RemoveTree>().IsAlive(out var tree) && entry is { scatter: 0, placeable: true } && entry.FindModel() is { } model)
        {
            tree.mc = Solids.AddShape(tree.look, model);

            // On the island its own template has the trunk.
            if (entry.solid == Solid.None) Solids.AddPost(tree.look, entry.radius);
            if (tree.look.FindChild("Editor box").IsAlive(out var crown)) crown.Tag = MapObjectControl.CrownTag;
        }
        // All that follows is for sloping bridges only.
        if (!control.Get<BridgeInclineCollisionControl>().IsAlive(out var crossing)) return;

        // A little smaller than its cells, so that neighbours may touch.
        var plate = new Vector3(entry.size[0] - 0.3f, 0.4f, entry.size[1] - 0.3f);
        // Takes over whatever mesh collider the look has by now rather than adding one.
        crossing.mc = crossing.look.Get<MeshCollider>();
        // An entry of 4 by 2 gets a trigger of 3.7 by 1.7. It is 0.4 high for a deck and 1 for
        // anything else, while the tile trigger below keeps the flat 0.4.
        crossing.colliders = [Solids.AddTrigger(crossing.look, plate with { Y = entry.solid == Solid.Deck ? plate.Y : 1 })];
        crossing.tilecollision = Solids.AddTrigger(crossing.look, plate).Object;
    }

    private static void AddSlots(TableHandler table, SceneObject look, TableEntry entry)
    {
        // The slots are a flat list of x and z in pairs: -0.5, 0, 0.5, 0 makes two slots, at x
        // -0.5 and 0.5, both at the height of the table top. The count must be even, or the last
        // pair lacks its z and the lookup throws.
        table.itemContainer = [.. entry.slots.Chunk(2).Select(AddSlot)];
        // Runs beside itemContainer, one place for each slot under the same index, and starts out
        // empty.
        table.desktopItems = new MapObjectControl?[table.itemContainer.Length];

        SceneObject AddSlot(float[] place)
        {
            var slot = new SceneObject("Slot", look) { Layer = TableHandler.SlotLayer };
            slot.Transform.LocalPosition = new(place[0], entry.top, place[1]);
            // On the island a slot only marks a place; the editor adds a trigger to aim at.
            if (!TheGameplay.Get().isMapEditorScene) return slot;

            var box = slot.Add<BoxCollider>();
            box.Size = new(0.46f, 0.1f, 0.46f);
            box.IsTrigger = true;
            return slot;
        }
    }

    /// <summary>
    /// Needs a control already attached to its object, and links the two by storing the new child
    /// in control.look.
    /// </summary>
    private static SceneObject AddLook(MapObjectControl control)
    {
        control.Object.Layer = Layers.Structure;
        return control.look = new SceneObject("Look", control.Object) { Layer = Layers.Structure };
    }

    private static void AddModel(SceneObject look, Model model, ObjectEntry entry)
    {
        var copy = model.AddTo(look);
        Ornaments.Add(copy);
        // An entry whose clip the model lacks simply stands still.
        if (model.FindClip(entry.clip) is { } clip) Ornaments.Play(copy, clip);
        if (entry.text != "") Ornaments.Write(copy, entry.text);
        if (entry.circles > 0) copy.Add<Circling>().radius = entry.circles;
        // What may be placed on water bobs, except a sloping bridge, which has to keep still.
        if (entry is { canPlaceOnWater: true } and not SlopeBridgeEntry) copy.Add<Bobbing>();
    }
}
