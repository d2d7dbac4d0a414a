using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>What the map editor remembers of the grid: its map from above, its zoom, and what was just painted.</summary>
public sealed class EditedGrid : Script
{
    private const float FarthestZoom = 80;

    // Each zoom beyond one of these wakes one more ring of chunks.
    private static readonly float[] s_zoomStages = [2.25f, 30, 45];

    /// <summary>Laid over imported water until it is filled.</summary>
    public Material? fakewaterMat;

    /// <summary>Laid over cells to mark them.</summary>
    public Material[] stencilMat = [];

    /// <summary>A pixel for each cell, white under a path.</summary>
    public Texture? pathMask;

    /// <summary>The cells that were painted since it was last cleared.</summary>
    public readonly List<CubeInfoHolder> changedcubes = [];

    public float zoom;
    public int zoomstage;

    private MakeGrid _grid = null!;
    private MapPicture? _map;
    private bool _hasNewPixels;

    /// <summary>Painted when somebody first asks for it, and kept up to date from then on.</summary>
    public MapPicture Map => _map ??= PaintMap();

    /// <summary>It comes with the editor's scene. Other grids get one when it is first needed.</summary>
    public static EditedGrid Of(MakeGrid grid) => grid.Get<EditedGrid>().IsAlive(out var edited) ? edited : grid.Object.Add<EditedGrid>();

    protected override void OnCreate()
    {
        _grid = Get<MakeGrid>()!;
        _grid.CellChanged.Add(Paint);
    }

    protected override void OnLateFrame()
    {
        if (_hasNewPixels) ApplyPixels();
    }

    protected override void OnDestroy() => _map?.Dispose();

    /// <summary>Who looks from above sees further the higher the camera is.</summary>
    public void SetZoom(float z)
    {
        zoom = z;
        _grid.ground.Material.SetNumber("_ZoomValue", z / FarthestZoom * 0.04f);

        var stage = zoomstage;
        while (stage < s_zoomStages.Length && zoom > s_zoomStages[stage]) stage++;
        while (stage > 0 && zoom < s_zoomStages[stage - 1]) stage--;
        if (stage == zoomstage) return;

        zoomstage = stage;
        _grid.RebuildWindow(stage + MakeGrid.PlayerRange);
    }

    public void ApplyPixels()
    {
        _map?.Texture.Apply();
        pathMask?.Apply();
        _hasNewPixels = false;
    }

    private MapPicture PaintMap()
    {
        var map = new MapPicture(_grid.rows, _grid.columns);
        foreach (var cell in _grid.cubeArray) map.Paint(cell);
        return map;
    }

    private void Paint(CubeInfoHolder cell)
    {
        _map?.Paint(cell);
        if (pathMask?.Picture is { } mask) mask[cell.Row, cell.Column] = cell.state == State.Path ? Color.White : Color.Black;
        _hasNewPixels = true;
    }
}
