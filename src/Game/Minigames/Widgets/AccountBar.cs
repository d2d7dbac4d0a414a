/*
 * Builds the bar and hands its parts back in a record, so that the caller can fill them: the name
 * starts empty and the points as a dash.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The way back, the player's name and their points, in the top left corner of lobby and machines.</summary>
internal sealed record AccountBar(Row Row, Button Back, Label Username, Label Points)
{
    public static AccountBar AddTo(Widget screen, Action? back, bool namesPoints = true)
    {
        var row = screen.AddEdges().AddRow(12).At(32, 28);
        var button = row.AddButton("", back, icon: Icons.ArrowLeft).Named("Back");

        var plate = row.AddRow(10).Tall(52);
        plate.Look = Look.Glass;
        // Half the height of 52, which rounds the ends fully; the portrait does the same with 21
        // of 42.
        plate.Corner = 26;
        plate.Padding = new Sides(5, 0, 22, 0);
        AddFace(plate);
        var name = plate.AddLabel("", TextStyle.Label.WithWeight(Weight.Bold));

        var points = row.AddMoney(Coins.Star, "–", isOnGlass: true).Named("Balance");
        if (namesPoints) points.Parent!.AddNote("Points");
        return new AccountBar(row, button, name, points);
    }

    private static void AddFace(Row plate)
    {
        var sky = plate.AddWidget<Panel>("Portrait").Sized(42, 42);
        sky.Look = new Look(Palette.PortraitSky, default, 0);
        sky.Corner = 21;
        // The portrait is read once, while the bar is built. Without one, the symbol shows in its
        // place and the image above it gets no sprite.
        if (Portrait.Last == null) sky.AddSymbol(Icons.Person).At(Spot.Center);

        var face = sky.AddWidget<Image>().Fill();
        face.Sprite = Portrait.Last;
        face.Corner = 21;
    }
}
