/*
 * Builds field plants, one mesh for each stage of growth, and a square of ripe wheat. AddStages
 * numbers the stages of a plant from 1 and gives them common limits; the wheat field is added on
 * its own with limits of its own. The builders spread their parts by index, with Scatter giving
 * each index its own variation. Several of them read Detail.IsFar while they run and then use
 * fewer parts. Colour and finish go on before parts with another look are added, so the order of
 * the calls matters.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Nature;

/// <summary>Plants of the field in their stages, from the first leaves to the harvest.</summary>
public sealed class Crops : Family
{
    private static readonly Color s_young = Color.Parse("8CC866");
    /// <summary>
    /// Shared by the ears of the third wheat stage and the fruit of the third tomato stage.
    /// </summary>
    private static readonly Color s_unripe = Color.Parse("A9CC62");

    public Crops()
    {
        AddStages("wheat_plant",
            () => Sprout(6, 0.17f, Color.Parse("9CCB62")),
            () => Wheat(0.24f, Color.Parse("78B655"), null),
            () => Wheat(0.36f, Color.Parse("98BE5C"), s_unripe),
            () => Wheat(0.42f, Color.Parse("D6BC6A"), Color.Parse("F3C561")));
        AddStages("carrot_plant",
            () => Sprout(4, 0.13f, s_young),
            () => Vegetables.CarrotGreens(6, 0.20f),
            () => Vegetables.Carrot().Add(Vegetables.CarrotGreens(8, 0.30f).Move(0, 0.04f, 0)).Move(0, 0.07f, 0).Scale(1.15f));
        AddStages("tomato_plant",
            () => Sprout(4, 0.15f, Color.Parse("6FB05C")),
            () => Tomatoes(0.62f, null),
            () => Tomatoes(0.86f, s_unripe),
            () => Tomatoes(1, Color.Parse("EE5B45")));
        AddStages("cabbage_plant",
            () => Sprout(5, 0.12f, Color.Parse("A5D48A")),
            () => Rosette(),
            () => Vegetables.Cabbage(1.2f));
        AddStages("pumpkin_plant",
            () => Sprout(4, 0.14f, Color.Parse("79B85F")),
            () => Vines(null),
            () => Vines(Vegetables.Pumpkin(0.45f, Color.Parse("9DBB57"))),
            () => Vines(Vegetables.Pumpkin(1.15f, Color.Parse("F39A42"))));
        Add("wheat_field", () => new Model(WheatField().Sway(0, 1))).UpTo(780).Far(from: 24, upTo: 420).GoneFrom(110).CastsNoShadow()
            .Shade(new Occlusion(0.25f, 0.4f));
    }

    private void AddStages(string name, params Func<Mesh>[] stages)
    {
        for (var i = 0; i < stages.Length; i++)
        {
            // The lambda below needs its own copy: it would otherwise capture i itself, which
            // equals stages.Length once the loop is over, and index past the end.
            var build = stages[i];
            var design = Add($"{name}_{i + 1}", () => new Model(build().Sway(0, 1)))
                .UpTo(780).Far(from: 16, upTo: 320).GoneFrom(60).Shade(new Occlusion(0.25f, 0.5f));
            // Sprouts cast no shadow, and wheat casts none at any stage.
            if (i == 0 || name == "wheat_plant") design.CastsNoShadow();
        }
    }

    /// <summary>The first leaves of anything.</summary>
    private static Mesh Sprout(int leaves, float height, Color color) =>
        Blades.Ring(leaves, 0.006f, i => Blades.Bowed(height * Scatter.Between(0.8f, 1.1f, i), height * 0.6f, height * 0.24f))
            .PaintUp(color.Shaded(), color.Lit(), 0, height).Coat(Finish.Leaf);

    /// <summary>
    /// Without an ear colour the plants are bare bowed blades; with one, each becomes a stalk with
    /// an ear.
    /// </summary>
    private static Mesh Wheat(float height, Color stalk, Color? ear)
    {
        var plants = new Mesh();
        var count = Detail.IsFar ? 4 : 8;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle);
            var away = new Vector3(cos, 0, sin);
            // The square root spreads the plants evenly over the disc instead of crowding its
            // middle: with eight of them the first stands 0.04 from the centre and the last 0.145.
            var foot = away * (0.15f * MathF.Sqrt((i + 0.5f) / count));
            var top = foot + away * 0.05f + Vector3.UnitY * (height * Scatter.Between(0.88f, 1.12f, i));
            plants.Add(ear is { } color
                ? Vegetables.Ear(foot, top, stalk, color)
                : Blades.Bowed(height * Scatter.Between(0.9f, 1.3f, i), 0.08f, 0.022f).Turn(0, i * 137.5f, 0).Move(foot).Paint(stalk));
        }

        // Eared stalks get five leaves at their foot, but only close by.
        if (ear != null && !Detail.IsFar) plants.Add(Blades.Ring(5, 0.05f, _ => Blades.Bowed(height * 0.7f, 0.10f, 0.018f)).Paint(stalk));
        return plants.Coat(new Finish(Translucency: 0.25f));
    }

    /// <summary>A square metre of ripe wheat. From afar fewer ears have to fill it, so they are thicker.</summary>
    private static Mesh WheatField()
    {
        // Nine thick ears from afar, sixteen thinner ones close by.
        var (side, thickness) = Detail.IsFar ? (3, 2.1f) : (4, 1.5f);
        return Mesh.Of(Enumerable.Range(0, side * side).Select(i =>
        {
            var top = new Vector3(
                Scatter.Between(-0.04f, 0.04f, i), Scatter.Between(0.38f, 0.5f, i, 1), Scatter.Between(-0.04f, 0.04f, i, 2));
            // i % side is the column and i / side, a whole-number division, the row. The shift of
            // 0.2 to 0.8 keeps each foot inside its own square. With side 4, ear 5 is in column 1
            // and row 1, so its x lies between 0.30 and 0.45, or -0.20 and -0.05 once centred.
            var foot = new Vector3(i % side + Scatter.Between(0.2f, 0.8f, i, 3), 0, i / side + Scatter.Between(0.2f, 0.8f, i, 4)) / side;
            // Scaled while its foot is still at the origin, so the ear grows thicker without its
            // place moving outwards.
            return Vegetables.Ear(Vector3.Zero, top, Color.Parse("D6BC6A"), Color.Parse("F3C561")).Scale(thickness, 1.1f, thickness)
                .Move(foot - new Vector3(0.5f, 0, 0.5f));
        })).Coat(new Finish(Translucency: 0.25f));
    }

    /// <summary>Leaves around a stake. The fruit hangs between them.</summary>
    private static Mesh Tomatoes(float size, Color? fruit)
    {
        var leaves = new Mesh();
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The sixth cap sits on top, in the middle and looking straight up. The other five
            // stand around the stake at heights of 0.17, 0.25 and 0.33 and lean outwards by about
            // 30 degrees.
            var reach = i == 5 ? 0 : 0.115f;
            leaves.Add(Foliage.CapAt(new(cos * reach, i == 5 ? 0.40f : 0.17f + 0.080f * (i % 3), sin * reach),
                new Vector3(cos * reach * 5, 1, sin * reach * 5).Normalized(), 0.195f, i * 0.9f, 4, 2)
                .Paint(i % 2 == 0 ? Color.Parse("74B462") : Color.Parse("8CC872")));
        }

        var plant = leaves.DropHidden().Coat(Finish.Leaf);
        // Fruit joins after the leaf coat and keeps its own finish. At 0.25 from the stake it
        // hangs further out than the centres of the caps, which are at 0.115.
        if (fruit is { } color)
            plant.Add(Mesh.Of(Enumerable.Range(0, Detail.IsFar ? 3 : 5).Select(i =>
            {
                var (sin, cos) = MathF.SinCos(i * Directions.GoldenAngle + 0.4f);
                return Vegetables.Tomato(color, 0.075f).Move(cos * 0.25f, 0.22f + 0.055f * (i % 4), sin * 0.25f);
            })));
        // Added after plant.Scale, so size enters its height only through this formula: 0.52 for
        // the youngest plant, 0.66 for the full one. Its thickness stays the same.
        var stake = Shapes.Tube(5, [(Vector3.Zero, 0.020f), (new(0, 0.30f + 0.36f * size, 0), 0.018f)])
            .PaintUp(Palette.Wood, Palette.WoodLight, 0, 0.6f);
        return plant.Scale(size).Add(stake).DropHidden();
    }

    /// <summary>A cabbage that has not closed yet.</summary>
    private static Mesh Rosette()
    {
        var leaves = new Mesh();
        for (var i = 0; i < 7; i++)
        {
            // Leaves 0 to 3 lie outside, a quarter turn apart. Leaves 4 to 6 are tilted and stand
            // at 480, 600 and 720 degrees, which is 120, 240 and 0.
            var isInner = i >= 4;
            leaves.Add(Blades.Leaf(0.3f, (Vector3.Zero, 0.02f), (new(0, 0.05f, 0.05f), 0.058f), (new(0, 0.10f, 0.11f), 0.062f),
                (new(0, 0.11f, 0.165f), 0))
                .Turn(isInner ? -32 : 0, i * (isInner ? 120 : 90), 0).Paint(isInner ? Color.Parse("B9DE8C") : Color.Parse("86C072")));
        }

        return leaves.Coat(Finish.Leaf);
    }

    /// <summary>Large leaves that creep over the ground, and the fruit in their middle.</summary>
    private static Mesh Vines(Mesh? pumpkin)
    {
        var vines = new Mesh();
        // A wider pumpkin pushes the leaves outwards, so they ring it instead of vanishing inside
        // it.
        var spread = pumpkin == null ? 0.13f : 0.14f + pumpkin.GetBounds().Extents.X * 0.55f;
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 1.75f + 0.5f);
            var size = Scatter.Between(0.15f, 0.19f, i, 4);
            vines.Add(Foliage.Cap(5, 0.25f).Scale(size, size * 0.55f, size).Turn(0, i * 50, 0)
                .Move(cos * spread, 0.075f + 0.02f * (i % 2), sin * spread)
                .Paint(i % 2 == 0 ? Color.Parse("6FAE58") : Color.Parse("87C264")));
        }

        vines.Coat(Finish.Leaf);
        // The pumpkin joins after the leaf coat, which would otherwise cover its finish.
        return (pumpkin == null ? vines : vines.Add(pumpkin)).DropHidden();
    }
}
