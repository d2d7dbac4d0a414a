/*
 * Scrolls a list of ten thousand entries and checks that the rows at its top and bottom edge show
 * the right numbers, while a counter proves that few buttons are made and then reused.
 */
using Quorrin.Engine.Interface;

namespace Quorrin.Engine.Tests.Interface;

public class RecyclingListTests
{
    [Fact]
    public void A_long_list_makes_rows_only_for_what_is_seen()
    {
        using var world = new InterfaceWorld();
        var made = 0;
        var list = world.Canvas.AddWidget<RecyclingList>().Sized(300, 500).At(0, 0);
        list.CellHeight = 50;
        list.Show(10_000, content =>
        {
            made++;
            return content.AddButton("");
        }, (row, index) => row.Text = $"Row {index}");
        world.Frame();
        Assert.Equal("Row 0", Seen(world, 25));

        list.ScrollTo(7_000);
        world.Frame();
        Assert.Equal("Row 7000", Seen(world, 25));
        // Ten rows of 50 fill the height of 500, so y 475 is in the tenth.
        Assert.Equal("Row 7009", Seen(world, 475));
        list.ScrollPosition = 0;
        world.Frame();
        Assert.Equal("Row 9999", Seen(world, 475));
        Assert.InRange(made, 10, 24);
    }

    /// <summary>
    /// The cast fails the test if something other than a row's button is found.
    /// </summary>
    private static string Seen(InterfaceWorld world, float y) => ((Button)Pointer.FindTarget(new(100, 1080 - y))!).Text;
}
