/*
 * Edits the island with the mouse in the map editor and checks what is kept. The first journey
 * builds a pond and a furnished cottage, imports a picture, and then looks both in the editor and
 * through a second player's game. The second one runs into the limit of 120 cells and frees some.
 * Both find their targets through FindPixel, which asks the game where a cell lies on the screen,
 * and both leave the scene and come back before they check what was stored.
 */
namespace Quorrin.Journeys;

public class EditorJourney
{
    private const string Cottage = "Building_392_0_82";

    [Fact]
    public void A_pond_and_a_furnished_house_stay_on_the_shared_island_when_an_import_is_saved()
    {
        using var ana = new Game(player: "ana", size: "800x450", arguments: ["--scene", "Map Editor"]);
        ana.WaitForScene("Map Editor");
        ana.WaitUntil("the island", () => ana.Ask("island").GetBoolean(), 90);

        // No tool is picked first, as the editor opens with the one that makes water. The stroke
        // runs along column 18 from row 91 to 94, so it covers cell 93 18, which is asked for
        // next.
        ana.Drag(PixelOf(91, 18), PixelOf(94, 18));
        ana.WaitUntil("the pond", () => ana.Ask("cell 93 18").GetString() == "Water 0");
        ana.Click("button_Houses");
        var (x, y) = PixelOf(98, 20);
        ana.Click(x, y);
        ana.WaitUntil("the cottage", () => ana.Ask($"placed {Cottage}").GetInt32() == 1);
        Save();
        ana.Picture("saved").Dispose();

        // An island of one's own replaces the shared one only in the island file.
        ana.Click("button_Inside");
        // The cottage was placed at this pixel, so the click picks the house to enter. Inside, x
        // and y are worked out again for a cell of the room.
        ana.Click(x, y);
        ana.WaitFor("Go outside");
        ana.Click("button_Seats");
        (x, y) = PixelOf(3, 2);
        ana.Click(x, y);
        ana.WaitUntil("the chair", () => ana.Ask("room").GetInt32() == 1);
        ana.Picture("furnished").Dispose();
        ana.Click("Go outside");
        Save();
        ana.Click("Import picture");
        ana.Click("sample_island.png");
        ana.Click("Choose file");
        ana.WaitFor("Make water");
        ana.Picture("imported").Dispose();
        ana.Click("OK");
        Save();
        ana.Click("Back");
        ana.WaitForScene("Menu Mobile");
        ana.Click("Map editor");
        ana.WaitForScene("Map Editor");
        ana.WaitUntil("the island again", () => ana.Ask("island").GetBoolean(), 90);
        // Out here the question has to name the house; inside it, "room" alone was enough.
        ana.WaitUntil("the room again", () => ana.Ask($"room {Cottage}").GetInt32() == 1);
        ana.Click("Back");
        ana.WaitForScene("Menu Mobile");

        using var ben = new Game(beside: ana, player: "ben", size: "640x360", arguments: ["--headless"]);
        ben.WaitForScene("Metaverse");
        ben.WaitUntil("the island", () => ben.Ask("island").GetBoolean(), 90);
        // For Ben the pond is marked as foreign, since Ana made it. Column 17, right beside the
        // stroke, must still be plain grass.
        Assert.Equal("Water 0 foreign", ben.Ask("cell 93 18").GetString());
        Assert.Equal("Grass 0", ben.Ask("cell 93 17").GetString());
        Assert.Equal(1, ben.Ask($"placed {Cottage}").GetInt32());

        void Save()
        {
            // Leaving or importing before the game reports nothing unsaved could overtake the
            // save.
            ana.Click("Save");
            ana.WaitUntil("the save", () => !ana.Ask("unsaved").GetBoolean());
        }

        (double X, double Y) PixelOf(int row, int column) => FindPixel(ana, row, column);
    }

    [Fact]
    public void What_did_not_fit_into_120_cells_is_there_at_the_next_visit_once_some_are_free()
    {
        using var ana = new Game(player: "ana", size: "800x450", arguments: ["--scene", "Map Editor"]);
        ana.WaitForScene("Map Editor");
        ana.WaitUntil("the island", () => ana.Ask("island").GetBoolean(), 90);
        ana.WaitFor("0 of 120 cells");

        ana.Click("button_Paths");
        // Six columns of 20 rows, 84 to 103, make exactly 120 cells, so the limit is reached but
        // not passed.
        for (var column = 17; column < 23; column++) Pave(84, 103, column);
        ana.Click("Save");
        ana.WaitFor("120 of 120 cells");
        // Six more cells make 126, which is over the limit, so the game must still report unsaved
        // work afterwards.
        Pave(90, 95, 25);
        ana.Click("Save");
        ana.WaitFor("Not everything is saved. You can have 120 cells of the island. Take back strokes or remove things to free some.");
        ana.Picture("full").Dispose();
        Assert.True(ana.Ask("unsaved").GetBoolean());

        // Dragging with the right button takes the strokes in column 17 back: 126 - 20 = 106,
        // which fits, so the next save also takes column 25.
        Pave(84, 103, 17, button: "3");
        ana.Click("Save");
        ana.WaitFor("106 of 120 cells");
        Assert.False(ana.Ask("unsaved").GetBoolean());

        ana.Click("Back");
        ana.WaitForScene("Menu Mobile");
        ana.Click("Map editor");
        ana.WaitForScene("Map Editor");
        ana.WaitUntil("the island again", () => ana.Ask("island").GetBoolean(), 90);
        ana.Picture("at the next visit").Dispose();
        // In row 92, column 17 was taken back, 18 and 22 are the edges of what stayed, 23 was
        // never paved, and 25 is the stroke that did not fit at first.
        Assert.Equal(["Grass 0", "Earth 0", "Earth 0", "Grass 0", "Earth 0"],
            new[] { 17, 18, 22, 23, 25 }.Select(column => ana.Ask($"cell 92 {column}").GetString()!));

        void Pave(int from, int to, int column, string button = "1") =>
            ana.Drag(FindPixel(ana, from, column), FindPixel(ana, to, column), button);
    }

    private static (double X, double Y) FindPixel(Game game, int row, int column)
    {
        // The answer holds for the present view only, so it is asked for before each use and not
        // kept from one scene to the next.
        var pixel = game.Ask($"spot {row} 0 {column}");
        return (pixel[0].GetDouble(), pixel[1].GetDouble());
    }
}
