/*
 * Builds four arcade machines as meshes and registers them by name in the constructor. A builder
 * starts from one part and adds more, mostly from the small helpers at the end, which shape a part
 * around the origin so that it can be turned before it is moved into place. The machines stand on
 * y = 0 and face +z. Mesh calls such as Paint, Move and Add change the mesh they are called on, so
 * their order matters.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Arcade;

/// <summary>The four machines of the arcade as models, for the lobby's cards and for the island.</summary>
public sealed class Cabinets : Family
{
    private static readonly Color s_violet = Color.Parse("7A55D0");
    private static readonly Color s_pink = Color.Parse("EC6A9C");
    private static readonly Color s_night = Color.Parse("33295C");
    /// <summary>
    /// Parsed from the same strings as the pictures of capsules and eggs, so an index means the
    /// same colour in both.
    /// </summary>
    private static readonly Color[] s_sweets = [.. Brush.Sweets.Select(Color.Parse)];

    public Cabinets()
    {
        Add("slot_machine", () => SlotMachine()).UpTo(6000).Far(from: 18, upTo: 2400);
        Add("prize_wheel", () => Wheel()).UpTo(6000);
        Add("candy_machine", () => CandyMachine()).UpTo(16000).Shade(new Occlusion(0.15f, 0.35f));
        Add("egg_grab_machine", () => EggGrab()).UpTo(7000).Shade(new Occlusion(0.2f, 0.35f));
    }

    private static Mesh SlotMachine()
    {
        var machine = Block(1.00f, 0.12f, 0.72f, s_violet.Toned(0.8f)).Move(0, 0.06f, 0);
        machine.Add(Block(0.86f, 1.30f, 0.56f, s_violet).Move(0, 0.74f, -0.02f));
        machine.Add(Block(0.96f, 0.18f, 0.34f, s_violet).Move(0, 0.56f, 0.27f));
        machine.Add(Block(0.46f, 0.13f, 0.06f, s_night).Move(0, 0.29f, 0.25f));
        machine.Add(Block(0.76f, 0.44f, 0.06f, s_night).Move(0, 0.98f, 0.25f));
        machine.Add(Block(0.92f, 0.28f, 0.62f, s_pink).Move(0, 1.48f, -0.01f));
        machine.Add(Star(0.15f).Move(0, 1.50f, 0.32f));
        machine.Add(Knob(0.09f, Palette.Red).Move(-0.12f, 0.65f, 0.33f)).Add(Knob(0.06f, Palette.Cream).Move(0.22f, 0.65f, 0.33f));

        for (var reel = -1; reel <= 1; reel++)
        {
            // Turned to lie along x, a reel is 0.21 wide at steps of 0.235. Its front reaches z =
            // 0.16 + 0.20 = 0.36, past the dark screen's 0.28, and that is where the star goes.
            machine.Add(Disc(0.20f, 0.21f).Turn(0, 0, 90).Paint(Palette.WhitePaint).Move(reel * 0.235f, 0.98f, 0.16f));
            machine.Add(Star(0.085f).Paint(s_sweets[reel + 1]).Move(reel * 0.235f, 0.98f, 0.36f));
        }

        foreach (var x in new[] { 0.22f, 0.36f })
            machine.Add(Bulb().Move(x, 1.55f, 0.30f).Add(Bulb().Move(x, 1.42f, 0.30f)).WithMirror());

        var lever = Shapes.Tube(8, [(new(-0.42f, 0.84f, 0), 0.03f), (new(-0.55f, 0.86f, 0), 0.028f), (new(-0.57f, 1.26f, 0.05f), 0.022f)]);
        machine.Add(lever.Paint(Palette.Steel).Coat(Finish.Metal));
        return machine.Add(Shapes.Ball(0.075f).Paint(Palette.Red).Coat(Finish.Glazed).Move(-0.57f, 1.31f, 0.055f));
    }

    private static Mesh Wheel()
    {
        var wheel = Disc(0.68f, 0.12f, 40).Turn(90, 0, 0).Paint(Palette.Mustard).Coat(Finish.Glazed);
        for (var segment = 0; segment < 8; segment++)
        {
            // Six points from -22.5 to 22.5 degrees about the top, 9 apart; with the centre they
            // outline one eighth of the wheel.
            var arc = Enumerable.Range(0, 6).Select(i => MathF.SinCos((i / 5f - 0.5f) * MathF.Tau / 8));
            var wedge = Shapes.Board([Vector2.Zero, .. arc.Select(at => new Vector2(at.Sin, at.Cos) * 0.58f)], 0.04f, 0);
            wedge.Paint(Color.Parse(Brush.Segments[segment])).Move(0, 0, 0.06f);
            wedge.Add(
                segment % 2 == 0 ? Star(0.095f).Move(0, 0.41f, 0.09f) : Knob(0.07f, Palette.Gold).Turn(90, 0, 0).Move(0, 0.41f, 0.08f));
            // The bulbs sit between the wedge's edge at 0.58 and the rim at 0.68. At 11.25 degrees
            // to either side, the sixteen of them end up evenly spaced, 22.5 degrees apart.
            wedge.Add(Bulb().Move(0, 0.63f, 0.06f).Turn(0, 0, 11.25f)).Add(Bulb().Move(0, 0.63f, 0.06f).Turn(0, 0, -11.25f));
            wheel.Add(wedge.Turn(0, 0, segment * 45));
        }

        wheel.Add(Shapes.Ball(0.11f).Paint(Palette.Gold).Coat(Finish.Metal).Move(0, 0, 0.07f));
        var pointer = Outline.Of((-0.13f, 0.78f), (0.13f, 0.78f), (0, 0.50f)).Rounded(0.02f);
        // The wheel is lifted only after its parts are on it, while the foot is added later and so
        // stays on the ground. The foot's neck reaches 0.5, above the rim's lowest point at 0.32.
        wheel.Add(Shapes.Board(pointer, 0.08f, 0.02f).Paint(Palette.Red).Move(0, 0, 0.14f)).Move(0, 1.0f, 0);

        var foot = Shapes.Lathe(
            32, [(0, 0), (0.42f, 0), (0.45f, 0.05f), (0.42f, 0.12f), (0.26f, 0.24f), (0.10f, 0.27f), (0.09f, 0.5f), (0, 0.5f)]);
        return wheel.Add(foot.PaintSoftly(Palette.Teal).Coat(Finish.Glazed).Move(0, 0, -0.06f));
    }

    private static Mesh CandyMachine()
    {
        var machine = Shapes.Lathe(32, [(0, 0), (0.44f, 0), (0.46f, 0.04f), (0.42f, 0.09f), (0.34f, 0.56f), (0, 0.56f)]);
        machine.PaintSoftly(Palette.Red).Coat(Finish.Glazed);
        machine.Add(Disc(0.39f, 0.10f).Paint(Palette.Gold).Coat(Finish.Metal).Move(0, 0.60f, 0));
        // The bar is turned on the flat knob first, then both are tipped together. 82 degrees
        // instead of 90 leans them back with the body, which narrows by 0.08 over a height of
        // 0.47.
        machine.Add(Knob(0.11f, Palette.Gold).Add(Block(0.22f, 0.08f, 0.04f, Palette.Cream).Move(0, 0.05f, 0).Turn(0, 35, 0))
            .Turn(82, 0, 0).Move(0, 0.39f, 0.37f));
        machine.Add(Block(0.22f, 0.12f, 0.10f, s_night).Move(0, 0.17f, 0.38f));

        const int count = 74;
        for (var i = 0; i < count; i++)
        {
            // Heights fall in even steps from 0.986 to -0.986 while the angle advances by a fixed
            // amount, which spreads the sweets over a sphere. The distance from the axis follows
            // from the height, so that the place has length 1.
            var height = 1 - 2 * (i + 0.5f) / count;
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle);
            var place = new Vector3(cos, 0, sin) * MathF.Sqrt(1 - height * height) + Vector3.UnitY * height;
            // The scatter value has to be at least 0 and below 1 for the index to fit; 0.5 gives
            // index 2 of the five colours.
            var color = s_sweets[(int)(Scatter.At(i) * s_sweets.Length)];
            machine.Add(Shapes.Ball(0.078f).Paint(color).Coat(Finish.Glazed).Move(place * 0.33f).Move(0, 0.99f, 0));
        }

        machine.Add(Shapes.Ball(0.3f).Paint(s_violet).Move(0, 0.99f, 0));
        // The bow runs from 20 to 152 degrees from the top at a radius of 0.44, clear of the
        // sweets, which reach 0.408. Its ends lie inside the lid and the gold collar.
        var bow = Enumerable.Range(0, 11).Select(i => MathF.SinCos(0.35f + i * 0.23f));
        var rib = Shapes.Tube(6, [.. bow.Select(at => (new Vector3(at.Sin * 0.44f, 0.99f + at.Cos * 0.44f, 0), 0.014f))]);
        for (var turn = 0; turn < 4; turn++)
            machine.Add(rib.Copy().Turn(0, 25 + turn * 90, 0).Paint(Palette.WhitePaint));

        machine.Add(Disc(0.20f, 0.10f).Paint(Palette.Red).Coat(Finish.Glazed).Move(0, 1.42f, 0));
        return machine.Add(Shapes.Ball(0.06f).Paint(Palette.Gold).Coat(Finish.Metal).Move(0, 1.51f, 0));
    }

    private static Mesh EggGrab()
    {
        var machine = Block(1.02f, 0.58f, 0.74f, Palette.Teal).Move(0, 0.29f, 0);
        machine.Add(Block(0.94f, 0.80f, 0.06f, Color.Parse("CDEFEA")).Move(0, 0.97f, -0.32f));
        machine.Add(Block(1.06f, 0.22f, 0.78f, Palette.Mustard).Move(0, 1.46f, 0));
        machine.Add(Block(0.26f, 0.22f, 0.06f, s_night).Move(0.26f, 0.24f, 0.36f));
        machine.Add(Knob(0.085f, Palette.Red).Turn(90, 0, 0).Move(-0.22f, 0.36f, 0.37f));
        foreach (var z in new[] { -0.32f, 0.32f })
            machine.Add(Block(0.07f, 0.82f, 0.07f, Palette.WhitePaint).Move(0.46f, 0.97f, z).WithMirror());
        for (var i = -2; i <= 2; i++)
            machine.Add(Bulb().Move(i * 0.2f, 1.46f, 0.39f));
        for (var i = 0; i < 7; i++)
            machine.Add(Egg(i).Move(i < 4 ? -0.3f + i * 0.2f : -1.0f + i * 0.2f, 0.68f, i < 4 ? 0.2f : -0.05f));

        var claw = Shapes.Tube(6, [(new(0, 1.36f, 0), 0.014f), (new(0, 1.18f, 0), 0.014f)]).Add(Shapes.Ball(0.06f).Move(0, 1.18f, 0));
        var finger = Shapes.Tube(6, [(new(0, 1.18f, 0), 0.018f), (new(0.13f, 1.09f, 0), 0.018f), (new(0.09f, 0.96f, 0), 0.014f)]);
        // Paint and coat come before the egg is added, or it would turn to iron as well.
        claw.Add(finger.WithMirror()).Paint(Palette.Iron).Coat(Finish.Metal);
        return machine.Add(claw.Add(Egg(3).Move(0, 1.0f, 0)).Move(0, 0, 0.22f));
    }

    /// <summary>
    /// The band is measured from the egg's middle, so it has to be painted before the egg is moved.
    /// Numbers past the last colour start over.
    /// </summary>
    private static Mesh Egg(int number) => Shapes.Ball(0.09f, 0.118f, 0.09f).Paint(s_sweets[number % s_sweets.Length])
        .PaintBand(point => point.Y, -0.02f, 0.02f, Palette.WhitePaint).Coat(Finish.Glazed);

    private static Mesh Block(float width, float height, float depth, Color color) =>
        Shapes.Box(width, height, depth, MathF.Min(0.06f, MathF.Min(width, MathF.Min(height, depth)) * 0.4f), 3)
            .PaintSoftly(color).Coat(Finish.Leather);

    private static Mesh Disc(float radius, float height, int sides = 24)
    {
        // The edges are cut by a quarter of the smaller measure, 0.015 for a knob. The profile
        // starts and ends on the axis, which closes the disc.
        var edge = MathF.Min(radius, height) * 0.25f;
        var half = height / 2;
        return Shapes.Lathe(
            sides, [(0, -half), (radius - edge, -half), (radius, edge - half), (radius, half - edge), (radius - edge, half), (0, half)]);
    }

    private static Mesh Knob(float radius, Color color) => Disc(radius, 0.06f, 16).Paint(color).Coat(Finish.Glazed);

    private static Mesh Bulb() => Shapes.Ball(0.032f, 2).Paint(Palette.WhitePaint).Coat(Finish.Lit);

    private static Mesh Star(float radius)
    {
        var points = Enumerable.Range(0, 10).Select(i => (At: MathF.SinCos(i * MathF.Tau / 10), Reach: i % 2 == 0 ? radius : radius / 2));
        return Shapes.Board(
            [.. points.Select(point => new Vector2(point.At.Sin, point.At.Cos) * point.Reach)], radius * 0.4f, radius * 0.12f)
            .Paint(Palette.Gold).Coat(Finish.Metal with { Glow = 0.4f });
    }
}
