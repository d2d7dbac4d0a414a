/*
 * Draws the flat pictures of the machines, their moving parts and the prizes, and registers them
 * in the constructor with a name, a size and a method that draws on a canvas. The methods paint
 * from back to front with the helpers of Brush, so later shapes hide the edges of earlier ones.
 * Some things are split into pictures that share one set of coordinates, such as back and front or
 * left and right, and these must be changed together. Several methods leave a clip or a turn on
 * the canvas, so a picture needs a canvas in its initial state.
 */
using Quorrin.Art.Workshop;
using SkiaSharp;
using static Quorrin.Art.Arcade.Brush;

namespace Quorrin.Art.Arcade;

/// <summary>
/// The pictures that the machines' screens are put together from. One pixel is one canvas unit, but for capsules and eggs.
/// </summary>
public sealed class MachineParts : Family
{
    private const string EggOutline = "M128 10C186 10 224 100 224 156C224 212 182 246 128 246C74 246 32 212 32 156C32 100 70 10 128 10Z";
    /// <summary>
    /// The upper part of the picture down to a zigzag between y = 116 and 146. Both halves of an
    /// egg are cut with this one path, so their edges fit.
    /// </summary>
    private const string AboveCrack = "M0 0H256V134L212 118L186 146L156 116L128 146L100 116L70 146L44 118L0 134Z";

    private static readonly SKColor s_violet = Of("7450C8");
    private static readonly SKColor s_gold = Of("FFC63D");
    private static readonly SKColor s_red = Of("E5484A");
    private static readonly SKColor s_steel = Of("B4BCCB");

    public MachineParts()
    {
        AddPicture("card_slot_machine", 600, 750, canvas => Card(canvas, Of("C9B3F7"), Of("4F3096")));
        AddPicture("card_prize_wheel", 600, 750, canvas => Card(canvas, Of("FFD983"), Of("A85C08")));
        AddPicture("card_candy_machine", 600, 750, canvas => Card(canvas, Of("FFBDB8"), Of("B02E33")));
        AddPicture("card_egg_grab_machine", 600, 750, canvas => Card(canvas, Of("A9E4D8"), Of("0B6C72")));
        AddPicture("arcade_ticket", 160, 120, Ticket);
        AddPicture("prize_rays", 512, 512, canvas => Glory(canvas, s_gold));
        AddPicture("prize_dust", 512, 512, canvas => Glory(canvas, Of("C9C2D6")));

        AddPicture("slot_front", 720, 780, SlotFront);
        AddPicture("slot_knob", 72, 72, canvas => canvas.Ball(36, 36, 34, s_red));
        AddPicture("wheel_face", 640, 640, WheelFace);
        AddPicture("wheel_pointer", 96, 104, WheelPointer);
        AddPicture("candy_back", 560, 800, CandyBack);
        AddPicture("candy_front", 560, 800, CandyFront);
        AddPicture("candy_knob", 140, 140, CandyKnob);
        AddPicture("crane_cabinet", 720, 780, CraneCabinet);
        AddPicture("crane_front", 720, 780, CraneFront);
        AddPicture("crane_claw", 140, 130, Claw);

        // The index goes into the names, so the order of Sweets decides which colour a number
        // means. Halves keep the full 256-unit size and so need no offset to lie together.
        foreach (var (look, color) in Sweets.Select(Of).Index())
        {
            AddPicture($"capsule_{look}", 256, 256, canvas => Capsule(canvas, color, new SKRect(0, 0, 256, 256)));
            AddPicture($"capsule_{look}_left", 256, 256, canvas => Capsule(canvas, color, new SKRect(0, 0, 128, 256)));
            AddPicture($"capsule_{look}_right", 256, 256, canvas => Capsule(canvas, color, new SKRect(128, 0, 256, 256)));
            AddPicture($"prize_egg_{look}", 256, 256, canvas => Egg(canvas, color, look, null));
            AddPicture($"prize_egg_{look}_up", 256, 256, canvas => Egg(canvas, color, look, SKClipOperation.Intersect));
            AddPicture($"prize_egg_{look}_down", 256, 256, canvas => Egg(canvas, color, look, SKClipOperation.Difference));
        }
    }

