/*
 * Builds the lamps and pairs each with the places where its light shines. The private Add wraps a
 * mesh in a Model, drops hidden faces and turns the given places into named spots. Those places
 * are written by hand in the constructor and not taken from the meshes, so a lantern or bulb that
 * moves in Street, Garden or Lights needs its place changed there too.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.Village;

/// <summary>Lights for the evening. The game puts a lamp on each spot called Light.</summary>
public sealed class Lamps : Family
{
    public Lamps()
    {
        Add("lamp", () => Street(1), new Vector3(0.36f, 1.92f, 0));
        Add("lamp_double", () => Street(2), new Vector3(0.36f, 1.92f, 0), new Vector3(-0.36f, 1.92f, 0));
        Add("garden_light", () => Garden(), new Vector3(0, 0.42f, 0));
        Add("string_lights", () => Lights(), new Vector3(0, 1.75f, 0));
    }

    /// <summary>
    /// The first place is named "Light" and later ones count from two, so lamp_double has "Light"
    /// and "Light.2".
    /// </summary>
    private void Add(string name, Func<Mesh> build, params Vector3[] lights) => Add(name, () => new Model(build().DropHidden())
            .With(lights.Select((place, i) => new Spot(i == 0 ? "Light" : $"Light.{i + 1}", place))))
        .UpTo(1000).Far(from: 26, upTo: 380).Shade(new Occlusion(0.4f, 0.45f));

    /// <summary>A post with one or two bent arms.</summary>
    private static Mesh Street(int arms)
    {
        var lamp = Shapes.Lathe(8, [(0, 0), (0.17f, 0), (0.175f, 0.05f), (0.14f, 0.10f), (0.10f, 0.14f), (0.085f, 0.22f), (0, 0.22f)],
            crease: 35).Paint(Palette.StoneDark);
        // The open ends stay out of sight: the lower one is inside the foot, the upper one inside
        // the ball.
        lamp.Add(Shapes.Tube(8, [(new(0, 0.12f, 0), 0.064f), (new(0, 1.2f, 0), 0.052f), (new(0, 2.22f, 0), 0.044f)], roundEnds: false)
            .PaintUp(Palette.WoodDark.Shaded(), Palette.WoodDark, 0, 1.4f));
        lamp.Add(Shapes.Ball(0.064f, 2).Move(0, 2.25f, 0).Paint(Palette.Wood));
        for (var i = 0; i < arms; i++)
        {
            var arm = Shapes.Tube(6, Curve.Through(4, (new(0, 1.95f, 0), 0.027f), (new(0.14f, 2.22f, 0), 0.027f),
                (new(0.30f, 2.28f, 0), 0.025f), (new(0.36f, 2.19f, 0), 0.021f)));
            // Arm and lantern turn together around the post, by 0 and then 180 degrees. A third
            // arm would land on the first.
            lamp.Add(arm.Paint(Palette.WoodDark).Add(Openings.Lantern().Scale(1.05f).Move(0.36f, 1.80f, 0)).Turn(0, 180 * i, 0));
        }

        return lamp;
    }

    /// <summary>A lantern of stone beside a path.</summary>
    private static Mesh Garden()
    {
        // Each block sinks 0.01 into the one below, up to the roof at 0.49. Changing one height
        // means shifting all that stands on it, and the light.
        var light = Wood.Beam(new(0.26f, 0.10f, 0.26f), new(0, 0.05f, 0), Palette.StoneDark, 0.025f);
        light.Add(Wood.Beam(new(0.13f, 0.22f, 0.13f), new(0, 0.20f, 0), Palette.Stone, 0.025f));
        light.Add(Wood.Beam(new(0.25f, 0.05f, 0.25f), new(0, 0.325f, 0), Palette.Stone, 0.018f));
        light.Add(Wood.Beam(new(0.16f, 0.16f, 0.16f), new(0, 0.42f, 0), Palette.LanternGlass, 0.01f).Coat(Finish.Lit));
        // Four sides make a pyramid, and the turn by 45 degrees lines its edges up with the square
        // blocks.
        light.Add(Shapes.Lathe(4, [(0, 0.49f), (0.235f, 0.49f), (0.235f, 0.53f), (0.06f, 0.64f), (0, 0.66f)], crease: 20).Turn(0, 45, 0)
            .Paint(Palette.StoneDark));
        return light;
    }

    /// <summary>Two posts with bulbs on a rope between them, for markets and parties.</summary>
    private static Mesh Lights()
    {
        const float Half = 1.5f;
        var post = Shapes.Tube(7, [(new(Half, 0, 0), 0.055f), (new(Half, 2.15f, 0), 0.045f)]).PaintUp(Palette.WoodDark, Palette.Wood, 0, 1);
        // Nine points with x from -1 to 1 make the rope sag: 2.08 high at the posts, 1.80 in the
        // middle.
        var way = Enumerable.Range(0, 9).Select(i => i / 4f - 1).Select(x => new Vector3(x * Half, 1.80f + 0.28f * x * x, 0)).ToArray();
        var lights = post.WithMirror().Add(Shapes.Tube(4, [.. way.Select(point => (point, 0.013f))], roundEnds: false).Paint(Palette.Iron));
        Color[] colors = [Palette.LanternGlass, Palette.Coral, Palette.Mustard, Palette.Pink];
        // The first and last points are at the posts and get no bulb, which leaves seven. Their
        // tops just reach into the rope.
        for (var i = 1; i < 8; i++)
            lights.Add(Shapes.Ball(0.055f, 0.068f, 0.055f, 2).Move(way[i] - Vector3.UnitY * 0.075f).Paint(colors[i % 4].Lighter(0.25f))
                .Coat(Finish.Lit));
        return lights;
    }
}
