using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>A pale band at the top of the screen, which gives the slanted view its depth. It leaves when the camera looks down.</summary>
public sealed class HorizonHaze : Widget
{
    /// <summary>Of <see cref="Material"/>: how far the band has come down, as a negative percentage of the screen's height.</summary>
    public const string Offset = "_YOffset";

    private const int Steps = 64;
    private const float Strength = 0.3f, UnitsInPercent = 10.8f;

    private readonly Texture _fade = MakeFade();
    private Sprite? _sprite;

    public Material Material { get; } = new("Horizon haze", MaterialKind.Effect);

    public static HorizonHaze AddTo(Widget screen)
    {
        var haze = screen.AddWidget<HorizonHaze>("Haze").At(Spot.Top);
        haze.MinAnchor = new(0, 1);
        haze.MaxAnchor = new(1, 1);
        haze.ExtraSize = default;
        return haze;
    }

    protected override void OnLateFrame() => ExtraSize = new(0, MathF.Round(MathF.Max(0, -Material.GetNumber(Offset)) * UnitsInPercent));
    protected override void OnDestroy() => _fade.Dispose();

    protected override void OnPaint(Painter painter) =>
        painter.Sprite(_sprite ??= new(_fade), new(0, 0, Size.X, Size.Y), Color.White, keepsShape: false);

    private static Texture MakeFade()
    {
        var picture = new Picture(1, Steps);
        for (var y = 0; y < Steps; y++) picture[0, y] = Color.Parse("E4F3FF").WithAlpha(Strength * y * y / (Steps * Steps));
        return new(picture) { Name = "Haze" };
    }
}
