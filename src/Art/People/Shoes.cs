using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>Shoes and boots, always as a pair.</summary>
public sealed class Shoes : Family
{
    public Shoes()
    {
        Add("leather_shoes", () => Pair(Low(Color.Parse("8C5A44")).Add(Sole(Color.Parse("F3E6CF")))));
        Add("sneakers", () => Pair(Sneaker(Palette.Red)));
        Add("rain_boots", () => Pair(Boot(Palette.Mustard)));
    }

    private void Add(string name, Func<Mesh> build) => Add(name, () => new Model(build().OnFeet()) { Skeleton = Body.Skeleton })
        .UpTo(760).Far(from: 17, upTo: 330).Worn("Feet", "SkinFeet").Paintable()
        .Shade(new Occlusion(0.2f, 0.5f)).Among(() => [Body.Shape.Value]);

    private static Mesh Pair(Mesh right) => right.WithMirror();

    private static Field Upper(float top) => Field.Join(0.03f,
        Field.Egg(new(0.086f, 0.062f, 0.035f), new(0.060f, 0.052f, 0.092f)),
        Field.Limb(new(0.084f, 0.075f, -0.012f), new(0.084f, top - 0.015f, -0.012f), 0.058f, 0.055f))
        .Within(0.008f, Field.Above(0.018f), Field.Below(top));

    private static Mesh Low(Color leather) => Upper(0.140f).ToMesh(0.014f, 190).PaintSoftly(leather)
        .Add(Rim(0.136f, 0.054f, -0.010f).Paint(leather.Lit())).Coat(Finish.Leather);

    private static Mesh Rim(float height, float radius, float z) => Shapes.Lathe(12, [
        (radius - 0.016f, -0.010f), (radius, -0.010f), (radius + 0.004f, 0), (radius, 0.010f), (radius - 0.016f, 0.010f)]).Move(0.084f, height, z);

    private static Mesh Sole(Color color) => Field.Egg(new(0.086f, 0.025f, 0.032f), new(0.069f, 0.075f, 0.104f))
        .Within(0.008f, Field.Above(0), Field.Below(0.030f)).ToMesh(0.013f, 90).Paint(color);

    private static Mesh Sneaker(Color cloth)
    {
        var shoe = Low(cloth).PaintWhere(p => 0.088f - p.Z, Palette.WhitePaint);
        var laces = Detail.IsFar ? new Mesh() : Mesh.Of(Enumerable.Range(0, 2).Select(i =>
            Shapes.Tube(5, [(new(0.062f, 0.106f - i * 0.014f, 0.042f + i * 0.024f), 0.006f), (new(0.110f, 0.106f - i * 0.014f, 0.042f + i * 0.024f), 0.006f)])));
        return shoe.Add(Sole(Palette.WhitePaint)).Add(laces.Paint(Palette.WhitePaint));
    }

    private static Field Shaft => Field.Limb(new(0.084f, 0.09f, -0.004f), new(0.084f, 0.175f, -0.002f), 0.058f, 0.063f).Within(0.008f, Field.Below(0.190f));

    private static Mesh Boot(Color rubber) => Field.Join(0.03f, Upper(0.12f), Shaft).ToMesh(0.014f, 220).PaintSoftly(rubber).Coat(Finish.Glazed)
        .Add(Sole(rubber.Toned(0.8f)))
        .Add(Rim(0.188f, 0.064f, -0.002f)
            .Paint(rubber.Trim()).Coat(Finish.Glazed));
}
