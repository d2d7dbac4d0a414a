/*
 * Lists eight crafting stations and builds each from simple solids: y is up, the ground is at 0
 * and fronts look to +z. The constructor only stores build functions; the workshop runs them
 * later, once for the near model and once more with less detail for the far one. It then shades
 * and paints the meshes in place, so a build must return fresh meshes and keep none. Pieces
 * overlap slightly where they meet, and the spots are fixed numbers that must move along with the
 * shapes they belong to.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Where players make things. What the game shows only while they work is a part of its own.</summary>
public sealed class Stations : Family
{
    /// <summary>
    /// The workshop calls this constructor by reflection with no arguments, so it must stay public
    /// and without parameters. A name used twice stops it with an ArtException.
    /// </summary>
    public Stations()
    {
        Add("campfire", () => Campfire(), new Spot("Fire", new(0, 0.16f, 0)));
        Add("workbench", () => new(Workbench()));
        // Smoke sits right above the chimney: the cap is centred at y 1.62 and 0.10 high, so it
        // ends at 1.67, and the smoke starts at 1.75 with the same z of -0.12.
        Add("furnace", () => Furnace(), new Spot("Fire", new(0, 0.36f, 0.30f)), new Spot("Smoke", new(0, 1.75f, -0.12f)),
            new Spot("Product", new(0, 0.1f, 0.95f)));
        Add("cooking_pot", () => CookingPot(), new Spot("Fire", new(0, 0.10f, 0)), new Spot("Steam", new(0, 0.75f, 0)));
        Add("sawmill", () => new(Sawmill()), new Spot("Product", new(1.15f, 0.1f, 0.3f)));
        Add("anvil", () => new(Anvil()));
        Add("loom", () => new(Loom()));
        Add("oven", () => Oven(), new Spot("Fire", new(0, 0.55f, 0.2f)), new Spot("Smoke", new(0, 1.75f, -0.25f)));
    }

    /// <summary>
    /// Calls without spots land here too, because C# prefers a fitting method of the derived class;
    /// without "base." this one would call itself forever. A near model above 1500 triangles or a
    /// far one above 600 is refused with an ArtException.
    /// </summary>
    private void Add(string name, Func<Model> build, params Spot[] spots) => base.Add(name, () => build().With(spots))
        .UpTo(1500).Far(from: 20, upTo: 600).Shade(new Occlusion(0.4f, 0.5f));

    /// <summary>Embers glow only while something burns.</summary>
    private static Part Embers(Mesh place) => new("Embers", place.Paint(Palette.Orange).Coat(new Finish(Glow: 1))) { IsSpare = true };

    /// <summary>
    /// Stands on the origin along y, with 0.012 of bevel at both ends, so length must exceed 0.024.
    /// The paint rule is negative only within 0.001 of the ends: at length 0.95, y = 0 gives -1 and
    /// the bevel's y = 0.012 gives 1, so only the cut faces become light.
    /// </summary>
    private static Mesh Log(float length, float radius) =>
        Shapes.Lathe(8, [(0, 0), (radius * 0.9f, 0), (radius, 0.012f), (radius, length - 0.012f), (radius * 0.9f, length), (0, length)],
            crease: 40)
        .Paint(Palette.WoodDark).PaintWhere(p => MathF.Abs(p.Y - length / 2) < length / 2 - 0.001f ? 1 : -1, Palette.WoodLight);

    /// <summary>
    /// Each log is tilted and pushed out before the last turn swings it around the middle. It
    /// covers 1.35 * sin 52° = 1.06 times the spread, so the tops meet just past the axis whatever
    /// the spread is.
    /// </summary>
    private static Mesh Firewood(int count, float spread) => Mesh.Of(Enumerable.Range(0, count).Select(i =>
        Log(spread * 1.35f, 0.055f).Turn(-52, 0, 0).Move(0, 0.02f, spread).Turn(0, i * 360f / count + 15, 0)));

    /// <summary>
    /// The first turn skews a stone on its own spot, the second carries it around the ring. Nine
    /// stones at 0.36 have middles 0.25 apart for a width of 0.20; more stones or a smaller ring
    /// soon make them collide.
    /// </summary>
    private static Mesh RingOfStones(int count, float radius) => Mesh.Of(Enumerable.Range(0, count).Select(i =>
        Shapes.Box(0.20f, Scatter.Between(0.13f, 0.17f, i), 0.16f, 0.045f).Turn(0, Scatter.Between(-12, 12, i, 2), 0)
            .Move(0, 0.07f, radius).Turn(0, i * 360f / count, 0)
            .Paint(Color.Lerp(Palette.StoneDark, Palette.StoneLight, Scatter.At(i, 9)))));

    /// <summary>
    /// DropHidden sees the body alone, so fuel and embers, which are parts of their own, do not
    /// decide what is dropped. The embers' rim at 0.028 lies just under the ash top at 0.03, which
    /// leaves no gap.
    /// </summary>
    private static Model Campfire() => new(
        new Part("Body", RingOfStones(9, 0.36f).Add(Shapes.Lathe(12, [(0, 0), (0.34f, 0), (0.28f, 0.03f), (0, 0.03f)])
            .Paint(Palette.WoodDark.Toned(0.6f))).DropHidden()),
        new Part("Fuel", Firewood(5, 0.24f)),
        Embers(Shapes.Lathe(9, [(0.20f, 0.028f), (0.12f, 0.05f), (0, 0.07f)])));

    /// <summary>A thick top with a vice, a hammer and a half-finished plan.</summary>
    private static Mesh Workbench()
    {
        var bench = new Mesh();
        // The top ends at 0.595 + 0.045 = 0.64; the hammer and the plan below are placed by that
        // height.
        for (var i = 0; i < 3; i++) bench.Add(Wood.Board(1.40f, 0.09f, 0.215f, i + 12, 0.018f).Move(0, 0.595f, -0.225f + i * 0.225f));
        foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) })
            bench.Add(Wood.Beam(new(0.12f, 0.55f, 0.12f), new(x * 0.56f, 0.275f, z * 0.23f), Palette.Wood));
        bench.Add(Wood.Board(1.16f, 0.05f, 0.44f, 3).Move(0, 0.17f, 0))
            .Add(Wood.Beam(new(1.40f, 0.36f, 0.05f), new(0, 0.83f, -0.315f), Palette.WoodLight, 0.015f));
        bench.Add(Containers.Crate().Scale(0.55f).Move(0.28f, 0.19f, 0));

        var hammer = Shapes.Tube(6, [(new(0, 0, 0), 0.018f), (new(0.26f, 0, 0), 0.016f)]).Paint(Palette.WoodDark)
            .Add(Wood.Beam(new(0.06f, 0.065f, 0.15f), new(0.26f, 0.01f, 0), Palette.Iron, 0.012f));
        bench.Add(hammer.Turn(0, 24, 0).Move(-0.48f, 0.665f, 0.06f));
        bench.Add(Shapes.Box(0.36f, 0.012f, 0.26f, 0).Turn(0, -14, 0).Move(0.16f, 0.645f, 0.06f).Paint(Color.Parse("A9C8E2")));
        foreach (var (x, color) in new[] { (-0.45f, Palette.Red), (-0.25f, Palette.Teal), (-0.05f, Palette.Mustard) })
            bench.Add(Wood.Beam(new(0.045f, 0.14f, 0.04f), new(x, 0.89f, -0.275f), color, 0.01f))
                .Add(Wood.Beam(new(0.022f, 0.12f, 0.02f), new(x, 0.77f, -0.28f), Palette.Steel, 0));
        return bench.DropHidden();
    }

    /// <summary>
    /// Each row is one slab, not single bricks. It is 0.012 lower than its share, which leaves a
    /// joint, and 0.02 narrower and shallower than the one below: the furnace's front steps back
    /// from z 0.40 to 0.36 over five rows.
    /// </summary>
    private static Mesh Bricks(float width, float height, float depth, int rows)
    {
        var wall = new Mesh();
        for (var row = 0; row < rows; row++)
            wall.Add(Shapes.Box(width - 0.02f * row, height / rows - 0.012f, depth - 0.02f * row, 0.035f)
                .Move(0, height / rows * (row + 0.5f), 0)
                .Paint(Color.Lerp(Palette.StoneDark, Palette.StoneLight, 0.25f + 0.5f * Scatter.At(row, 14))));
        return wall;
    }

    /// <summary>An opening with a round top, dark inside.</summary>
    private static Mesh Mouth(float width, float height) =>
        Wood.Panel(Wood.Arch(width + 0.16f, height + 0.09f), 0.10f, 0.025f, Palette.StoneLight)
        .Add(Wood.Panel(Wood.Arch(width, height), 0.02f, 0.004f, Color.Parse("4A3537")).Move(0, 0, 0.052f));

    private static Model Furnace()
    {
        var furnace = Bricks(0.92f, 1.04f, 0.80f, 5).Add(Mouth(0.44f, 0.46f).Move(0, 0.14f, 0.40f));
        furnace.Add(Wood.Beam(new(0.44f, 0.62f, 0.42f), new(0, 1.32f, -0.12f), Palette.Stone, 0.05f))
            .Add(Wood.Beam(new(0.54f, 0.10f, 0.52f), new(0, 1.62f, -0.12f), Palette.StoneDark, 0.03f));
        furnace.Add(Wood.Beam(new(0.96f, 0.07f, 0.06f), new(0, 0.80f, 0.385f), Palette.Iron, 0.015f));
        // The dark panel of the mouth is at z 0.40 + 0.052; the embers must stay in front of it,
        // here at 0.47, or it covers them.
        return new Model(new Part("Body", furnace.DropHidden()),
            Embers(Wood.Panel(Wood.Arch(0.40f, 0.32f), 0.02f, 0, Palette.Orange).Move(0, 0.15f, 0.47f)));
    }

    /// <summary>A baker's dome with a shelf of bread dough in front.</summary>
    private static Model Oven()
    {
        var oven = Bricks(1.08f, 0.44f, 0.96f, 2).Add(Wood.Beam(new(1.18f, 0.08f, 1.06f), new(0, 0.48f, 0), Palette.StoneLight, 0.025f));
        // The dome has no floor; its open edge at 0.50 is sunk into the slab, which ends at 0.52.
        oven.Add(Shapes.Lathe(16, [(0.48f, 0.50f), (0.49f, 0.66f), (0.42f, 0.90f), (0.26f, 1.06f), (0, 1.12f)], crease: 60)
            .PaintUp(Color.Parse("D98F6C"), Color.Parse("F2C19B"), 0.5f, 1.1f).Move(0, 0, -0.04f));
        oven.Add(Mouth(0.38f, 0.33f).Move(0, 0.52f, 0.42f))
            .Add(Wood.Beam(new(0.24f, 0.66f, 0.24f), new(0, 1.30f, -0.25f), Palette.Stone, 0.04f))
            .Add(Wood.Beam(new(0.32f, 0.08f, 0.32f), new(0, 1.64f, -0.25f), Palette.StoneDark, 0.025f));
        return new Model(new Part("Body", oven.DropHidden()),
            Embers(Wood.Panel(Wood.Arch(0.34f, 0.22f), 0.02f, 0, Palette.Orange).Move(0, 0.525f, 0.49f)));
    }

    /// <summary>A kettle on a tripod.</summary>
    private static Model CookingPot()
    {
        var leg = Shapes.Tube(6, [(new(0, 0, 0.50f), 0.034f), (new(0, 1.18f, -0.04f), 0.028f)])
            .PaintUp(Palette.WoodDark, Palette.Wood, 0, 1);
        // Turn changes the mesh itself, so without Copy the turns would add up on a single leg.
        var stand = Mesh.Of(Enumerable.Range(0, 3).Select(i => leg.Copy().Turn(0, i * 120 + 60, 0))).Add(RingOfStones(8, 0.30f));
        var pot = Shapes.Lathe(14, [(0, 0.28f), (0.13f, 0.29f), (0.22f, 0.37f), (0.235f, 0.48f), (0.20f, 0.57f), (0.225f, 0.60f),
            (0.205f, 0.62f), (0.18f, 0.60f), (0.17f, 0.56f), (0, 0.56f)], crease: 45)
            .Paint(Palette.Iron).Coat(Finish.Leather);
        // Negative only inside radius 0.172 and above 0.55, which is the soup: (0.17, 0.56) gives
        // -0.002, the inner wall at (0.18, 0.60) gives 0.008. Change these limits together with
        // the profile.
        pot.PaintWhere(p => MathF.Max(p.Flat().Length() - 0.172f, 0.55f - p.Y), Color.Parse("E9A35B"));
        stand.Add(pot).Add(Shapes.Tube(5, [(new(-0.20f, 0.60f, 0), 0.012f), (new(0, 0.94f, 0), 0.012f), (new(0.20f, 0.60f, 0), 0.012f)])
            .Paint(Palette.Iron));
        stand.Add(Shapes.Tube(5, [(new(0, 0.94f, 0), 0.012f), (new(0, 1.12f, 0), 0.012f)]).Paint(Palette.Iron));
        stand.Add(Shapes.Tube(6, [(new(0.05f, 0.55f, 0.03f), 0.015f), (new(0.20f, 0.82f, 0.12f), 0.015f)]).Paint(Palette.WoodLight));
        return new Model(new Part("Body", stand.DropHidden()), Embers(Shapes.Lathe(9, [(0.19f, 0.01f), (0.12f, 0.05f), (0, 0.08f)])));
    }

    /// <summary>A round blade in a table, with a log halfway through it.</summary>
    private static Mesh Sawmill()
    {
        var saw = Wood.Board(1.7f, 0.10f, 0.74f, 7, 0.02f).Move(0, 0.50f, 0);
        foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) })
            saw.Add(Wood.Beam(new(0.13f, 0.46f, 0.13f), new(x * 0.70f, 0.23f, z * 0.26f), Palette.Wood));
        // Tips and gaps alternate, so 32 points make 16 teeth; an odd count would put two tips
        // side by side.
        var teeth = Enumerable.Range(0, 32).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 32);
            return new Vector2(cos, sin) * (i % 2 == 0 ? 0.33f : 0.285f);
        });
        saw.Add(Shapes.Board([.. teeth], 0.022f, 0.004f).Move(0, 0.60f, 0.10f).Paint(Palette.Steel.Lighter(0.2f)).Coat(Finish.Metal));
        // Laid along x, it ends at the blade's centre and shares its z. Its axis at 0.68 less the
        // radius of 0.13 rests on the table top at 0.55.
        saw.Add(Log(0.95f, 0.13f).Turn(0, 0, -90).Move(-0.95f, 0.68f, 0.10f));
        saw.Add(Wood.Beam(new(1.7f, 0.10f, 0.06f), new(0, 0.60f, -0.22f), Palette.Red, 0.02f));
        for (var i = 0; i < 3; i++) saw.Add(Wood.Board(0.62f, 0.05f, 0.20f, i).Turn(0, 4 * i - 5, 0)
            .Move(0.52f, 0.58f + i * 0.052f, 0.16f));
        return saw.DropHidden();
    }

    private static Mesh Anvil()
    {
        var block = Shapes.Lathe(10, [(0, 0), (0.25f, 0), (0.23f, 0.30f), (0.20f, 0.32f), (0, 0.32f)], crease: 40)
            .PaintUp(Palette.WoodDark, Palette.Wood, 0, 0.3f);
        var iron = Wood.Beam(new(0.28f, 0.07f, 0.22f), new(0, 0.355f, 0), Palette.Iron, 0.015f)
            .Add(Wood.Beam(new(0.15f, 0.12f, 0.12f), new(0, 0.43f, 0), Palette.Iron, 0.015f));
        iron.Add(Wood.Beam(new(0.36f, 0.11f, 0.19f), new(0.04f, 0.52f, 0), Palette.Iron, 0.02f))
            .Add(Shapes.Tube(8, [(new(-0.12f, 0.535f, 0), 0.062f), (new(-0.33f, 0.555f, 0), 0.016f)]).Paint(Palette.Iron));
        // Tint and coat come before the joining, so the wooden block keeps its own look.
        return block.Add(iron.Tint(v => 1.1f).Coat(Finish.Metal)).DropHidden();
    }

    /// <summary>A frame with cloth that is half done.</summary>
    private static Mesh Loom()
    {
        // Mirrored while it holds only one post and its foot; whatever spans both sides is added
        // afterwards, or it would be doubled.
        var loom = Wood.Beam(new(0.10f, 1.30f, 0.10f), new(0.52f, 0.65f, 0), Palette.Wood)
            .Add(Wood.Beam(new(0.12f, 0.09f, 0.52f), new(0.52f, 0.045f, 0), Palette.Wood)).WithMirror();
        foreach (var y in new[] { 0.28f, 1.18f }) loom.Add(Shapes.Tube(8, [(new(-0.50f, y, 0), 0.05f), (new(0.50f, y, 0), 0.05f)])
            .Paint(Palette.WoodLight));
        loom.Add(Wood.Beam(new(0.80f, 0.50f, 0.045f), new(0, 0.54f, 0.03f), Palette.Cream, 0.012f));
        // Stripes are 0.01 wider and thicker than the cloth, so their faces never coincide with it
        // and flicker.
        foreach (var (y, color) in new[] { (0.40f, Palette.Coral), (0.52f, Palette.Teal), (0.64f, Palette.Mustard) })
            loom.Add(Wood.Beam(new(0.81f, 0.055f, 0.055f), new(0, y, 0.03f), color, 0.01f));
        // The threads run from 0.77, just inside the cloth that ends at 0.79, up into the upper
        // roller.
        for (var i = 0; i < 9; i++) loom.Add(Shapes.Box(0.018f, 0.42f, 0.018f, 0).Move(-0.36f + i * 0.09f, 0.98f, 0.03f)
            .Paint(Palette.WhitePaint));
        return loom.DropHidden();
    }
}
