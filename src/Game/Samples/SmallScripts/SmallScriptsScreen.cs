/*
 * Lays the controls over the scene once; after that, callbacks and scripts do the work. Add makes
 * one canvas and hands its edges to a helper for each group. The switches hold on to the ball and
 * the glass material they were given and change them directly. The carousel leaves its movement to
 * Swipe, which matches tiles and dots by their place among their siblings, so both rows need the
 * same order and count.
 */
using System.Numerics;
using KorvelEngine.Old;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>The screen of "Small Scripts": keys, a spinner, two switches and the carousel.</summary>
internal static class SmallScriptsScreen
{
    private const float ViewWidth = 900;
    private const float CardWidth = 220;

    /// <summary>
    /// The order here is the order of the tiles and of the dots. Model is the key of the tile's
    /// icon.
    /// </summary>
    private static readonly (string Name, string Model)[] s_levels =
        [("Meadow", "sunflower"), ("Orchard", "apple_tree"), ("Farm", "chicken"), ("Fountain", "fountain"), ("Forest", "fir")];

    public static void Add(SceneObject ball, Material glass)
    {
        var edges = SampleScreen.Add(Accent.Home).AddEdges();
        AddKeys(edges);
        AddSwitches(edges, ball, glass);
        AddCarousel(edges);
    }

    private static void AddKeys(Widget edges)
    {
        var plate = edges.AddColumn(12).Wide(380).At(32, 32);
        plate.Look = Look.Glass;
        plate.Corner = 24;
        plate.Padding = 20;
        plate.AddRow(12, row =>
        {
            // The script sits on the row but turns only the symbol.
            row.Object.Add<Spinner>().Progress = row.AddSymbol(Icons.Reload, 32);
            row.AddLabel("Snow is falling", TextStyle.Heading3);
        });
        foreach (var (deed, keys) in ((string, string[])[])[("Roll the ball", ["←", "↑", "↓", "→"]), ("Leave a shield", ["Space"])])
            plate.AddRow(6, row =>
            {
                row.AddLabel(deed, TextStyle.SmallStrong).Growing();
                foreach (var key in keys) row.AddKeyCap(key);
            });
    }

    private static void AddSwitches(Widget edges, SceneObject ball, Material glass)
    {
        var card = edges.AddCard(360, padding: 24).At(Spot.TopRight, 32, 32);
        card.Gap = 18;

        // The arrow keys and Space belong to the ball.
        card.TakesKeys = false;
        card.AddRow(0, row =>
        {
            row.AddLabel("First cube is glass", TextStyle.Label).Growing();
            var toggle = row.AddWidget<Toggle>("Glass");
            // The cube's material is transparent already, so the toggle only has to show that.
            toggle.SetSilently(true);
            toggle.Changed.Add(isOn => StandardShaderUtils.ChangeTransparency(glass, isOn));
        });

        // Both buttons share this variable: the first replaces the bytes, the second reads the
        // latest. Stored once up front, it leads back to the starting place if nothing was
        // remembered.
        var stored = Bookmark.Store(ball.Position);
        card.AddButton("Remember the place", () => stored = Bookmark.Store(ball.Position), icon: Icons.Flag);
        card.AddButton("Go back there", () => ball.Position = Bookmark.Read(stored), icon: Icons.Undo);
    }

    private static void AddCarousel(Widget edges)
    {
        // The 48 makes up for 24 of padding on either side, which leaves ViewWidth for the view.
        var card = edges.AddCard(ViewWidth + 48, padding: new Sides(24, 16)).At(Spot.Bottom, 0, 32);
        card.TakesKeys = false;

        var view = card.AddWidget<ScrollView>("Carousel");
        view.IsSideways = true;
        view.BarRoom = 16;

        // The first and the last level can stand in the middle too.
        var levels = (Row)view.Content;
        // Each side gets (900 - 220) / 2 = 340, so the first tile's middle lies at 340 + 110 =
        // 450, half the view.
        levels.Padding = new Sides((ViewWidth - CardWidth) / 2, 6, (ViewWidth - CardWidth) / 2, 10);

        var dots = card.AddRow(20).After(12);
        dots.Pack = Align.Center;

        // Swipe takes the children of its own object as the items, so it sits on the row of
        // levels, which must hold nothing but tiles.
        var swipe = levels.Object.Add<Swipe>();
        swipe.scrollbar = view;
        swipe.imageContent = dots.Object;
        swipe.colors = [Palette.Rim, Accent.Home.Base];
        // Tile and dot are added in the same pass and so get the same sibling index. Swipe turns
        // that index into a position, whichever of the two was clicked.
        foreach (var (name, model) in s_levels)
        {
            AddLevel(levels, name, model, swipe);
            var dot = dots.AddButton("").Sized(28, 24).Named($"{name} dot");
            dot.Corner = 12;
            dot.Clicked.Add(() => swipe.WhichBtnClicked(dot));
        }
    }

    private static void AddLevel(Row levels, string name, string model, Swipe swipe)
    {
        // The button's own text stays empty; the picture and the name are placed on it.
        var tile = levels.AddButton("").Sized(CardWidth, 164);
        tile.Corner = 24;
        tile.Clicked.Add(() => swipe.WhichBtnClicked(tile));
        tile.AddWidget<Image>().Sized(108, 108).At(Spot.Top, 0, 12).Sprite = ItemIcons.Get(model);
        tile.AddLabel(name, TextStyle.Label).At(Spot.Bottom, 0, 10);
    }

    /// <summary>A place that is kept as bytes.</summary>
    private sealed class Bookmark
    {
        /// <summary>
        /// Converts implicitly from and to Vector3, so callers never handle Vector3Data.
        /// </summary>
        public Vector3Data place;

        public static byte[] Store(Vector3 place) => DataHelper.SerializeToByteArray(new Bookmark { place = place }, typeof(Vector3Data))!;

        public static Vector3 Read(byte[] bytes) => DataHelper.Deserialize<Bookmark>(bytes, typeof(Vector3Data))!.place;
    }
}
