using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What somebody looks like without clothes. Build and hair are names of models.</summary>
public sealed record Looks(string Build, string Hair, Color SkinTone, Color HairTone)
{
    // Ginger hair on ginger skin looks like no hair at all.
    private const float MinContrast = 0.2f;

    // Keep these lists as they are: a change of them, or of the tones in the body's model, gives everybody a new one.
    private static readonly (string Build, string Hair)[] s_heads =
    [
        ("female", "bob"), ("female", "buns"), ("female", "ponytail"), ("female", "braids"), ("female", "waves"),
        ("male", "tousled"), ("male", "tousled"), ("male", "crop"), ("male", "crop"), ("male", "curls"),
    ];

    public static Looks Of(string account)
    {
        var dice = SHA256.HashData(Encoding.UTF8.GetBytes(account));
        var (build, hair) = s_heads[dice[0] % s_heads.Length];
        var skinTones = TonesOf(build, "skin_tones");
        var skin = skinTones[dice[1] % skinTones.Count];
        var hairTones = TonesOf(build, "hair_tones").FindAll(tone => Vector4.Distance(tone.ToVector4(), skin.ToVector4()) > MinContrast);
        return new Looks(build, hair, skin, hairTones[dice[2] % hairTones.Count]);
    }

    private static List<Color> TonesOf(string build, string list) =>
        [.. GameModels.Get(build)!.Notes[list]!.AsArray().GetValues<string>().Select(tone => Color.Parse(tone))];
}
