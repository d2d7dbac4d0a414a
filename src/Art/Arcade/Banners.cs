/*
 * Produces, for each language edition, the banner pictures, a JSON manifest that lists them and an
 * HTML page with a section per banner. The constructor registers the outputs as functions, and the
 * family runs them to draw or write. The files refer to each other by name: the manifest points to
 * the pictures and to a section of the page, and the page shows the same pictures. Those names are
 * built from the banner's Name and the edition's Suffix in several places, which must stay alike.
 */
using System.Text.Json;
using Quorrin.Art.Workshop;
using SkiaSharp;
using static Quorrin.Art.Arcade.Brush;

namespace Quorrin.Art.Arcade;

/// <summary>What a content host needs to announce the events: pictures, their manifest, and the page that a click opens.</summary>
public sealed class Banners : Family
{
    /// <summary>
    /// Name goes into file names and page anchors and is not translated. Emblem draws around the
    /// point (0, 0), and Paint moves the canvas to the right place first.
    /// </summary>
    private sealed record Banner(string Name, string Title, string[] Lines, string Color, Action<SKCanvas> Emblem);

    /// <param name="Suffix">Ends the names of its files.</param>
    private sealed record Edition(string Code, string Suffix, string Season, string More, string Heading, string About, Banner[] Banners);

    // The last banner lies on top.
    private static readonly Edition s_english = new("en", "", "THIS SEASON", "Read more", "What is on in Quorrin",
        "A season lasts four weeks. With the next one the calendar, the hunt and the event shop begin anew.",
    [
        new("arcade", "Arcade", ["Four lucky machines.", "Your first turns are free."], "C93C72", Capsules),
        new("diamonds", "Diamond hunt", ["Seven are hidden on the island.", "Ask at the stand on the square."], "0B7A86", Diamond),
        new("check_in", "Daily check-in", ["Points for every day you come,", "a present for every full week."], "6F49C4", Stars),
    ]);

    /// <summary>
    /// Takes name, colour and emblem from the English banners by position, so reordering those
    /// would put the texts on the wrong pictures. Static fields are set in the order they are
    /// written, so s_english has to stay above this one; otherwise it would still be null here.
    /// </summary>
    private static readonly Edition s_vietnamese = new("vi", "_vi", "MÙA NÀY", "Xem thêm", "Sự kiện ở Quorrin",
        "Mỗi mùa dài bốn tuần. Sang mùa mới, lịch điểm danh, cuộc săn và cửa hàng sự kiện bắt đầu lại.",
    [
        s_english.Banners[0] with { Title = "Khu trò chơi", Lines = ["Bốn cỗ máy may mắn.", "Những lượt đầu được miễn phí."] },
        s_english.Banners[1] with { Title = "Săn kim cương", Lines = ["Bảy viên được giấu trên đảo.", "Hãy hỏi quầy ở quảng trường."] },
        s_english.Banners[2] with { Title = "Điểm danh", Lines = ["Mỗi ngày ghé thăm đều có điểm,", "đủ một tuần thì có quà."] },
    ]);

    public Banners()
    {
        Add(s_english);
        Add(s_vietnamese);
    }

    /// <summary>
    /// The empty suffix leaves the English names plain, as in banner_arcade, while the Vietnamese
    /// one gives banner_arcade_vi. Two editions with the same suffix would claim the same names.
    /// </summary>
    private void Add(Edition edition)
    {
        foreach (var banner in edition.Banners)
            AddPicture($"banner_{banner.Name}{edition.Suffix}", 900, 500, canvas => Paint(canvas, edition, banner));
        // The keys of the JSON are the member names of the anonymous type in Manifest, written as
        // they stand, so renaming a member there changes the format.
        AddText($"images-manifest{edition.Suffix}", ".json", () => Manifest(edition));
        AddText($"banner_page{edition.Suffix}", ".html", () => Page(edition));
    }

    /// <summary>
    /// Draws from back to front on 900 by 500: background, rays, disc, texts, button, emblem. The
    /// texts stay on the left, and the right side is centred on (716, 250).
    /// </summary>
    private static void Paint(SKCanvas canvas, Edition edition, Banner banner)
    {
        var color = Of(banner.Color);
        canvas.DrawPaint(Run(0, 0, 900, 500, color.Toned(-0.15f), color.Toned(0.12f)));
        canvas.Rays(716, 250, 900, 16, Flat(SKColors.White.WithAlpha(18)));
        canvas.DrawCircle(716, 250, 150, Flat(SKColors.White.WithAlpha(36)));
        canvas.Write(edition.Season, 56, 130, 22, Of("FFDF93"));
        canvas.Write(banner.Title, 54, 208, 68, SKColors.White);
        // Baselines are 40 apart, at 268 and 308 for two lines. A third would sit at 348, only 8
        // above the button's edge.
        foreach (var (line, text) in banner.Lines.Index())
            canvas.Write(text, 56, 268 + line * 40, 28, SKColors.White);

        canvas.Plate(56, 356, 220, 60, 22, Of("FFC63D"));
        canvas.Write(edition.More, 102, 396, 25, Of("27304F"));
        // Must come after the texts and the button, because it shifts whatever is drawn later. An
        // emblem may also turn the canvas, as Stars does, and nothing restores it, so the emblem
        // is the last step.
        canvas.Translate(716, 250);
        banner.Emblem(canvas);
    }

