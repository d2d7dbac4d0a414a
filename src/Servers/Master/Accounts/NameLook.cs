namespace Quorrin.Servers.Master;

/// <summary>How a name looks at a glance. Two names with the same look can be taken for each other.</summary>
internal static class NameLook
{
    // The letters of a group have the same outlines in the game's typeface, or in DejaVu Sans when the game's does not have them. The first
    // one stands for all. Small capitals, Cherokee letters and a few Greek and Cyrillic ones were chosen by eye.
    private const string Groups =
        "AΑАᎪꓮ BΒВᏴꓐ CϹСᏟꓚ DᎠᗞꓓ EΕЕᎬⴹꓰ FϜꓝ GᏀᏳꓖ HΗНᎻᕼꓧ IΙІӀⵏꓲ l1ǀʟӏ\u0627 JͿЈᎫꓙ KΚКᏦꓗ LԼᏞᒪꓡ MΜϺМᎷꓟ NΝꓠ O0ΟОՕ\u07C0ꓳ PΡРᏢꓑ QԚ "
        + "RᎡᏒꓣ SЅᏕᏚꓢ TΤТᎢꓔ UՍᑌꓴ VѴᏙᐯⴸꓦ WԜᎳᏔꓪ XΧХⵝꓫ YΥУҮᎩᎽꓬ ZΖᏃꓜ aɑαаᴀ bʙβвᏏ cϲсᴄ dԁᏧᴅ eеᴇ fƒꜰ gɡɢց hʜнһհᏂ iıɩɪιі\u05D5Ꭵꙇ jϳјᴊ "
        + "kĸκкԟᴋ mмᴍ nƞɴηпո oοоօᴏ pρрᴘᴩ qԛզ rʀг sѕꜱ tτтᴛ uυսᴜ vνᴠ wԝᴡ xχх yʏγуү zᴢ 3З 4Ꮞ µμ ÄӒ ÆӔ ÇҪ ÈЀ ËЁ ÏΪЇ ÐĐƉ ÖӦ ÞϷ äӓ æӕ "
        + "çҫ èѐ ëё ïї òὁὸ óόὀ öӧ þϸ ÿӱ ĀᾹ ĂӐᾸ ăӑ ĔӖ ĕӗ ħћ ĪῙ ĬῘ ŸΫ ƂБ ƆϽↃꓛ Ǝⴺ ƏӘ ƐԐℇꜪ ƖꙆ Ɨƚ ƟϴѲӨ ƧꙄ ƨꙅ ƩΣⵉ ǝəә ǶԊ ȲῩ ȳӯ ɅΛᐱⴷꓥ "
        + "ɔͻᴐↄ ɛεԑ ɦꚕ ɯա ɰպ ɵѳө ʌᴧ ʒӡ ʘꙨ ʿՙ ͰⱵ ͱⱶ ͶИⵍ ͷиᴎ ͽꜿ ΓГᒥ Δᐃⵠ ΠП ΨѰ άἀ έἐ ήἠ δẟ ψѱ ύὐ ώὠ ϿꜾ ЌḰ ЧꞍ лᴫ шꟺ ѢҌ ҢӉⱧ ңӊ ҶӋ ӆԯ "
        + "ӇꜦ Ոᑎꓵ \u05DFꞁ \u0647\u06D5 \u0649\u06CC \u0660۰ \u0661۱ \u0662۲ \u0663۳ \u0667۷ \u0668۸ \u0669۹ ᐩᕀ ᒣꓶꞀ ᕁᕽ ᗡꓷ ᴴᵸ ᵍᶢ "
        + "ḷỊ ἁὰ ἆἇ ἈἉᾺ ἑὲ ἡὴ ἦἧ ἨἩ ὖὗ ὡὼ ὦὧ ὨὩ ὮὯ ᾀᾴ ᾁᾲ ᾆᾇ ᾈᾉ ᾐῄ ᾑῂ ᾖᾗ ᾠῴ ᾡῲ ᾦᾧ ᾨᾩ ᾮᾯ Ⅎꓞ Ɐꓯ ꚘꝎ ꚙꝏ";

    private static readonly Dictionary<char, char> s_first = Groups.Split(' ')
        .SelectMany(group => group.Skip(1).Select(letter => (letter, group[0]))).ToDictionary();

    /// <summary>
    /// The same for all names that look alike, and for a few more. The database finds them by it, so a new rule needs a step in
    /// <see cref="Schema"/>.
    /// </summary>
    public static string KeyOf(string name) => Simplify(name).ToLowerInvariant().Replace('l', 'i');

    /// <summary>Whether one can be taken for the other, capitals or not.</summary>
    public static bool AreAlike(string one, string other)
    {
        one = Simplify(one);
        other = Simplify(other);
        return one.Length == other.Length && one.Zip(other).All(pair => AreAlike(pair.First, pair.Second));
    }

    /// <summary>
    /// Whether two thirds of a name's letters are there, in their order. So it can be taken for it at a glance, also with letters that no
    /// group above names. That is for a long name that nobody has by chance: short ones of people are often as near to each other.
    /// </summary>
    public static bool IsNear(string one, string name)
    {
        one = Simplify(one);
        name = Simplify(name);
        var most = name.Length / 3;
        return Math.Abs(one.Length - name.Length) <= most && CountChanges(one, name) <= most;
    }

    /// <summary>How many letters have to be changed, added or left out to get from one to the other.</summary>
    private static int CountChanges(string one, string other)
    {
        // To each beginning of the other, from what was read of the first.
        int[] changes = [.. Enumerable.Range(0, other.Length + 1)];
        foreach (var letter in one)
        {
            var before = changes[0]++;
            for (var i = 0; i < other.Length; i++)
            {
                var changed = before + (AreAlike(letter, other[i]) ? 0 : 1);
                before = changes[i + 1];
                changes[i + 1] = Math.Min(changed, Math.Min(before, changes[i]) + 1);
            }
        }

        return changes[^1];
    }

    // A capital I looks like a small l. So "Ian" can be taken for "ian" and for "lan", but neither for "Lan" nor those for each other.
    private static bool AreAlike(char one, char other) =>
        char.ToLowerInvariant(one) == char.ToLowerInvariant(other) || (one is 'I' or 'l' && other is 'I' or 'l');

    // A Greek ϲ is a form of the letter ς, but looks like a c. So the looks come first, and once more for what is left.
    private static string Simplify(string name) => ReplaceDoubles(LetterForms.Replace(ReplaceDoubles(name)));

    private static string ReplaceDoubles(string text) => string.Concat(text.Select(letter => s_first.GetValueOrDefault(letter, letter)));
}
