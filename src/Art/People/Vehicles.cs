/*
 * Models the vehicles from smooth fields, tubes, lathed shapes and boxes, and adds them with one
 * shared set of options. Each builder paints and coats its parts before merging them, because a
 * later Paint or Coat would cover the whole merged mesh. Wheel and HandleBar are shared helpers
 * that work in the vehicle's own space: y = 0 is the ground, +z is the front and x = 0 is the
 * mirror plane. Positions from Bars and Spots tie the shapes to where a rider's hands, feet and
 * seat go.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>What players ride. Each stands on its wheels and has a spot "Seat" where its rider sits.</summary>
public sealed class Vehicles : Family
{
    public Vehicles()
    {
        Add("moped", () => Moped(Palette.RoofBlue, Palette.Cream), "Moped");
        Add("rose_moped", () => Moped(Palette.Pink, Palette.WhitePaint), "Moped");
        Add("scooter", () => Scooter(Palette.Teal, Palette.Mustard), "Scooter");
        // The pedal car has the kind "Moped" and puts its steering wheel at Bars.Moped, so a
        // change to that grip position moves both vehicles' controls.
        Add("pedal_car", () => PedalCar(Palette.Coral, Palette.Cream), "Moped");
    }

    private void Add(string name, Func<Mesh> build, string kind) =>
        Add(name, () => new Model(build()).With(new Spot("Seat", Spots.Seat.Position)))
            .UpTo(4200).Far(from: 22, upTo: 1800).Worn("Vehicle").Note("kind", kind).Paintable().Shade(new Occlusion(0.3f, 0.6f));

    /// <summary>A tyre that stands across x, with a painted hub.</summary>
    private static Mesh Wheel(float radius, float width, float z, Color hub)
    {
        var half = width / 2;
        var inner = radius * 0.62f;
        // The profile starts and ends at radius 0, which closes both sides. The hub lies at a
        // quarter of the width from the middle and the tyre's walls at half, so the hub is sunk
        // between them.
        var tyre = Shapes.Lathe(18, [
            (0, -half * 0.5f), (inner, -half * 0.5f), (inner + 0.006f, -half), (radius * 0.92f, -half), (radius, -half * 0.5f),
            (radius, half * 0.5f), (radius * 0.92f, half), (inner + 0.006f, half), (inner, half * 0.5f), (0, half * 0.5f)], crease: 40);
        // The axle still runs along y here, so the distance in x and z is the distance from it.
        // The measure is negative up to 3 mm beyond the inner radius, and that disc gets the hub's
        // colour.
        tyre.Paint(Palette.Iron).PaintWhere(p => new Vector2(p.X, p.Z).Length() - inner - 0.003f, hub);
        var cap = Shapes.Ball(radius * 0.22f, half * 1.1f, radius * 0.22f, 2).Paint(Palette.Steel).Coat(Finish.Metal);
        // Lays the axle along x first, then lifts the wheel by its radius so that it touches the
        // ground.
        return tyre.Add(cap).Turn(0, 0, 90).Move(0, radius, z);
    }

    /// <summary>Two grips and a bar between them, bent forward in the middle.</summary>
    private static Mesh HandleBar(Vector3 grip, Vector3 stem, Color color)
    {
        // Only the half at positive x is built. It must start from a stem at x = 0 to meet its
        // mirror image, and it stops where the 9 cm long handle begins.
        var half = Shapes.Tube(6,
            Curve.Through(3, (stem, 0.017f), (Vector3.Lerp(stem, grip, 0.45f) + new Vector3(0, 0.012f, 0), 0.014f),
            (grip with { X = grip.X - 0.045f }, 0.014f)));
        var handle = Shapes.Tube(8, [(grip with { X = grip.X - 0.045f }, 0.021f), (grip with { X = grip.X + 0.045f }, 0.021f)])
            .Paint(Palette.WoodDark);
        return half.Paint(color).Coat(Finish.Metal).Add(handle).WithMirror();
    }

    /// <summary>Round at the back, with a board for the feet, a shield before the knees and one big lamp.</summary>
    private static Mesh Moped(Color paint, Color trim)
    {
        // The egg reaches down to 0.235 - 0.130 = 0.105, so the cut at 0.125 takes off its lowest
        // 2 cm and leaves a flat underside.
        var tail = Field.Join(0.05f,
            Field.Egg(new(0, 0.235f, -0.230f), new(0.130f, 0.130f, 0.215f)),
            Field.Block(new(0, 0.270f, -0.105f), new(0.085f, 0.095f, 0.080f), 0.05f)).Within(0.015f, Field.Above(0.125f));
        var board = Field.Block(new(0, 0.112f, 0.140f), new(0.125f, 0.022f, 0.200f), 0.018f);
        // Turned while still centred on the origin, then moved; the other way round it would swing
        // about the ground.
        var shield = Field.Block(Vector3.Zero, new(0.150f, 0.215f, 0.022f), 0.020f).Turned(-16, 0, 0).Moved(new(0, 0.315f, 0.365f));
        var nose = Field.Egg(new(0, 0.235f, 0.430f), new(0.070f, 0.110f, 0.115f)).Within(0.012f, Field.Above(0.155f));
        var body = Field.Join(0.035f, tail, board, shield, nose).ToMesh(0.021f, 1300).PaintUp(paint.Toned(0.86f), paint, 0.1f, 0.45f);
        // The largest of three slab distances is negative only inside a box: x within 0.095, z
        // from -0.015 to 0.285, y from 0.123 to 0.147. The board's top, at 0.134, lies in it, so
        // it gets a foot mat, while its underside at 0.090 does not.
        body.PaintWhere(p =>
            MathF.Max(MathF.Abs(p.X) - 0.095f, MathF.Max(MathF.Abs(p.Z - 0.135f) - 0.150f, MathF.Abs(p.Y - 0.135f) - 0.012f)),
            trim.Toned(0.82f));
        // The stripe climbs towards the back: at z = -0.2 it covers y from 0.165 to 0.195. Adding
        // 1 ahead of z = 0.05 lifts the measure far out of the band and keeps board and shield
        // free of it.
        body.PaintBand(p => p.Y + 0.35f * p.Z + (p.Z > 0.05f ? 1 : 0), 0.095f, 0.125f, trim);

        var seat = Shapes.Box(0.190f, 0.060f, 0.310f, 0.028f, 3).Move(0, 0.372f, -0.150f).Paint(Color.Parse("8C5A44")).Coat(Finish.Leather);
        // Shares z = 0.440 with the front wheel. The wheel's top is at 0.236 and the egg's at
        // 0.285, so the fender arches over it.
        var fender = Field.Egg(new(0, 0.150f, 0.440f), new(0.052f, 0.135f, 0.150f)).Within(0.012f, Field.Above(0.180f)).ToMesh(0.018f, 130)
            .Paint(trim);
        var stem = Shapes.Tube(8, [(new(0, 0.145f, 0.425f), 0.026f), (new(0, 0.640f, 0.300f), 0.024f)], roundEnds: false)
            .Paint(Palette.Steel).Coat(Finish.Metal);
        var lamp = Shapes.Ball(0.062f, 0.062f, 0.055f).Move(0, 0.585f, 0.372f).Paint(trim).Coat(Finish.Glazed)
            .Add(Shapes.Ball(0.048f, 0.048f, 0.020f, 2).Move(0, 0.585f, 0.418f).Paint(Palette.LanternGlass).Coat(Finish.Lit));
        var rear = Shapes.Ball(0.030f, 0.026f, 0.018f, 2).Move(0, 0.285f, -0.440f).Paint(Palette.Red).Coat(Finish.Lit with { Glow = 0.7f });

        return Mesh.Of(body.Coat(Finish.Glazed).Reduce(1250), seat, fender.Coat(Finish.Glazed), stem, lamp, rear,
            HandleBar(Bars.Moped, new(0, 0.650f, 0.297f), Palette.Steel), Wheel(0.118f, 0.078f, -0.270f, trim),
            Wheel(0.118f, 0.070f, 0.440f, trim));
    }

    /// <summary>A tub with a round nose and eyes for lamps. Legs disappear in it.</summary>
    private static Mesh PedalCar(Color paint, Color trim)
    {
        var tub = Field.Join(0.06f,
            Field.Block(new(0, 0.255f, -0.02f), new(0.225f, 0.140f, 0.400f), 0.10f),
            Field.Egg(new(0, 0.270f, 0.420f), new(0.190f, 0.165f, 0.215f)));
        // Reaches from 0.200 to 0.660, well above the tub's top, so that cutting it out leaves an
        // open cockpit with a floor.
        var room = Field.Block(new(0, 0.430f, 0.035f), new(0.160f, 0.230f, 0.290f), 0.06f);
        var body = tub.Without(0.03f, room).Within(0.01f, Field.Above(0.110f)).ToMesh(0.024f, 1000);
        body.PaintUp(paint.Toned(0.86f), paint, 0.1f, 0.42f).PaintBand(p => p.Y, 0.205f, 0.240f, trim).Coat(Finish.Glazed).Reduce(1000);

        var seat = Shapes.Box(0.270f, 0.070f, 0.240f, 0.028f, 2).Move(0, 0.366f, -0.110f).Add(Shapes.Box(0.270f, 0.210f, 0.070f, 0.032f, 2)
            .Turn(-10, 0, 0).Move(0, 0.455f, -0.250f)).Paint(Color.Parse("8C5A44")).Coat(Finish.Leather);
        // Seventeen points in steps of a sixteenth turn: the last falls on the first and closes
        // the ring, which therefore needs no round ends.
        var ring = Enumerable.Range(0, 17).Select(i => MathF.SinCos(i * MathF.Tau / 16))
            .Select(at => (new Vector3(at.Cos, at.Sin, 0) * 0.165f, 0.017f));
        var wheel = Shapes.Tube(6, [.. ring], roundEnds: false).Add(Shapes.Box(0.320f, 0.026f, 0.018f, 0.006f)).Turn(-35, 0, 0);
        // Move and Add change the wheel in place. The column is added after the move because its
        // points are already in the vehicle's space.
        wheel.Move(0, Bars.Moped.Y, Bars.Moped.Z)
            .Add(Shapes.Tube(6, [(new(0, Bars.Moped.Y, Bars.Moped.Z), 0.018f), (new(0, 0.400f, 0.420f), 0.018f)]));

        var lamp = Shapes.Ball(0.054f, 0.054f, 0.045f).Move(0.098f, 0.385f, 0.520f).Paint(trim).Coat(Finish.Glazed)
            .Add(Shapes.Ball(0.042f, 0.042f, 0.018f, 2).Move(0.098f, 0.385f, 0.557f).Paint(Palette.LanternGlass).Coat(Finish.Lit));
        var wheels = new[] { -0.270f, 0.330f }.Select(z => Wheel(0.118f, 0.066f, z, trim).Move(0.235f, 0, 0).WithMirror());
        return Mesh.Of(body, seat, wheel.Paint(Palette.WoodDark), lamp.WithMirror()).Add(Mesh.Of(wheels));
    }

    /// <summary>A board on two small wheels with a tall bar.</summary>
    private static Mesh Scooter(Color paint, Color trim)
    {
        // The board is 0.030 thick and is set half of that below Bars.Board, which puts its upper
        // face at that height.
        var board = Shapes.Board(Outline.Rectangle(0.130f, 0.430f, 0.055f, 3), 0.030f, 0.009f).Turn(90, 0, 0)
            .Move(0, Bars.Board - 0.015f, -0.035f).Paint(paint);
        var grip = Shapes.Board(Outline.Rectangle(0.096f, 0.360f, 0.040f, 3), 0.010f, 0.003f).Turn(90, 0, 0).Move(0, Bars.Board, -0.035f)
            .Paint(Palette.Iron);
        var neck = Shapes.Tube(8,
            Curve.Through(3, (new(0, 0.078f, 0.150f), 0.024f), (new(0, 0.100f, 0.215f), 0.024f), (new(0, 0.170f, 0.262f), 0.024f)));
        // The upper end must match the stem point given to HandleBar below, or the bar would
        // float.
        var stem = Shapes.Tube(8, [(new(0, 0.065f, 0.285f), 0.019f), (new(0, 0.735f, 0.235f), 0.018f)]);
        var fender = Shapes.Tube(8,
            Curve.Through(3, (new(0, 0.085f, -0.225f), 0.032f), (new(0, 0.138f, -0.275f), 0.030f), (new(0, 0.120f, -0.345f), 0.022f)),
            flatness: 0.35f);
        var lamp = Shapes.Ball(0.026f, 2).Move(0, 0.560f, 0.275f).Paint(Palette.LanternGlass).Coat(Finish.Lit);
        // Glaze goes on these parts alone; lamp, bar and wheels join afterwards and keep their own
        // finishes.
        return Mesh.Of(board, grip, neck.Add(fender).Paint(trim), stem.Paint(paint)).Coat(Finish.Glazed)
            .Add(lamp).Add(HandleBar(Bars.Scooter, new(0, 0.735f, 0.235f), paint))
            .Add(Wheel(0.058f, 0.042f, -0.285f, trim)).Add(Wheel(0.058f, 0.042f, 0.290f, trim));
    }
}
