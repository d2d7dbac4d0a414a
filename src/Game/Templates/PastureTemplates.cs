/*
 * Declares a feeding trough, a wolf den and a ladder. Each puts its look on the root, gives it a
 * box through AddBlock and then adds the parts that make it work. AddBlock also sets the layer of
 * the root, so no template does that itself.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using static KorvelEngine.Usables;

namespace KorvelEngine;

/// <summary>What stands on the island for its animals, and for climbers.</summary>
[Templates]
public static class PastureTemplates
{
    public static readonly Template Trough = new("trough", root =>
    {
        var looks = AddLooks(root, "trough");
        AddBlock(root, new Vector3(1.3f, 0.5f, 0.46f));
        root.Add<UniqueID>();
        var thing = AddSelectable(root, "Trough", "Fed animals give eggs, milk and wool.", reach: 1.4f);
        thing.groups = [GroupData.Get("trough")!];
        thing.actions = [new ActionExplain { text = "Drag wheat onto it" }];
        root.Add<AnimalFood>().food_group = GroupData.Get("fodder");
        root.Add<ItemStack>(stack =>
        {
            stack.item = ItemData.Get("wheat");
            stack.item_start = 30;
            stack.item_max = 30;
            // The heap of fodder is a child of the trough's model, so the stack can show it apart
            // from the trough.
            stack.item_mesh = looks.FindChild("Fodder");
        });
    });

    public static readonly Template WolfDen = new("wolf_den", root =>
    {
        AddLooks(root, "wolf_den");
        AddBlock(root, new Vector3(2.1f, 1.15f, 1.4f));
        root.Add<UniqueID>();
        root.Add<Spawner>(den =>
        {
            den.spawn_data = [CharacterData.Get("wolf")!];
            den.spawn_interval = 6 / 60f;
            den.spawns_at_first_visit = true;
            den.spawn_radius = 3;
            den.spawn_max = 1;
            den.spawn_max_radius = 200;
        });

        // Wider than the wolf sees, so that the warning comes first.
        var haunt = new SceneObject("Haunt", root);
        // 18 wide and 16 deep around the den, on a child of its own, so that this trigger stays
        // apart from the solid block on the root.
        AddBox(haunt, new(new(-9, -0.5f, -8), new(9, 3, 8)), isTrigger: true);
        haunt.Add<Zone>().onEnter.Add(_ => PlayerMessage.ShowBad("Paw prints everywhere. A wolf lives here."));
    });

    /// <summary>Its foot stands a quarter of a metre before a cliff of one level.</summary>
    public static readonly Template CliffLadder = new("cliff_ladder", root =>
    {
        AddLooks(root, "ladder");
        // A trigger lets the climber step into the ladder instead of being stopped by it.
        AddBlock(root, new Vector3(0.8f, CubeInfoHolder.LevelHeight, 0.4f)).IsTrigger = true;
        AddSelectable(root, "Ladder", "W climbs up, S down.", reach: 1).type = SelectableType.InteractBound;
        // The foot stands 0.25 before the cliff, so 0.9 forward sets the climber down about 0.65
        // past the edge.
        root.Add<Ladder>().top_jump_offset = new Vector3(0, 0.02f, 0.9f);
    });

    /// <summary>
    /// The box stands on the ground and is centred only sideways: a width of 1.3 runs from -0.65 to
    /// 0.65, a height of 0.5 from 0 to 0.5. The collider is returned so that a caller can still
    /// change it.
    /// </summary>
    private static BoxCollider AddBlock(SceneObject root, Vector3 size)
    {
        root.Layer = Layers.Structure;
        return AddBox(root, new(new(-size.X / 2, 0, -size.Z / 2), new(size.X / 2, size.Y, size.Z / 2)));
    }
}
