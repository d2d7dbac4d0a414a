/*
 * Builds the screens for finding a match and gives them all to one screen frame. The client
 * network comes first, because three of the screens take its manager. The screens hang in
 * different places, on the stage, at the edges or on the canvas itself, and the list brings them
 * together for the frame.
 */
using KorvelEngine.MatchmakingSystem.UI;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>Where a player looks for a match and waits in its room. It shows no room server the player's token.</summary>
[Scene(SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE)]
public class RoomClientScene : Scene
{
    protected override void Build()
    {
        HomeBackdrop.AddSignIn();
        var manager = RoomNetwork.AddClient();

        var canvas = Add<Canvas>("Canvas");
        canvas.Accent = Accent.Battle;
        var edges = canvas.AddEdges();
        edges.AddButton("Back", static () => SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE), icon: Icons.ArrowLeft).At(40, 36);

        var stage = canvas.AddStage();
        var window = UIWindowRoomManagerMatchmaking.AddTo(stage, manager);
        List<SceneObject> screens =
        [
            window,
            UIPanelMatchmakingMinimizedWindow.AddTo(edges, manager),
            UIWindowRoomGameMatchmaking.AddTo(stage),
            UIPopupWindowMatchmakingFound.AddTo(canvas, manager),
        ];
        canvas.Object.Add<ScreenFrame>();
        canvas.Object.Add<Translation>();
        // The window is both in the list and the first to show; a new screen has to join the list
        // to be registered here.
        canvas.Object.Add<UIFrameScreenSettings>(frame =>
        {
            frame.autoRegisterScreensOnAwake = true;
            frame.screensToRegister = screens;
            frame.initialShowingWindow = window;
        });
    }
}
