using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// Tells the master server at each visit where the player's crafted and sown things stand. It never hears of these otherwise, and would
/// take their ground for unused.
/// </summary>
public sealed class GroundInUse : Script
{
    public MakeGrid Grid { get; set; } = null!;

    protected override void OnFirstFrame()
    {
        if (TheGameplay.Get().isMetaverseScene && !TheGameplay.Get().isNPCServer) StartRoutine(Tell);
    }

    private async Task Tell()
    {
        await Wait.Until(() => Grid.IsFullyLoaded() && PlayerData.Get() != null);

        var scene = SceneNav.GetCurrentScene();
        var game = PlayerData.Get()!;
        var built = game.built_constructions.Values.Where(thing => thing.scene == scene).Select(thing => thing.pos);
        var sown = game.sowed_plants.Values.Where(plant => plant.scene == scene).Select(plant => plant.pos);
        var cells = built.Concat(sown).Select(place => Grid.GetCellAt(place)).Where(cell => cell != null && cell.isMeadow)
            .Select(cell => cell!.uid).Distinct().ToList();
        if (cells.Count > 0) await SingletonMasterClient.UseMapCubes(new() { mapCubes = cells });
    }
}
