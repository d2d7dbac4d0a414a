using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Samples;

/// <summary>The island from the air, as the master server has it. Start it signed in: -user NAME --scene "Island Flight".</summary>
[Scene("Island Flight")]
public class IslandFlight : Scene
{
    protected override void Build()
    {
        Add<TheGameplay>("Gameplay").isMetaverseScene = true;
        Outdoors.Add();
        var grid = Island.Add();

        var camera = Add<Camera>("Camera");
        camera.IsMain = true;
        camera.FieldOfView = 38;
        camera.FarBlur = default;
        camera.Object.Add<FlyingCamera>().spot = grid.centerobject;
    }
}
