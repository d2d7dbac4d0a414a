/*
 * Plays the item maker's painter with pointer and keys and checks what ends up on the model. Most
 * checks cast a ray through a screen pixel, take the texture coordinate where it hits and sample
 * the working texture there, so they see the paint where a player would. Each test gets a world of
 * its own that starts with painting; those that need another model restart at the model selection
 * and click their way back. Positions from OnModel depend on the present camera, so they must be
 * worked out after the view has turned.
 */
using System.Numerics;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.ItemMaker;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.ItemMaker;

public sealed class PainterTests : IDisposable
{
    /// <summary>
    /// An opaque colour is written with six digits and others have their alpha added. Blank is thus
    /// white with no alpha, and differs from white paint, which reads FFFFFF. Red is what the brush
    /// paints before another colour is chosen.
    /// </summary>
    private const string Blank = "FFFFFF00", Red = "F0544C", Sky = "8FD3E8";

    private readonly StudioWorld _world = new("Item Maker");

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(Key.None)]
    [InlineData(Key.O)]
    [InlineData(Key.Digit2)]
    public void A_quick_stroke_leaves_a_whole_line_under_the_pointer_in_every_view(Key view)
    {
        _world.Tap(view);
        _world.Play(1);
        // The pointer jumps 0.4 m between two frames, so the painter has to fill in the line
        // between. The checks every 0.03 m would find gaps, and the single undo step shows that
        // the line counts as one stroke.
        _world.Drag(StudioWorld.OnModel(-0.3f, 0.1f), StudioWorld.OnModel(0.1f, 0.1f));

        for (var x = -0.3f; x < 0.1f; x += 0.03f) Assert.Equal(Red, _world.ColorAt(StudioWorld.OnModel(x, 0.1f)));
        Assert.Equal(Blank, _world.ColorAt(StudioWorld.OnModel(0.3f, 0.1f)));
        Assert.Equal(1, _world.Painter.undoTex.Count);
    }

    [Fact]
    public void A_large_mark_goes_on_across_seams_and_leaves_no_specks_elsewhere()
    {
        _world.Click("Decal square");
        InputFeed.Press(Key.LeftShift);
        // With shift held, dragging sets the brush's size instead of painting.
        _world.Drag(StudioWorld.OnModel(0, 0), StudioWorld.OnModel(0, 0) + new Vector2(200, 100));
        InputFeed.Release(Key.LeftShift);
        Assert.Equal(2.5f, _world.Painter.sizeSlider, 0.01f);

        var pixel = StudioWorld.OnModel(0, 0.02f);
        _world.Drag(pixel);
        for (var up = -0.08f; up < 0.14f; up += 0.01f) Assert.Equal(Red, _world.ColorAt(StudioWorld.OnModel(0.05f, up)));

        // Neighbours on the model can lie far apart in the texture and the other way round. So
        // every mesh point whose texel has paint is taken back into the world, where it must lie
        // within 0.65 m of the middle of the mark.
        Physics.Ray(Cameras.Main!.RayThrough(pixel), out var hit);
        var mesh = hit.Object.Get<MeshRenderer>()!.Mesh!;
        var painted = mesh.Points.Where((_, i) => _world.Painting.Sample(mesh.TextureSpots[i].X, mesh.TextureSpots[i].Y).A > 0);
        Assert.All(painted, point => Assert.InRange(Vector3.Distance(hit.Object.Transform.ToWorldPoint(point), hit.Point), 0, 0.65f));
    }

    [Fact]
    public void A_mark_at_the_edge_of_a_pocket_folds_round_it_and_does_not_land_on_the_bag_behind()
    {
        _world.Restart("Model Selection");
        _world.Click("Backpacks");
        _world.Click("Paint");
        _world.Play(1);

        // The pocket ends 0.28 m beside the middle, and the bag lies 0.1 m deeper.
        const float height = -0.55f;
        _world.Click("Decal square");
        // The middle of the mark is 0.04 m from the pocket's edge, so it reaches beyond it. At
        // 0.27 the pocket still shows, and at 0.31 the bag behind it, which must stay blank.
        _world.Drag(StudioWorld.OnModel(0.24f, height));

        Assert.Equal(Red, _world.ColorAt(StudioWorld.OnModel(0.27f, height)));
        Assert.Equal(Blank, _world.ColorAt(StudioWorld.OnModel(0.31f, height)));
    }

    [Theory]
    [InlineData(-0.6f, -0.17f)] // beside the toe
    [InlineData(-0.42f, 0.08f)] // on the laces
    public void A_stamp_on_a_shoe_is_whole_and_upright_and_just_what_the_brush_has_shown(float right, float up)
    {
        _world.Restart("Model Selection");
        _world.Click("Shoes");
        _world.Click("Paint");
        _world.Click("Decal square");
        var middle = StudioWorld.OnModel(right, up);
        InputFeed.MovePointer(middle);
        _world.Play(2);
        // Copied before the stroke, to hold what the brush promised while the pointer rested
        // there.
        var shown = _world.Painter.brushCursor.Get<SpriteRenderer>()!.Sprite!.Texture.Picture!.Copy();
        _world.Drag(middle);

        // Both pictures are reduced to painted or not and compared texel by texel. One in a
        // hundred painted texels may differ: 5,250 of them allow 52, as the division drops the
        // rest.
        bool[] seen = [.. shown.Pixels.ToArray().Select(IsPainted)];
        bool[] left = [.. _world.Painting.Pixels.ToArray().Select(IsPainted)];
        var different = seen.Zip(left).Count(texel => texel.First != texel.Second);
        Assert.InRange(different, 0, left.Count(isPainted => isPainted) / 100);

        var width = Reach(Vector2.UnitX) + Reach(-Vector2.UnitX);
        var height = Reach(Vector2.UnitY) + Reach(-Vector2.UnitY);
        Assert.InRange(height / width, 0.6f, 1.2f);
        // Samples the inner part of the mark for holes. With a width of 100 and a height of 80
        // pixels, x runs from -24 to 24 in steps of 8 and y from -32 to 32 in steps of 0.32.
        for (var x = -0.24f; x <= 0.24f; x += 0.08f)
            for (var y = -0.4f; y <= 0.4f; y += 0.004f)
                Assert.Equal(Red, _world.ColorAt(middle + new Vector2(x * width, y * height)));

        // The alpha is in the top eight bits of a texel.
        static bool IsPainted(uint texel) => texel >> 24 != 0;

        float Reach(Vector2 way)
        {
            // Counts red pixels from the middle outwards. ColorAt fails the test when its ray hits
            // nothing, so the mark has to end before the model does.
            var pixels = 0;
            while (pixels < 200 && _world.ColorAt(middle + way * pixels) == Red) pixels++;
            return pixels;
        }
    }

    [Theory]
    [InlineData("Shoes", -0.6f, -0.1f)] // beside the toe
    [InlineData("Shoes", -0.23f, -0.05f)] // on its other side
    [InlineData("Shoes", -0.42f, 0.08f)] // on the laces
    [InlineData("Shoes", -0.42f, -0.3f)] // on the sole
    [InlineData("Tops", -0.45f, 0.1f)] // on a sleeve
    [InlineData("Tops", 0, 0.1f, 180, 180)] // on the back
    [InlineData("Tops", -0.45f, 0.1f, 25, 0, 10)] // the same from the front, when it was set from a bit aside
    [InlineData("Tops", 0, 0.1f, 205, 180, 10)]
    [InlineData("Trousers", -0.25f, -0.2f, 25, 0, 10)]
    public void A_stamp_does_not_lean(string kind, float right, float up, int setFrom = 0, int seenFrom = 0, float maxDegrees = 4)
    {
        _world.Restart("Model Selection");
        _world.Click(kind);
        _world.Click("Paint");
        _world.Click("Decal square");
        // Each call stamps its own thin mark, first an upright one and then a level one, and takes
        // it back after measuring.
        var axis = LeanOf(new Vector2(0.2f, 1), Vector2.UnitY);
        var level = LeanOf(new Vector2(1, 0.2f), Vector2.UnitX);
        Assert.InRange(axis, -maxDegrees, maxDegrees);
        Assert.InRange(level, -maxDegrees, maxDegrees);

        // Of a thin mark that is to lie along a way on the screen.
        float LeanOf(Vector2 stretch, Vector2 along)
        {
            TurnTo(setFrom);
            _world.Painter.SetsheerXY(stretch.X, stretch.Y);
            var pixel = StudioWorld.OnModel(right, up);
            // The point in the world is kept, because after the turn the same pixel shows another
            // part of the model.
            Physics.Ray(Cameras.Main!.RayThrough(pixel), out var hit);
            _world.Drag(pixel);

            TurnTo(seenFrom);
            var middle = Cameras.Main!.ToScreen(hit.Point);
            var painted = new List<Vector2>();
            for (var x = -80; x <= 80; x++)
                for (var y = -80; y <= 80; y++)
                    if (IsPainted(new Vector2(middle.X + x, middle.Y + y))) painted.Add(new Vector2(x, y));
            // Undone, so that the next mark is measured alone.
            _world.Tap(Key.Z);

            // Aggregate throws on an empty list, so a mark that is not seen at all fails the test
            // here.
            var mean = painted.Aggregate((sum, one) => sum + one) / painted.Count;
            var across = new Vector2(along.Y, along.X);
            // The least squares slope of the painted pixels: how far they move aside for each
            // pixel along the mark. A shift of 1 in 10 is a slope of 0.1 or about 5.7 degrees, too
            // much for the usual limit of 4 but within 10.
            var aside = painted.Sum(one => Vector2.Dot(one - mean, along) * Vector2.Dot(one - mean, across));
            return MathF.Atan(aside / painted.Sum(one => MathF.Pow(Vector2.Dot(one - mean, along), 2))) / Angles.ToRadians;
        }

        void TurnTo(int degrees)
        {
            // The camera follows this value only when a frame is played, and rays cast before that
            // would still use the old view.
            Find.First<CameraTargetManager>()!.rotationYAxis = degrees;
            _world.Frame();
        }

        // Unlike ColorAt, a ray that misses counts as unpainted, since the scanned square may
        // reach beyond the model. Faint edges of the mark are left out too.
        bool IsPainted(Vector2 pixel) => Physics.Ray(Cameras.Main!.RayThrough(pixel), out var hit)
            && hit.TextureCoordinate is { } spot && _world.Painting.Sample(spot.X, spot.Y).A > 0.5f;
    }

    [Fact]
    public void A_large_stamp_over_the_side_of_a_shirt_ends_there_in_a_clean_line()
    {
        _world.Restart("Model Selection");
        _world.Click("Tops");
        _world.Click("Paint");
        _world.Click("Decal square");
        _world.Painter.sizeSlider = 4;
        _world.Drag(StudioWorld.OnModel(0.3f, -0.3f));

        // Forty heights from -0.5 to -0.11. The paint must end in nearly the same place at each,
        // and by no more than 0.03 m differently from one height to the next.
        float[] ends = [.. Enumerable.Range(0, 40).Select(row => EndOfPaint(-0.5f + row * 0.01f))];
        Assert.All(ends, end => Assert.InRange(end, -0.1f, 0.05f));
        Assert.All(ends.Zip(ends.Skip(1)), pair => Assert.Equal(pair.First, pair.Second, 0.03f));

        // Seen from the model's side, from its back on; the front is at -z.
        float EndOfPaint(float up)
        {
            // Goes forward in steps of 5 mm and returns the first painted place. Without any it
            // returns NaN, which sorts below all numbers and so fails the range check.
            for (var back = 0.5f; back > -0.5f; back -= 0.005f)
                if (Physics.Ray(new Ray(Studio.ShowSpot + new Vector3(3, up, back), -Vector3.UnitX), out var hit)
                    && hit.TextureCoordinate is { } spot && _world.Painting.Sample(spot.X, spot.Y).A > 0.5f) return back;
            return float.NaN;
        }
    }

    /// <summary>
    /// Tries thirty heights and stamps where the surface normal's Y is nearest to 0.65, a tilt of
    /// about 49 degrees. A ray that misses scores 1, so that a real slope is preferred.
    /// </summary>
    [Fact]
    public void A_dot_on_a_slope_is_as_high_as_it_is_wide()
    {
        // Above the middle, as slopes to the side shear it.
        var pixel = Enumerable.Range(0, 30).Select(step => StudioWorld.OnModel(0, 0.1f + step * 0.01f))
            .MinBy(pixel => Physics.Ray(Cameras.Main!.RayThrough(pixel), out var hit) ? MathF.Abs(hit.Normal.Y - 0.65f) : 1);
        Physics.Ray(Cameras.Main!.RayThrough(pixel), out var slope);
        _world.Drag(pixel);

        // A level direction within the surface; its cross products with the normal run up and down
        // the slope. Measuring along these leaves out how the camera foreshortens the mark.
        var level = Vector3.Normalize(Vector3.Cross(slope.Normal, Vector3.UnitY));
        var width = Reach(level) + Reach(-level);
        var height = Reach(Vector3.Cross(level, slope.Normal)) + Reach(Vector3.Cross(slope.Normal, level));
        Assert.InRange(height / width, 0.88f, 1.12f);

        float Reach(Vector3 way)
        {
            var distance = 0f;
            while (distance < 1 && IsPainted(slope.Point + way * distance)) distance += 0.002f;
            return distance;
        }

        // Starts 0.1 m outside the surface and looks back along the normal, so that a point of the
        // flat plane still finds the model where it curves a little.
        bool IsPainted(Vector3 point) => Physics.Ray(new Ray(point + slope.Normal * 0.1f, -slope.Normal), out var hit)
            && hit.TextureCoordinate is { } spot && _world.Painting.Sample(spot.X, spot.Y).A > 0;
    }

    [Fact]
    public void The_mirror_paints_the_other_side_and_the_eyedropper_takes_it_up_again()
    {
        _world.Click("Mirror");
        _world.Drag(StudioWorld.OnModel(-0.25f, 0.1f));
        // Another colour is chosen first, or finding red on the brush below would prove nothing.
        // The single undo step shows that a mark and its mirror image belong together and that
        // picking a colour adds none.
        _world.Click("Decal colour 4");
        Assert.True(_world.Shows("45A8EEFF"), "The panel that mixes colours shows another one.");
        _world.Click("Pick colour");
        _world.Drag(StudioWorld.OnModel(0.25f, 0.1f));

        Assert.Equal(Red, _world.Painter.brushCursor.Color.ToHex());
        Assert.Equal(1, _world.Painter.undoTex.Count);

        // The eyedropper is still on, so this takes the white of an unpainted place. The next
        // click switches it off, and the last drag paints with that white.
        _world.Drag(StudioWorld.OnModel(0, 0.1f));
        _world.Click("Pick colour");
        _world.Drag(StudioWorld.OnModel(0.1f, 0.1f));
        Assert.Equal("FFFFFF", _world.ColorAt(StudioWorld.OnModel(0.1f, 0.1f)));
    }

    [Fact]
    public void A_fill_keeps_the_marks_until_it_covers_them_and_undo_takes_back_the_first_stroke_too()
    {
        var first = StudioWorld.OnModel(-0.25f, 0.1f);
        var second = StudioWorld.OnModel(0.25f, 0.1f);
        _world.Drag(first);
        _world.Click("Body");
        _world.Click("Body colour 4");
        // The fill goes round the mark: red stays where it was painted and only the blank part
        // turns blue.
        Assert.Equal((Red, Sky), (_world.ColorAt(first), _world.ColorAt(second)));

        _world.Painter.bodyPaintPicker.Overwrite();
        _world.Painter.bodypaintFinal();
        Assert.Equal(Sky, _world.ColorAt(first));

        // The first undo takes back the fill that covered the mark, the second the one before it.
        _world.Tap(Key.Z);
        _world.Tap(Key.Z);
        Assert.Equal((Red, Blank), (_world.ColorAt(first), _world.ColorAt(second)));
        _world.Click("Body colour 4");
        Assert.Equal(Sky, _world.ColorAt(second));

        // Only the stroke and the newest fill are left, so the last two undos meet an empty
        // history and must do no harm.
        for (var i = 0; i < 4; i++) _world.Tap(Key.Z);
        Assert.Equal(Blank, _world.ColorAt(first));
        Assert.False(_world.Painter.HasUnsavedPaint);
    }

    [Fact]
    public void The_history_holds_the_last_30_steps()
    {
        var history = new UndoHistory();
        // One more than the history holds, so step 1 drops out. Taking from the end then gives 31
        // down to 2, and null once it is empty.
        for (var i = 1; i <= 31; i++) history.Add(new CanvasState(new Picture(1, 1), Color.White, i));

        var steps = new List<int>();
        while (history.TakeLast() is { } before) steps.Add(before.Step);
        Assert.Equal(Enumerable.Range(2, 30).Reverse(), steps);
    }

    [Theory]
    [InlineData(Key.LeftShift)]
    [InlineData(Key.LeftControl)]
    public void Letting_go_of_the_key_first_paints_nothing(Key key)
    {
        var start = StudioWorld.OnModel(0, 0.1f);
        InputFeed.Press(key);
        _world.Frame();
        InputFeed.MovePointer(start);
        InputFeed.Press(Key.Mouse0);
        _world.Frame();
        // The key goes up while the button is still down. What the drag does was settled when the
        // button was pressed, so the move of 600 pixels goes on shaping the brush and must not
        // paint.
        InputFeed.Release(key);
        _world.Frame();
        InputFeed.MovePointer(start + new Vector2(-600, 0));
        _world.Frame();
        InputFeed.Release(Key.Mouse0);
        _world.Frame();

        Assert.Equal(Blank, _world.ColorAt(start));
        Assert.Equal(0, _world.Painter.undoTex.Count);
        if (key == Key.LeftShift) Assert.InRange(_world.Painter.sizeSlider, 0.01f, 0.2f);
        else Assert.Equal(1 - 600 * _world.Painter.rotateSensitivity, _world.Painter.controlRot, 1f);
    }

    [Fact]
    public void Dragging_the_body_picker_beyond_its_corner_fills_once_with_the_pure_hue_and_paints_no_mark()
    {
        _world.Click("Body");
        var picker = _world.Painter.bodyPaintPicker;
        Assert.Equal("E6E6E6", picker.resultColor.ToHex());

        var square = picker.Object.FindChild("SaturationValue")!.Get<Widget>()!;
        // Ends on the model, far outside the square, so the picker has to stop at its corner of
        // full saturation and brightness. FF0000 on the model also shows that the brush left no
        // red mark of its own there.
        _world.Drag(square.ScreenArea.Center, StudioWorld.OnModel(0, 0.1f));

        Assert.True(_world.Shows("FF0000FF"));
        Assert.Equal("FF0000", _world.ColorAt(StudioWorld.OnModel(0, 0.1f)));
        Assert.Equal(1, _world.Painter.undoTex.Count);
        // The very same object is asked for: with another texture in the material, the model would
        // not show what is painted next.
        Assert.Same(_world.Painter.canvasTexture.Texture, _world.Painter.canvasMaterial.MainTexture);

        // One pixel inside the dark corner. A first digit of 1 means a red part of 16 to 31 out of
        // 255.
        _world.Drag(new Vector2(square.ScreenArea.X + 1, square.ScreenArea.Y + 1));
        Assert.StartsWith("1", _world.ColorAt(StudioWorld.OnModel(0, 0.1f)));
    }

    [Fact]
    public void Every_export_joins_the_list_with_its_values_and_only_a_failed_write_is_told_as_one()
    {
        _world.ExpectError("can't be written");
        File.WriteAllText(StudioWorld.PathOf("a file"), "");
        // A write that works, a cancelled dialog, and a path that cannot exist because its folder
        // is a plain file.
        string?[] answers = [StudioWorld.PathOf("hat.jpg"), null, StudioWorld.PathOf("a file/hat.png")];
        foreach (var (i, answer) in answers.Index())
        {
            Assert.False(_world.Shows("hat.png could not be written"));
            _world.ChosenFile = answer;
            _world.Painter.bodyPaintPicker.metallic.Value = (i + 1) / 4f;
            _world.Click("Save");
            // The list starts with one picture and grows with each save, whether or not a file was
            // written. The values 0.25, 0.5 and 0.75 set here follow the 0 of that first picture.
            _world.PlayUntil(() => _world.Painter.Model.GetLengthByteLoad() == i + 2, "the export");
        }

        Assert.True(_world.Shows("hat.png could not be written"));
        Assert.Equal([0, 0.25f, 0.5f, 0.75f], SaveModelSystem.LoadTexturesOfModelEditNew("straw_hat")!.GetMatellicValues());
        Assert.Equal(2048, Texture.FromPngLazily(File.ReadAllBytes(answers[0]!))!.Width);
    }

    [Fact]
    public void Leaving_warns_of_lost_paint_only_until_it_is_saved()
    {
        const string warning = "What you have not saved is lost.";
        var panel = Find.All<Button>().First(button => button.Name == "Decal star").ScreenArea.Center;
        // The stroke begins on the model and ends over a button, and must still count as unsaved
        // paint.
        _world.Drag(StudioWorld.OnModel(0, 0.1f), panel);
        _world.Click("Back");
        Assert.True(_world.Shows(warning));

        _world.Click("Keep painting");
        _world.ChosenFile = StudioWorld.PathOf("hat.png");
        _world.Click("Save");
        _world.PlayUntil(() => _world.Painter.Model.GetLengthByteLoad() == 2, "the export");
        _world.Click("Back");
        Assert.True(_world.Shows("Stop painting?"));
        Assert.False(_world.Shows(warning));
    }

    [Fact]
    public void Imports_tell_pictures_by_their_bytes_and_a_cancel_or_a_text_changes_nothing()
    {
        var imports = Find.First<ImportImageManager>()!;
        var green = StudioWorld.Png(new Color(0, 1, 0));
        var blue = StudioWorld.Png(new Color(0, 0, 1));
        // Filled up with zeros after the picture's end. Both files then have the same length, and
        // Import gives them the same name, so only their contents tell them apart.
        Array.Resize(ref green, 500);
        Array.Resize(ref blue, 500);
        Import(green, imports.ImportTextureForDecal, () => imports.index == 1);
        // The same picture again must not take a second slot; the index of 2 after the blue one
        // proves it.
        Import(green, imports.ImportTextureForDecal, () => true);
        Import(blue, imports.ImportTextureForDecal, () => _world.Painter.Decal.Texture.Picture![0, 0].B == 1);
        Assert.Equal(2, imports.index);

        _world.ChosenFile = null;
        imports.ImportTextureEdit();
        Import(
            "words"u8.ToArray(), imports.ImportTextureEdit, () => _world.Shows("That file is no PNG or JPEG picture, or it is too large"));
        _world.Painter.colorReUseManager.LoadColorReUse();
        Assert.Equal(Blank, _world.ColorAt(StudioWorld.OnModel(0, 0.1f)));

        // The canvas takes on the size of the imported picture, which is 8 wide here.
        Import(green, imports.ImportTextureEdit, () => _world.Painting.Width == 8);
        _world.Click("Decal dot");
        _world.Drag(StudioWorld.OnModel(0, 0.1f));
        Assert.Equal(("FFFFFF", "00FF00"), (_world.ColorAt(StudioWorld.OnModel(0, 0.1f)), _world.ColorAt(StudioWorld.OnModel(0.3f, 0.1f))));

        _world.Click("Back");
        _world.Click("Choose another model");
        _world.Click("Paint");
        _world.Play(0.1f);
        // The two imported decals are still there after the painter was left and opened again.
        // False sorts before true, so the full slots come first.
        Assert.Equal([false, false, true], Find.All<ImageImport>().OrderBy(slot => slot.IsEmpty).Select(slot => slot.IsEmpty));
    }

    private void Import(byte[] file, Action ask, Func<bool> isDone)
    {
        // The file and its path must be ready before the import is asked for, because the dialog
        // is answered with ChosenFile.
        File.WriteAllBytes(_world.ChosenFile = StudioWorld.PathOf("import.png"), file);
        ask();
        _world.PlayUntil(isDone, "the import");
    }
}
