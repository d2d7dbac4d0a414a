/*
 * Builds the hand tools and registers them with the spot of the hand that carries them: the left
 * for the bow, the right for the others. Builders return a painted mesh around the grip, and the
 * AddTool overloads wrap it into a model, or take a finished model where a tool needs another hand
 * or a spot of its own. Such spots are given in the coordinates of the finished tool, after every
 * turn, and do not follow when the shape is changed. Watering can and lantern are modelled as they
 * hang and turned by Hanging as the last step.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>
/// What the hand holds. In its file a tool stands upright, the grip at the origin, the working side to the front (+z).
/// Handles are thick and short, as the hands are.
/// </summary>
public sealed class Tools : Family
{
    private static readonly Color s_iron = Palette.Steel;

    public Tools()
    {
        AddTool("axe", Axe);
        AddTool("pickaxe", Pickaxe);
        AddTool("hoe", Hoe);
        AddTool("shovel", Shovel);
        AddTool("hammer", Hammer);
        AddTool("watering_can", () => new Model(WateringCan()) { WornAt = Spots.RightHand.Name }
            .With(new Spot("Spout", new(0, 0.256f, 0.04f))));
        // The value "Line" is the name of the spot that FishingRod puts at the tip; the two must
        // stay the same.
        AddTool("fishing_rod", FishingRod).Note("line", "Line");
        AddTool("sword", Sword);
        AddTool("bow", () => new Model(Bow()) { WornAt = Spots.LeftHand.Name });
        AddLight("torch", Torch, new(0, 0.36f, 0));
        AddLight("lantern", Lantern, new(0, 0.1f, 0.14f));
        AddTool("bug_net", BugNet);
    }

    /// <summary>
    /// The return type of the builder decides between the two overloads: Axe gives a Mesh and comes
    /// here, FishingRod gives a Model and goes straight to the other.
    /// </summary>
    private ModelDesign AddTool(string name, Func<Mesh> build) => AddTool(name, () => new Model(build()) { WornAt = Spots.RightHand.Name });

    private ModelDesign AddTool(string name, Func<Model> build) => Add(name, build)
        .UpTo(900).Far(from: 15, upTo: 330).Worn("Hand").Paintable().Shade(new Occlusion(0.15f, 0.5f, Ground: null));

    /// <summary>
    /// The flame is the place of the "Light" spot. For the torch, y = 0.36 lies inside the flame,
    /// which reaches from 0.20 to 0.385.
    /// </summary>
    private void AddLight(string name, Func<Mesh> build, Vector3 flame) =>
        AddTool(name, () => new Model(build()) { WornAt = Spots.RightHand.Name }.With(new Spot("Light", flame)));

    /// <summary>A turned handle with a knob, from below the hand to a height.</summary>
    private static Mesh Handle(float from, float to, float radius = 0.019f) => Shapes.Lathe(8, [
        (0, from - 0.012f), (radius * 1.25f, from - 0.006f), (radius * 1.3f, from + 0.016f), (radius, from + 0.032f),
        (radius * 0.95f, (from + to) / 2), (radius, to), (0, to + 0.004f)]).PaintUp(Palette.Wood, Palette.WoodLight, from, to);

    private static Mesh Axe()
    {
        // Drawn with the edge towards +x. The bend thins the blade on the way there: full
        // thickness at x = 0.03, 0.65 of it at 0.08 and 0.30 at 0.13.
        var blade = Shapes.Board(Outline.Of((-0.035f, 0.030f), (0.040f, 0.034f), (0.118f, 0.078f), (0.132f, 0), (0.118f, -0.078f),
            (0.040f, -0.034f), (-0.035f, -0.030f)).Rounded(0.012f),
            0.046f, 0.012f).Bend(p => p with { Z = p.Z * Vectors.Lerp(1, 0.30f, Vectors.InverseLerp(0.03f, 0.13f, p.X)) });
        // The bright edge begins at x = 0.098. This is measured before the blade is turned, while
        // x still points to the edge.
        blade.Paint(Palette.Red).PaintWhere(p => 0.098f - p.X, s_iron.Lighter(0.4f)).Coat(Finish.Metal);
        // The turn by -90 degrees brings +x to +z, so the edge looks to the front.
        return Handle(-0.10f, 0.335f).Add(blade.Turn(0, -90, 0).Move(0, 0.285f, 0));
    }

    private static Mesh Pickaxe()
    {
        // Each point carries its own radius: 0.028 in the middle and 0.007 at the tips, which hang
        // 0.058 lower.
        var head = Shapes.Tube(6, Curve.Through(3,
            (new(0, 0.245f, 0.185f), 0.007f), (new(0, 0.290f, 0.090f), 0.022f), (new(0, 0.303f, 0), 0.028f),
            (new(0, 0.290f, -0.090f), 0.022f), (new(0, 0.245f, -0.185f), 0.007f)));
        var socket = Shapes.Box(0.062f, 0.060f, 0.062f, 0.012f).Move(0, 0.302f, 0).Paint(Palette.Blue);
        return Handle(-0.10f, 0.335f).Add(head.Paint(s_iron).Coat(Finish.Metal)).Add(socket);
    }

    // A thin neck carries the blade clear of the handle; without that gap it would look like a hammer.
    private static Mesh Hoe()
    {
        // Turned by 125 degrees, the blade points forward and down: its far edge, drawn at y =
        // 0.130, ends up near y = 0.333 and z = 0.185.
        var blade = Shapes.Board(Outline.Of((-0.052f, 0), (0.052f, 0), (0.078f, 0.130f), (-0.078f, 0.130f)).Rounded(0.012f), 0.016f, 0.005f)
            .Turn(125, 0, 0).Move(0, 0.408f, 0.078f);
        // Starts inside the handle, which ends at 0.375, and runs into the blade near its upper
        // edge.
        var neck = Shapes.Tube(6, Curve.Through(3,
            (new(0, 0.365f, 0), 0.014f), (new(0, 0.412f, 0.020f), 0.012f),
            (new(0, 0.418f, 0.060f), 0.012f), (new(0, 0.396f, 0.092f), 0.013f)));
        return Handle(-0.12f, 0.375f).Add(blade.Add(neck).Paint(s_iron).Coat(Finish.Metal));
    }

    private static Mesh Shovel()
    {
        // The bend pushes the sides back by 0.014 at x = 0.066. The half turn then brings them
        // forward, so the hollow is in front.
        var blade = Shapes.Board(Outline.Of((-0.062f, 0), (0.062f, 0), (0.066f, 0.100f), (0.034f, 0.158f), (0, 0.172f), (-0.034f, 0.158f),
            (-0.066f, 0.100f)).Rounded(0.016f), 0.018f, 0.006f)
            .Bend(p => p with { Z = p.Z - 3.2f * p.X * p.X }).Turn(0, 180, 0).Move(0, 0.305f, 0);
        var socket = Shapes.Lathe(8, [(0, 0.27f), (0.025f, 0.27f), (0.021f, 0.33f), (0, 0.335f)]);
        // A crossbar just below the end of the handle. It is painted by itself and added last, so
        // the steel does not cover it.
        var grip = Shapes.Tube(6, [(new(-0.048f, -0.135f, 0), 0.016f), (new(0.048f, -0.135f, 0), 0.016f)]).Paint(Palette.Teal);
        return Handle(-0.12f, 0.30f).Add(blade.Add(socket).Paint(s_iron).Coat(Finish.Metal)).Add(grip);
    }

    private static Mesh Hammer()
    {
        var head = Shapes.Box(0.070f, 0.072f, 0.150f, 0.014f).Move(0, 0.255f, 0).Paint(Palette.Iron.Lighter(0.25f)).Coat(Finish.Metal);
        // Larger than the head by 0.008 in width and height, so that it shows around it.
        var ring = Shapes.Box(0.078f, 0.080f, 0.030f, 0.008f).Move(0, 0.255f, 0).Paint(Palette.Gold).Coat(Finish.Metal);
        return Handle(-0.09f, 0.30f).Add(head).Add(ring);
    }

    /// <summary>Hangs from its handle: its own upright is turned to the front of the fist.</summary>
    private static Mesh Hanging(Mesh upright) => upright.Turn(-90, 0, 0);

    /// <summary>
    /// Modelled upright with the handle passing close to the origin and the can below. Hanging then
    /// turns y into -z and z into y: the bottom looks to the front and the spout points up.
    /// </summary>
    private static Mesh WateringCan()
    {
        var body = Shapes.Lathe(16,
            [(0, -0.225f), (0.090f, -0.222f), (0.098f, -0.205f), (0.086f, -0.085f), (0.070f, -0.072f), (0, -0.076f)]);
        var spout = Shapes.Tube(8,
            [(new(0, -0.185f, 0.070f), 0.022f), (new(0, -0.125f, 0.165f), 0.015f), (new(0, -0.065f, 0.225f), 0.014f)], roundEnds: false);
        // Its middle ends at y = -0.040 and z = 0.256 here, which Hanging turns into y = 0.256 and
        // z = 0.040. That is the "Spout" spot in the constructor; move both together.
        var rose = Shapes.Lathe(10, [(0.014f, 0), (0.040f, 0.030f), (0.038f, 0.042f), (0, 0.046f)]).Turn(52, 0, 0).Move(0, -0.068f, 0.220f)
            .Paint(Palette.Gold);
        var handle = Shapes.Tube(6, Curve.Through(3,
            (new(0, -0.085f, 0.062f), 0.012f), (new(0, -0.008f, 0.040f), 0.012f), (new(0, 0, -0.030f), 0.012f),
            (new(0, -0.060f, -0.095f), 0.012f), (new(0, -0.160f, -0.088f), 0.012f)));
        // The rose joins after the teal paint and so stays golden, while the glaze goes over
        // everything.
        return Hanging(Mesh.Of(body, spout, handle).PaintSoftly(Palette.Teal).Add(rose).Coat(Finish.Glazed));
    }

    /// <summary>The game hangs the line on the spot at the tip.</summary>
    private static Model FishingRod()
    {
        var rod = Shapes.Tube(6,
            Curve.Through(4, (new(0, -0.10f, 0), 0.017f), (new(0, 0.30f, 0.01f), 0.013f), (new(0, 0.80f, 0.09f), 0.008f),
            (new(0, 1.02f, 0.19f), 0.005f)))
            .PaintUp(Palette.Wood, Palette.WoodLight, -0.1f, 1);
        var grip = Shapes.Lathe(8, [(0, -0.115f), (0.025f, -0.11f), (0.023f, 0.045f), (0.017f, 0.055f)]).Paint(Palette.Red);
        var reel = Shapes.Lathe(10, [(0, -0.018f), (0.034f, -0.018f), (0.026f, 0), (0.034f, 0.018f), (0, 0.018f)]).Turn(0, 0, 90)
            .Move(0, 0.085f, 0.042f).Paint(Palette.Gold).Coat(Finish.Metal);
        // The spot lies just beyond the last point of the rod at y = 1.02 and z = 0.19. If the rod
        // changes, it must be moved by hand.
        return new Model(rod.Add(grip).Add(reel)) { WornAt = Spots.RightHand.Name }.With(new Spot("Line", new(0, 1.025f, 0.193f)));
    }

    /// <summary>Carved from one board, with a strip of cloth round the grip.</summary>
    private static Mesh Sword()
    {
        // The quarter turn lays the width of the blade along z, so one edge faces the front, in
        // line with the long side of the guard.
        var blade = Shapes.Board(Outline.Of((-0.034f, 0), (0.034f, 0), (0.038f, 0.33f), (0, 0.405f), (-0.038f, 0.33f))
            .Rounded(0.008f, 1), 0.026f, 0.011f)
            .Turn(0, 90, 0).Move(0, 0.075f, 0).PaintUp(Palette.Wood, Palette.WoodLight, 0.05f, 0.45f);
        var guard = Shapes.Box(0.040f, 0.034f, 0.150f, 0.012f).Move(0, 0.066f, 0).Paint(Palette.WoodDark);
        var knob = Shapes.Ball(0.027f, 2).Move(0, -0.078f, 0).Paint(Palette.WoodDark);
        return Shapes.Tube(8, [(new(0, -0.065f, 0), 0.018f), (new(0, 0.055f, 0), 0.018f)], roundEnds: false).Paint(Palette.Red)
            .Add(blade).Add(guard).Add(knob);
    }

    private static Mesh Bow()
    {
        // The tips lie 0.126 behind the middle, so the bow bulges to the front and its string is
        // on the side of the archer.
        var stave = Shapes.Tube(7, Curve.Through(3,
            (new(0, -0.300f, -0.120f), 0.009f), (new(0, -0.240f, -0.050f), 0.015f), (new(0, -0.110f, 0.002f), 0.018f),
            (new(0, 0, 0.006f), 0.021f),
            (new(0, 0.110f, 0.002f), 0.018f), (new(0, 0.240f, -0.050f), 0.015f), (new(0, 0.300f, -0.120f), 0.009f))).Paint(Palette.Wood);
        var grip = Shapes.Tube(8, [(new(0, -0.040f, 0.005f), 0.024f), (new(0, 0.040f, 0.005f), 0.024f)], roundEnds: false)
            .Paint(Palette.Red);
        // Ends at 0.292, a little short of the tips at 0.300, so that both ends sink into the
        // stave.
        var line = Shapes.Tube(4, [(new(0, -0.292f, -0.118f), 0.0035f), (new(0, 0.292f, -0.118f), 0.0035f)], roundEnds: false)
            .Paint(Palette.Cream);
        return stave.Add(grip).Add(line);
    }

    private static Mesh Torch()
    {
        var basket = Shapes.Lathe(10, [(0.018f, 0.16f), (0.030f, 0.165f), (0.046f, 0.215f), (0.040f, 0.222f), (0, 0.20f)])
            .Paint(Palette.Iron);
        // Three lobes swell and shrink the radius by a tenth: 0.046 varies from 0.041 to 0.051.
        // Shifting the wave by 1.2 for each row twists them around the flame.
        var flame = Shapes.Lathe(10, [(0, 0.200f), (0.040f, 0.225f), (0.046f, 0.262f), (0.028f, 0.320f), (0.010f, 0.375f), (0, 0.385f)],
            (angle, row) => 1 + 0.10f * MathF.Sin(angle * 3 + row * 1.2f), crease: 70);
        // The glow is put on the flame before it joins, so handle and basket do not shine.
        return Handle(-0.10f, 0.165f).Add(basket)
            .Add(flame.PaintUp(Palette.Orange, Palette.LanternGlass, 0.21f, 0.36f).Coat(new Finish(Glow: 1)));
    }

    private static Mesh Lantern()
    {
        var glass = Shapes.Lathe(6, [(0, -0.185f), (0.048f, -0.185f), (0.056f, -0.095f), (0, -0.095f)], crease: 20)
            .Paint(Palette.LanternGlass).Coat(Finish.Lit);
        // A base, a roof and a ring. The top of the ring is at the origin, where the fist holds
        // it.
        var iron = Shapes.Lathe(6, [(0, -0.215f), (0.064f, -0.212f), (0.064f, -0.186f), (0, -0.180f)], crease: 20)
            .Add(Shapes.Lathe(6, [(0, -0.098f), (0.074f, -0.096f), (0.066f, -0.080f), (0.020f, -0.048f), (0, -0.046f)], crease: 20))
            .Add(Shapes.Tube(6,
            Curve.Through(3, (new(-0.042f, -0.070f, 0), 0.0075f), (new(-0.034f, -0.018f, 0), 0.0075f), (new(0, 0, 0), 0.0085f),
            (new(0.034f, -0.018f, 0), 0.0075f), (new(0.042f, -0.070f, 0), 0.0075f))));
        // The six bars are left out from afar, where 330 triangles must do for the whole lantern.
        if (!Detail.IsFar)
            for (var i = 0; i < 6; i++)
            {
                // Bars stand 60 degrees apart, 0.002 to 0.003 outside the glass, and their ends
                // reach into the base and the roof.
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6);
                iron.Add(Shapes.Tube(4,
                    [(new(cos * 0.051f, -0.190f, sin * 0.051f), 0.006f), (new(cos * 0.058f, -0.092f, sin * 0.058f), 0.006f)],
                    roundEnds: false));
            }

        // The glass comes after the iron paint and keeps its own colour and light.
        return Hanging(iron.Paint(Palette.Iron).Coat(Finish.Leather).Add(glass));
    }

    private static Mesh BugNet()
    {
        // Fifteen points on fourteen steps: the last repeats the first and closes the hoop. It
        // starts at the bottom, at y = 0.365, where the handle ends at 0.370.
        var hoop = Enumerable.Range(0, 15).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 14);
            return (new Vector3(sin * 0.105f, 0.47f - cos * 0.105f, 0), 0.0095f);
        });
        // The turn sends the height of the profile to -z, so the bag trails 0.205 behind the hoop.
        // Its widest radius, 0.104, nearly equals the hoop's 0.105, which hides the seam.
        var net = Shapes.Lathe(12, [(0.104f, 0), (0.100f, 0.070f), (0.070f, 0.155f), (0.024f, 0.200f), (0, 0.205f)]).Turn(-90, 0, 0)
            .Move(0, 0.47f, 0)
            .Paint(Palette.WhitePaint).Coat(new Finish(Translucency: 0.6f));
        return Handle(-0.12f, 0.370f, 0.016f).Add(Shapes.Tube(6, [.. hoop], roundEnds: false).Paint(Palette.Mustard)).Add(net);
    }
}
