using System.Text.Json;
using Quorrin.Art.Workshop;
using SkiaSharp;
using static Quorrin.Art.Arcade.Brush;

namespace Quorrin.Art.Arcade;

/// <summary>What a content host needs to announce the events: pictures, their manifest, and the page that a click opens.</summary>
public sealed class Banners : Family
{
    private sealed record Banner(string Name, string Title, string[] Lines, string Color, Action<SKCanvas> Emblem);

    // The last one lies on top.
    private static readonly Banner[] s_all =
    [
        new("arcade", "Arcade", ["Four lucky machines.", "Your first turns are free."], "C93C72", Capsules),
        new("diamonds", "Diamond hunt", ["Seven are hidden on the island.", "Ask at the stand on the square."], "0B7A86", Diamond),
        new("check_in", "Daily check-in", ["Points for every day you come,", "a present for every full week."], "6F49C4", Stars),
    ];

    public Banners()
    {
        foreach (var banner in s_all)
            AddPicture($"banner_{banner.Name}", 900, 500, canvas => Paint(canvas, banner));
        AddText("images-manifest", ".json", Manifest);
        AddText("banner_page", ".html", Page);
    }

    private static void Paint(SKCanvas canvas, Banner banner)
    {
        var color = Of(banner.Color);
        canvas.DrawPaint(Run(0, 0, 900, 500, color.Toned(-0.15f), color.Toned(0.12f)));
        canvas.Rays(716, 250, 900, 16, Flat(SKColors.White.WithAlpha(18)));
        canvas.DrawCircle(716, 250, 150, Flat(SKColors.White.WithAlpha(36)));
        canvas.Write("THIS SEASON", 56, 130, 22, Of("FFDF93"));
        canvas.Write(banner.Title, 54, 208, 68, SKColors.White);
        foreach (var (line, text) in banner.Lines.Index())
            canvas.Write(text, 56, 268 + line * 40, 28, SKColors.White);

        canvas.Plate(56, 356, 220, 60, 22, Of("FFC63D"));
        canvas.Write("Read more", 102, 396, 25, Of("27304F"));
        canvas.Translate(716, 250);
        banner.Emblem(canvas);
    }

    private static void Capsules(SKCanvas canvas)
    {
        for (var i = 0; i < Sweets.Length; i++)
        {
            var place = Polar(0, 6, 86, i * 72 + 10);
            canvas.Ball(place.X, place.Y, 54, Of(Sweets[i]));
        }

        canvas.Star(0, 8, 58);
    }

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

    private static void Stars(SKCanvas canvas)
    {
        canvas.RotateDegrees(6);
        canvas.Plate(-112, -112, 224, 224, 34, Of("FFFDF8"));
        canvas.Plate(-112, -112, 224, 56, 26, Of("F0648C"));
        canvas.Path("M-56 -128V-96M56 -128V-96", Pen(Of("FFF2DC"), 16));
        canvas.Star(0, 36, 64);
    }

    // Addresses count from the manifest's own, so the folder works on any host.
    private static string Manifest() => JsonSerializer.Serialize(new
    {
        banners = s_all.Select(banner => new
        {
            downloadUri = $"banner_{banner.Name}.png",
            externalUrl = $"banner_page.html#{banner.Name}",
            showOnPC = true,
            showOnMobile = true,
        }),
    });

    private static string Page() => $"""
        <!doctype html>
        <html lang="en">
        <meta charset="utf-8">
        <title>What is on in Quorrin</title>
        <body style="max-width: 720px; margin: 48px auto; font: 20px/1.5 sans-serif; color: #27304F; background: #F8F2E7">
        <h1>What is on in Quorrin</h1>
        <p>A season lasts four weeks. With the next one the calendar, the hunt and the event shop begin anew.</p>
        {string.Join('\n', s_all.Reverse().Select(Section))}
        </body>
        </html>
        """;

    private static string Section(Banner banner) => $"""
        <h2 id="{banner.Name}">{banner.Title}</h2>
        <p>{string.Join(' ', banner.Lines)}</p>
        <img src="banner_{banner.Name}.png" alt="" style="width: 100%; border-radius: 24px">
        """;
}
