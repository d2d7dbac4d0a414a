using KorvelEngine.Analytics;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The island from afar, and the card on which players sign in.</summary>
[Scene(SceneNameConfig.LOGIN_SCENE)]
public class LoginScene : Scene
{
    protected override void Build()
    {
        Playlist.Add(Add("Music"));
        HomeBackdrop.AddSignIn();
        if (QualityFinder.IsWanted) Add<QualityFinder>("Quality finder");
        Add<IslandWarmUp>("Warm-up");
        WorldNetwork.BuildEntrance();

        var canvas = Add<Canvas>("Canvas");
        canvas.Accent = Accent.Home;

        var stage = canvas.AddStage();
        stage.AddWidget<Logo>().Tall(132).At(64, 48);
        LoginCanvas.AddTo(stage);
        canvas.AddEdges().AddRow(16, corner =>
        {
            LocalizationDropdown.AddTo(corner, isOnGlass: true);
            VersionDisplay.AddPill(corner);
        }).At(Spot.BottomLeft, 64, 40);
        canvas.Object.Add<Translation>();
        QuitCanvas.Add();

        // The event banners arrive while the hub loads. Later ones would open over what the player is doing there.
        EventBus.Listen<SceneChangeEvent>(canvas, static _ => EventListCanvas.Ensure());
    }
}
