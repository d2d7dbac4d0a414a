/*
 * Makes the exchangeable plates of a face and says which of them form a mood. Parts creates a Face
 * for one choice of lashes, builds a mesh for every plate name through the sticker on Body.Head,
 * and wraps each in a Part with its material. Moods refers to these plates by name, and
 * MoodsAsJson gives out the same table, so a renamed plate must be renamed in Moods and in
 * s_inSkinTone too. The names of the moods are those which clips pass to Feel.
 */
using System.Text.Json.Nodes;

namespace Quorrin.Art.People;

/// <summary>Eyes, mouths and brows as thin plates on the skin. A mood is one of each.</summary>
internal sealed class Face
{
    /// <summary>
    /// Centre of the right eye; the left one lies at -EyeX. Lids, lashes, tears and brows are
    /// placed from this point, so they move with it.
    /// </summary>
    private const float EyeX = 0.108f;
    private const float EyeY = 1.070f;

    private static readonly Color s_mouth = Color.Parse("A23F45");
    private static readonly Color s_tongue = Color.Parse("F2908A");
    private static readonly Color s_iris = Color.Parse("7A5348");
    private static readonly Color s_tear = Color.Parse("A9DDF5");

    // These multiply the colour of the skin, so that they suit everybody.
    private static readonly Color s_brow = Color.Parse("96604F");
    private static readonly Color s_lip = Color.Parse("AE6570");
    /// <summary>
    /// Has to name the plates drawn in s_brow or s_lip, and no others: these colours are only
    /// factors and look right only on the "Skin" material.
    /// </summary>
    private static readonly string[] s_inSkinTone = ["Brows.Calm", "Brows.High", "Brows.Angry", "Brows.Sad", "Mouth.Smile",
        "Mouth.Small", "Mouth.Frown"];

    private readonly Sticker _skin = Sticker.Front(Body.Head);
    /// <summary>
    /// Adds lashes to the open eyes and makes the brows thinner.
    /// </summary>
    private readonly bool _hasLashes;

    private Face(bool hasLashes) => _hasLashes = hasLashes;

    /// <summary>Which eyes, mouth and brows make a mood.</summary>
    public static readonly Dictionary<string, string[]> Moods = new()
    {
        ["Smile"] = ["Eyes.Open", "Mouth.Smile", "Brows.Calm"],
        ["Blink"] = ["Eyes.Shut", "Mouth.Smile", "Brows.Calm"],
        ["Glad"] = ["Eyes.Open", "Mouth.Laugh", "Brows.Calm"],
        ["Happy"] = ["Eyes.Laugh", "Mouth.Laugh", "Brows.Calm"],
        ["Like"] = ["Eyes.Wink", "Mouth.Laugh", "Brows.Calm"],
        ["Asleep"] = ["Eyes.Shut", "Mouth.Small", "Brows.Calm"],
        ["Angry"] = ["Eyes.Open", "Mouth.Frown", "Brows.Angry"],
        ["Sad"] = ["Eyes.Open", "Mouth.Frown", "Brows.Sad"],
        ["Cry"] = ["Eyes.Cry", "Mouth.Wail", "Brows.Sad"],
        ["Shocked"] = ["Eyes.Wide", "Mouth.Wail", "Brows.High"],
        ["Surprise"] = ["Eyes.Open", "Mouth.Round", "Brows.High"],
        ["Hurt"] = ["Eyes.Tight", "Mouth.Frown", "Brows.Angry"],
    };

    /// <summary>
    /// Builds new nodes on every call, since a JsonNode can have only one parent.
    /// </summary>
    public static JsonObject MoodsAsJson() =>
        new(Moods.Select(m => KeyValuePair.Create<string, JsonNode?>(m.Key, new JsonArray([.. m.Value.Select(part => (JsonNode)part)]))));

