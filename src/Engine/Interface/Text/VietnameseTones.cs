namespace Quorrin.Engine.Interface;

/// <summary>
/// Some keyboards send a letter and then its tone as a character of its own. The runtime would join the two by the system's Unicode tables,
/// which the game does without.
/// </summary>
internal static class VietnameseTones
{
    // Grave, acute, tilde, hook above and dot below.
    private const string Tones = "\u0300\u0301\u0303\u0309\u0323";

    // Each letter stands before itself with these tones.
    private const string Small = "aàáãảạăằắẵẳặâầấẫẩậeèéẽẻẹêềếễểệiìíĩỉịoòóõỏọôồốỗổộơờớỡởợuùúũủụưừứữửựyỳýỹỷỵ";

    private static readonly string s_letters = Small + Small.ToUpperInvariant();

    /// <summary>The letter with the tone; null when they are not a Vietnamese letter and a tone.</summary>
    public static char? Join(char letter, char tone)
    {
        var form = Tones.IndexOf(tone) + 1;
        var at = s_letters.IndexOf(letter);
        return form > 0 && at >= 0 && at % (Tones.Length + 1) == 0 ? s_letters[at + form] : null;
    }
}
