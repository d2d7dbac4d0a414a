/*
 * Registers the ground, water, border and waterfall shapes of a map cell by name. The constructor
 * hands each design a function, so a mesh is built when its design asks for it. Solid ground is
 * swept from an outline by Edging, water cells are carved out of a block of lawn with fields, and
 * the waterfall is a bent board with streams and foam on it. Most cells are one unit wide around
 * the origin, with the top of the ground at y = 0.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Ground;

/// <summary>
/// The shapes of a cell for catalogues and pictures. Left is -x and up is +z, as on the map; a shape that has a direction
/// stands as the grid leaves it unturned.
/// </summary>
public sealed class Cells : Family
{
    /// <summary>
    /// The sides on which water goes on into the next cell. They are combined as bits: All &amp;
    /// ~Down is 15 without 8, so 7, which leaves a bank below.
    /// </summary>
    [Flags]
    private enum Sides { None = 0, Left = 1, Up = 2, Right = 4, Down = 8, All = 15 }

    private static readonly Color s_water = Color.Parse("5FC9CC");

    public Cells()
    {
        Add("ground_block", () => Block(Square(0.5f, Section.OuterCorner), Section.Cliff));
        Add("water_pond", () => WaterCell(Sides.None));
        Add("water_end", () => WaterCell(Sides.Left));
        Add("water_corner", () => WaterCell(Sides.Left | Sides.Up));
        Add("water_straight", () => WaterCell(Sides.Left | Sides.Right));
        Add("water_side", () => WaterCell(Sides.All & ~Sides.Down));
        Add("water_open", () => WaterCell(Sides.All));
        Add("water_curve", () => WaterCell(Sides.Left | Sides.Up, isCurved: true));
        Add("ground_curve", () => Block(Curved(), Section.Cliff));
        Add("border_water", () => BorderWater(Sides.All));
        Add("border_path", () => Flat().Add(Paths.Piece(Paths.Shape(true, true, true, true))));
        Add("border_water_side", () => BorderWater(Sides.All & ~Sides.Down));
        Add("ground_flat", () => Flat());
        Add("ground_sand", () => Sand());
        Add("waterfall", () => Waterfall()).Far(from: 34, upTo: 500);
        // This function returns a Model and not a Mesh, so it goes to the inherited Add and must
        // set its own limits and shading.
        Add("waterfall_ribbons", () => new Model(Ribbons())).UpTo(300).GoneFrom(49).CastsNoShadow()
            .Shade(new Occlusion(0.1f, 0, Ground: null));
    }

    /// <summary>
    /// The common way for functions that return a mesh: hidden faces are dropped and every design
    /// gets the same limits and shading. Callers can chain further settings, as the waterfall does.
    /// </summary>
    private ModelDesign Add(string name, Func<Mesh> build) => Add(name, () => new Model(build().DropHidden(ground: null)))
        .UpTo(1500).Shade(new Occlusion(0.3f, 0.4f, Ground: null));

    /// <summary>
    /// Takes half the side, so 0.5 gives the full cell of 1 by 1.
    /// </summary>
    private static Vector2[] Square(float half, float corner) => Outline.Rectangle(half * 2, half * 2, corner, 4);

    /// <summary>A cell whose corner between left and up is a quarter of a circle.</summary>
    private static Vector2[] Curved()
    {
        // Ten points from 90 to 180 degrees on a circle of radius 1 around the corner at right and
        // down. They run from (0.5, 0.5) to (-0.5, -0.5).
        var arc = Enumerable.Range(0, 10).Select(i => MathF.SinCos((90 + i * 10) * Angles.ToRadians))
            .Select(at => new Vector2(0.5f + at.Cos, -0.5f + at.Sin));
        // With the circle's middle as first point the outline runs counter-clockwise, as
        // Edging.Sweep needs it to find the outside.
        return [new(0.5f, -0.5f), .. arc];
    }

    /// <summary>Grass on stone, from its top at y = 0 down to the next level.</summary>
    private static Mesh Block(Vector2[] outline, EdgeLine[] wall) => Edging.Top(outline, Palette.Grass)
        .Add(Edging.Sweep(outline, Section.Grass, 0.075f)).Add(Edging.Sweep(outline, wall));

    /// <summary>The lowest ground: a slice of lawn.</summary>
    private static Mesh Flat() => Edging.Top(Square(0.5f, 0.03f), Palette.Grass)
        .Add(Edging.Sweep(Square(0.5f, 0.03f), Section.GrassAtWater, 0.02f))
        .Add(Shapes.Box(0.92f, 0.14f, 0.92f, 0).Move(0, -0.17f, 0).Paint(Palette.CliffFoot));

    private static Mesh Sand()
    {
        // The box is refined before it is bent, since bending moves existing points. Points at
        // -0.05 or lower stay, so the ripples don't reach the underside.
        var sand = Shapes.Box(1, 0.20f, 1, 0.03f, 2).Refine(0.3f).Move(0, -0.10f, 0)
            .Bend(p => p.Y > -0.05f ? p with { Y = p.Y - 0.012f * MathF.Sin(p.Z * 22 + p.X * 3) } : p);
        return sand.Paint(v => Color.Lerp(Palette.SandWet, Palette.Sand, Vectors.SmoothStep(-0.14f, 0, v.Position.Y)));
    }

    /// <summary>Water in a lawn. It runs on over the sides that are named.</summary>
    private static Mesh WaterCell(Sides open, bool isCurved = false)
    {
        // Half the width of a channel, so the water is 0.68 wide and leaves a bank of 0.16 on each
        // closed side.
        const float Reach = 0.34f;
        var beds = new List<Field> { Bed(Vector3.Zero, Reach, Reach) };
        // The arm runs from the middle to -0.8, well beyond the cell's edge at -0.5. Its rounded
        // end is thus outside the lawn, and the channel meets the next cell at full width.
        if (open.HasFlag(Sides.Left)) beds.Add(Bed(new(-0.4f, 0, 0), 0.4f, Reach));
        if (open.HasFlag(Sides.Right)) beds.Add(Bed(new(0.4f, 0, 0), 0.4f, Reach));
        if (open.HasFlag(Sides.Up)) beds.Add(Bed(new(0, 0, 0.4f), Reach, 0.4f));
        if (open.HasFlag(Sides.Down)) beds.Add(Bed(new(0, 0, -0.4f), Reach, 0.4f));
        // Four arms alone would leave a piece of lawn standing in each corner. This bed is wider
        // than the cell and takes them away.
        if (open == Sides.All) beds.Add(Bed(Vector3.Zero, 0.8f, 0.8f));

        // The lawn reaches from 0 down to -0.4 and the beds down to -0.22, so a floor remains
        // under the water.
        var lawn = Field.Block(new(0, -0.2f, 0), new(0.5f, 0.2f, 0.5f), 0.012f);
        var channel = Field.Join(isCurved ? 0.42f : 0.10f, [.. beds]);
        // Keeps the channel within 0.86 of the corner between left and up, which rounds its outer
        // bank. The straight bank meets the cell's edge 0.84 from that corner, so the joint to the
        // next cell hardly changes.
        if (isCurved) channel = channel.Within(0.05f, Field.Limb(new(-0.5f, -0.1f, 0.5f), new(-0.5f, -0.11f, 0.5f), 0.86f, 0.86f));
        var ground = lawn.Without(0.05f, channel).ToMesh(0.045f, 620).Paint(Palette.CliffTop);
        // The tests change sign at heights of -0.24, -0.075 and -0.012 and their areas overlap, so
        // the order of the calls decides which colour remains.
        ground.PaintWhere(p => -0.24f - p.Y, Palette.CliffFoot.Lighter(0.1f)).PaintWhere(p => -0.075f - p.Y, Palette.GrassRim)
            .PaintWhere(p => -0.012f - p.Y, Palette.Grass);
        // The water is added after the reduction, so the plain box stays whole and takes nothing
        // from the ground's 700.
        return ground.Reduce(700).Add(Surface());
    }

    private static Field Bed(Vector3 middle, float halfWidth, float halfDepth) =>
        Field.Block(middle, new(halfWidth, 0.22f, halfDepth), 0.14f);

    private static Mesh Surface() => Shapes.Box(0.985f, 0.22f, 0.985f, 0).Move(0, -0.225f, 0).Paint(s_water).Coat(new Finish(Gloss: 0.7f));

    /// <summary>The edge of the map: open sea over sand.</summary>
    private static Mesh BorderWater(Sides open)
    {
        var bed = Shapes.Box(1, 0.12f, 1, 0.01f).Move(0, -0.34f, 0).Paint(Palette.SeaBed);
        // Down is the one side that matters here: where it is closed, a strip of beach covers the
        // bed along that edge.
        if (!open.HasFlag(Sides.Down)) bed.Add(Shapes.Box(1, 0.34f, 0.24f, 0.05f).Move(0, -0.17f, -0.38f).PaintSoftly(Palette.Sand));
        return bed.Add(Surface());
    }

    /// <summary>White water that the game lets slide down the fall; it trails upwards from its place.</summary>
    private static Mesh Ribbons() => Mesh.Of(Enumerable.Range(0, 4).Select(i =>
    {
        var width = Scatter.Between(0.018f, 0.060f, i, 5);
        // Each ribbon narrows to 0.3 of its width at the top. Their places start at -0.40, -0.15,
        // 0.10 and 0.35 and shift by up to 0.1, which keeps them within the cell.
        return Shapes.Tube(4, [(Vector3.Zero, width), (new(0, Scatter.Between(0.25f, 0.45f, i), -0.02f), width * 0.3f)], flatness: 0.4f)
            .Move(-0.40f + i * 0.25f + Scatter.Between(0, 0.1f, i, 6), Scatter.Between(0, 0.35f, i, 2), 0);
    })).Paint(Color.White).Coat(new Finish(Translucency: 0.4f));

    /// <summary>Falls one level, from the edge at the origin. It looks forward (+z) and joins its like on both sides.</summary>
    private static Mesh Waterfall()
    {
        // The side view of the fall, from behind the edge to just above the next level. The radii
        // are zero because just the points are used; streams bring their own widths.
        var way = Curve.Through(4, (new(0, 0, -0.22f), 0), (new(0, -0.02f, 0.02f), 0), (new(0, -0.30f, 0.13f), 0),
            (new(0, -Section.Level + 0.05f, 0.20f), 0));
        // The outline goes down the front and back up along the same points, moved 0.05 back and
        // 0.04 down. Without the reversal it would cross itself. The board is 1 wide, so
        // neighbouring falls touch.
        var sheet = Shapes.Board([.. way.Select(k => new Vector2(k.Point.Z, k.Point.Y)), .. way.Reverse()
            .Select(k => new Vector2(k.Point.Z - 0.05f, k.Point.Y - 0.04f))], 1.0f, 0)
            .Turn(0, -90, 0).Paint(v => Color.Lerp(Color.Parse("CFF1EE"), s_water, Vectors.SmoothStep(0, -0.9f, v.Position.Y)));

        // Some streams are broad and pale, others thin and white.
        for (var i = 0; i < (Detail.IsFar ? 3 : 5); i++)
        {
            var width = Scatter.Between(0.016f, 0.085f, i, 3);
            var x = -0.40f + i * 0.2f + Scatter.Between(-0.05f, 0.05f, i, 7);
            var top = Scatter.Between(-0.20f, 0, i);
            var end = Scatter.Between(-Section.Level, -1.1f, i, 2);
            // Takes the part of the fall between the stream's top and end, and lifts it slightly
            // off the sheet so that it isn't buried in it.
            var stream = way.Where(k => k.Point.Y <= top && k.Point.Y >= end)
                .Select(k => (k.Point + new Vector3(x, 0, 0.004f), WidthAt(k)));
            // Width sets the colour: 0.016 goes 0.14 of the way from white to the pale blue, 0.085
            // goes 0.77.
            sheet.Add(Shapes.Tube(5, [.. stream], flatness: 0.25f).Paint(Color.Lerp(Color.White, Color.Parse("B4E8E6"), width * 9)));

            // Half the width at the edge and the full width from 0.9 below it, so a stream of 0.08
            // starts at 0.04.
            float WidthAt((Vector3 Point, float Radius) knot) => width * (0.5f + 0.5f * Vectors.SmoothStep(0, -0.9f, knot.Point.Y));
        }

        AddFoam(sheet, count: 6, height: -0.01f, depth: 0.02f, size: 0.08f);
        AddFoam(sheet, count: 9, height: -Section.Level + 0.04f, depth: 0.28f, size: 0.095f);
        // The coat comes last so that streams and foam get the same finish as the sheet.
        return sheet.Coat(new Finish(Gloss: 0.55f, Translucency: 0.4f));
    }

    private static void AddFoam(Mesh sheet, int count, float height, float depth, float size)
    {
        // Each ball has an equal share of the width and sits in its middle: six balls stand from
        // -0.417 to 0.417 in steps of 0.167. Size and depth vary, so the row doesn't look even.
        for (var i = 0; i < count; i++)
        {
            var radius = size * Scatter.Between(0.7f, 1.3f, i, count);
            sheet.Add(Shapes.Ball(radius * 1.4f, radius * 0.6f, radius, 2)
                .Move((i + 0.5f) / count - 0.5f, height, depth + size * Scatter.Between(-0.6f, 0.6f, i, 4)).Paint(Color.White));
        }
    }
}
