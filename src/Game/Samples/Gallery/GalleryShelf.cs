/*
 * Lays out things by name on a grid of turntables and sets a camera that takes in the whole grid.
 * AddModels and AddMoves differ only in what they put on a table, which they hand to Add as a
 * function; Add works out the grid and calls it with each name and its table. Moves are shown by
 * the dummy; models stand alone, except for what is worn.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>A page of the gallery: rows of turntables, each with one thing on it and its name below.</summary>
public static class GalleryShelf
{
    private const float Across = 2.1f, Along = 4.4f;
    private const float Room = 1.6f;

    private static readonly Villager s_dummy = new("female", "F3C6A2", "8A4F38", "bob", "striped_shirt", "shorts", "sneakers");
    /// <summary>
    /// One mesh for the floor and one for the tables, shared by all pages.
    /// </summary>
    private static readonly Mesh s_floor = Shapes.Box(new(400, 1, 400), 0.1f), s_table = Shapes.Box(new(1.3f, 0.1f, 1.3f), 0.05f);

    public static SceneObject AddModels(string[] models) => Add(models, AddModel);

    public static SceneObject AddMoves(string[] clips) => Add(clips, (clip, table) => s_dummy.AddTo(table, clip));

    private static SceneObject Add(string[] names, Action<string, SceneObject> show)
    {
        var shelf = new SceneObject("Shelf");
        AddBlock(shelf, s_floor, -0.6f, "8ABF63");
        // Wants nearly twice as many columns as rows, and at least one name. For 20 names that is
        // 6 columns and 4 rows.
        var columns = (int)MathF.Ceiling(MathF.Sqrt(names.Length * 1.8f));
        var rows = (names.Length - 1) / columns + 1;
        // Spreads the names evenly instead of leaving a short last row: 20 names in 4 rows give 5
        // in each, not 6, 6, 6 and 2. Each row is centred on x = 0, and the first lies farthest
        // from the camera.
        foreach (var (z, row) in names.Chunk((names.Length - 1) / rows + 1).Index())
            foreach (var (x, name) in row.Index())
                show(name, AddTable(shelf, name, new((x - (row.Length - 1) / 2f) * Across, 0, ((rows - 1) / 2f - z) * Along)));

        // The larger of the two needs decides: 6 columns need 10.8, 3 rows need 9.0, so the camera
        // gets 10.8.
        AddCamera(shelf, MathF.Max(columns * Across * 0.86f, rows * Along * 0.68f));
        return shelf;
    }

    private static SceneObject AddTable(SceneObject shelf, string name, Vector3 place)
    {
        // Hangs on the shelf, not on the table, or it would go round with it.
        var sign = new SceneObject("Name", shelf) { Position = place + new Vector3(0, 0.12f, -1.1f) };
        sign.Add<WorldText>(text =>
        {
            text.Text = name;
            text.LineHeight = 0.3f;
            text.Tint = Color.Parse("3A2A30");
        });
        sign.Add<Billboard>();

        var table = new SceneObject("Turntable", shelf) { Position = place, Rotation = Angles.FromEuler(0, 200, 0) };
        table.Add<Turntable>();
        // The table is 0.1 thick, so its top is at 0, where models stand, and its underside at
        // -0.1, the top of the floor.
        AddBlock(table, s_table, -0.05f, "FBEFD5");
        return table;
    }

    private static void AddBlock(SceneObject parent, Mesh mesh, float height, string color) =>
        new SceneObject("Block", parent).Add<MeshRenderer>(block =>
        {
            block.Mesh = mesh;
            block.Tint = Color.Parse(color);
        })
            .Transform.LocalPosition = Vector3.UnitY * height;

    // Clothes and hair are shown on somebody, everything else as large as the table allows.
    private static void AddModel(string name, SceneObject table)
    {
        var model = GameModels.Get(name)!;
        if (SlotOf(name) is var slot and ("Hair" or "Body" or "Pants" or "Feet" or "Set"))
        {
            // The dummy takes off what is in the same slot, and for a set also what is in Body and
            // Pants. The copy made by "with" leaves s_dummy as it was.
            var rest = s_dummy.Wears.Where(worn => SlotOf(worn) != slot && !(slot == "Set" && SlotOf(worn) is "Body" or "Pants"));
            (s_dummy with { Wears = [.. rest, name] }).AddTo(table, "idle");
            return;
        }

        var box = model.Nodes.Where(node => node.Mesh != null).Aggregate(Bounds.Empty, (sum, node) => sum.With(node.Mesh!.Bounds));
        // A model without meshes has no size to scale by; its table stays empty, with the name
        // below.
        if (box.IsEmpty) return;

        // Fits height and width into 1.6, with a tenth to spare for the width. A model 2 high and
        // 1 wide is scaled by 0.8; one of 0.2 each way would get 7.3 and is held at 4.
        var scale = MathF.Min(4, Room / MathF.Max(box.Size.Y, MathF.Max(box.Size.X, box.Size.Z) * 1.1f));
        var copy = model.AddTo(table);
        copy.Transform.LocalScale = new Vector3(scale);
        // Puts the middle of the base on the table's axis, so that the model turns on the spot and
        // neither floats nor sinks in.
        copy.Transform.LocalPosition = -scale * box.Center with { Y = box.Min.Y };
        Ornaments.Add(copy);
    }

    /// <summary>
    /// Null for a model without that note, which AddModel then shows alone.
    /// </summary>
    private static string? SlotOf(string model) => (string?)GameModels.Get(model)!.Notes["slot"];

    // A long lens, so that the last row is as large as the first; to the right is room for the switches.
    private static void AddCamera(SceneObject shelf, float height)
    {
        var camera = new SceneObject("Camera", shelf).Add<Camera>();
        var middle = new Vector3(height * 0.2f, 0.5f, 0);
        camera.IsMain = true;
        camera.FieldOfView = 14;
        camera.FarBlur = default;
        camera.Near = 5;
        camera.Detail = 10;
        // The offset is about 1 long before scaling, so the camera stands about four times the
        // height away, and larger shelves push it back in proportion.
        camera.Position = middle + new Vector3(0, 0.55f, -0.84f) * height * 4;
        camera.Transform.LookAt(middle);
    }
}

/// <summary>Goes round slowly.</summary>
public class Turntable : Script
{
    /// <summary>
    /// Scaled by the time of the frame, so the speed is the same at any frame rate.
    /// </summary>
    protected override void OnFrame() => Transform.Rotate(Vector3.UnitY * -20 * Time.Delta);
}
