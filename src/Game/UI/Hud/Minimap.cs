using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The round map: the land around one player from above, north up, with an arrow for them and a dot for everybody else.</summary>
public class Minimap : Widget
{
    private const float Diameter = 232, Rim = 6;

    // Metres across what is seen, and across one of the tiles that the land is drawn in. Tiles overlap, or their edges would shine through.
    private const float Seen = 40, Tile = 40, Overlap = 0.2f;
    private const int TilePixels = 256;
    private const float Altitude = 24;
    private const float UnitsPerMetre = Diameter / Seen;

    private readonly Dictionary<(int X, int Z), Sprite> _land = [];
    private Snapshot? _snapshot;
    private int _shown;

    /// <summary>Who stands in the middle; without anybody there is only sea.</summary>
    public Transform? Followed { get; set; }

    /// <summary>Stands for them, and turns with them.</summary>
    public Artwork? Marker { get; set; }

    // Nobody sees the world behind it, so a click here is not meant for that.
    public Minimap() => IsTarget = true;

    protected override float Overhang => 22;

    /// <summary>For <see cref="IslandWarmUp"/>.</summary>
    public static void WarmUp()
    {
        using var snapshot = MakeSnapshot();
        LookAt(snapshot, (0, 0));
        snapshot.WarmUp();
    }

    protected override bool Hits(Vector2 point) => Vector2.Distance(point, Size / 2) <= Diameter / 2;

    protected override void OnDestroy()
    {
        _snapshot?.Dispose();
        foreach (var tile in _land.Values) tile.Texture.Dispose();
    }

    protected override void OnFrame()
    {
        if (Followed == null) return;

        if (Island.IsWhole && FindMissingTile(Followed.Position) is { } missing) DrawTile(missing);

        // Painted anew only when something has moved by a pixel.
        var shown = (int)(Followed.Euler.Y / 4);
        foreach (var player in PlayerCharacter.GetAll())
            shown = HashCode.Combine(shown, (int)(player.Position.X * UnitsPerMetre), (int)(player.Position.Z * UnitsPerMetre));
        if (shown != _shown) Repaint();
        _shown = shown;
    }

    /// <summary>The next one to draw of those in view, beginning with the one below the player.</summary>
    private (int X, int Z)? FindMissingTile(Vector3 middle)
    {
        var own = TileAt(middle.X, middle.Z);
        if (!_land.ContainsKey(own)) return own;

        var first = TileAt(middle.X - Seen / 2, middle.Z - Seen / 2);
        var last = TileAt(middle.X + Seen / 2, middle.Z + Seen / 2);
        for (var x = first.X; x <= last.X; x++)
            for (var z = first.Z; z <= last.Z; z++)
                if (!_land.ContainsKey((x, z))) return (x, z);
        return null;
    }

    private static (int X, int Z) TileAt(float x, float z) => ((int)MathF.Floor(x / Tile), (int)MathF.Floor(z / Tile));

    private static Vector3 MiddleOf((int X, int Z) tile) => new((tile.X + 0.5f) * Tile, 0, (tile.Z + 0.5f) * Tile);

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
        foreach (var (tile, picture) in _land)
            painter.Sprite(picture, Around(PlaceOf(MiddleOf(tile)), (Tile / 2 + Overlap) * UnitsPerMetre), Color.White);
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

    // One in a frame: without a GPU the whole island would stop the game for half a second.
    private void DrawTile((int X, int Z) tile)
    {
        _snapshot ??= MakeSnapshot();
        LookAt(_snapshot, tile);
        _snapshot.Take();
        _land[tile] = new Sprite(new Texture(_snapshot.Sprite.Texture.Picture!.Copy()) { Name = "Map" });
        Repaint();
    }

    // Not from above the player: who comes back into a shop's room stands far over the island at first.
    private static void LookAt(Snapshot snapshot, (int X, int Z) tile) =>
        snapshot.Camera.Transform.SetPose(MiddleOf(tile) with { Y = Altitude }, Angles.FromEuler(90, 0, 0));

    private static Snapshot MakeSnapshot()
    {
        var snapshot = new Snapshot("Map camera", TilePixels);
        var camera = snapshot.Camera;
        camera.IsOrthographic = true;
        camera.HalfHeight = Tile / 2 + Overlap;
        camera.Far = Altitude * 2;
        camera.FocusDistance = Altitude;
        camera.LayerMask = ~(1 << Layers.Player | 1 << Layers.Folk | 1 << Layers.UI);

        // At the low level there may be no GPU. Four samples for each pixel and shaders that nothing else uses would hold up the arrival.
        var isRich = Cameras.Quality.HasRichLight;
        camera.OwnQuality = camera.OwnQuality!.Value with { HasSamples = isRich, HasRichLight = isRich };
        return snapshot;
    }
}
