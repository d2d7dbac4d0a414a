/*
 * Previews the next mark on a clear sheet of its own, so the canvas texture stays untouched. The
 * painter sets Mark, then Draw compares it with the one drawn last and, if they differ, wipes the
 * old mark and presses the new one. The list of areas carries over from one drawing to the next,
 * so only the pixels that were touched get wiped.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>A clear sheet over the flat canvas, on which lies the mark that the next click leaves.</summary>
public class BrushCursor : Script
{
    private const int Side = LiveryCreator.CanvasSide;

    private readonly List<Rect> _areas = [];
    private SpriteRenderer _renderer = null!;
    private Texture? _sheet;
    private Mark? _drawn;

    public Color Color { get; set; } = Color.White;

    /// <summary>Null beside the model.</summary>
    public Mark? Mark { get; set; }

    /// <summary>The texture coordinate below the pointer.</summary>
    public Vector2 Spot { get; set; }

    public static BrushCursor AddTo(SceneObject canvas, string name)
    {
        var cursor = new SceneObject(name, canvas) { Layer = Layers.PaintingCursor }.Add<BrushCursor>();
        cursor._renderer = cursor.Object.Add<SpriteRenderer>();
        return cursor;
    }

    /// <param name="changed">Gets the areas of the canvas that look different from now on.</param>
    public void Draw(PaintSurface surface, bool isSeen, List<Rect> changed)
    {
        var mark = isSeen ? Mark : null;
        if (mark == _drawn) return;

        _drawn = mark;
        _renderer.Enabled = mark != null;
        // Comes before the press, since it wipes the old areas and empties the list that the press
        // fills.
        Clear(changed);
        if (mark == null) return;

        _sheet ??= AddSheet();
        _sheet.Apply(surface.Press(mark.Value, _sheet.Picture!, isPreview: true, _areas));
        foreach (var area in _areas) PaintSurface.AddArea(changed, area);
    }

    protected override void OnDestroy() => _sheet?.Dispose();

    private void Clear(List<Rect> changed)
    {
        foreach (var area in _areas)
        {
            // Rows lie one after another: an area at X 10, Y 3 with width 5 clears five pixels
            // from 3 * Side + 10.
            for (var y = (int)area.Y; y < area.Bottom; y++) _sheet!.Picture!.Pixels.Slice(y * Side + (int)area.X, (int)area.Width).Clear();
            _sheet!.Apply(area);
            PaintSurface.AddArea(changed, area);
        }

        _areas.Clear();
    }

    private Texture AddSheet()
    {
        var sheet = new Texture(new Picture(Side, Side)) { HasSmallCopies = false };
        // Side pixels at Side to the metre make the sheet one metre wide.
        _renderer.Sprite = new Sprite(sheet) { PixelsPerMetre = Side };
        return sheet;
    }
}
