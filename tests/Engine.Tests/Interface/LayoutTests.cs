/*
 * Checks where widgets end up and how large they become, by building small trees on the canvas of
 * an InterfaceWorld and comparing them with sums worked out by hand. Results are mostly read after
 * a frame, though LayOutNow and Measure give them without one. Sizes are in canvas units while
 * Position is in screen pixels from the bottom left, so the two differ once the window leaves its
 * reference size.
 */
using System.Numerics;
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

public class LayoutTests
{
    private const string Words = "Clear, cold, and free at every well.";

    [Fact]
    public void Rows_share_what_is_left_and_columns_fit_their_content()
    {
        using var world = new InterfaceWorld();
        var card = world.Canvas.AddColumn(10).Wide(500).At(100, 100);
        card.Padding = 20;
        var row = card.AddRow(10);
        var small = row.AddWidget<Widget>().Sized(100, 40);
        var one = row.AddWidget<Widget>().Tall(60).Growing();
        var two = row.AddWidget<Widget>().Tall(60).Growing(2);
        var last = card.AddWidget<Widget>().Tall(30);
        world.Frame();

        Assert.Equal(new Vector2(500, 20 + 60 + 10 + 30 + 20), card.Size);
        // Padding leaves 460 of the 500. The fixed 100 and two gaps of 10 go first, and the
        // remaining 340 is split 1 to 2.
        Assert.Equal((100f, 340 / 3f, 680 / 3f), (small.Width, one.Width, two.Width));
        Assert.Equal(460, last.Width);
        // Screen pixels from the bottom left; the small one stands in the middle of its row.
        Assert.Equal(new Vector3(100 + 20 + 50, 1080 - (100 + 20 + 30), 0), small.Position);
    }

    [Fact]
    public void Rows_rebuilt_within_a_frame_stand_where_the_old_ones_were()
    {
        using var world = new InterfaceWorld();
        var list = world.Canvas.AddColumn(6).At(0, 0);
        for (var i = 0; i < 5; i++) list.AddWidget<Widget>().Sized(100, 20);
        world.Frame();

        foreach (var row in list.Object.GetAllBelow<Widget>())
            if (row != list) row.Object.Destroy();
        var added = list.AddWidget<Widget>().Sized(100, 20);
        // No frame has run since the rows were destroyed, so the layout itself has to leave them
        // out. Counting them would give a height of 150 rather than 20.
        list.LayOutNow();
        Assert.Equal(20, list.Height);
        Assert.Equal(1080 - 10, added.Position.Y);
    }

    [Fact]
    public void Anchored_widgets_follow_their_parent_and_scripts_may_move_them()
    {
        using var world = new InterfaceWorld();
        var parent = world.Canvas.AddWidget<Widget>().Sized(400, 200).At(Spot.Center);
        var child = parent.AddWidget<Widget>();
        child.MinAnchor = new Vector2(0, 0.5f);
        child.MaxAnchor = new Vector2(1, 0.5f);
        child.LowerLeft = new Vector2(10, -15);
        child.UpperRight = new Vector2(-30, 15);
        // The anchors span the parent's width, so the width is 400 - 10 - 30 = 360. Vertically
        // they coincide, and the offsets alone give 30.
        Assert.Equal(new Vector2(360, 30), child.Size);

        parent.Width = 600;
        world.Frame();
        Assert.Equal(new Vector2(560, 30), child.Size);
        Assert.Equal(new Vector3(960 - 300 + 10 + 280, 540, 0), child.Position);

        // This is 660 left of the parent's middle and 160 above it. At two thirds that becomes 440
        // and 106.67, so x ends at 640 - 440 = 200.
        child.Position = new Vector3(300, 700, 0);
        Window.Size = new Vector2(1280, 720);
        world.Frame();
        // Two thirds of the size: it keeps its place in its parent.
        Assert.Equal(640 + (300 - 960) * 2 / 3f, child.Position.X, 0.01f);
        Assert.Equal(360 + (700 - 540) * 2 / 3f, child.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData(1920, 15)]
    [InlineData(1280, 16.5f)]
    [InlineData(960, 20)]
    public void Small_letters_grow_in_small_windows_unless_their_box_is_narrow(int width, float size)
    {
        using var world = new InterfaceWorld();
        // Both widths are measured before the window shrinks, so the letters they are based on
        // have not grown themselves.
        var expected = WidthOf(TextStyle.Note with { Size = size });
        var roomAtLeast = WidthOf(TextStyle.Note with { Size = TextStyle.SmallestSize }) + 1;

        Window.Size = new Vector2(width, width * 9 / 16);
        world.Frame();
        Assert.Equal(expected, WidthOf(TextStyle.Note), 1f);
        var narrow = world.Canvas.AddLabel(Words, TextStyle.Note).Wide(roomAtLeast).At(0, 0);
        Assert.False(narrow.IsCut);

        float WidthOf(TextStyle style) => world.Canvas.AddLabel(Words, style).Measure(float.PositiveInfinity).X;
    }

    [Theory]
    [InlineData(1280, 720, 1920, 1080)]
    [InlineData(3440, 1440, 2580, 1080)]
    [InlineData(1600, 1200, 1920, 1440)]
    public void Every_screen_has_room_for_the_stage(float width, float height, float canvasWidth, float canvasHeight)
    {
        using var world = new InterfaceWorld();
        Window.Size = new Vector2(width, height);
        var edges = world.Canvas.AddEdges();
        world.Frame();
        // The smaller of width / 1920 and height / 1080 sets the scale. For 1600 x 1200 these are
        // 0.833 and 1.111, so the height becomes 1200 / 0.833 = 1440.
        Assert.Equal(canvasWidth, world.Canvas.Width, 0.01f);
        Assert.Equal(canvasHeight, world.Canvas.Height, 0.01f);
        Assert.Equal(MathF.Min(canvasWidth, 2560), edges.Width, 0.01f);
    }
}
