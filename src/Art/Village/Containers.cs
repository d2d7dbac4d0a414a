/*
 * Builds storage props, from barrels and sacks to a chest that opens. Plain ones pass through
 * AddPlain, while the chest is registered on its own because it brings bones and two clips. Chest
 * joins a box and a lid, each tied to its bone, and Opening turns just the lid's bone. PackedChest
 * reuses the same chest at half size. Many parts are solid blocks pushed into each other, so sizes
 * that look generous are often overlaps that close a gap.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Barrels, crates, baskets and chests.</summary>
public sealed class Containers : Family
{
    private static readonly Color s_iron = Color.Parse("7D7A86");

    /// <summary>
    /// The hinge sits at ChestHeight and at minus half of ChestDepth, written out as numbers.
    /// Change them together, or the lid turns about a point off its back edge.
    /// </summary>
    private static readonly Skeleton s_chestBones = new Skeleton().Add("Lid", "Root", 0, 0.40f, -0.24f);

    public Containers()
    {
        AddPlain("barrel", () => Barrel());
        AddPlain("crate", () => Crate());
        // Fruit places its balls in the crate's own coordinates, 0.30 to 0.34 high, level with the
        // top of the upper slats, so it needs no move here.
        AddPlain("crate_apples", () => Crate().Add(Fruit(Palette.Red)));
        AddPlain("crate_oranges", () => Crate().Add(Fruit(Palette.Orange)));
        AddPlain("bucket", () => Bucket());
        AddPlain("sack", () => Sack());
        Add("chest", () => new Model(Chest(Palette.Wood, Palette.Gold)) { Skeleton = s_chestBones }.With(Opening(true), Opening(false)))
            .UpTo(900).Far(from: 20, upTo: 240).Shade(new Occlusion(0.3f, 0.55f));
        AddPlain("packed_chest", () => PackedChest());
        AddPlain("driftwood_box", () => DriftwoodBox());
    }

    private void AddPlain(string name, Func<Mesh> build) => Add(name, () => new Model(build().DropHidden()))
        .UpTo(1100).Far(from: 20, upTo: 320).Shade(new Occlusion(0.3f, 0.55f));

    public static Mesh Barrel()
    {
        // The profile runs from the axis along the bottom, up the bulging side, over the rim and
        // back to the axis 0.03 below it, which leaves a sunken lid.
        var barrel = Shapes.Lathe(14, [(0, 0), (0.20f, 0), (0.235f, 0.12f), (0.25f, 0.28f), (0.235f, 0.44f), (0.20f, 0.56f),
            (0.165f, 0.56f), (0.165f, 0.53f), (0, 0.53f)], crease: 40)
            .PaintUp(Palette.Wood.Shaded(), Palette.Wood.Lit(), 0, 0.5f);
        // Each iron band is centred on a row of the profile, at 0.12 and 0.44, and is painted
        // after the wood so that it covers it.
        return barrel.PaintBand(p => p.Y, 0.098f, 0.142f, s_iron).PaintBand(p => p.Y, 0.418f, 0.462f, s_iron);
    }

    public static Mesh Bucket()
    {
        var bucket = Shapes.Lathe(12, [(0, 0), (0.105f, 0), (0.145f, 0.25f), (0.120f, 0.25f), (0.090f, 0.04f), (0, 0.04f)], crease: 40)
            .PaintUp(Palette.Wood, Palette.WoodLight, 0, 0.25f).PaintBand(p => p.Y, 0.07f, 0.10f, s_iron);
        // The handle's ends, at 0.135 from the axis, lie inside the bucket's wall, which spans
        // about 0.117 to 0.142 at that height.
        return bucket.Add(Shapes.Tube(5, Curve.Through(4, (new(-0.135f, 0.23f, 0), 0.011f), (new(-0.09f, 0.35f, 0), 0.011f),
            (new(0, 0.385f, 0), 0.012f),
            (new(0.09f, 0.35f, 0), 0.011f), (new(0.135f, 0.23f, 0), 0.011f))).Paint(s_iron));
    }

    /// <summary>Three rows of slats around an open box.</summary>
    public static Mesh Crate()
    {
        var crate = Wood.Beam(new(0.52f, 0.05f, 0.38f), new(0, 0.05f, 0), Palette.WoodDark, 0.01f);
        for (var side = -1; side <= 1; side += 2)
            for (var row = 0; row < 3; row++)
            {
                // Slats 0.095 high at steps of 0.11 leave gaps of 0.015 between the rows.
                crate.Add(Wood.Board(0.56f, 0.095f, 0.03f, row + side, 0.01f).Move(0, 0.06f + row * 0.11f, side * 0.20f));
                crate.Add(Wood.Board(0.03f, 0.095f, 0.40f, row + side + 5, 0.01f).Move(side * 0.265f, 0.06f + row * 0.11f, 0));
            }

        foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) })
            crate.Add(Wood.Beam(new(0.05f, 0.36f, 0.05f), new(x * 0.25f, 0.18f, z * 0.18f), Palette.Wood, 0.012f));
        return crate;
    }

    /// <summary>Balls in three rows and two on top, for any crate or counter.</summary>
    public static Mesh Fruit(Color color) => Mesh.Of(Enumerable.Range(0, Detail.IsFar ? 6 : 14).Select(i =>
            Shapes.Ball(0.074f, 0.070f, 0.074f, i < 8 ? 1 : 2).Paint(color.Lighter(0.12f * Scatter.At(i, 4)))
                .Move(-0.19f + 0.125f * (i % 4), Scatter.Between(0.30f, 0.34f, i, 2) + (i > 11 ? 0.08f : 0), -0.12f + 0.12f * (i / 4 % 3))))
        .Coat(new Finish(Gloss: 0.25f));

    public static Mesh Sack()
    {
        // Rows above 4, the neck and the mouth, are creased by 10 percent and the body by 3. The
        // factor 5 on the angle must stay whole, or the folds would not meet where the circle
        // closes. Adding the row shifts the folds from one height to the next.
        var sack = Shapes.Lathe(12, [(0, 0), (0.15f, 0), (0.20f, 0.06f), (0.205f, 0.20f), (0.15f, 0.36f), (0.065f, 0.42f),
            (0.105f, 0.50f), (0.08f, 0.50f), (0, 0.45f)],
            (angle, row) => 1 + (row > 4 ? 0.10f : 0.03f) * MathF.Sin(angle * 5 + row), crease: 80)
            .PaintUp(Color.Parse("C9A877"), Color.Parse("EBD3A6"), 0, 0.45f);
        // The cord's profile is open, but its ends at radius 0.05 are hidden inside the neck,
        // which is nowhere thinner than about 0.058.
        return sack.Add(Shapes.Lathe(10, [(0.05f, 0.405f), (0.082f, 0.410f), (0.082f, 0.435f), (0.05f, 0.44f)]).Paint(Palette.Red));
    }

    private const float ChestWidth = 0.74f, ChestDepth = 0.48f, ChestHeight = 0.40f;

    /// <summary>A box with iron bands. Its lid turns about the back edge.</summary>
    private static Mesh Chest(Color wood, Color metal)
    {
        // The lining is a solid block that stops at 0.27, well below the rim at 0.40, so the open
        // chest looks hollow. It reaches 0.01 into each wall, which closes the seams.
        var box = Wood.Beam(new(ChestWidth - 0.08f, 0.27f, ChestDepth - 0.08f), new(0, 0.135f, 0), Palette.Violet, 0);
        foreach (var side in new[] { -1, 1 })
        {
            box.Add(Wood.Beam(new(ChestWidth, ChestHeight, 0.05f), new(0, ChestHeight / 2, side * (ChestDepth / 2 - 0.025f)), wood,
                0.015f));
            box.Add(Wood.Beam(new(0.05f, ChestHeight, ChestDepth - 0.08f), new(side * (ChestWidth / 2 - 0.025f), ChestHeight / 2, 0),
                wood, 0.015f));
            // The bands stand at x = 0.22 on both sides, as do those on the lid, so they line up
            // when it is shut.
            foreach (var z in new[] { -1, 1 })
                box.Add(Wood.Beam(new(0.08f, ChestHeight, 0.03f), new(side * 0.22f, ChestHeight / 2, z * ChestDepth / 2), metal, 0.01f)
                    .Coat(Finish.Metal));
        }

        var lid = Lid(wood, metal).Move(0, ChestHeight + 0.005f, 0);
        // Box and lid must each get their bone before they are joined, since the clips move the
        // lid alone.
        return box.Follow(s_chestBones["Root"]).Add(lid.Follow(s_chestBones["Lid"]));
    }

    /// <summary>Half a barrel with the lock in front.</summary>
    private static Mesh Lid(Color wood, Color metal)
    {
        // The outline is drawn across the chest, so the quarter turn lays its thickness,
        // ChestWidth, along x.
        var lid = Shapes.Board(Bow(0), ChestWidth, 0.018f).Turn(0, 90, 0).Paint(wood.Lit());
        foreach (var x in new[] { -0.22f, 0.22f }) lid.Add(Shapes.Board(Bow(0.018f), 0.08f, 0.01f).Turn(0, 90, 0).Move(x, 0, 0)
            .Paint(metal).Coat(Finish.Metal));
        // The lock belongs to the lid and swings with it. It hangs 0.07 below the lid's lower edge
        // and so overlaps the front of the box when shut.
        lid.Add(Wood.Beam(new(0.13f, 0.16f, 0.05f), new(0, 0.01f, ChestDepth / 2 + 0.01f), metal, 0.015f).Coat(Finish.Metal));
        return lid.Add(Wood.Beam(new(0.03f, 0.055f, 0.02f), new(0, 0, ChestDepth / 2 + 0.032f), Palette.Ink, 0));
    }

    /// <summary>
    /// Half an ellipse in nine points, from front to back over the top. With larger = 0.018 the top
    /// rises from 0.19 to 0.2125, so the metal bands stand clear of the wood.
    /// </summary>
    private static Vector2[] Bow(float larger) =>
    [
        .. Enumerable.Range(0, 9).Select(i => MathF.SinCos(i * MathF.PI / 8))
            .Select(at => new Vector2(at.Cos * (ChestDepth / 2 + larger), at.Sin * (0.19f + larger) + larger / 4)),
    ];

    /// <summary>
    /// Both clips swing a little too far and settle: opening goes 0, -112, -105 and closing -105,
    /// 3, 0. Each begins at the angle where the other ends, so they follow one another without a
    /// jump.
    /// </summary>
    private static Clip Opening(bool opens) => Clip.Through(opens ? "open" : "close", 0.5f, loops: false,
        (0, new Pose(s_chestBones).Turn("Lid", opens ? 0 : -105, 0, 0)),
        (0.35f, new Pose(s_chestBones).Turn("Lid", opens ? -112 : 3, 0, 0)),
        (0.5f, new Pose(s_chestBones).Turn("Lid", opens ? -105 : 0, 0, 0)));

    /// <summary>A small chest tied up for a journey.</summary>
    private static Mesh PackedChest()
    {
        var chest = Chest(Palette.Wood, Palette.Gold).Scale(0.5f);
        // The ropes are solid blocks through the whole chest, just larger than it, so only their
        // outer faces show. The first is 0.29 deep because the halved lock reaches 0.141 forward.
        var rope = Shapes.Box(0.035f, 0.315f, 0.29f, 0.012f).Move(0, 0.152f, 0)
            .Add(Shapes.Box(0.40f, 0.035f, 0.275f, 0.012f).Move(0, 0.10f, 0));
        var knot = Shapes.Ball(0.034f, 0.026f, 0.030f, 2).Move(0, 0.318f, 0)
            .Add(Shapes.Ball(0.040f, 0.018f, 0.022f, 2).Turn(0, 0, 24).Move(0.052f, 0.330f, 0).WithMirror());
        return chest.Add(rope.Add(knot).Paint(Palette.Cream));
    }

    /// <summary>Grey boards from the sea, held together by rope and hope.</summary>
    private static Mesh DriftwoodBox()
    {
        var pale = Color.Parse("D9C9B4");
        var dark = Color.Parse("B7A48F");
        // This dark core shows through the gaps of 0.006 between the side boards.
        var box = Wood.Beam(new(0.36f, 0.20f, 0.26f), new(0, 0.12f, 0), dark, 0.01f);
        for (var i = 0; i < 3; i++)
            foreach (var side in new[] { -1, 1 })
            {
                box.Add(Wood.Beam(new(Scatter.Between(0.40f, 0.45f, i, side + 2), 0.072f, 0.03f), new(0, 0.045f + i * 0.078f, side * 0.14f),
                    Color.Lerp(pale, dark, Scatter.At(i, side + 5)), 0.008f));
                box.Add(Wood.Beam(new(0.03f, 0.072f, 0.27f), new(side * 0.185f, 0.045f + i * 0.078f, 0),
                    Color.Lerp(pale, dark, Scatter.At(i, side + 9)), 0.008f));
            }

        // The top boards are turned by -3, 0 and 3 degrees, so they look laid by hand.
        for (var i = 0; i < 3; i++)
            box.Add(Shapes.Box(Scatter.Between(0.43f, 0.49f, i), 0.035f, 0.098f, 0.01f).Turn(0, 3 * i - 3, 0)
                .Move(0, 0.255f, (i - 1) * 0.103f)
                .Paint(Color.Lerp(pale, dark, Scatter.At(i, 20))));
        var rope = Shapes.Box(0.04f, 0.285f, 0.335f, 0.012f).Move(0.08f, 0.143f, 0).Paint(Color.Parse("C99B5E"));
        // Ten points at radii that alternate between 0.060 and 0.026 give five arms. The star lies
        // on the top boards, so it needs no back.
        var star = Outline.Of([.. Enumerable.Range(0, 10).Select(i => MathF.SinCos(i * MathF.Tau / 10 + 0.3f))
            .Select((at, i) => (at.Cos * (i % 2 == 0 ? 0.060f : 0.026f), at.Sin * (i % 2 == 0 ? 0.060f : 0.026f)))]);
        return box.Add(rope).Add(Shapes.Board(star, 0.022f, 0.008f, hasBack: false).Turn(90, 0, 0).Move(-0.09f, 0.283f, 0.05f)
            .Paint(Palette.Coral));
    }
}
