/*
 * Assembles the bodies and a separate model that holds the skeleton and all clips but no parts.
 * Both bodies use that same skeleton, so one set of moves serves them. Person joins the head, the
 * face and the skin below the neck; only the face parts depend on the build. Skin is split into
 * named parts that together make up the whole surface.
 */
using Quorrin.Art.Workshop;

namespace Quorrin.Art.People;

/// <summary>The two builds of the person. Both wear the same clothes and move alike; hair comes from the family Hair.</summary>
public sealed class People : Family
{
    private static readonly Color s_cheek = Color.Parse("FBD3D9");
    private static readonly Color s_noseTip = Color.Parse("FCE4E2");
    private static readonly Color s_neckShade = Color.Parse("F3E2DC");
    private static readonly Color s_underwear = Color.Parse("B9DCE8");

    public People()
    {
        AddBody("female", isFemale: true);
        AddBody("male", isFemale: false);
        Add("moves", () => new Model { Skeleton = Body.Skeleton }.With(Moves.All()));
    }

    private void AddBody(string name, bool isFemale) => Add(name, () => Person(isFemale)).UpTo(4000).Far(from: 17, upTo: 1640)
        .Shade(new Occlusion(0.25f, 0.55f, Ground: null))
        .Note("moods", Face.MoodsAsJson()).Note("skin_tones", Tones.AsJson(Tones.Skin)).Note("hair_tones", Tones.AsJson(Tones.Hair));

    private static Model Person(bool isFemale) =>
        new Model([Head(), .. Face.Parts(isFemale), .. BelowNeck()]) { Skeleton = Body.Skeleton }.With(Spots.All);

    private static Part Skin(string name, Mesh mesh) => new(name, mesh.Coat(Finish.Skin), "Skin", Tones.Skin[0]);

    private static Part Head()
    {
        var ear = Shapes.Ball(0.021f, 0.046f, 0.036f, 2).Turn(0, -18, 0).Move(0.260f, 1.035f, -0.012f);
        var head = Body.Head.ToMesh(0.0165f, 1000).Paint(Blush).Add(ear.WithMirror()).OnHead();
        // The neck joins after OnHead and brings its own weights, so it does not simply turn with
        // the head.
        var neck = Shapes.Tube(10, [(new(0, 0.78f, -0.006f), 0.058f), (new(0, 0.90f, -0.004f), 0.056f)], roundEnds: false);
        return Skin("SkinHead", head.Add(neck.Paint(s_neckShade).Weigh(Weights.Throat)));
    }

    /// <summary>Rosy cheeks and nose; the rest takes the plain tone of the skin.</summary>
    private static Color Blush(Vertex v)
    {
        // Folding X to the positive side lets one centre colour both cheeks. The blush is full up
        // to about 0.011 from it and gone at 0.075.
        var toCheek = Vector3.Distance(v.Position with { X = MathF.Abs(v.Position.X) }, new(0.168f, 0.985f, 0.165f)) / 0.075f;
        var color = Color.Lerp(s_cheek, Color.White, Vectors.SmoothStep(0.15f, 1, toCheek));
        return Color.Lerp(s_noseTip, color, Vectors.SmoothStep(0.01f, 0.05f, Vector3.Distance(v.Position, new(0, 1.03f, 0.258f))));
    }

    /// <summary>One skin, cut where clothes may hide it. The borders share their points, so no seam shows.</summary>
    private static IEnumerable<Part> BelowNeck()
    {
        var skin = Body.BelowNeck().ToMesh(0.016f, 1350).OnBody();
        // Each cut takes its piece out of skin, so the order runs from the tips inwards: cutting
        // the thighs first would take the feet and shins with them. What is left at the end
        // becomes the shoulders.
        yield return Skin("SkinHands", skin.Cut(p => ArmFrom(p, 0.205f)));
        yield return Skin("SkinForearms", skin.Cut(p => ArmFrom(p, 0.09f)));
        yield return Skin("SkinUpperArms", skin.Cut(p => ArmFrom(p, 0.02f)));
        yield return Skin("SkinFeet", skin.Cut(p => p.Y - 0.10f));
        yield return Skin("SkinAnkles", skin.Cut(p => p.Y - 0.155f));
        yield return Skin("SkinShins", skin.Cut(p => p.Y - 0.26f));
        yield return Skin("SkinThighs", skin.Cut(p => p.Y - 0.345f));
        yield return new Part("Underpants", skin.Cut(p => p.Y - 0.53f).Paint(s_underwear));
        yield return new Part("Undershirt", skin.Cut(p => p.Y - 0.765f).Paint(s_underwear));
        yield return Skin("SkinShoulders", skin);
    }

    private static float ArmFrom(Vector3 point, float distance)
    {
        var (along, above) = Body.OnArm(point);
        // Below zero, and so cut off, only where the point is farther along the arm than distance
        // and no more than 0.07 beneath it. The second limit keeps legs and hips out of the arm
        // pieces.
        return MathF.Max(distance - along, -0.07f - above);
    }
}