    public static IEnumerable<Part> Parts(bool hasLashes)
    {
        var face = new Face(hasLashes);
        // The sign of a Lid's bow decides its look: 0.024 puts the middle at 0.017 and the ends at
        // -0.012, an arch, while -0.017 turns it over. The wink keeps the right eye open and
        // closes the left.
        Dictionary<string, Mesh> plates = new()
        {
            ["Eyes.Open"] = face.Eyes(1),
            ["Eyes.Wide"] = face.Eyes(1.22f),
            ["Eyes.Shut"] = face.BothSides(side => face.Lid(side, -0.017f)),
            ["Eyes.Laugh"] = face.BothSides(side => face.Lid(side, 0.024f)),
            ["Eyes.Wink"] = face.Eye(1, 1).Add(face.Lid(-1, 0.024f)),
            ["Eyes.Cry"] = face.BothSides(face.CryingEye),
            ["Eyes.Tight"] = face.BothSides(face.TightEye),
            ["Mouth.Smile"] = face.Line((-0.027f, 1.000f), (-0.012f, 0.990f), (0.003f, 0.988f), (0.017f, 0.992f), (0.029f, 1.003f)),
            ["Mouth.Small"] = face._skin.Dot(0, 0.992f, 0.010f, 0.008f, 0.0034f, s_lip),
            ["Mouth.Frown"] = face.Line((-0.026f, 0.984f), (-0.012f, 0.993f), (0, 0.995f), (0.012f, 0.993f), (0.026f, 0.984f)),
            ["Mouth.Laugh"] = face.OpenMouth(0.036f, 0.040f, 0.997f),
            ["Mouth.Round"] = face._skin.Dot(0, 0.984f, 0.015f, 0.018f, 0.0034f, s_mouth),
            ["Mouth.Wail"] = face.WailingMouth(),
            ["Brows.Calm"] = face.Brows((-0.030f, 0.074f), (0.002f, 0.084f), (0.032f, 0.073f)),
            ["Brows.High"] = face.Brows((-0.030f, 0.092f), (0.002f, 0.106f), (0.032f, 0.094f)),
            ["Brows.Angry"] = face.Brows((-0.040f, 0.054f), (-0.004f, 0.068f), (0.034f, 0.084f)),
            ["Brows.Sad"] = face.Brows((-0.036f, 0.088f), (0, 0.078f), (0.034f, 0.060f)),
        };
        // The meshes exist by now, but Select is lazy: the Part objects come into being when the
        // result is enumerated, and anew each time.
        return plates.Select(plate =>
        {
            // Tinted plates take the skin material and its first tone. What the "Smile" mood
            // doesn't use is marked as spare, which leaves Eyes.Open, Mouth.Smile and Brows.Calm
            // as the face at rest.
            var isTinted = s_inSkinTone.Contains(plate.Key);
            return new Part(plate.Key, plate.Value.OnHead(), isTinted ? "Skin" : "Paint", isTinted ? Tones.Skin[0] : null)
            {
                IsSpare = !Moods["Smile"].Contains(plate.Key),
            };
        });
    }

    /// <summary>
    /// Makes each side on its own instead of mirroring one, so that a plate can keep a detail on
    /// the same side in both eyes.
    /// </summary>
    private Mesh BothSides(Func<int, Mesh> make) => make(1).Add(make(-1));

    private Mesh Eyes(float size) => BothSides(side => Eye(side, size));

    /// <summary>A dark egg with a brown lower third and a light spot that is up on the same side in both eyes.</summary>
    private Mesh Eye(int side, float size)
    {
        var x = EyeX * side;
        // From afar a single dark dot is enough, without iris, light, lid line or lashes.
        if (Detail.IsFar) return _skin.Dot(x, EyeY, 0.0295f * size, 0.0435f * size, 0.005f, Palette.Ink, Finish.Eye);

        // The lift grows from 0.0030 to 0.0052, so that each layer lies in front of the one below.
        // Only the dark egg grows with size, and the offsets of the light spots leave out side on
        // purpose of the shared light.
        var eye = _skin.Dot(x, EyeY, 0.0295f * size, 0.0435f * size, 0.0030f, Palette.Ink, Finish.Eye)
            .Add(_skin.Dot(x, EyeY - 0.017f, 0.0195f, 0.0205f, 0.0040f, s_iris, Finish.Eye))
            .Add(_skin.Dot(x + 0.0095f, EyeY + 0.0165f, 0.0095f, 0.0125f, 0.0052f, Color.White))
            .Add(_skin.Dot(x - 0.0105f, EyeY - 0.0185f, 0.0050f, 0.0058f, 0.0052f, Color.Parse("F5DCD0")));
        // Raises the lid line with a larger eye: size 1.22 gives 0.0088, close to the 0.0096 by
        // which the egg's top rises.
        var lid = (size - 1) * 0.04f;
        // Add changes the mesh itself, so the result can be dropped.
        eye.Add(Stroke(side, 0.0042f, 0.0036f, Palette.Ink, (-0.031f, 0.026f + lid), (0, 0.0455f + lid), (0.026f, 0.032f + lid),
            (0.041f, 0.030f + lid)));
        return _hasLashes ? eye.Add(Lashes(side, lid)) : eye;
    }

