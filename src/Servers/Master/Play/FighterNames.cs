/*
 * Draws names for computer-played fighters by joining two word lists, shuffling the pairs and
 * taking as many as were asked for.
 */
using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>Names for fighters whom the computer plays.</summary>
internal static class FighterNames
{
    /// <summary>
    /// Has to stay within the 225 pairs that 15 by 15 words make, or Take would quietly return
    /// fewer names.
    /// </summary>
    private const int Most = 100;

    private static readonly string[] s_first =
    [
        "Brisk", "Mossy", "Salty", "Rusty", "Sunny", "Dizzy", "Velvet", "Pepper",
        "Thunder", "Sleepy", "Copper", "Wobbly", "Clever", "Midnight", "Crispy",
    ];

    private static readonly string[] s_second =
    [
        "Otter", "Pancake", "Badger", "Comet", "Pickle", "Heron", "Walnut", "Yeti",
        "Teapot", "Lynx", "Turnip", "Falcon", "Biscuit", "Gecko", "Anchor",
    ];

    public static ClientBattleRoyaleUsernamesResponse Draw(ClientBattleRoyaleUsernamesRequest request)
    {
        if (request.count is < 1 or > Most) throw new Refusal($"Please ask for 1 to {Most} names.");

        // Each pair occurs once, so no name repeats within one answer.
        string[] names = [.. s_first.SelectMany(first => s_second.Select(second => first + second))];
        RandomNumberGenerator.Shuffle(names.AsSpan());
        return new() { usernames = [.. names.Take(request.count)] };
    }
}
