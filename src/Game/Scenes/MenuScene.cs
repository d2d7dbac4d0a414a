/*
 * Builds the home scene: the rules first, then the avatar on the stage that the backdrop returns,
 * the controls and the network, and the menu with its windows. AddEvents links the menu to those
 * windows through events, so the menu does not have to know them.
 */
using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>Home: the player's avatar on a lawn by the sea, and the doors to everything else.</summary>
[Scene(SceneNameConfig.MENU_MOBILE_SCENE)]
public class MenuScene : Scene
{
    protected override void Build()
    {
        AddRules();
        AddAvatar(HomeBackdrop.AddHub());
        ControlTemplates.Controls.Make();
        WorldNetwork.BuildMenu();
        AddEvents(MenuCanvas.Add());
        QuitCanvas.Add();
        Editor.Island.Prepare();
        Add<IslandWarmUp>("Warm-up");
    }

    private static void AddRules()
    {
        var rules = Add("Game");
        rules.Add<TheGameplay>(switches =>
        {
            switches.isMenuScene = true;
            switches.itemDurabilityEnabled = true;
        });
        rules.Add<TheData>();
        rules.Add<TheGame>();
    }

    private static void AddEvents(MenuCanvas hub)
    {
        // The window is made now, while the scene is built; only Show waits for the event. The
        // same goes for the event list below.
        hub.CheckInWanted.Add(CheckInCanvas.Add().Show);
        CheckInReminder.AddTo(hub.DailyQuestButton, hub.DailyQuestNote);
        hub.EventsWanted.Add(EventListCanvas.Ensure().Show);
    }

    private static void AddAvatar(SceneObject stage)
    {
        var avatar = AvatarTemplates.Hub.MakeUnder(stage);
        avatar.Add<AutoChangeAnimation>(moods =>
        {
            moods.trigger_name = ["Wave", "Happy", "Like", "Idle_00", "Idle_01"];
            moods.auto_time = true;
            moods.greeting = "Wave";
        });
    }
}
