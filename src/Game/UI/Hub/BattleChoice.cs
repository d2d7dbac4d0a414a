/*
 * Asks in a popup how the player wants to fight and hands the name of a scene to the caller's
 * callback. Ask opens the window, has AddWay build a tile for each way, and then ties a scene to
 * each tile. It changes no scene itself, and closing the window without a choice calls nothing.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The question behind the hub's battle tile: against the computer, or with others.</summary>
internal static class BattleChoice
{
    /// <param name="goTo">Gets the name of the chosen scene.</param>
    public static void Ask(Widget from, Action<string> goTo)
    {
        var popup = Popup.Open(from, "Battle choice");
        popup.Look = new Look(Palette.Veil, default, 0);
        popup.Accent = Accent.Battle;
        // Two tiles of 120 and the gap of 18 take 258 of the 396, which leaves 138 for the heading
        // and margins. A third tile needs a taller window.
        var window = popup.AddWindow(Languages.Translate("Whom do you want to fight?"), Icons.Sword, 640, 396, popup.Close).At(Spot.Center);
        var offline = AddWay(window, "Against the computer", "Starts at once", Icons.Gamepad);
        var online = AddWay(window, "With others", "Meet in a room, fight in one match", Icons.Friends).After(18);
        offline.Clicked.Add(() => goTo(SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE));
        online.Clicked.Add(() => goTo(SceneNameConfig.NETWORK_ROOM_CLIENT_SIDE));
    }

    private static Button AddWay(Widget window, string name, string about, Icon icon)
    {
        var tile = window.AddTile(26, 5).Named(name).Tall(120);
        var disc = tile.AddWidget<Panel>("Picture").Sized(76, 76).At(Spot.Left, 22);
        disc.Look = new Look(Accent.Battle.Tint, default, 0);
        // Half of 76, which rounds the square into a disc.
        disc.Corner = 38;
        disc.AddSymbol(icon, 40).At(Spot.Center).Color = Accent.Battle.Base;
        var texts = tile.AddColumn().At(Spot.Left, 120);
        texts.AddLabel(Languages.Translate(name), TextStyle.Heading3);
        texts.AddNote(Languages.Translate(about));
        tile.AddSymbol(Icons.ChevronRight, 24).At(Spot.Right, 26).Color = Palette.SecondInk;
        return tile;
    }
}
