/*
 * Registers four signs, which all pass through the private Add and so share their limits, their
 * far version and their shading. Each is built as one mesh standing on y = 0 with its front
 * towards +z. The name sign also carries spots for text, and the notice board borrows a small
 * Roof. Pieces are made around the origin, turned there and only then moved into place; since
 * these steps change the mesh itself, a piece that is used twice has to be copied first.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>What tells people where to go and what is new.</summary>
public sealed class Signs : Family
{
    public Signs()
    {
        Add("sign", () => Arrows());
        // The panels end at 0.070 from the middle, so the text floats 0.006 before them on either
        // side. The spot in front is turned by 180 degrees and the one at the back is not, so each
        // is read from its own side.
        Add("name_sign", () => NameSign(), new Spot("Text", new(0, 0.60f, 0.076f), new(0, 180, 0)),
            new Spot("Text.2", new(0, 0.60f, -0.076f)));
        Add("mailbox", () => Mailbox());
        Add("notice_board", () => NoticeBoard());
    }

    /// <summary>
    /// Turns a function that builds a mesh into one that builds a model with spots. As that lambda
    /// returns a Model, the inner call goes to the inherited Add and not back to this one. Without
    /// spots the array is empty.
    /// </summary>
    private void Add(string name, Func<Mesh> build, params Spot[] spots) => Add(name, () => new Model(build().DropHidden()).With(spots))
        .UpTo(1050).Far(from: 22, upTo: 380).Shade(new Occlusion(0.35f, 0.45f));

    private static Mesh Post(float height) =>
        Shapes.Tube(7, [(new(0, 0, 0), 0.058f), (new(0, height, 0), 0.050f)])
            .PaintUp(Palette.WoodDark.Shaded(), Palette.WoodDark, 0, height);

    /// <summary>
    /// 18 and 200 degrees make the arrows point almost opposite ways, and 0.30 between their
    /// heights keeps them from touching.
    /// </summary>
    private static Mesh Arrows() => Post(1.30f).Add(Arrow(1.08f, 18, Palette.WoodLight)).Add(Arrow(0.78f, 200, Color.Parse("F2D39B")));

    /// <summary>
    /// The outline has the post's axis at x = 0, with the tail behind it and the tip 0.58 away. The
    /// step of 0.035 forward comes before the turn, so that the board stays in front of the post as
    /// seen from its own side.
    /// </summary>
    private static Mesh Arrow(float height, float turn, Color color) =>
        Shapes.Board(Outline.Of((-0.18f, -0.11f), (0.42f, -0.11f), (0.58f, 0), (0.42f, 0.11f), (-0.18f, 0.11f)), 0.055f, 0.015f)
            .Move(0, 0, 0.035f)
            .Turn(0, turn, 0).Move(0, height, 0).Paint(color);

    /// <summary>A board for a few words, which the game writes on both sides, at its spots Text.</summary>
    private static Mesh NameSign()
    {
        var sign = Wood.Beam(new(0.09f, 0.62f, 0.09f), new(0.36f, 0.31f, 0), Palette.WoodDark).WithMirror();
        sign.Add(Shapes.Board(Outline.Rectangle(1.0f, 0.42f, 0.08f), 0.11f, 0.02f).Move(0, 0.60f, 0).Paint(Palette.Wood));
        var panel = Wood.Panel(Outline.Rectangle(0.86f, 0.29f, 0.05f), 0.02f, 0.008f, Palette.Cream).Move(0, 0, 0.060f);
        // The copy has to be taken before the panel is turned, or both sides would get the same
        // mesh.
        return sign.Add(panel.Copy().Move(0, 0.60f, 0)).Add(panel.Turn(0, 180, 0).Move(0, 0.60f, 0));
    }

    private static Mesh Mailbox()
    {
        var box = Wood.Beam(new(0.09f, 0.80f, 0.09f), new(0, 0.40f, 0), Palette.Wood);
        // PaintUp comes after the move, so its heights of 0.8 and 1 are measured from the ground
        // and not from the bottom of the box.
        box.Add(Shapes.Board(Wood.Arch(0.26f, 0.26f), 0.42f, 0.02f).Move(0, 0.80f, 0).PaintUp(Palette.Red.Shaded(), Palette.Red, 0.8f, 1));
        // Smaller than the box by 0.06 and raised by 0.03, the lid leaves an even rim of 0.03.
        box.Add(Wood.Panel(Wood.Arch(0.20f, 0.20f), 0.02f, 0.008f, Palette.Red.Toned(0.85f)).Move(0, 0.83f, 0.215f));
        box.Add(Wood.Beam(new(0.05f, 0.03f, 0.03f), new(0, 0.95f, 0.235f), Palette.Cream, 0.008f));
        // The flag and its stem differ in thickness by 0.002, so their sides don't flicker where
        // they overlap.
        return box.Add(Wood.Beam(new(0.022f, 0.17f, 0.05f), new(0.145f, 1.01f, -0.04f), Palette.Gold, 0.006f)
            .Add(Wood.Beam(new(0.024f, 0.06f, 0.11f), new(0.145f, 1.07f, -0.01f), Palette.Gold, 0.006f)));
    }

    /// <summary>News of the village on paper, below a small roof.</summary>
    private static Mesh NoticeBoard()
    {
        var board = Wood.Beam(new(0.12f, 1.62f, 0.12f), new(0.72f, 0.81f, 0), Palette.WoodDark).WithMirror();
        board.Add(Wood.Beam(new(1.40f, 0.86f, 0.07f), new(0, 1.02f, 0), Palette.Wood, 0.02f))
            .Add(Wood.Beam(new(1.24f, 0.70f, 0.03f), new(0, 1.02f, 0.035f), Color.Parse("D9B184"), 0.008f));
        // For each note the middle, the size, the tilt in degrees and the colour.
        foreach (var (x, y, width, height, turn, color) in new[]
        {
            (-0.40f, 1.10f, 0.26f, 0.34f, 4f, Palette.WhitePaint), (-0.08f, 1.16f, 0.24f, 0.20f, -5f, Color.Parse("BFE0E0")),
            (-0.10f, 0.88f, 0.20f, 0.22f, 3f, Color.Parse("FBD9A0")), (0.22f, 1.05f, 0.26f, 0.36f, -3f, Palette.Cream),
            (0.47f, 0.94f, 0.18f, 0.24f, 6f, Palette.BlossomHigh),
        })
        {
            var note = Shapes.Box(width, height, 0.012f, 0).Paint(color)
                .Add(Shapes.Ball(0.020f, 1).Move(0, height * 0.40f, 0.012f).Paint(Palette.Red));
            // Three lines of writing, which are too fine to see from afar. The last is shorter and
            // shifted to the left, so that it begins almost where the others do.
            if (!Detail.IsFar)
                for (var i = 0; i < 3; i++)
                    note.Add(Shapes.Box(width * (i == 2 ? 0.45f : 0.70f), 0.014f, 0.004f, 0)
                        .Move(i == 2 ? -width * 0.12f : 0, height * (0.14f - i * 0.17f), 0.008f).Paint(Palette.Violet.Lighter(0.2f)));
            // The tilt is around the note's own middle, hence before the move. At 0.058 its back
            // just clears the board's face at 0.05.
            board.Add(note.Turn(0, 0, turn).Move(x, y, 0.058f));
        }

        // Two is the fewest rows that Roof can blend its colours over, as it divides by the rows
        // less one, and it keeps two from afar as well. The eaves at 1.56 lie below the tops of
        // the posts at 1.62, so the posts end inside the roof.
        var roof = new Roof(1.74f, 0.34f, 0.30f, Palette.Roof, Palette.RoofShade) { Rows = 2, Seed = 6 };
        return board.Add(roof.Make().Add(roof.Boards()).Move(0, 1.56f, 0));
    }
}
