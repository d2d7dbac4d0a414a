/*
 * Registers three stalls and the shop, each merged into one mesh with a single spot for its
 * keeper. Market and Flowers put their goods on the same Stand, Event builds its own stage, and
 * Shop has a House build itself and add Front to it. The private Add gives all of them their
 * triangle limit and a far version. The goods come from Containers and Furniture and are scaled,
 * turned and moved in that order, so that they keep their shape and land where the last step says.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Where things are sold and festivals begin. The keeper stands on the spot Keeper and looks forward.</summary>
public sealed class Stalls : Family
{
    public Stalls()
    {
        Add("market_stall", () => Market(Palette.Coral), 5000, new Spot("Keeper", new(0, 0, -0.35f)));
        Add("flower_stall", () => Flowers(), 4400, new Spot("Keeper", new(0, 0, -0.35f)));
        // The keeper stands 0.14 up, on the top of the round stage.
        Add("event_stand", () => Event(), 3000, new Spot("Keeper", new(0, 0.14f, -0.25f)));
        Add("shop", () => Shop(), 10500, new Spot("Keeper", new(0.3f, 0, 2.5f)));
    }

    /// <summary>
    /// The far version may have a third of the triangles, rounded down: 4400 gives 1466. The inner
    /// call gets a function that returns a Model and so goes to the inherited Add.
    /// </summary>
    private void Add(string name, Func<Mesh> build, int triangles, Spot keeper) =>
        Add(name, () => new Model(build().DropHidden()).With(keeper))
        .UpTo(triangles).Far(from: 30, upTo: triangles / 3).Shade(new Occlusion(0.7f, 0.5f));

    /// <summary>A counter below striped cloth on four posts.</summary>
    private static Mesh Stand(Color cloth)
    {
        var stand = new Mesh();
        // Seven boards 0.31 apart, from -0.93 to 0.93, close the front. At 0.305 each they leave a
        // thin joint.
        for (var i = 0; i < 7; i++) stand.Add(Wood.Board(0.305f, 0.60f, 0.05f, i + 3).Move(-0.93f + i * 0.31f, 0.32f, 0.42f));
        stand.Add(Wood.Beam(new(2.30f, 0.08f, 0.62f), new(0, 0.66f, 0.30f), Palette.WoodLight, 0.02f));
        stand.Add(Wood.Beam(new(0.05f, 0.60f, 0.50f), new(1.06f, 0.32f, 0.20f), Palette.Wood, 0).WithMirror());
        // The front posts are 1.92 high and the back ones 2.22, to follow the cloth: 0.30 over the
        // 1.18 between them is the same slope as 0.42 over 1.66. Half the height is the centre of
        // a beam, which sets its foot on the ground.
        foreach (var z in new[] { 0.46f, -0.72f })
            stand.Add(Wood.Beam(new(0.10f, z > 0 ? 1.92f : 2.22f, 0.10f), new(1.10f, (z > 0 ? 1.92f : 2.22f) / 2, z), Palette.WoodDark)
                .WithMirror());
        return stand.Add(Awnings.Slanted(2.50f, 1.66f, 0.42f, cloth, Palette.WhitePaint).Move(0, 2.28f, -0.86f));
    }

    private static Mesh Market(Color cloth)
    {
        var stall = Stand(cloth);
        // The fruit goes into the crate before both are flattened and tipped by 12 degrees, so
        // that it stays inside and shows itself to the front.
        foreach (var (x, color) in new[] { (-0.70f, Palette.Red), (0, Palette.Orange), (0.70f, Color.Parse("9CC45C")) })
            stall.Add(Containers.Crate().Add(Containers.Fruit(color)).Scale(1.05f, 0.72f, 1).Turn(12, 0, 0).Move(x, 0.72f, 0.30f));
        return stall.Add(Containers.Sack().Scale(0.95f).Move(-1.45f, 0, 0.42f)).Add(Containers.Barrel().Move(1.48f, 0, 0.34f));
    }

    private static Mesh Flowers()
    {
        var stall = Stand(Palette.Teal);
        // Four pots from -0.78 to 0.78, every second one 0.05 further forward and each turned 70
        // degrees more, so that the same pot doesn't look repeated.
        for (var i = 0; i < 4; i++) stall.Add(Furniture.FlowerPot().Scale(0.92f).Turn(0, i * 70, 0)
            .Move(-0.78f + i * 0.52f, 0.70f, 0.28f + 0.05f * (i % 2)));
        return stall.Add(Furniture.FlowerPot().Scale(1.3f).Move(-1.46f, 0, 0.40f))
            .Add(Furniture.FlowerPot().Scale(1.1f).Turn(0, 90, 0).Move(1.46f, 0, 0.46f));
    }

    /// <summary>A round stage below a tent with a golden star: something is about to happen here.</summary>
    private static Mesh Event()
    {
        var stand = Shapes.Lathe(20, [(0, 0), (1.30f, 0), (1.30f, 0.10f), (1.26f, 0.14f), (0, 0.14f)], crease: 35).Paint(Palette.WoodLight);
        // Each post is set up in front and then turned around the middle. Starting at 30 degrees
        // leaves the front open between the posts at 330 and 30.
        for (var i = 0; i < 6; i++)
            stand.Add(Wood.Beam(new(0.09f, 1.95f, 0.09f), new(0, 1.05f, 1.12f), Palette.WhitePaint).Turn(0, 30 + i * 60, 0));
        stand.Add(Awnings.Round(1.42f, 0.92f, 12, Palette.Violet, Palette.WhitePaint).Move(0, 2.06f, 0));

        var counter = Shapes.Lathe(20, [(0, 0.14f), (0.92f, 0.14f), (0.92f, 0.66f), (0.98f, 0.67f), (0.98f, 0.73f), (0, 0.73f)], crease
            : 35);
        // Keeps only the part of the round counter in front of z = 0.42. The keeper at z = -0.25
        // would otherwise stand inside it.
        counter.Cut(p => p.Z - 0.42f);
        // The function falls below zero above 0.665, in the step between the body and the wider
        // top, so just the top turns to light wood.
        stand.Add(counter.Paint(Palette.Teal).PaintWhere(p => 0.665f - p.Y, Palette.WoodLight));

        // Ten points 36 degrees apart, by turns 0.30 and 0.14 from the middle. Starting at 90
        // degrees puts the first tip straight up at (0, 0.30); the next point is the notch at
        // (-0.082, 0.113).
        var star = Outline.Of([.. Enumerable.Range(0, 10).Select(i => MathF.SinCos(i * MathF.Tau / 10 + MathF.PI / 2))
            .Select((at, i) => (at.Cos * (i % 2 == 0 ? 0.30f : 0.14f), at.Sin * (i % 2 == 0 ? 0.30f : 0.14f)))]).Rounded(0.03f, 1);
        var gold = Shapes.Board(star, 0.11f, 0.035f).Paint(Palette.Gold).Coat(Finish.Metal with { Glow = 0.25f });
        // The large star is a copy, because the scaling that follows shrinks gold itself.
        return stand.Add(gold.Copy().Move(0, 3.20f, 0)).Add(gold.Scale(0.55f).Move(0, 0.42f, 0.95f)).Add(Bunting(1.14f, 1.86f));
    }

    /// <summary>Small flags all around below the tent.</summary>
    private static Mesh Bunting(float radius, float height)
    {
        Color[] colors = [Palette.Coral, Palette.Mustard, Palette.Teal, Palette.Pink];
        var flags = new Mesh();
        // No flags from afar. Near by there are 24, one every 15 degrees. Their height dips by
        // 0.019, 0.046, 0.046 and 0.019 and starts over, in step with the four colours, which
        // looks like a slack string.
        for (var i = 0; i < (Detail.IsFar ? 0 : 24); i++)
            flags.Add(Shapes.Board(Outline.Of((-0.095f, 0), (0.095f, 0), (0, -0.19f)), 0.018f, 0)
                .Move(0, height - 0.05f * MathF.Sin(i % 4 * MathF.PI / 4 + 0.4f), radius)
                .Turn(0, 7.5f + i * 15, 0).Paint(colors[i % 4]));
        return flags;
    }

    /// <summary>A house that has opened its front: awning, full crates, and a sign with a bag of coins.</summary>
    private static Mesh Shop()
    {
        // Front is handed over as a function that receives the house, so it can measure from the
        // finished style and the height of the walls.
        var house = new House(new HouseStyle
        {
            Width = 4.8f,
            Tiles = Palette.Mustard,
            TilesShade = Color.Parse("CF8F3E"),
            Door = Palette.Teal,
            DoorX = -0.9f,
            HasDormer = false,
            Extra = Front,
        });
        // Takes the mesh of the first part alone, so whatever the shop is to show must be in that
        // part. The spot for the keeper comes from Add.
        return house.Build().Parts[0].Mesh;
    }

    private static Mesh Front(House house)
    {
        // The plane of the front wall. All that follows is placed from it and from Top, and so
        // moves along when the house changes its size.
        var z = house.Style.Depth / 2;
        var front = Awnings.Slanted(4.5f, 1.05f, 0.34f, Palette.Coral, Palette.WhitePaint).Move(0, house.Top - 0.06f, z);
        // Crates and barrel stand from 0.75 to 2.10, to the right of the door at -0.9 and within
        // half the width of 2.4.
        front.Add(Containers.Crate().Add(Containers.Fruit(Palette.Red)).Move(0.75f, 0, z + 0.55f))
            .Add(Containers.Crate().Add(Containers.Fruit(Palette.Orange)).Turn(0, 8, 0).Move(1.45f, 0, z + 0.52f));
        front.Add(Containers.Barrel().Move(2.10f, 0, z + 0.46f));

        var sign = Shapes.Board(Outline.Ellipse(18, 0.44f, 0.44f), 0.10f, 0.03f).Paint(Palette.WoodDark)
            .Add(Wood.Panel(Outline.Ellipse(18, 0.36f, 0.36f), 0.02f, 0.006f, Palette.Cream).Move(0, 0, 0.055f));
        // The sack is squashed to 0.3 of its depth, to lie on the sign like a relief, and lowered
        // by 0.24 as it stands on its origin while the sign is centred on it.
        sign.Add(Containers.Sack().Scale(0.85f, 0.85f, 0.3f).Move(0, -0.24f, 0.07f));
        return front.Add(sign.Move(0, house.Top + 0.40f, z + 0.50f));
    }
}
