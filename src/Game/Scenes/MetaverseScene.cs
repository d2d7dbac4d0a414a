/*
 * Builds the shared island for two kinds of program, told apart by FolkServer.IsWanted. Both get
 * the rules, the outdoors, the weather, the island and its folk. A folk server then stops at the
 * entrance of the network, while a player's game goes on to the pitch, the controls, the
 * interface, saving and the player's own avatar.
 */
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>The shared world: the island, everybody who walks on it, and the player's view of it.</summary>
[Scene(SceneNameConfig.METAVERSE_SCENE)]
public class MetaverseScene : Scene
{
    protected override void Build()
    {
        AddRules();
        Outdoors.Add().AddLightManager();
        WeatherSystem.Add("island");
        if (App.HasArgument("--frame-rate")) FrameRate.Add();
        var grid = Island.Add();
        // Set before the branch below, so a folk server knows the cells of the pitch too, although
        // it never adds the pitch itself.
        grid.ground.Mown = SoccerPitch.Cells;
        IslandFolk.Add(grid);
        if (FolkServer.IsWanted)
        {
            Add<TheData>("Data");
            WorldNetwork.BuildEntrance();
            return;
        }

        SoccerPitch.Add(SoccerPitch.OnTheIsland);
        ControlTemplates.Controls.Make();
        ControlTemplates.FollowCamera.Make();

        // It makes the interface, whose create hooks look for the game, the controls and the camera.
        Add<TheData>("Data").assets = InterfaceTemplates.ForWorld();
        Autosave.Add();
        WorldNetwork.Build();
        MetaverseSpawners.Add(AvatarTemplates.Player);
    }

    private static void AddRules()
    {
        var rules = Add("Game");
        rules.Add<TheGameplay>(switches =>
        {
            switches.isMetaverseScene = true;
            switches.dropItemActionEnabled = true;
            switches.playerAttributesEnabled = true;
            switches.itemDurabilityEnabled = true;
            switches.constructionDurabilityEnabled = true;
            // The same condition ends Build early, so this switch and the objects in the scene
            // always agree.
            switches.isNPCServer = FolkServer.IsWanted;
            switches.destructibleHpEnabled = true;
            switches.craftItemActionEnabled = true;
            switches.animalProduceEnabled = true;
        });
        rules.Add<TheGame>();
        rules.Add<TheRender>();
        rules.Add<TheLogger>().isLogging = false;
    }
}
