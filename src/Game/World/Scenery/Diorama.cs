using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A little island only to look at: ground from a drawing, models on it, and nothing that one could bump into.</summary>
public sealed class Diorama
{
    private const int ChunkSize = 10;
    private const float LevelHeight = 1.5f;

    private readonly GroundMap _map;
    private readonly Coast _coast;

    /// <summary>Holds ground, water and all that stands there.</summary>
    public SceneObject Object { get; }

    /// <param name="name">Of its object.</param>
    /// <param name="drawing">
    /// A sign for each metre, with x to the right and z upwards: ~ water, : sand, . lawn and , without grass, # path, + paving, = field,
    /// 1 and 2 higher lawns, w water on the first of them.
    /// </param>
    public Diorama(string name, string drawing)
    {
        Object = new SceneObject(name);
        _map = Read(drawing.ReplaceLineEndings("\n").Split('\n'));
        _coast = new Coast(_map);
        Object.Add<Waters>().ShowAtOnce(_map, _coast);
        AddGround();
    }

    /// <summary>
    /// Stands a model on the ground, or floats it on the water. At a turn of 0 it faces smaller z, where the camera usually is.
    /// </summary>
    public SceneObject Put(string model, float x, float z, float turn = 0, float size = 1)
    {
        var copy = GameModels.Get(model) is { } found ? found.AddTo(Object) : new SceneObject(model, Object);
        copy.Transform.SetPose(GroundAt(x, z), Angles.FromEuler(0, 180 + turn, 0));
        copy.Transform.LocalScale = new Vector3(size);
        Ornaments.Add(copy);
        return copy;
    }

    public SceneObject Put(Villager person, string clip, float x, float z, float turn = 0)
    {
        var copy = person.AddTo(Object, clip);
        copy.Transform.SetPose(GroundAt(x, z), Angles.FromEuler(0, 180 + turn, 0));
        return copy;
    }

    /// <summary>The same model in several places, each turned another way.</summary>
    public void Plant(string model, params ReadOnlySpan<(float X, float Z)> places)
    {
        foreach (var (x, z) in places) Put(model, x, z, turn: x * 97 + z * 53);
    }

    /// <summary>So many of a model from a place on, a step apart.</summary>
    public void Line(string model, (float X, float Z) from, (float X, float Z) step, int count, float turn = 0)
    {
        for (var i = 0; i < count; i++) Put(model, from.X + step.X * i, from.Z + step.Z * i, turn);
    }

    public Vector3 GroundAt(float x, float z)
    {
        var cell = _map.At(x, z);
        var isShore = cell.IsBeach || cell is { IsWater: true, Height: 0 };
        return new(x, isShore ? MathF.Max(_coast.GetSandHeight(x, z), Coast.SeaLevel) : cell.Height * LevelHeight, z);
    }

    private static GroundMap Read(string[] lines)
    {
        var map = new GroundMap(lines[0].Length, lines.Length);
        for (var x = 0; x < map.Rows; x++)
            for (var z = 0; z < map.Columns; z++) map[x, z] = CellOf(lines[^(z + 1)][x]);
        return map;
    }

    private static GroundCell CellOf(char sign) => sign switch
    {
        '~' => GroundCell.Sea,
        'w' => new(GroundCover.Water, 1),
        ':' => new(GroundCover.Sand),
        '.' => new(GroundCover.Grass),
        ',' => new(GroundCover.Grass, IsMown: true),
        '#' => new(GroundCover.Earth),
        '+' => new(GroundCover.Paving),
        '=' => new(GroundCover.Soil),
        '1' or '2' => new(GroundCover.Grass, (byte)(sign - '0')),
        _ => throw new ArgumentException($"A diorama has no ground '{sign}'; there are ~ w : . , # + = 1 and 2."),
    };

    private void AddGround()
    {
        var chunks = from x in Enumerable.Range(0, (_map.Rows - 1) / ChunkSize + 1)
                     from z in Enumerable.Range(0, (_map.Columns - 1) / ChunkSize + 1)
                     select (X: x * ChunkSize, Z: z * ChunkSize);
        foreach (var mesh in chunks.AsParallel().Select(at => new GroundMesher(_map, _coast).Build(at.X, at.Z, ChunkSize)).ToList())
            if (mesh.Indices.Length > 0) new SceneObject("Ground", Object).Add<MeshRenderer>().Mesh = mesh;
    }
}
