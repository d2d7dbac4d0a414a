/*
 * Leads through the scenes of the hub menu and back without a mouse, once by keyboard and once by
 * gamepad. Both tests bring the game to the hub and hand Tour a way to press a key; Tour thinks in
 * key names, and each test translates them for its device. Each visit starts and ends at the hub,
 * so one that fails to come back stops the tour there.
 */
namespace Quorrin.Journeys;

public class WithoutMouseJourney
{
    private const string Hub = "Menu Mobile";

    [Fact]
    public void The_keyboard_alone_signs_in_and_leads_into_every_scene_and_back()
    {
        using var game = new Game(size: "800x450", arguments: ["--hour", "12"]);
        game.PlaceOf("User name");
        game.Servers.Register("ana");
        game.Type($"ana\t{LocalServers.Password}");
        game.Press("Return");
        // Tour asks for "Start" to open the pause menu, which is Escape on a keyboard.
        Tour(game, press: key => game.Press(key == "Start" ? "Escape" : key));
    }

    // Who plays with a gamepad has signed in once: names and passwords need letters.
    [Fact]
    public void A_gamepad_alone_leads_into_every_scene_and_back()
    {
        using var game = new Game(player: "ana", size: "800x450", arguments: ["--scene", Hub, "--hour", "12"]);
        game.Arrive(Hub);
        game.WaitUntil("the gamepad", () => game.Ask("pad stick 0 0").GetBoolean());
        Tour(game, press: key =>
        {
            // Names that have no entry, such as "Left" or "Start", go to the pad unchanged.
            game.Ask($"pad tap {key switch { "Return" => "South", "Escape" => "East", _ => key }}");
            game.WaitFrames(3);
        });
    }

    private static void Tour(Game game, Action<string> press)
    {
        Visit("Arcade tile", "Minigame Menu", leave: () => press("Escape"));
        Visit("Item maker tile", "Item Maker Menu", leave: () => press("Escape"));
        Visit("Map editor tile", "Map Editor", leave: () => press("Escape"));
        // Two steps back are needed here; waiting for the menu in between keeps the second Escape
        // from arriving too early.
        Visit("Battle tile", "NetworkRoomClientSide", way: "With others", leave: () =>
        {
            press("Escape");
            game.WaitFor("Multiplayer");
            press("Escape");
        });
        Visit("Battle tile", "Minigame BattleRoyale", way: "Against the computer", leave: () => LeaveByPause("Home"));
        Visit("Go to the island", "Metaverse", leave: () =>
        {
            LeaveByPause("Leave");
            press("Return");
        });

        // Waits for the hub on both sides, so the next visit can't search for its tile in a scene
        // that is still closing.
        void Visit(string tile, string scene, Action leave, string? way = null)
        {
            game.Arrive(Hub);
            Choose(tile);
            if (way != null) Choose(way);
            game.Arrive(scene);
            leave();
            game.Arrive(Hub);
        }

        void LeaveByPause(string button)
        {
            press("Start");
            game.WaitFor(button);
            Choose(button);
        }

        // As somebody would who looks for the ring: to the left edge, then up, then down.
        void Choose(string button)
        {
            // The empty first step looks at the focus before a key is pressed, so a button that
            // already has it is taken at once. At most sixteen presses follow.
            string[] steps = ["", "Left", "Left", "Up", "Up", "Up", "Up", .. Enumerable.Repeat("Down", 10)];
            foreach (var step in steps)
            {
                if (step != "") press(step);
                if (game.Ask("focus").GetString() != button) continue;

                press("Return");
                return;
            }

            throw new TimeoutException($"No arrow leads to '{button}'.");
        }
    }
}
