using KorvelEngine.ChatSystem;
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
        IslandFolk.Add(Island.Add());
        if (FolkServer.IsWanted)
        {
            WorldNetwork.BuildEntrance();
            return;
        }

        SoccerPitch.Add(SoccerPitch.OnTheIsland);
        ControlTemplates.Controls.Make();
        ControlTemplates.FollowCamera.Make();
        WorldInterface.Add(display =>
        {
            DiamondQuest.Add(display);
            Talk.AddTo(display);
        });
        WorldNetwork.Build();
        MetaverseSpawners.Add(AvatarTemplates.Player);
    }

    private static void AddRules()
    {
        var rules = Add("Game");
        rules.Add<TheGameplay>(switches =>
        {
            switches.isMetaverseScene = switches.dropItemActionEnabled = switches.playerAttributesEnabled = true;
            switches.itemDurabilityEnabled = switches.constructionDurabilityEnabled = true;
            switches.isNPCServer = FolkServer.IsWanted;
            switches.destructibleHpEnabled = true;
            switches.craftItemActionEnabled = true;
            switches.animalProduceEnabled = true;
        });
        rules.Add<TheData>();
        rules.Add<TheGame>();
        rules.Add<TheRender>();
        rules.Add<TheLogger>().isLogging = false;
    }
}
