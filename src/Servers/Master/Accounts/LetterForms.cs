using System.Text;

namespace Quorrin.Servers.Master;

/// <summary>
/// Letters that are only another form of usual ones: wide, raised or joined. The runtime would know them from the system's Unicode
/// tables, which the servers and packed games do without.
/// </summary>
internal static class LetterForms
{
    private const char FirstWide = '\uFF01';
    private const char LastWide = '\uFF5E';
    private const int WideDistance = FirstWide - '!';
    private const char FirstIdeograph = '\uF900';

    // Each stands before the usual letter.
    private const string Single =
        "ªaµμºoſsʰhʱɦʲjʳrʴɹʵɻʶʁʷwʸyˠɣˡlˢsˣxˤʕ\u0374ʹϐβϑθϒΥϓΎϔΫϕφϖπϰκϱρϲςϴΘϵεϹΣჼნᴬAᴭÆᴮBᴰDᴱEᴲƎᴳGᴴHᴵIᴶJᴷKᴸLᴹMᴺNᴼOᴽȢᴾPᴿRᵀTᵁUᵂWᵃaᵄɐᵅɑ"
        + "ᵆᴂᵇbᵈdᵉeᵊəᵋɛᵌɜᵍgᵏkᵐmᵑŋᵒoᵓɔᵔᴖᵕᴗᵖpᵗtᵘuᵙᴝᵚɯᵛvᵜᴥᵝβᵞγᵟδᵠφᵡχᵢiᵣrᵤuᵥvᵦβᵧγᵨρᵩφᵪχᵸнᶛɒᶜcᶝɕᶞðᶟɜᶠfᶡɟᶢɡᶣɥᶤɨᶥɩᶦɪᶧᵻᶨʝᶩɭᶪᶅᶫʟᶬɱᶭɰᶮɲᶯɳᶰɴᶱɵ"
        + "ᶲɸᶳʂᶴʃᶵƫᶶʉᶷʊᶸᴜᶹʋᶺʌᶻzᶼʐᶽʑᶾʒᶿθẛṡ\u1F71ά\u1F73έ\u1F75ή\u1F77ί\u1F79ό\u1F7Bύ\u1F7Dώ\u1FBBΆ\u1FBEι\u1FC9Έ\u1FCBΉ\u1FD3ΐ"
        + "\u1FDBΊ\u1FE3ΰ\u1FEBΎ\u1FF9Ό\u1FFBΏⁱiⁿnₐaₑeₒoₓxₔəₕhₖkₗlₘmₙnₚpₛsₜtℂCℇƐℊgℋHℌHℍHℎhℏħℐIℑIℒLℓlℕNℙPℚQℛRℜRℝRℤZ\u2126ΩℨZ\u212AK"
        + "\u212BÅℬBℭCℯeℰEℱFℳMℴoℵאℶבℷגℸדℹiℼπℽγℾΓℿΠⅅDⅆdⅇeⅈiⅉjⱼjⱽVⵯⵡꚜъꚝьꝰꝯꟲCꟳFꟴQꟸĦꟹœꭜꜧꭝꬷꭞɫꭟꭒꭩʍｦヲｧァｨィｩゥｪェｫォｬャｭュｮョｯッｰーｱアｲイｳウｴエｵオｶカｷキｸク"
        + "ｹケｺコｻサｼシｽスｾセｿソﾀタﾁチﾂツﾃテﾄトﾅナﾆニﾇヌﾈネﾉノﾊハﾋヒﾌフﾍヘﾎホﾏマﾐミﾑムﾒメﾓモﾔヤﾕユﾖヨﾗラﾘリﾙルﾚレﾛロﾜワﾝン";

    private const string Joined =
        "ĲIJ ĳij ŉʼn ǄDŽ ǅDž ǆdž ǇLJ ǈLj ǉlj ǊNJ ǋNj ǌnj ǱDZ ǲDz ǳdz ևեւ ໜຫນ ໝຫມ ẚaʾ ゟより ヿコト ﬀff ﬁfi ﬂfl ﬃffi ﬄffl ﬅst ﬆst ﬓմն "
        + "ﬔմե ﬕմի ﬖվն ﬗմխ";

    // What the ideographs from U+F900 on stand for.
    private const string Ideographs =
        "豈更車賈滑串句龜龜契金喇奈懶癩羅蘿螺裸邏樂洛烙珞落酪駱亂卵欄爛蘭鸞嵐濫藍襤拉臘蠟廊朗浪狼郎來冷勞擄櫓爐盧老蘆虜路露魯鷺碌祿綠菉錄鹿論壟弄籠聾牢磊賂雷壘屢樓淚漏累縷陋勒肋凜凌稜綾菱陵讀拏樂諾丹寧怒率異北磻便復不泌數索參塞省"
        + "葉說殺辰沈拾若掠略亮兩凉梁糧良諒量勵呂女廬旅濾礪閭驪麗黎力曆歷轢年憐戀撚漣煉璉秊練聯輦蓮連鍊列劣咽烈裂說廉念捻殮簾獵令囹寧嶺怜玲瑩羚聆鈴零靈領例禮醴隸惡了僚寮尿料樂燎療蓼遼龍暈阮劉杻柳流溜琉留硫紐類六戮陸倫崙淪輪律慄栗率"
        + "隆利吏履易李梨泥理痢罹裏裡里離匿溺吝燐璘藺隣鱗麟林淋臨立笠粒狀炙識什茶刺切度拓糖宅洞暴輻行降見廓兀嗀﨎﨏塚﨑晴﨓﨔凞猪益礼神祥福靖精羽﨟蘒﨡諸﨣﨤逸都﨧﨨﨩飯飼館鶴郞隷侮僧免勉勤卑喝嘆器塀墨層屮悔慨憎懲敏既暑梅海渚漢煮爫"
        + "琢碑社祉祈祐祖祝禍禎穀突節練縉繁署者臭艹艹著褐視謁謹賓贈辶逸難響頻恵";

    private static readonly Dictionary<char, string> s_usual = Single.Chunk(2).Select(pair => new string(pair))
        .Concat(Joined.Split(' ')).ToDictionary(form => form[0], form => form[1..]);

    // Unicode counts this blank as a letter. With one of them, a name looks like another player's.
    private const char InvisibleLetter = '\u3164';

    /// <summary>A letter or digit that can be seen and typed.</summary>
    public static bool IsTyped(char letter) => char.IsLetterOrDigit(letter) && letter != InvisibleLetter && !IsPart(letter);

    // Keyboards type Korean, Hebrew and Arabic letters as a whole.
    private static bool IsPart(char letter) => letter
        is (>= '\u1100' and <= '\u11FF') or (>= '\uA960' and <= '\uA97F') or (>= '\uD7B0' and <= '\uD7FF')
        or (>= '\uFB1D' and <= '\uFDFF') or (>= '\uFE70' and <= '\uFEFF') or (>= '\uFFA0' and <= '\uFFDC');

    /// <summary>The same text in usual letters.</summary>
    public static string Replace(string text)
    {
        var usual = new StringBuilder(text.Length);
        foreach (var letter in text)
        {
            var ideograph = letter - FirstIdeograph;
            if (letter is >= FirstWide and <= LastWide) usual.Append((char)(letter - WideDistance));
            else if (ideograph >= 0 && ideograph < Ideographs.Length) usual.Append(Ideographs[ideograph]);
            else if (s_usual.TryGetValue(letter, out var letters)) usual.Append(letters);
            else usual.Append(letter);
        }
        return usual.ToString();
    }
}
