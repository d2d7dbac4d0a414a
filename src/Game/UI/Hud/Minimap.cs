using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The round map: the land around one player from above, north up, with an arrow for them and a dot for everybody else.</summary>
public class Minimap : Widget
{
    private const float Diameter = 232, Rim = 6;

    // Metres across what is seen and across what is drawn. Walking only shifts the picture, until its edge would show. It is as wide as the
    // island with a rim of sea, since to draw it anew stops the game for a moment.
    private const float Seen = 40, Drawn = 160;
    private const float Altitude = 24;
    private const float UnitsPerMetre = Diameter / Seen;

    private Snapshot? _land;
    private Vector3 _drawnAround;
    private int _shown;

    /// <summary>Who stands in the middle; without anybody there is only sea.</summary>
    public Transform? Followed { get; set; }

    /// <summary>Stands for them, and turns with them.</summary>
    public Artwork? Marker { get; set; }

    // Nobody sees the world behind it, so a click here is not meant for that.
    public Minimap() => IsTarget = true;

    protected override float Overhang => 22;

    protected override bool Hits(Vector2 point) => Vector2.Distance(point, Size / 2) <= Diameter / 2;

    protected override void OnDestroy() => _land?.Dispose();

    protected override void OnFrame()
    {
        if (Followed == null) return;

        if (Island.IsWhole && (_land == null || !IsInReach(_drawnAround))) DrawLand(FindMiddle());

        // Painted anew only when something has moved by a pixel.
        var shown = (int)(Followed.Euler.Y / 4);
        foreach (var player in PlayerCharacter.GetAll())
            shown = HashCode.Combine(shown, (int)(player.Position.X * UnitsPerMetre), (int)(player.Position.Z * UnitsPerMetre));
        if (shown != _shown) Repaint();
        _shown = shown;
    }

    /// <summary>A picture around that point has everything that is to be seen.</summary>
    private bool IsInReach(Vector3 middle)
    {
        var way = Vector3.Abs(Followed!.Position - middle);
        return MathF.Max(way.X, way.Z) <= (Drawn - Seen) / 2;
    }

    private Vector3 FindMiddle()
    {
        var island = MakeGrid.current!;
        var middle = new Vector3(island.rows / 2f, 0, island.columns / 2f);
        return IsInReach(middle) ? middle : Followed!.Position;
    }

    protected override Vector2 OnMeasure(float room) => new(Diameter);

    protected override void OnPaint(Painter painter)
    {
        var middle = Size / 2;
        painter.Disc(middle + new Vector2(0, 5), Diameter / 2, Palette.Rim);
        painter.Disc(middle, Diameter / 2 - 1, Palette.Sea);
        if (Followed != null) PaintAround(painter, Followed);
        painter.Circle(middle, (Diameter - Rim) / 2, Rim, Palette.Milk);

        painter.Disc(middle with { Y = 6 }, 18, Palette.Milk);
        painter.Text("N", TextStyle.SmallButton, new Rect(0, -12, Size.X, 36), Palette.Ink, TextAlign.Center);
    }

    private void PaintAround(Painter painter, Transform own)
    {
        Vector2 PlaceOf(Vector3 world) => Size / 2 + new Vector2(world.X - own.Position.X, own.Position.Z - world.Z) * UnitsPerMetre;

        var saved = painter.Canvas.Save();
        painter.Clip(new Rect(2, 2, Diameter - 4, Diameter - 4), Diameter / 2 - 2);
        if (_land != null) painter.Sprite(_land.Sprite, Around(PlaceOf(_drawnAround), Drawn / 2 * UnitsPerMetre), Color.White);
        foreach (var player in PlayerCharacter.GetAll())
        {
            if (player.Transform == own) continue;

            painter.Disc(PlaceOf(player.Position), 8, Palette.Ink);
            painter.Disc(PlaceOf(player.Position), 5.5f, Color.White);
        }

        painter.Canvas.RotateDegrees(own.Euler.Y, Size.X / 2, Size.Y / 2);
        if (Marker != null) painter.Artwork(Marker, Around(Size / 2, 16));
        painter.Canvas.RestoreToCount(saved);
    }

    private static Rect Around(Vector2 middle, float radius) => new Rect(middle.X, middle.Y, 0, 0).Grown(radius);

    private void DrawLand(Vector3 around)
    {
        _land ??= new Snapshot("Map camera", 1024);
        var camera = _land.Camera;
        camera.IsOrthographic = true;
        camera.HalfHeight = Drawn / 2;
        camera.Far = Altitude * 2;
        camera.FocusDistance = Altitude;
        camera.LayerMask = ~(1 << Layers.Player | 1 << Layers.Folk | 1 << Layers.UI);

        // At the low level there may be no GPU. Four samples for each pixel and shaders that nothing else uses would hold up the arrival.
        var isRich = Cameras.Quality.HasRichLight;
        camera.OwnQuality = camera.OwnQuality!.Value with { HasSamples = isRich, HasRichLight = isRich };

        // Not above the player: who comes back into a shop's room stands far over the island at first.
        camera.Transform.SetPose(around with { Y = Altitude }, Angles.FromEuler(90, 0, 0));
        _land.Take();
        _drawnAround = around;
        Repaint();
    }
}
