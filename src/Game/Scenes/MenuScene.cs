using KorvelEngine.Analytics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>Home: the player's avatar on the beach, and the doors to everything else.</summary>
public class MenuScene : Scene
{
    protected override void Build()
    {
        Add<TheGameplay>("Switches").isMenuScene = true;
        Add<TheData>("Data");

        var stage = Add<Canvas>("Canvas").AddStage();
        stage.TakesKeys = true;
        stage.AddWidget<Logo>().Tall(90).At(Spot.Top, 0, 30);
        stage.AddButton("Go to the island", Enter, ButtonKind.Primary, Icons.Island).Sized(430, 104).At(Spot.Bottom, 0, 56);
    }

    private static void Enter()
    {
        SceneChangeEvent.Trigger(SceneNav.GetCurrentScene(), SceneNameConfig.METAVERSE_SCENE);
        SceneNav.GoTo(SceneNameConfig.METAVERSE_SCENE);
    }
}
