/*
 * Blends the two keys around a place. Colours and alphas are walked separately in the same way and
 * joined at the end. Both walks need sorted keys, as they stop at the first key beyond the place.
 */
using Quorrin.Maths;

namespace Quorrin.Engine.Animation;

/// <summary>A colour that changes from 0 to 1. Colours and alpha have keys of their own.</summary>
public sealed class Gradient
{
    private readonly (float At, Color Color)[] _colors;
    private readonly (float At, float Alpha)[] _alphas;

    /// <summary>Keys in the order of their places. Without alpha keys it is opaque.</summary>
    public Gradient((float At, Color Color)[] colors, params (float At, float Alpha)[] alphas)
    {
        // An empty array becomes one key, so that index 0 exists in both walks.
        _colors = colors.Length > 0 ? colors : [(0, Color.White)];
        _alphas = alphas.Length > 0 ? alphas : [(0, 1)];
    }

    public Color At(float place)
    {
        var color = _colors[0].Color;
        // Each key passed overwrites the result before it: with keys at 0, 0.5 and 1, place 0.75
        // ends halfway between the last two.
        for (var i = 0; i < _colors.Length && _colors[i].At <= place; i++)
            color = i == _colors.Length - 1
                ? _colors[i].Color
                : Color.Lerp(_colors[i].Color, _colors[i + 1].Color, Share(place, _colors[i].At, _colors[i + 1].At));

        return color.WithAlpha(AlphaAt(place));
    }

    private float AlphaAt(float place)
    {
        var alpha = _alphas[0].Alpha;
        for (var i = 0; i < _alphas.Length && _alphas[i].At <= place; i++)
            alpha = i == _alphas.Length - 1
                ? _alphas[i].Alpha
                : Vectors.Lerp(_alphas[i].Alpha, _alphas[i + 1].Alpha, Share(place, _alphas[i].At, _alphas[i + 1].At));

        return alpha;
    }

    private static float Share(float place, float from, float to) => Vectors.InverseLerp(from, to, place);
}