    private static void Card(SKCanvas canvas, SKColor light, SKColor dark)
    {
        canvas.DrawRoundRect(0, 10, 600, 740, 54, 54, Flat(dark.Toned(-0.3f)));
        canvas.DrawRoundRect(0, 0, 600, 740, 54, 54, Flat(light.Toned(0.55f)));
        // From here on the drawing is kept 10 units inside the card, which leaves the pale rim.
        canvas.ClipRoundRect(new SKRoundRect(new SKRect(10, 10, 590, 730), 45), antialias: true);
        canvas.DrawColor(light);
        canvas.Rays(300, 310, 700, 14, Flat(light.Toned(0.32f)));
        canvas.Shadow(300, 566, 170);
        canvas.DrawRect(0, 612, 600, 140, Flat(dark));
    }

    private static void Ticket(SKCanvas canvas)
    {
        canvas.RotateDegrees(-14, 80, 60);
        canvas.Plate(14, 24, 132, 68, 10, Of("FF9457"));
        // Clear removes what is already there, so the notches at the plate's two ends must come
        // after it.
        foreach (var x in new[] { 14, 146 })
            canvas.DrawCircle(x, 60, 11, new SKPaint { BlendMode = SKBlendMode.Clear, IsAntialias = true });
        canvas.Path("M42 36V46M42 55V65M42 74V84M118 36V46M118 55V65M118 74V84", Pen(Of("FFF2DC"), 4));
        canvas.Star(80, 62, 23);
    }

    private static void Glory(SKCanvas canvas, SKColor color)
    {
        // The gradient is fully transparent from 250 outwards, so the straight outer edges of the
        // rays, about 258 from the middle, don't show.
        var fading = SKShader.CreateRadialGradient(
            new(256, 256), 250, [color, color.WithAlpha(150), color.WithAlpha(0)], SKShaderTileMode.Clamp);
        canvas.Rays(256, 256, 260, 12, new SKPaint { Shader = fading, IsAntialias = true });
    }

    /// <summary>The reels show through three openings of 210 x 300, the first at (37, 236) and 218 apart.</summary>
    private static void SlotFront(SKCanvas canvas)
    {
        canvas.Shadow(360, 752, 350);
        canvas.Plate(30, 690, 660, 56, 22, s_violet.Toned(-0.2f));
        canvas.Plate(60, 600, 600, 100, 20, s_violet.Toned(-0.1f));
        canvas.Plate(8, 160, 704, 420, 44, s_violet);
        canvas.Plate(40, 24, 640, 160, 56, Of("EC6A9C"));
        canvas.Plate(0, 566, 720, 56, 26, s_violet.Toned(0.12f));
        canvas.Hole(230, 646, 260, 44, 16);
        canvas.Star(360, 108, 58);
        canvas.Star(250, 110, 32);
        canvas.Star(470, 110, 32);
        canvas.DrawRoundRect(20, 219, 680, 334, 32, 32, Flat(s_gold));
        canvas.Hole(28, 227, 664, 318, 26);

        var shade = Of("2C1F5A");
        for (var reel = 0; reel < 3; reel++)
        {
            var glass = Run(
                0, 236, 0, 536, shade.WithAlpha(190), shade.WithAlpha(24), shade.WithAlpha(0), shade.WithAlpha(24), shade.WithAlpha(190));
            // Src replaces the pixels instead of blending with them. The dark hole thus becomes
            // see-through, with an alpha of 190 at the top and bottom and 0 in the middle;
            // blended, it would stay solid.
            glass.BlendMode = SKBlendMode.Src;
            canvas.DrawRoundRect(37 + reel * 218, 236, 210, 300, 18, 18, glass);
        }

        canvas.Path("M18 368L48 386L18 404ZM702 368L672 386L702 404Z", Flat(s_red));
    }

