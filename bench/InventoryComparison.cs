/*
 * Fills an inventory of 100 slots, shows it in a hidden window, and times its parts separately:
 * drawing icons, opening the panel, painting it, leaving it open, and a single refresh. Run first
 * sets up the models and the items, because the inventory's data and the panel are built from
 * them. The single costs are medians of many tries, while the untouched panel is given as a mean.
 */
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace Quorrin.Bench;

/// <summary>What a full inventory of 100 slots costs the main thread when it opens and while nobody touches it.</summary>
public sealed class InventoryComparison : Comparison
{
    private const int Openings = 30;
    private const int StillFrames = 600;

    /// <summary>
    /// Kept between rounds, so only the first one opens it.
    /// </summary>
    private HiddenWindow? _window;

    public override string Name => "inventory";
    public override string Summary => "opening 100 filled slots, and leaving them open (needs a display)";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        Loop.Claim();
        if (_window == null && !HiddenWindow.TryOpen(1920, 1080, out _window, out var reason)) throw new InvalidOperationException(reason);

        Window.SetSize(1920, 1080);
        GameModels.OpenWorks();
        var items = GameContent.Get().Items;
        ItemData.Set(items);
        // Asks for each item's icon before the panel exists, so that what a first request costs
        // lands in this figure and not in the openings.
        figures.Add("drawing one icon", Figures.MedianOf(items.Select(item => Milliseconds(() => ItemIcons.Get(item))).ToList()), "ms");

        var panel = AddInventory(items);
        MeasureOpening(figures, panel);
        var open = MeasureStill(out var allocated);
        figures.Add("frame while it is open and untouched", open, "ms", aim: 0.3);
        figures.Add("allocated in such a frame", allocated, "bytes", aim: 1);
        // Calls the refresh directly 50,000 times, without frames between. In ordinary frames its
        // cost would be spread thin and hard to see.
        figures.Add("one look at the slots, ten a second",
            Figures.MedianOf(Enumerable.Range(0, 50_000).Select(_ => Milliseconds(panel.RefreshPanel)).ToList()), "ms", aim: 0.05);
        Loop.End();
    }

    private static InventoryPanel AddInventory(List<ItemData> items)
    {
        var inventory = InventoryData.Get(InventoryType.Inventory, "bench")!;
        // Goes through the items again and again, with stacks of 1 to 20: slot 25 holds 6. The
        // slot's number serves as the unique id.
        for (var slot = 0; slot < 100; slot++) inventory.AddItemAt(items[slot % items.Count].id, slot, 1 + slot % 20, 100, $"{slot}");

        var room = new SceneObject("Canvas").Add<Canvas>().AddStage().AddWidget<Widget>().Sized(872, 680);
        var panel = InventoryPanel.AddGrid(room);
        // Type and name have to be those of the inventory filled above, or the panel would show
        // another one.
        panel.SetInventory(InventoryType.Inventory, "bench", 100);
        return panel;
    }

    private static void MeasureOpening(Figures figures, InventoryPanel panel)
    {
        var openings = new List<double>();
        var paintings = new List<double>();
        for (var i = 0; i < Openings; i++)
        {
            // Each try starts from a hidden panel, and the frame after it lets the hiding take
            // effect outside the clock.
            panel.Hide(instant: true);
            Frame();
            openings.Add(Milliseconds(() =>
            {
                panel.Show(instant: true);
                // The layout is forced within the clock, so that it counts as opening and not as
                // part of the frame that paints.
                panel.canvas_group!.LayOutNow();
            }));
            paintings.Add(Frame());
        }

        figures.Add("opening: filled and laid out", Figures.MedianOf(openings), "ms", aim: 2);
        figures.Add("the frame that paints it", Figures.MedianOf(paintings), "ms");
    }

    /// <summary>The mean, because only every seventh frame looks at the slots.</summary>
    private static double MeasureStill(out double allocated)
    {
        // Lets the opening die down before anything is counted.
        for (var i = 0; i < 30; i++) Frame();

        var before = GC.GetAllocatedBytesForCurrentThread();
        var sum = 0.0;
        // The static lambda captures nothing, so the measuring adds no closure to the bytes
        // counted around this loop.
        for (var i = 0; i < StillFrames; i++) sum += Milliseconds(static () => Loop.Frame(1 / 60f));
        allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)StillFrames;
        return sum / StillFrames;
    }

    // Filling the pixels is the GPU's work and is not counted.
    private static double Frame()
    {
        var milliseconds = Milliseconds(static () => Loop.Frame(1 / 60f));
        // Waits outside the clock, so that the GPU's unfinished work is not carried into the next
        // timing.
        GraphicsDevice.Current!.Finish();
        return milliseconds;
    }
}
