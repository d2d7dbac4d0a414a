using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The island in a scene: its grid, its ground and water, and those who put back what stands on it.</summary>
public static class Island
{
    /// <summary>What the master server keeps besides fences and natural features.</summary>
    public static readonly State[] KindsOutside =
        [State.Building, State.BridgeIncline, State.Table, State.Vehicle, State.Prop, State.Decal];

    /// <summary>Ground, houses and trees have all come and are drawn.</summary>
    public static bool IsWhole => MakeGrid.current != null && MakeGrid.current.IsWhole;

    /// <summary>
    /// It is filled from the master server where the scene's <see cref="TheGameplay.isMetaverseScene"/> is set, and follows the player
    /// as soon as there is one.
    /// </summary>
    public static MakeGrid Add()
    {
        var hub = new SceneObject("Island");
        hub.Add<ControlManager>();
        var grid = AddGrid(hub);
        var keepers = new SceneObject("Keepers", hub);
        foreach (var kind in KindsOutside)
        {
            new SceneObject(kind.ToString(), keepers).Add<ObjectKeeper>(keeper =>
            {
                keeper.state = kind;
                keeper.mg = grid;
            });
        }
        hub.Add<PlayerPlacer>().mg = grid;
        return grid;
    }

    /// <summary>Only cells, ground and water, on an object that has a <see cref="ControlManager"/>.</summary>
    public static MakeGrid AddGrid(SceneObject hub)
    {
        var grid = hub.Add<MakeGrid>();
        grid.rows = 120;
        grid.columns = 100;
        grid.chunksize = 10;
        grid.centerobject = new SceneObject("Center", hub);
        grid.exterior = new SceneObject("Exterior", hub);
        grid.ground = new SceneObject("Ground", hub).Add<GroundView>();
        return grid;
    }

    /// <summary>
    /// Reads the island's models on other threads. Scenes on the way there call it, so that arriving is quicker. It ends when those of the
    /// catalogues are there; the rest follows.
    /// </summary>
    public static Task Prepare() => Routine.Start(async () =>
    {
        await GameModels.Preload(Catalogues.Get().ListModels());
        _ = Routine.Start(() => GameModels.Preload(ListModels()));
    }).AsTask();

    /// <summary>Of what stands on it, and of all that can be built, sown, dropped or born there.</summary>
    public static IEnumerable<string> ListModels()
    {
        var content = GameContent.Get();
        return Catalogues.Get().ListModels()
            .Union(content.Constructions.Select(construction => construction.model))
            .Union(content.Plants.SelectMany(plant => plant.growth_stage_prefabs.Append(plant.field_model)))
            .Union(content.Characters.Select(animal => animal.model))
            .Union(content.Items.Where(item => item.equip_slot is EquipSlot.None or EquipSlot.Hand).Select(item => item.model))
            .Where(GameModels.Has);
    }

    /// <summary>The true ground at this place has come, so that one can be put on it. Until then every cell is flat lawn.</summary>
    public static bool HasGroundAt(Vector3 place) => MakeGrid.current != null && MakeGrid.current.HasGroundAt(place);

    /// <summary>The place, lifted or lowered to the top of its cell.</summary>
    public static Vector3 OnGround(Vector3 place)
    {
        var cell = MakeGrid.current != null ? MakeGrid.current.GetCellAt(place) : null;
        return cell != null ? place with { Y = cell.SurfaceHeight } : place;
    }
}