    private static void WheelFace(SKCanvas canvas)
    {
        // Arcs count from the right, so the top is -90, and another -22.5 centres the first
        // segment there. The 45 degrees suit a list of eight.
        for (var segment = 0; segment < Segments.Length; segment++)
            canvas.DrawArc(new SKRect(6, 6, 634, 634), segment * 45 - 112.5f, 45, true, Flat(Of(Segments[segment])));
        // A second pass, as a segment drawn later would cover half of a line. Polar counts from
        // the top, so the borders lie at 22.5, 67.5 and so on.
        for (var segment = 0; segment < Segments.Length; segment++)
            canvas.DrawLine(new(320, 320), Polar(320, 320, 312, segment * 45 + 22.5f), Pen(SKColors.White.WithAlpha(170), 3));

        canvas.DrawCircle(320, 320, 58, Flat(Of("D98F12")));
        canvas.DrawCircle(320, 320, 54, Flat(s_gold));
        canvas.DrawCircle(320, 320, 39, Flat(s_gold.Toned(0.45f)));
    }

    private static void WheelPointer(SKCanvas canvas)
    {
        const string outline = "M16 12H80L48 84Z";
        // Shifts add up: 8 down for the dark copy, then 8 back up for the bright one, so that the
        // ball is drawn unshifted.
        foreach (var (drop, color) in new[] { (8, s_red.Toned(-0.4f)), (-8, s_red) })
        {
            canvas.Translate(0, drop);
            canvas.Path(outline, Flat(color));
            canvas.Path(outline, Pen(color, 14));
        }

        canvas.Ball(48, 28, 10, Of("FFE3DC"));
    }

    /// <summary>The globe has its middle at (280, 280) and a radius of 215.</summary>
    private static void CandyBack(SKCanvas canvas)
    {
        canvas.Shadow(280, 778, 260);
        // Shaded as if the radius were 260, so that the rim stops at about 88 percent of the
        // gradient, short of the darkest tone.
        canvas.DrawCircle(280, 280, 215, Bulging(280, 280, 260, Of("D8EEF7")));
    }

    private static void CandyFront(SKCanvas canvas)
    {
        // Same circle as in CandyBack; only its outline is drawn, so what lies between the two
        // pictures shows through.
        canvas.DrawCircle(280, 280, 215, Pen(Of("9CCBE0"), 7));
        canvas.DrawArc(new SKRect(94, 94, 466, 466), 196, 44, false, Pen(SKColors.White.WithAlpha(200), 18));
        canvas.DrawArc(new SKRect(94, 94, 466, 466), 180, 5, false, Pen(SKColors.White.WithAlpha(200), 18));
        canvas.Ball(280, 30, 24, s_gold);
        canvas.Plate(180, 44, 200, 46, 23, s_red);

        canvas.Path("M120 490H440L484 740H76Z", Run(76, 0, 484, 0, s_red.Toned(-0.1f), s_red.Toned(0.22f), s_red, s_red.Toned(-0.35f)));
        canvas.Plate(56, 732, 448, 36, 18, s_red.Toned(-0.1f));
        canvas.Plate(98, 458, 364, 42, 21, s_gold);
        canvas.DrawCircle(280, 584, 70, Flat(s_red.Toned(-0.35f)));
        canvas.DrawRoundRect(218, 660, 124, 76, 26, 26, Flat(s_gold));
        canvas.Hole(226, 668, 108, 68, 20);
        canvas.Star(160, 600, 24);
        canvas.Star(400, 600, 24);
    }

    private static void CandyKnob(SKCanvas canvas)
    {
        canvas.DrawCircle(70, 70, 66, Bulging(70, 70, 80, s_gold));
        canvas.DrawCircle(70, 70, 53, Pen(s_gold.Toned(-0.2f), 3));
        canvas.Plate(12, 52, 116, 30, 15, Of("FFF2DC"));
    }

