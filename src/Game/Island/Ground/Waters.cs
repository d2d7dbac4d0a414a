using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Shows all water of a map: the sea out to the horizon with its streams, higher ponds, and the falls between them.</summary>
public sealed class Waters : Script
{
    private const float FallHeight = 1.5f;
    private const int Ribbons = 2;

    /// <summary>A fall's sheet of water, and its ribbons.</summary>
    internal static readonly string[] FallModels = ["waterfall", "waterfall_ribbons"];

    private static readonly ParticleLook s_mist = new()
    {
        Loops = true,
        PerSecond = 3,
        LifeSeconds = (0.9f, 1.4f),
        Size = (0.08f, 0.2f),
        Speed = (0.25f, 0.5f),
        Spread = 0.5f,
        StartRadius = 0.35f,
        Colors = new([(0, Color.White)]),
    };

    private static readonly (int X, int Z)[] s_sides = [(1, 0), (-1, 0), (0, 1), (0, -1)];

    // 5 MB, needed for every range that arrives and every stroke in the editor. Held weakly, so that it goes when they have ended.
    private readonly WeakReference<float[]> _room = new(null!);

    private SceneObject? _shown;
    private Water? _sea;

    /// <summary>Starts to measure on another thread, one call at a time. Nobody may change the map afterwards.</summary>
    public Task<List<Water>> Measure(GroundMap map, Coast coast, CellArea changed) => Task.Run(() => MakeSurfaces(map, coast, changed));

    /// <summary>For small maps, which need their water in the first picture.</summary>
    public void ShowAtOnce(GroundMap map, Coast coast) => Show(map, MakeSurfaces(map, coast, new(0, map.Rows - 1, 0, map.Columns - 1)));

    public void Show(GroundMap map, List<Water> surfaces)
    {
        _sea!.Shore.Apply();
        if (_shown != null) _shown.DestroyNow();
        _shown = new SceneObject("Water", Object);
        foreach (var surface in surfaces) _shown.Add<WaterRenderer>().Water = surface;
        foreach (var (row, column, level) in FindPonds(map))
            foreach (var (x, z) in s_sides)
                if (map[row + x, column + z] is var below && below.Height < level)
                    AddFall(new(row + x * 0.5f, HeightOf(level), column + z * 0.5f), new(x, 0, z), SurfaceOf(below));
    }

    private List<Water> MakeSurfaces(GroundMap map, Coast coast, CellArea changed)
    {
        _sea ??= new(WaterMesher.MakeSea(map.Rows, map.Columns), Waterline.MakeShoreMap(map.Rows, map.Columns), Coast.SeaLevel);
        if (!_room.TryGetTarget(out var room))
        {
            room = new float[_sea.Shore.Columns * _sea.Shore.Rows];
            _room.SetTarget(room);
        }

        new Waterline(map, coast).Measure(_sea.Shore, changed, room);

        List<Water> surfaces = [_sea];
        foreach (var level in FindPonds(map).Select(pond => pond.Level).Distinct())
            surfaces.Add(new(WaterMesher.MakePonds(map, level), _sea.Shore, HeightOf(level)));
        return surfaces;
    }

    private static float SurfaceOf(GroundCell cell) => cell.IsWater ? HeightOf(cell.Height) : cell.Height * CubeInfoHolder.LevelHeight;

    private void AddFall(Vector3 top, Vector3 way, float foot)
    {
        if (GameModels.Get(FallModels[0]) is not { } model) return;

        var fall = model.AddTo(_shown);
        fall.Transform.SetPose(top, Angles.Look(way));
        fall.Transform.LocalScale = new(1, (top.Y - foot) / FallHeight, 1);
        for (var i = 0; i < Ribbons && GameModels.Get(FallModels[1]) is { } ribbons; i++)
            ribbons.AddTo(fall).Add<FallingRibbons>().Lead = (i + PlaceDice.Roll(top, i) * 0.8f) / Ribbons;

        var mist = new SceneObject("Mist", _shown) { Position = top with { Y = foot } + way * 0.4f };
        mist.Add<ParticleEffect>().Look = s_mist;
    }

    public static float HeightOf(int level) => level == 0 ? Coast.SeaLevel : WaterMesher.GetPondHeight(level);

    private static IEnumerable<(int Row, int Column, int Level)> FindPonds(GroundMap map)
    {
        for (var row = 0; row < map.Rows; row++)
            for (var column = 0; column < map.Columns; column++)
                if (map[row, column] is { IsWater: true, Height: > 0 } pond) yield return (row, column, pond.Height);
    }
}
