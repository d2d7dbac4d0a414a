/*
 * Builds a rowing boat and a sailing boat from one formula for the hull. Empty makes the part they
 * share: an outer and an inner shell, the rim, the stern board and two benches, with points taken
 * from Hull for all but the benches and the beam on the stern. Rowing and Sailing add to that
 * mesh, and the constructor registers them as builders. The heights Floor and Bench tie the
 * shells, the benches and the seat spots together.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Small boats with their waterline at y = 0 and the bow forward (+z).</summary>
public sealed class Boats : Family
{
    // Nothing cuts a hole into the sea, so the floor lies above the highest wave, with the boat heeling.
    private const float Floor = 0.12f;
    private const float Bench = 0.22f;

    /// <summary>
    /// Read anew on each build, so the far model gets the coarser grid. Ribs must stay even, or no
    /// vertex falls on the keel: with 8 ribs, j = 4 gives across = 0.
    /// </summary>
    private static int Stations => Detail.IsFar ? 6 : 10;
    private static int Ribs => Detail.IsFar ? 6 : 8;

    public Boats()
    {
        Add("boat", () => Rowing(Palette.Coral));
        Add("sailboat", () => Sailing());
    }

    /// <summary>
    /// The spots repeat the z positions of the benches in Empty, -0.50 and 0.20, so move both
    /// together.
    /// </summary>
    private void Add(string name, Func<Mesh> build) =>
        Add(name, () => new Model(build())
            .With(new Spot("Seat", new(0, Bench + 0.04f, -0.50f)), new Spot("Seat.2", new(0, Bench + 0.04f, 0.20f))))
        .UpTo(1900).Far(from: 26, upTo: 800, share: 0.25f).Shade(new Occlusion(0.5f, 0.5f, Ground: null));

    /// <summary>A point of the hull: from stern to bow, and from one rim (-1) over the keel to the other (1).</summary>
    private static Vector3 Hull(float along, float across, float inwards)
    {
        // Half the width: 0.38 at the stern, 0.49 at its widest a third of the way along, 0.02 at
        // the bow. There the sine can round to just below zero, and without the inner Max the
        // power would give NaN.
        var half = 0.02f + 0.47f * MathF.Pow(MathF.Max(0, MathF.Sin(MathF.PI * (0.25f + 0.75f * along))), 0.75f);
        var rim = 0.32f + 0.13f * along * along;
        var keel = -0.20f + 0.24f * MathF.Pow(along, 4) + inwards * 0.8f;
        var height = keel + (rim - keel) * MathF.Pow(MathF.Abs(across), 2.4f);
        if (inwards > 0) height = MathF.Max(height, Floor);
        // Near the bow the inner shell would be narrower than nothing (0.02 - 0.045), so the lower
        // limit keeps its two sides from crossing.
        var x = MathF.Sign(across) * MathF.Pow(MathF.Abs(across), 0.72f) * MathF.Max(0.004f, half - inwards);
        return new Vector3(x, height, -1.05f + 2.25f * along + (inwards > 0 ? (along < 0.5f ? 0.03f : -0.05f) : 0));
    }

    private static Mesh Shell(float inwards, Color color)
    {
        var shell = new Mesh();
        var side = inwards > 0 ? -1 : 1;
        var places = new int[Stations + 1, Ribs + 1];
        for (var i = 0; i <= Stations; i++)
            for (var j = 0; j <= Ribs; j++)
            {
                var point = Hull(i / (float)Stations, j * 2f / Ribs - 1, inwards);
                places[i, j] = shell.AddVertex(point, new Vector3(point.X, point.Y - 0.38f, 0).Normalized() * side);
            }

        for (var i = 0; i < Stations; i++)
            for (var j = 0; j < Ribs; j++) shell.AddQuad(places[i, j], places[i + 1, j], places[i + 1, j + 1], places[i, j + 1]);
        return shell.Smooth(65).Paint(color);
    }

    private static Mesh Empty(Color paint)
    {
        var boat = Shell(0, Palette.WhitePaint).PaintWhere(p => p.Y - 0.03f - 0.05f * MathF.Max(0, p.Z), paint)
            .Add(Shell(0.045f, Palette.WoodLight));
        foreach (var side in new[] { -1, 1 })
            boat.Add(Shapes.Tube(6, [.. Enumerable.Range(0, Stations + 1)
                .Select(i => (Hull(i / (float)Stations, side, 0.02f) + Vector3.UnitY * 0.008f, 0.036f))]).Paint(Palette.WhitePaint));

        // The hull is open at the stern. Cutting the board from the same points at along = 0 makes
        // it fit when Hull changes.
        var stern = Enumerable.Range(0, Ribs + 1).Select(j => Hull(0, j * 2f / Ribs - 1, 0)).Select(p => new Vector2(p.X, p.Y));
        boat.Add(Shapes.Board([.. stern], 0.06f, 0.012f).Move(0, 0, -1.04f).Paint(paint))
            .Add(Wood.Beam(new(0.72f, 0.07f, 0.08f), new(0, 0.33f, -1.05f), Palette.WhitePaint));
        foreach (var z in new[] { -0.50f, 0.20f }) boat.Add(Wood.Board(z < 0 ? 0.64f : 0.70f, 0.045f, 0.22f, z < 0 ? 3 : 5)
            .Move(0, Bench, z));
        return boat;
    }

    private static Mesh Rowing(Color paint)
    {
        var oar = Shapes.Tube(6, [(new(0, 0, -0.9f), 0.022f), (new(0, 0, 0.42f), 0.022f)])
            .Add(Shapes.Box(0.15f, 0.028f, 0.40f, 0.01f).Move(0, 0, 0.60f)).Paint(Palette.WoodLight);
        return Empty(paint).Add(oar.Turn(-5, 24, 0).Move(0.34f, 0.40f, 0).WithMirror());
    }

    private static Mesh Sailing()
    {
        var boat = Empty(Palette.Blue);
        boat.Add(Shapes.Tube(7, [(new(0, -0.1f, 0.42f), 0.045f), (new(0, 2.75f, 0.42f), 0.030f)]).Paint(Palette.WoodLight));
        boat.Add(Shapes.Tube(6, [(new(0, 0.62f, 0.40f), 0.030f), (new(0.10f, 0.60f, -0.95f), 0.026f)]).Paint(Palette.WoodLight));
        // The outline has just three corners, so Refine must come before Bend to give the cloth
        // points that can bulge. The bulge is about 0.16 at the middle of the lower edge and fades
        // towards the top.
        var sail = Shapes.Board(Outline.Of((-0.03f, 0.70f), (-0.03f, 2.62f), (-1.25f, 0.70f)), 0.03f, 0.008f).Refine(0.5f)
            .Bend(p => p with { Z = p.Z + 0.16f * MathF.Sin(-p.X * 2.4f) * (2.7f - p.Y) / 2 });
        sail.Paint(Palette.WhitePaint).PaintBand(p => p.Y, 1.18f, 1.42f, Palette.Coral);
        // The 4 degrees beyond a right angle carry the sail's far corner about 0.09 sideways,
        // close to the boom, which ends at x = 0.10.
        return boat.Add(sail.Turn(0, -94, 0).Move(0, 0, 0.40f))
            .Add(Shapes.Board(Outline.Of((0, 0), (0.30f, 0.08f), (0, 0.17f)), 0.02f, 0.005f).Turn(0, 90, 0).Move(0, 2.62f, 0.42f)
            .Paint(Palette.Red));
    }
}