    /// <summary>The glass case reaches from (44, 130) to (676, 570); the chute is its left end.</summary>
    private static void CraneCabinet(SKCanvas canvas)
    {
        canvas.Shadow(360, 756, 352);
        // Larger than the glass case, so that the posts, roof and base of CraneFront overlap its
        // edges.
        canvas.DrawRect(30, 110, 660, 480, Run(0, 130, 0, 570, Of("A5DDD8"), Of("EAF9F1")));
        for (var stripe = 0; stripe < 8; stripe++)
            canvas.DrawRect(60 + stripe * 80, 130, 40, 440, Flat(SKColors.White.WithAlpha(46)));
        canvas.DrawRect(44, 470, 116, 110, Run(0, 470, 0, 570, Of("3B3068").WithAlpha(0), Of("191333")));
        canvas.DrawRoundRect(160, 532, 530, 60, 14, 14, Flat(Of("F3DFB0")));
        canvas.Path("M40 152H680", Pen(s_steel.Toned(-0.25f), 14));
    }

    private static void CraneFront(SKCanvas canvas)
    {
        var teal = Of("22A39C");
        // The glare comes first, so that its ends at y = 130 and 570 go under the roof and the
        // base.
        canvas.Path("M470 130H560L330 570H240ZM580 130H606L376 570H350Z", Flat(SKColors.White.WithAlpha(34)));
        canvas.DrawRoundRect(44, 452, 118, 130, 10, 10, Flat(SKColors.White.WithAlpha(60)));
        canvas.Path("M44 452H160V570", Pen(SKColors.White, 6));
        canvas.Plate(16, 110, 30, 470, 10, teal);
        canvas.Plate(674, 110, 30, 470, 10, teal);
        canvas.Plate(0, 20, 720, 108, 40, Of("FF9C4D"));
        canvas.Plate(4, 566, 712, 180, 30, teal);
        canvas.DrawRoundRect(40, 606, 134, 112, 26, 26, Flat(s_gold));
        canvas.Hole(48, 614, 118, 96, 20);
        for (var star = 0; star < 3; star++)
            canvas.Star(320 + star * 120, 664, star == 1 ? 46 : 32);
    }

    private static void Claw(SKCanvas canvas)
    {
        const string fingers = "M70 26L18 62L34 120M70 26L122 62L106 120";
        // The dark stroke is 15 wide and the light one 8, which leaves a dark border of 3.5 on
        // both sides.
        canvas.Path(fingers, Pen(s_steel.Toned(-0.45f), 15));
        canvas.Path(fingers, Pen(s_steel, 8));
        canvas.Ball(70, 26, 24, s_red);
    }

    private static void Capsule(SKCanvas canvas, SKColor color, SKRect part)
    {
        // The shading is laid out for the whole capsule whatever the part, so two halves match at
        // x = 128. The seam from 121 to 135 gives 7 units to either.
        canvas.ClipRect(part);
        canvas.DrawCircle(128, 128, 122, Bulging(128, 128, 122, color));
        canvas.DrawArc(new SKRect(6, 6, 250, 250), -90, 180, true, Bulging(128, 128, 150, color.Toned(0.72f)));
        canvas.DrawRoundRect(121, 3, 14, 250, 7, 7, Flat(color.Toned(-0.18f)));
        canvas.Shine(128, 128, 122);
    }

    private static void Egg(SKCanvas canvas, SKColor color, int look, SKClipOperation? half)
    {
        // Clips add up, so this leaves the egg's part above the crack with Intersect and below it
        // with Difference; null keeps the whole egg.
        if (half is { } operation) canvas.ClipPath(SKPath.ParseSvgPathData(AboveCrack), operation, antialias: true);
        canvas.ClipPath(SKPath.ParseSvgPathData(EggOutline), antialias: true);
        canvas.DrawPaint(Bulging(128, 140, 124, color));

        var cream = Of("FFF6E2").WithAlpha(225);
        if (look % 2 == 0) canvas.Path("M20 96Q128 132 236 96M20 178Q128 218 236 178", Pen(cream, 17));
        // Even looks get small dots that follow the bands, with y going 144, 150, 156, 150, 144.
        // Odd ones get large dots without bands, in turn at y = 110 and 186.
        for (var dot = 0; dot < 5; dot++)
            canvas.DrawCircle(
                44 + dot * 42, look % 2 == 0 ? 156 - MathF.Abs(dot - 2) * 6 : 110 + dot % 2 * 76, look % 2 == 0 ? 8 : 17, Flat(cream));
        canvas.Shine(134, 118, 104);
    }
}
