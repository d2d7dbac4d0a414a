/*
 * Lets a random player loose on the painter for ten minutes of game time and checks undo against a
 * record of its own. Each deed goes through Do, which notes how the model looked before it and
 * pushes that on a stack if the painter's history has grown. Undo pops the stack and compares. At
 * the end all that is left is undone, and both records must be empty together.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Quorrin.Engine.Interface;
using Quorrin.ItemMaker;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.ItemMaker;

public sealed class RandomPaintingTests : IDisposable
{
    private readonly StudioWorld _world = new("Item Maker");
    /// <summary>
    /// The fixed seed gives the same numbers each time, so a failure can be played again.
    /// </summary>
    private readonly Random _random = new(20);

    /// <summary>What the model looked like before each step that undo can take back.</summary>
    private readonly Stack<(ulong Pixels, Color Tint)> _before = [];

    public void Dispose() => _world.Dispose();

    [Fact]
    public void After_ten_minutes_of_anything_each_undo_still_shows_the_picture_from_before_its_step()
    {
        (int Weight, Action Deed)[] deeds =
        [
            (8, Stroke), (4, Undo), (1, StrokeWithUndoInIt), (1, Import), (2, Fill), (1, MixBodyColor), (1, StartOver), (2, ShapeBrush),
            (2, TurnModel), (1, () => _world.Click("Mirror")), (2, () => _world.Click($"Decal colour {_random.Next(8)}")),
        ];
        // Each deed is put in as often as its weight says, 25 entries in all, so a stroke is drawn
        // 8 times in 25 and an undo 4 times.
        Action[] hat = [.. deeds.SelectMany(deed => Enumerable.Repeat(deed.Deed, deed.Weight))];

        var undone = 0;
        for (var start = Time.Now; Time.Now - start < 600; _world.Play(_random.NextSingle()))
        {
            // Undo is forced two steps before the history is full. If the history dropped its
            // oldest step, the stack would hold a look that no undo can bring back.
            var deed = _before.Count >= UndoHistory.Capacity - 2 ? Undo : hat[_random.Next(hat.Length)];
            // Delegates are equal when they have the same target and method, so this works
            // although each mention of Undo makes a new one.
            if (deed == Undo) undone++;
            Do(deed);
        }

        while (_before.Count > 0) Do(Undo);
        Assert.Equal(0, _world.Painter.undoTex.Count);
        Assert.InRange(undone, 50, 1000);
    }

    private void Do(Action deed)
    {
        var steps = _world.Painter.undoTex.Count;
        var shown = Look();
        deed();
        if (deed == Undo) return;

        // A deed may add one step at most, and one that adds none must leave the model looking as
        // it did.
        Assert.InRange(_world.Painter.undoTex.Count, steps, steps + 1);
        if (_world.Painter.undoTex.Count > steps) _before.Push(shown);
        else Assert.Equal(shown, Look());
    }

    private void Undo()
    {
        _world.Tap(Key.Z);
        // With an empty stack the key is still tapped, but there is nothing to compare with.
        if (_before.TryPop(out var before)) Assert.Equal(before, Look());
    }

    private (ulong, Color) Look()
    {
        var hash = 14695981039346656037;
        // Folds the picture into one number, eight bytes at a time, so that the stack need not
        // keep whole pictures. Each round builds on the last, so the order of the texels counts
        // too.
        foreach (var pixels in MemoryMarshal.Cast<byte, ulong>(_world.Painting.Bytes)) hash = (hash ^ pixels) * 1099511628211;
        return (hash, _world.Painter.canvasMaterial.Color);
    }

    // Anywhere in the window, so that strokes begin and end on panels and beside the model too.
    private Vector2 Somewhere() => _random.Next(3) == 0
        ? new Vector2(_random.Next(1, 1900), _random.Next(1, 1060))
        : StudioWorld.OnModel(_random.NextSingle() - 0.5f, _random.NextSingle() * 0.5f - 0.2f);

    // The first point is on the model: a click on a panel could be any deed.
    private Vector2[] Way() => [StudioWorld.OnModel(0, 0.1f), .. Enumerable.Range(0, _random.Next(4)).Select(_ => Somewhere())];

    private void Stroke() => _world.Drag(Way());

    // The rest of the stroke is a step of its own.
    private void StrokeWithUndoInIt()
    {
        InputFeed.MovePointer(StudioWorld.OnModel(0, 0.1f));
        InputFeed.Press(Key.Mouse0);
        _world.Frame();
        // Taps the key directly and leaves the stack alone: the undo takes back the first part of
        // the stroke and the rest adds a step again, so Do sees one new step in all.
        _world.Tap(Key.Z);
        InputFeed.MovePointer(StudioWorld.OnModel(0.2f, 0.1f));
        _world.Frame();
        InputFeed.Release(Key.Mouse0);
        _world.Frame();
    }

    private void Import()
    {
        var before = _world.Painting;
        _world.ChosenFile = StudioWorld.PathOf("import.png");
        File.WriteAllBytes(_world.ChosenFile, StudioWorld.Png(new Color(_random.NextSingle(), 1, 0), _random.Next(1, 64)));
        Find.First<ImportImageManager>()!.ImportTextureEdit();
        // The import is done when the painter works on another picture object.
        _world.PlayUntil(() => _world.Painting != before, "the import");
    }

    private void Fill()
    {
        if (_random.Next(3) == 0) _world.Painter.bodyPaintPicker.Overwrite();
        _world.Painter.bodyPaintPicker.Take(new Color(_random.NextSingle(), _random.NextSingle(), 0));
        _world.Painter.bodypaintFinal();
    }

    private void MixBodyColor()
    {
        _world.Click("Body");
        var square = _world.Painter.bodyPaintPicker.Object.FindChild("SaturationValue")!.Get<Widget>()!;
        // Begins in the colour square and may wander over the model, which must mix one colour and
        // paint no marks.
        _world.Drag([square.ScreenArea.Center, .. Way()]);
        _world.Click("Brush");
    }

    private void StartOver() => Find.First<SwitchVehicle>()!.SwitchV();

    private void ShapeBrush()
    {
        var key = _random.Next(2) == 0 ? Key.LeftShift : Key.LeftControl;
        InputFeed.Press(key);
        _world.Frame();
        // Half the time the key is up before the drag, which then paints; otherwise it shapes the
        // brush. The release below makes sure no key stays down for the next deed.
        if (_random.Next(2) == 0) InputFeed.Release(key);
        _world.Drag(Way());
        InputFeed.Release(key);
        _world.Frame();
    }

    private void TurnModel()
    {
        Key[] views = [Key.O, Key.Digit1, Key.Digit2, Key.Digit3];
        _world.Tap(views[_random.Next(views.Length)]);
        // The view needs time to turn before the next deed works out its pixels.
        _world.Play(1);
    }
}
