/*
 * Holds the skin and hair colours on offer, parsed once from hex text, and turns such a list back
 * into JSON.
 */
using System.Text.Json.Nodes;

namespace Quorrin.Art.People;

/// <summary>What people can choose for the materials Skin and Hair.</summary>
internal static class Tones
{
    public static readonly Color[] Skin = Parse("F7CDAA", "F3C6A2", "E0A87E", "C98F66", "A8714F", "8F5B41");
    public static readonly Color[] Hair = Parse("A05E42", "473840", "F4B45E", "6E483C", "D97A48", "E6E0E4", "B9A4D6", "7FB9B4", "F0A3B4");

    private static Color[] Parse(params string[] colors) => Array.ConvertAll(colors, Color.Parse);

    /// <summary>
    /// The cast makes every text a JsonNode, which is what the array takes. Each call builds new
    /// nodes, as a node can have only one parent.
    /// </summary>
    public static JsonArray AsJson(Color[] tones) => new([.. tones.Select(tone => (JsonNode)tone.ToHex())]);
}
