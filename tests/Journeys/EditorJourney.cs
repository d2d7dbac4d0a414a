namespace Quorrin.Journeys;

public class EditorJourney
{
    private const string Cottage = "Building_392_0_82";

    [Fact]
    public void A_pond_and_a_house_that_were_saved_in_the_editor_stand_on_the_shared_island()
    {
        using var ana = new Game(player: "ana", size: "800x450", arguments: ["--scene", "Map Editor"]);
        ana.WaitForScene("Map Editor");
        ana.WaitUntil("the island", () => ana.Ask("island").GetBoolean(), 90);

        ana.Drag(PixelOf(91, 18), PixelOf(94, 18));
        ana.WaitUntil("the pond", () => ana.Ask("cell 93 18").GetString() == "Water 0");
        ana.Click("button_Houses");
        var (x, y) = PixelOf(98, 20);
        ana.Click(x, y);
        ana.WaitUntil("the cottage", () => ana.Ask($"placed {Cottage}").GetInt32() == 1);
        ana.Click("Save");
        ana.WaitUntil("the save", () => !ana.Ask("unsaved").GetBoolean());
        ana.Picture("saved").Dispose();
        ana.Click("Back");
        ana.WaitForScene("Menu Mobile");

        using var ben = new Game(beside: ana, player: "ben", size: "640x360", arguments: ["--headless"]);
        ben.WaitForScene("Metaverse");
        ben.WaitUntil("the island", () => ben.Ask("island").GetBoolean(), 90);
        Assert.Equal("Water 0 foreign", ben.Ask("cell 93 18").GetString());
        Assert.Equal("Grass 0", ben.Ask("cell 93 17").GetString());
        Assert.Equal(1, ben.Ask($"placed {Cottage}").GetInt32());

        (double X, double Y) PixelOf(int row, int column)
        {
            var pixel = ana.Ask($"spot {row} 0 {column}");
            return (pixel[0].GetDouble(), pixel[1].GetDouble());
        }
    }
}
