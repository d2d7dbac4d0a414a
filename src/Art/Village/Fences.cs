/*
 * Builds four kinds of fence in four shapes each, and a gate that swings. A kind is just a post
 * and one arm, which runs from the post to the border at +x. AddKind puts an arm on the post for
 * each direction in s_pieces, and Facing turns it there. Cells are 1 m wide with the post in the
 * middle, so an arm must end at 0.5 at the same height as its neighbour's. The gate has its own
 * mesh, bone and clips.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>
/// Fences fill one cell each and join their neighbours at its borders. Every kind has a straight piece (along x), a corner
/// (+x and -z), a tee (+x, +z and -z) and a cross.
/// </summary>
public sealed class Fences : Family
{
    private static readonly Color s_white = Color.Parse("FFF3DF");

    /// <summary>
    /// The hinge lies at the inner face of the left post, whose centre is at -0.44 and which is
    /// 0.115 wide.
    /// </summary>
    private static readonly Skeleton s_hinge = new Skeleton().Add("Gate", "Root", -0.38f, 0.4f, 0);

    // Where the arms go. The same side of the boards looks out on both sides of a post.
    private static readonly Dictionary<string, string[]> s_pieces = new()
    {
        [""] = ["left", "right"],
        ["_corner"] = ["right", "back"],
        ["_tee"] = ["right", "front", "back"],
        ["_cross"] = ["left", "right", "front", "back"],
    };

    /// <summary>
    /// Right is the default, as arms are built that way. The front arm is the back arm flipped in
    /// z, not turned the other way: boards on the +z side of an arm face +x in both, while a turn
    /// of -90 would put them on -x.
    /// </summary>
    private static Mesh Facing(string way, Mesh arm) => way switch
    {
        "left" => arm.Mirror(),
        "back" => arm.Turn(0, 90, 0),
        "front" => arm.Turn(0, 90, 0).Scale(1, 1, -1),
        _ => arm,
    };

    public Fences()
    {
        AddKind("fence", WhitePost, PicketArm);
        AddKind("rail_fence", () => Wood.Beam(new(0.13f, 0.80f, 0.13f), new(0, 0.40f, 0), Palette.Wood, 0.025f), RailArm);
        AddKind("stone_wall", () => Wood.Beam(new(0.27f, 0.56f, 0.27f), new(0, 0.28f, 0), Palette.Stone, 0.05f)
            .Add(Wood.Beam(new(0.33f, 0.09f, 0.33f), new(0, 0.58f, 0), Palette.StoneLight, 0.03f)), WallArm);
        AddKind("rope_fence", RopePost, RopeArm);
        Add("fence_gate", () => new Model(Gate()) { Skeleton = s_hinge }
                .With(Swing("open", 0, -95).Mark(0.02f, "gate_open"), Swing("close", -95, 0).Mark(0.45f, "gate_close")))
            .UpTo(560).Far(from: 14, upTo: 180).Shade(new Occlusion(0.35f, 0.45f));
    }

    private void AddKind(string kind, Func<Mesh> post, Func<Mesh> arm)
    {
        // The empty key gives the straight piece the bare name of its kind. Budgets grow with the
        // arms: 570 triangles for a straight piece and 910 for a cross. Calling arm() once per
        // direction gives each its own mesh to turn.
        foreach (var (piece, ways) in s_pieces)
            Add(kind + piece, () => new Model(post().Add(Mesh.Of(ways.Select(way => Facing(way, arm())))).DropHidden()))
                .UpTo(230 + 170 * ways.Length).Far(from: 14, upTo: 50 + 50 * ways.Length).Shade(new Occlusion(0.35f, 0.45f));
    }

    /// <summary>
    /// The shading goes by height, from sand at the ground to white at 0.22, so parts must be in
    /// their final place before this is called.
    /// </summary>
    private static Mesh Painted(Mesh mesh) => mesh.PaintUp(Color.Parse("E5CFA8"), s_white, 0, 0.22f);

    private static Mesh WhitePost()
    {
        var post = Shapes.Box(0.115f, 0.78f, 0.115f, 0.02f).Move(0, 0.39f, 0);
        // A lathe with four sides makes a pyramid. The turn by 45 degrees lines its edges up with
        // the post, and a radius of 0.092 gives sides of 0.13, a little wider than the post.
        if (!Detail.IsFar) post.Add(Shapes.Lathe(4, [(0, 0), (0.092f, 0), (0.092f, 0.03f), (0, 0.095f)], crease: 20).Turn(0, 45, 0)
            .Move(0, 0.78f, 0));
        return Painted(post);
    }

    /// <summary>Half a cell of fence, from the post to the border at +x.</summary>
    private static Mesh PicketArm()
    {
        var arm = new Mesh();
        foreach (var y in new[] { 0.24f, 0.52f }) arm.Add(Shapes.Box(0.48f, 0.065f, 0.045f, 0.014f).Move(0.26f, y, -0.02f));
        // Pickets at 0.20 and 0.40 meet the mirrored ones of the next cell at 0.60 and 0.80, so
        // the step of 0.20 runs on across the border.
        foreach (var x in new[] { 0.20f, 0.40f })
            arm.Add(Detail.IsFar
                ? Shapes.Box(0.115f, 0.62f, 0.045f).Move(x, 0.36f, 0.022f)
                : Shapes.Board(Wood.Arch(0.115f, x < 0.3f ? 0.64f : 0.66f, 4), 0.045f, 0.010f).Move(x, 0.05f, 0.022f));
        return Painted(arm);
    }

    /// <summary>
    /// The rails tilt slightly, but the neighbour's arm is a mirror image, so both ends meet at one
    /// height.
    /// </summary>
    private static Mesh RailArm() => Mesh.Of(new[] { 0.32f, 0.62f }.Select((y, i) =>
        Wood.Board(0.50f, 0.10f, 0.055f, i * 3, 0.018f).Turn(0, 0, i == 0 ? 1.5f : -1).Move(0.25f, y, 0)));

    private static Mesh WallArm()
    {
        var wall = new Mesh();
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 2; i++)
            {
                // Even rows split at 0.25 and the odd row at 0.15, so the joints within an arm
                // don't line up.
                var (from, to) = row % 2 == 0 ? (i * 0.25f, i * 0.25f + 0.25f) : (i == 0 ? 0 : 0.15f, i == 0 ? 0.15f : 0.5f);
                wall.Add(Shapes.Box(to - from - 0.008f, 0.165f, Scatter.Between(0.20f, 0.24f, row, i), 0.035f)
                    .Move((from + to) / 2, 0.083f + row * 0.165f, 0)
                    .Paint(Color.Lerp(Palette.StoneDark, Palette.StoneLight, Scatter.Between(0.3f, 1, row, i, 2))));
            }

        return wall;
    }

    private static Mesh RopePost()
    {
        var post = Shapes.Lathe(8, [(0, 0), (0.085f, 0), (0.075f, 0.62f), (0.055f, 0.66f), (0, 0.67f)], crease: 40)
            .PaintUp(Palette.WoodDark, Palette.Wood, 0, 0.4f);
        // The wrap is centred on 0.515, where RopeArm begins. From there the rope falls to 0.355
        // at the border and arrives level, so it runs into the next one without a kink.
        return post.Add(Shapes.Lathe(8, [(0.06f, 0.48f), (0.098f, 0.485f), (0.098f, 0.545f), (0.06f, 0.55f)], crease: 50)
            .Paint(Palette.Cream));
    }

    // It hangs lowest at the border, where the next rope takes over.
    private static Mesh RopeArm() => Shapes.Tube(5, [.. Enumerable.Range(0, 5).Select(i => i / 4f)
        .Select(t => (new Vector3(0.5f * t, 0.515f - 0.16f * t * (2 - t), 0), 0.026f))], roundEnds: false).Paint(Palette.Cream);

    /// <summary>Two posts with a door between them that swings about the left one.</summary>
    private static Mesh Gate()
    {
        var posts = Mesh.Of(WhitePost().Move(-0.44f, 0, 0), WhitePost().Move(0.44f, 0, 0)).Follow(s_hinge["Root"]);
        var gate = new Mesh();
        foreach (var y in new[] { 0.24f, 0.52f }) gate.Add(Shapes.Box(0.74f, 0.065f, 0.045f, 0.014f).Move(0, y, -0.02f));
        gate.Add(Shapes.Box(0.72f, 0.06f, 0.035f, 0.01f).Turn(0, 0, 21).Move(0, 0.38f, -0.022f));
        // The sine lowers the two middle pickets to about 0.617, while the outer ones keep 0.66.
        for (var i = 0; i < 4; i++)
            gate.Add(Shapes.Board(Wood.Arch(0.125f, 0.66f - 0.05f * MathF.Sin(i * MathF.PI / 3), 4), 0.045f, 0.010f)
                .Move(-0.285f + i * 0.19f, 0.05f, 0.022f));
        // The knob is added after painting, or the white would cover its gold. Both calls change
        // gate itself, which the next line uses.
        Painted(gate).Add(Shapes.Ball(0.026f, 2).Move(0.31f, 0.40f, 0.055f).Paint(Palette.Gold).Coat(Finish.Metal));
        return posts.Add(gate.Follow(s_hinge["Gate"]));
    }

    /// <summary>
    /// Opening and closing are the same turn with the ends swapped, so either can follow the other
    /// without a jump.
    /// </summary>
    private static Clip Swing(string name, float from, float to) => Clip.Through(name, 0.5f, loops: false,
        (0, new Pose(s_hinge).Turn("Gate", 0, from, 0)), (0.5f, new Pose(s_hinge).Turn("Gate", 0, to, 0)));
}
