namespace Quorrin.Servers.Master;

/// <summary>How a name looks at a glance. Two names with the same look can be taken for each other.</summary>
internal static class NameLook
{
    // Each letter or digit stands before the Latin letter that players take it for.
    private const string Doubles =
        "АAВBЕEЅSІIЈJКKМMНHОOРPСCТTУYХXӀlԚQԜW" + "аaеeѕsіiјjһhкkмmоoрpсcтtуyхxӏlԁdԛqԝwгrпnвb"   // Cyrillic
        + "ΑAΒBΕEΖZΗHΙIΚKΜMΝNΟOΡPΤTΥYΧX" + "αaβbγyηnιiκkνvοoρpτtυuχx"                        // Greek
        + "ꓐBꓑPꓓDꓔTꓖGꓗKꓙJꓚCꓜZꓝFꓟMꓠNꓡLꓢSꓣRꓦVꓧHꓪWꓫXꓬYꓮAꓰEꓲIꓳOꓴU"   // Lisu
        + "ᎠDᎡRᎢTᎥiᎩYᎪAᎫJᎬEᎳWᎷMᎻHᎽYᏀGᏂhᏃZᏎ4ᏏbᏒRᏔWᏕSᏙVᏚSᏞLᏟCᏢPᏦKᏧdᏳGᏴB"   // Cherokee
        + "ՕOօoսuհhոnզq" + "ıiɑaɡgɩiƒf" + "0O1l";

    private static readonly Dictionary<char, char> s_latin = Doubles.Chunk(2).ToDictionary(pair => pair[0], pair => pair[1]);

    /// <summary>Only for comparing. The database keeps it, so a new rule needs a step in <see cref="Schema"/>.</summary>
    public static string Of(string name)
    {
        var plain = LetterForms.Replace(name).Select(letter => s_latin.GetValueOrDefault(letter, letter));

        // A capital I is a small l to most eyes.
        return string.Concat(plain).Replace('I', 'l').ToLowerInvariant().Replace("rn", "m", StringComparison.Ordinal);
    }
}
