namespace Quorrin.Art.Animals;

/// <summary>What most animals have: eyes low and wide apart, legs, hooves, a collar.</summary>
internal static class Features
{
    public static readonly Color Cheek = Color.Parse("F6BDB4");

    /// <summary>Both eyes with their lights. The place is that of the right one; they look outwards by so many degrees.</summary>
    public static Mesh Eyes(Field head, Vector3 place, float outwards, float halfWidth, float halfHeight)
    {
        var eyes = new Mesh();
        foreach (var side in new[] { -1, 1 })
        {
            var (sin, cos) = MathF.SinCos(outwards * Angles.ToRadians * side);
            var facing = new Vector3(sin, 0, cos);
            var sheet = new Sticker(head, new Vector3(place.X * side, place.Y, place.Z) + facing * 0.4f, facing);
            eyes.Add(sheet.Dot(0, 0, halfWidth, halfHeight, 0.002f, Palette.Ink, Finish.Eye));
            eyes.Add(sheet.Dot(halfWidth * 0.30f, halfHeight * 0.38f, halfWidth * 0.34f, halfHeight * 0.30f, 0.0038f, Color.White));
            if (!Detail.IsFar)
                eyes.Add(sheet.Dot(-halfWidth * 0.32f, -halfHeight * 0.42f, halfWidth * 0.17f, halfHeight * 0.14f, 0.0038f, Palette.Cream));
        }

        return eyes;
    }

    /// <summary>All four legs as one soft body, from their joints down to the ground.</summary>
    public static Field Legs(FourLegs joints, float thigh, float foot) => Field.Join(0,
        Leg(joints, joints.FrontLegZ, thigh, foot), Leg(joints, joints.BackLegZ, thigh * 1.08f, foot)).OnBothSides();

    private static Field Leg(FourLegs joints, float z, float thigh, float foot) =>
        Field.Limb(new(joints.LegX, joints.LegTop * 1.12f, z), new(joints.LegX, foot * 0.8f, z), thigh, foot);

    /// <summary>Hooves or socks under the feet.</summary>
    public static Mesh Hooves(FourLegs joints, float radius, float height, Color color)
    {
        var hoof = Shapes.Lathe(9, [(radius * 0.80f, 0), (radius, 0.006f), (radius * 1.04f, height * 0.35f),
            (radius * 0.97f, height * 0.95f), (radius * 0.7f, height)], crease: 45);
        return hoof.Copy().Move(joints.LegX, 0, joints.FrontLegZ).Add(hoof.Move(joints.LegX, 0, joints.BackLegZ)).WithMirror().Paint(color);
    }

    /// <summary>A band around the neck, lying flat around the origin; lean it with the neck.</summary>
    public static Mesh Collar(float radius, Color color) =>
        Shapes.Lathe(14, [(radius * 0.78f, -radius * 0.09f), (radius * 0.98f, -radius * 0.10f),
        (radius * 1.02f, 0), (radius * 0.98f, radius * 0.10f), (radius * 0.78f, radius * 0.09f)], crease: 60).Paint(color);

    public static Mesh Bell(float size) => Shapes.Lathe(10,
        [(0, -size), (size, -size * 0.95f), (size, -size * 0.7f), (size * 0.78f, 0), (size * 0.55f, size * 0.5f), (0, size * 0.66f)],
            crease: 45)
        .Paint(Palette.Gold).Coat(Finish.Metal);

    /// <summary>A soft ear around the origin, drawn out to the right, with a lighter inside that looks forward.</summary>
    public static Mesh Ear(float length, float height, Color fur, Color inside)
    {
        var ear = Shapes.Ball(length, height, height * 0.5f, 3).Paint(fur);
        return ear.PaintWhere(p => MathF.Max(new Vector2(p.X / (length * 0.68f), p.Y / (height * 0.6f)).Length() - 1, -p.Z), inside);
    }
}
