/*
 * Registers the lawn, the ball, the score board and, for each team, a goal, a side board and an
 * end board. The boards and goals are built around their own origin and know nothing of their
 * place on the pitch; the constants tie their sizes to each other and to the lawn. Length runs
 * along x and width along z. Score board and goals are painted piece by piece before they are
 * joined, as paint applies to the whole mesh it is called on.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>The village pitch: ten metres by six between low boards, with a gate in the middle of each long side.</summary>
public sealed class Soccer : Family
{
    private const float HalfLength = 5;
    private const float HalfWidth = 3;
    private const float HalfGoal = 1.1f;
    private const float HalfGate = 0.55f;
    private const float GoalHeight = 1.3f;
    private const float GoalDepth = 0.9f;
    private const float BoardHeight = 0.42f;

    public Soccer()
    {
        Add("soccer_lawn", () => Lawn()).CastsNoShadow().Shade(new Occlusion(0.01f, 0, Ground: null));
        // Each round has its own name and team, so every function below keeps the colour of its
        // round.
        foreach (var (name, team) in (ReadOnlySpan<(string, Color)>)[("red", Palette.Coral), ("blue", Palette.Blue)])
        {
            // Apart from each other, since each fades by itself and has a shadow of its own.
            Add($"soccer_goal_{name}", () => Goal(team)).UpTo(1800).Far(from: 30, upTo: 1200);
            Add($"soccer_side_{name}", () => SideBoard(team)).UpTo(600).Far(from: 30, upTo: 400);
            // Fills the short side from the goal to the corner, 3 - 1.1 = 1.9 long, and is turned
            // to run along z.
            Add($"soccer_end_{name}", () => Board(HalfWidth - HalfGoal, team).Turn(0, 90, 0)).UpTo(200);
        }

        Add("soccer_ball", () => Ball()).UpTo(1800).Shade(new Occlusion(0.01f, 0, Ground: null));
        // Passed on as it is, since it returns a model with spots rather than a bare mesh.
        Add("score_board", ScoreBoard);
    }

    private static Mesh Lawn()
    {
        var lawn = new Mesh();
        // Ten stripes of one metre, centred from -4.5 to 4.5, cover twice HalfLength. Count and
        // offset are plain numbers and have to follow if that constant changes.
        for (var stripe = 0; stripe < 10; stripe++)
            lawn.Add(Flat(1, 2 * HalfWidth, 0.026f).Move(stripe - 4.5f, 0, 0).Paint(stripe % 2 == 0 ? Palette.GrassDark : Palette.Grass));

        // The markings of one half, mirrored below for the other. They are 0.034 high against
        // 0.026 for the grass, so that the white never flickers with the green.
        var half = Flat(0.08f, 3.4f, 0.034f).Move(HalfLength - 1.3f, 0, 0)
            .Add(Flat(1.3f, 0.08f, 0.034f).Move(HalfLength - 0.65f, 0, 1.66f))
            .Add(Flat(1.3f, 0.08f, 0.034f).Move(HalfLength - 0.65f, 0, -1.66f));
        // The middle line is added after the mirroring, or it would be there twice.
        var lines = half.WithMirror().Add(Flat(0.08f, 2 * HalfWidth, 0.034f));
        // The circle: each piece is moved out by 1 and then turned around the middle, 15 degrees
        // on from the last. A piece of 0.28 is longer than the 0.262 of arc between two, so the
        // ring has no gaps.
        for (var piece = 0; piece < 24; piece++) lines.Add(Flat(0.28f, 0.08f, 0.034f).Move(0, 0, 1).Turn(0, piece * 15, 0));
        return lawn.Add(lines.Paint(Palette.WhitePaint));
    }

    private static Mesh Flat(float width, float depth, float height) => Shapes.Box(width, height, depth, 0).Move(0, height / 2, 0);

    /// <summary>From the gate to the corner, with a post at both ends and in the middle.</summary>
    private static Mesh SideBoard(Color team)
    {
        // 5 - 0.55 = 4.45. Two of these in a row leave a gate 1.1 wide between them.
        const float length = HalfLength - HalfGate;
        var side = Board(length, team);
        foreach (var x in (ReadOnlySpan<float>)[-length / 2, 0, length / 2])
            side.Add(Shapes.Tube(8, [(new(x, 0, 0), 0.1f), (new(x, 0.48f, 0), 0.1f)]).Paint(Palette.Wood));
        return side;
    }

    /// <summary>
    /// The white part stands on the ground up to 0.32 and the coloured edge fills the rest up to
    /// BoardHeight. The 0.16 is half of the white part and must change with that constant.
    /// </summary>
    private static Mesh Board(float length, Color team) =>
        Shapes.Box(length, BoardHeight - 0.1f, 0.1f, 0.02f).Move(0, 0.16f, 0).Paint(Palette.WhitePaint)
            .Add(Shapes.Box(length + 0.04f, 0.1f, 0.14f, 0.025f).Move(0, BoardHeight - 0.05f, 0).Paint(team));

    /// <summary>
    /// The mouth lies at x = 0 and the net goes back towards +x. Cords run over the top and down
    /// the back, then across the back and along both sides.
    /// </summary>
    private static Mesh Goal(Color team)
    {
        var net = new Mesh();
        // Nine cords 0.275 apart. The extra 0.01 lets the last one in, even if the added steps
        // have drifted slightly above HalfGoal.
        for (var z = -HalfGoal; z <= HalfGoal + 0.01f; z += HalfGoal / 4)
            net.Add(Cord(new(0, GoalHeight, z), new(GoalDepth, GoalHeight, z)))
                .Add(Cord(new(GoalDepth, GoalHeight, z), new(GoalDepth, 0, z)));
        // Rows at 1.3, 1.04, 0.78, 0.52 and 0.26. The limit of 0.1 stops before the ground,
        // whatever small remainder the subtractions leave there.
        for (var y = GoalHeight; y > 0.1f; y -= GoalHeight / 5)
        {
            net.Add(Cord(new(GoalDepth, y, -HalfGoal), new(GoalDepth, y, HalfGoal)));
            net.Add(Cord(new(0, y, HalfGoal), new(GoalDepth, y, HalfGoal))).Add(Cord(new(0, y, -HalfGoal), new(GoalDepth, y, -HalfGoal)));
        }

        var frame = Post(new(0, 0, -HalfGoal), new(0, GoalHeight, -HalfGoal)).Add(Post(new(0, 0, HalfGoal), new(0, GoalHeight, HalfGoal)))
            .Add(Post(new(0, GoalHeight, -HalfGoal), new(0, GoalHeight, HalfGoal)));
        return net.Paint(Palette.Cream).Add(frame.Paint(team).Coat(Finish.Glazed));
    }

    private static Mesh Cord(Vector3 from, Vector3 to) => Shapes.Tube(4, [(from, 0.016f), (to, 0.016f)], roundEnds: false);

    private static Mesh Post(Vector3 from, Vector3 to) => Shapes.Tube(10, [(from, 0.07f), (to, 0.07f)]);

    /// <summary>Around its middle, with a dark patch at each corner of an icosahedron.</summary>
    private static Mesh Ball()
    {
        const float radius = 0.24f;
        // The corners as directions of length 1. A corner that occurs more than once does no harm,
        // as only the nearest counts. The list keeps them from being worked out again for each
        // point that is painted.
        var corners = Shapes.Ball(1, fineness: 1).Vertices.Select(vertex => Vector3.Normalize(vertex.Position)).ToList();
        // The function is below zero within 0.3 of the radius from a corner, 0.072 here, and that
        // is where the iron colour goes. The fine ball gives the patches enough points for a round
        // edge.
        return Shapes.Ball(radius, fineness: 5).Paint(Palette.WhitePaint)
            .PaintWhere(p => corners.Min(corner => Vector3.Distance(p, corner * radius)) - radius * 0.3f, Palette.Iron)
            .Coat(Finish.Leather);
    }

    private static Model ScoreBoard()
    {
        var board = Shapes.Box(1.9f, 0.95f, 0.12f, 0.04f).Move(0, 1.5f, 0).Paint(Palette.Wood);
        // Side is the sign of x: coral at the left and blue at the right, as the spots Red and
        // Blue below expect.
        foreach (var (side, team) in (ReadOnlySpan<(int, Color)>)[(-1, Palette.Coral), (1, Palette.Blue)])
        {
            board.Add(Shapes.Box(0.78f, 0.72f, 0.06f, 0.025f).Move(0.44f * side, 1.5f, 0.07f).Paint(team));
            board.Add(
                Shapes.Tube(8, [(new(0.75f * side, 0, -0.1f), 0.07f), (new(0.75f * side, 2.05f, -0.1f), 0.07f)]).Paint(Palette.WoodDark));
        }

        // The coloured fields end at z = 0.10, so these spots lie 0.01 before them. They must move
        // along with the fields.
        return new Model(board).With(
            new Spot("Red", new(-0.44f, 1.5f, 0.11f), new(0, 180, 0)), new Spot("Blue", new(0.44f, 1.5f, 0.11f), new(0, 180, 0)));
    }
}