    private static void Capsules(SKCanvas canvas)
    {
        // Steps of 72 degrees close the circle after five balls, and a sixth would land on the
        // first. The extra 10 degrees turn the ring a little out of line.
        for (var i = 0; i < Sweets.Length; i++)
        {
            var place = Polar(0, 6, 86, i * 72 + 10);
            canvas.Ball(place.X, place.Y, 54, Of(Sweets[i]));
        }

        // Drawn last, so that it covers the middle where the balls meet.
        canvas.Star(0, 8, 58);
    }

    /// <summary>
    /// The facets are SVG paths that share their corners: the top edge at -96, the widest line at
    /// -30 and the tip at 118. Moving a corner means changing it in each facet that touches it, or
    /// a gap opens; (-42, -30) alone occurs in five.
    /// </summary>
    private static void Diamond(SKCanvas canvas)
    {
        (string Facet, string Color)[] facets =
        [
            ("M-124 -30L-70 -96L-42 -30Z", "A8ECFA"), ("M-70 -96H0L-42 -30Z", "E4FBFF"), ("M0 -96L42 -30H-42Z", "FFFFFF"),
            ("M0 -96H70L42 -30Z", "BFF2FC"), ("M70 -96L124 -30H42Z", "7FDAF2"), ("M-124 -30H-42L0 118Z", "6FD2EE"),
            ("M-42 -30H42L0 118Z", "B4EEFA"), ("M42 -30H124L0 118Z", "45B4DE"),
        ];
        foreach (var (facet, color) in facets)
            canvas.Path(facet, Flat(Of(color)));
        canvas.Star(112, -112, 24);
        canvas.Star(-110, 84, 18);
    }

    /// <summary>
    /// A calendar sheet: the second plate forms its coloured head, and two short strokes cross the
    /// upper edge at -112 as rings. The turn comes first so that the sheet tilts as a whole.
    /// </summary>
    private static void Stars(SKCanvas canvas)
    {
        canvas.RotateDegrees(6);
        canvas.Plate(-112, -112, 224, 224, 34, Of("FFFDF8"));
        canvas.Plate(-112, -112, 224, 56, 26, Of("F0648C"));
        canvas.Path("M-56 -128V-96M56 -128V-96", Pen(Of("FFF2DC"), 16));
        canvas.Star(0, 36, 64);
    }

    // Addresses count from the manifest's own, so the folder works on any host.
    private static string Manifest(Edition edition) => JsonSerializer.Serialize(new
    {
        banners = edition.Banners.Select(banner => new
        {
            downloadUri = $"banner_{banner.Name}{edition.Suffix}.png",
            externalUrl = $"banner_page{edition.Suffix}.html#{banner.Name}",
            showOnPC = true,
            showOnMobile = true,
        }),
    });

    /// <summary>
    /// Lists the banners in reverse, so the one on top of the stack comes first on the page. With a
    /// single $ before the quotes a brace starts an inserted value, so a style sheet with braces
    /// would need $$ and doubled braces around the values.
    /// </summary>
    private static string Page(Edition edition) => $"""
        <!doctype html>
        <html lang="{edition.Code}">
        <meta charset="utf-8">
        <title>{edition.Heading}</title>
        <body style="max-width: 720px; margin: 48px auto; font: 20px/1.5 sans-serif; color: #27304F; background: #F8F2E7">
        <h1>{edition.Heading}</h1>
        <p>{edition.About}</p>
        {string.Join('\n', edition.Banners.Reverse().Select(banner => Section(edition, banner)))}
        </body>
        </html>
        """;

    /// <summary>
    /// The id is what the manifest's link names after the #. It stays the same in both languages,
    /// because the translations keep the English Name.
    /// </summary>
    private static string Section(Edition edition, Banner banner) => $"""
        <h2 id="{banner.Name}">{banner.Title}</h2>
        <p>{string.Join(' ', banner.Lines)}</p>
        <img src="banner_{banner.Name}{edition.Suffix}.png" alt="" style="width: 100%; border-radius: 24px">
        """;
}