    /// <summary>
    /// Two strokes from the outer end of the lid line; they take the same lid shift, or they would
    /// come loose from a wide eye.
    /// </summary>
    private Mesh Lashes(int side, float lid) =>
        Stroke(side, 0.0036f, 0.0036f, Palette.Ink, (0.022f, 0.034f + lid), (0.036f, 0.040f + lid), (0.046f, 0.050f + lid))
            .Add(Stroke(side, 0.0032f, 0.0036f, Palette.Ink, (0.028f, 0.022f + lid), (0.040f, 0.025f + lid), (0.050f, 0.032f + lid)));

    /// <summary>A closed eye: bowed up when it laughs, down when it sleeps.</summary>
    private Mesh Lid(int side, float bow) => Stroke(
        side, 0.0072f, 0.0035f, Palette.Ink, (-0.034f, -bow / 2), (-0.018f, bow * 0.4f), (0, bow * 0.7f), (0.018f, bow * 0.4f),
        (0.034f, -bow / 2));

    /// <summary>
    /// The two tears overlap between 0.064 and 0.070 below the eye's centre and read as one stream.
    /// </summary>
    private Mesh CryingEye(int side) => Lid(side, -0.016f)
        .Add(_skin.Dot(EyeX * side, EyeY - 0.046f, 0.012f, 0.024f, 0.0036f, s_tear, Finish.Eye))
        .Add(_skin.Dot(EyeX * side, EyeY - 0.080f, 0.014f, 0.016f, 0.0036f, s_tear, Finish.Eye));

    /// <summary>
    /// Both strokes end at (-0.024, 0), on the side of the nose, so the eyes look like &gt; and
    /// &lt;.
    /// </summary>
    private Mesh TightEye(int side) =>
        Stroke(side, 0.0068f, 0.0035f, Palette.Ink, (0.030f, 0.024f), (0.004f, 0.006f), (-0.024f, 0))
            .Add(Stroke(side, 0.0068f, 0.0035f, Palette.Ink, (0.030f, -0.022f), (0.004f, -0.006f), (-0.024f, 0)));

    /// <summary>A stroke beside an eye, with x growing away from the nose.</summary>
    private Mesh Stroke(int side, float halfWidth, float lift, Color color, params (float X, float Y)[] points) =>
        _skin.Stroke(halfWidth, lift, color, [.. points.Select(p => ((EyeX + p.X) * side, EyeY + p.Y))]);

    /// <summary>
    /// Points count from the eye's centre, the first being nearest the nose. Angry starts low at
    /// 0.054 and ends at 0.084; Sad runs the other way.
    /// </summary>
    private Mesh Brows(params (float X, float Y)[] points) =>
        BothSides(side => Stroke(side, _hasLashes ? 0.0058f : 0.0080f, 0.0045f, s_brow, points));

    /// <summary>
    /// Takes points on the face itself, not beside an eye as Stroke does.
    /// </summary>
    private Mesh Line(params (float, float)[] points) => _skin.Stroke(0.0050f, 0.0034f, s_lip, points);

    private Mesh OpenMouth(float halfWidth, float depth, float y)
    {
        var line = new List<Vector2>();
        // The upper edge, nine points from the left corner to the right, sagging by 0.004 in the
        // middle.
        for (var i = 0; i <= 8; i++) line.Add(new(halfWidth * (i / 4f - 1), y - 0.004f * MathF.Sin(MathF.PI * i / 8)));
        // The lower edge goes back from right to left as half an ellipse. It skips 0 and 10,
        // because the upper edge already holds both corners and they would be double.
        for (var i = 1; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / 10);
            line.Add(new(halfWidth * cos, y - depth * sin));
        }

        // The tongue has to stay inside the outline and in front of it: for a depth of 0.040 it
        // ends 0.0376 below y, and its lift is 0.0044 against 0.0032.
        return _skin.Plate([.. line], 0.0032f, s_mouth)
            .Add(_skin.Dot(0, y - depth * 0.68f, halfWidth * 0.53f, depth * 0.26f, 0.0044f, s_tongue));
    }

    private Mesh WailingMouth() =>
        _skin.Dot(0, 0.980f, 0.026f, 0.022f, 0.0032f, s_mouth).Add(_skin.Dot(0, 0.968f, 0.015f, 0.007f, 0.0044f, s_tongue));
}
