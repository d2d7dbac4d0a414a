/*
 * Keeps the ground map of the arena and puts models and colliders into the scene. The constructor
 * shapes the valley, its floor and its rim; ArenaLayout, ArenaLandmarks and ArenaGroups then
 * paint, raise and place things. Whatever stops a fighter is also noted as circles in _taken,
 * which IsFree reads, while Claim hands out free places and remembers them in _claimed. The Put
 * methods do not ask whether there is room, so callers check first. AddGround comes last, as it
 * builds the meshes from the finished map.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>The tools that the arena is laid out with. It remembers what stands where, so that nothing is put into anything else.</summary>
internal sealed class ArenaPlan
{
    // Cliffs and forest go on beyond the rim for as far as the camera sees.
    private const int HalfWidth = 95;
    /// <summary>
    /// Has to divide the 190 cells of the map, or a strip at the far edge would get no mesh; 10
    /// gives 19 chunks a side.
    /// </summary>
    private const int ChunkSize = 10;
    internal const float LevelHeight = 1.5f;
    private const float SolidHeight = 3;
    /// <summary>
    /// Has to divide 360, because the rim is built in whole degrees: 60 pieces are 6 degrees apart.
    /// </summary>
    private const int RimPieces = 60;
    private const float ClaimGap = 3;

    /// <summary>
    /// Rows run along x and columns along z, both moved by HalfWidth, so the middle of the arena is
    /// cell (95, 95).
    /// </summary>
    private readonly GroundMap _map = new(2 * HalfWidth, 2 * HalfWidth);
    private readonly List<(Vector2 Center, float Radius)> _taken = [];
    /// <summary>
    /// Read by Claim alone. IsFree does not know of claims, so cover has to be placed before the
    /// claims near it.
    /// </summary>
    private readonly List<Vector2> _claimed = [];

    public SceneObject Root { get; }
    public List<Vector3> LootPlaces { get; } = [];
    public List<Vector3> WeaponPlaces { get; } = [];
    public List<Vector3> BoxPlaces { get; } = [];

    /// <summary>Everything that stands on the ground.</summary>
    public List<SceneObject> Scenery { get; } = [];

    public ArenaPlan(SceneObject root)
    {
        Root = root;
        for (var row = 0; row < _map.Rows; row++)
            for (var column = 0; column < _map.Columns; column++) _map[row, column] = ValleyAt(new(row - HalfWidth, column - HalfWidth));

        AddFloorAndRim();
    }

    /// <summary>So many metres from the middle, and so many degrees clockwise from north.</summary>
    public static Vector2 Polar(float distance, float degrees)
    {
        // Sine for x and cosine for z, so 0 degrees points north and 90 gives (1, 0), east.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Vector2(sin, cos) * distance;
    }

    public static Vector3 OnFloor(Vector2 at) => new(at.X, 0, at.Y);

    public GroundCell CellAt(Vector2 at) => _map.At(at.X + HalfWidth, at.Y + HalfWidth);

    public bool IsFree(Vector2 at, float radius)
    {
        // The whole circle has to lie inside the rim, not just its middle.
        if (at.Length() + radius > BattleArena.Radius) return false;

        foreach (var (center, taken) in _taken)
            if (Vector2.DistanceSquared(at, center) < (radius + taken) * (radius + taken)) return false;

        return true;
    }

    /// <summary>Takes the nearest place that is free of cover and of earlier claims, searching along a spiral.</summary>
    public Vector2 Claim(Vector2 at, float radius)
    {
        // Step 0 is the wanted place itself, and step 100 is 7 m away. The search ends only at a
        // free place, so there has to be one for a circle of this radius.
        for (var step = 0; ; step++)
        {
            var tried = at + Polar(0.7f * MathF.Sqrt(step), step * 137.5f);
            if (!IsFree(tried, radius) || _claimed.Exists(other => Vector2.Distance(other, tried) < ClaimGap)) continue;

            _claimed.Add(tried);
            return tried;
        }
    }

    public void PaintDisc(Vector2 center, float radius, GroundCover cover) => SetDisc(center, radius, new GroundCell(cover));

    public void PaintBox(Vector2 center, int halfWidth, int halfDepth, GroundCover cover)
    {
        var row = GroundMap.CellOf(center.X) + HalfWidth;
        var column = GroundMap.CellOf(center.Y) + HalfWidth;
        for (var x = -halfWidth; x <= halfWidth; x++)
            for (var z = -halfDepth; z <= halfDepth; z++) _map[row + x, column + z] = new GroundCell(cover);
    }

    /// <summary>A path three cells wide that runs first east or west and then north or south.</summary>
    public void PaintPath(Vector2 from, Vector2 to)
    {
        // If both ends have the same x, the corner is the start and only the second leg moves. A
        // step is a hundredth of a leg, 0.47 m for the 47 m to the mill, so no cell is left out.
        var corner = new Vector2(to.X, from.Y);
        for (var step = 0f; step <= 1; step += 0.01f)
        {
            PaintBox(Vector2.Lerp(from, corner, step), 1, 1, GroundCover.Earth);
            PaintBox(Vector2.Lerp(corner, to, step), 1, 1, GroundCover.Earth);
        }
    }

    /// <summary>A round terrace that nobody can climb.</summary>
    public void Raise(Vector2 center, float radius)
    {
        SetDisc(center, radius, new GroundCell(GroundCover.Grass, 1));
        // The ground mesh does not stop anyone here; the post does. It also marks the terrace as
        // taken, though its cover is still grass.
        AddPost(center, radius + 0.25f);
    }

    /// <summary>Only to look at. At a turn of 0 it faces the camera.</summary>
    public SceneObject Decorate(string model, Vector2 at, float turn = 0, float size = 1)
    {
        var copy = GameModels.Get(model)!.AddTo(Root);
        copy.Transform.SetPose(new Vector3(at.X, CellAt(at).Height * LevelHeight, at.Y), Angles.FromEuler(0, 180 + turn, 0));
        copy.Transform.LocalScale = new Vector3(size);
        Ornaments.Add(copy);
        Scenery.Add(copy);
        return copy;
    }

    /// <summary>Cover that fighters slide around.</summary>
    public void PutRound(string model, Vector2 at, float radius, float size = 1, float turn = 0)
    {
        Decorate(model, at, turn, size);
        AddPost(at, radius);
    }

    /// <summary>Cover that is solid throughout the box around its model.</summary>
    public void PutBlock(string model, Vector2 at, float turn = 0, float size = 1)
    {
        var copy = Decorate(model, at, turn, size);
        var outline = GameModels.Get(model)!.Outline(Matrix4x4.CreateScale(size));
        // The middle of a model may be off its origin, so the offset is turned along with it. Y is
        // 0, as AddBox expects the foot of the box.
        var middle = copy.Position + Vector3.Transform(outline.Center with { Y = 0 }, copy.Rotation);
        AddBox(middle, outline.Size with { Y = SolidHeight }, copy.Rotation);

        // For IsFree the box becomes a row of circles along its longer side. One of 3 by 1 has a
        // reach of 1 and gets three circles, at -1, 0 and 1, with a radius of 0.71. That is half
        // the diagonal of a square as wide as the box, so the corners are covered too. A square
        // box gets one circle, and Max avoids dividing 0 by 0.
        var along = Vector3.Transform(outline.Size.X > outline.Size.Z ? Vector3.UnitX : Vector3.UnitZ, copy.Rotation);
        var width = MathF.Min(outline.Size.X, outline.Size.Z);
        var reach = (MathF.Max(outline.Size.X, outline.Size.Z) - width) / 2;
        var circles = (int)MathF.Ceiling(2 * reach / width) + 1;
        for (var i = 0; i < circles; i++)
        {
            var center = middle + along * float.Lerp(-reach, reach, i / MathF.Max(1, circles - 1));
            _taken.Add((new Vector2(center.X, center.Z), width * 0.71f));
        }
    }

    /// <summary>Makes the meshes of all that was painted and raised.</summary>
    public void AddGround()
    {
        var ground = new SceneObject("Ground", Root) { Position = new Vector3(-HalfWidth, 0, -HalfWidth) };
        var coast = new Coast(_map);
        var corners = Enumerable.Range(0, 2 * HalfWidth / ChunkSize).Select(chunk => chunk * ChunkSize).ToList();
        var chunks = from row in corners
                     from column in corners
                     where new Vector2(row + ChunkSize / 2 - HalfWidth, column + ChunkSize / 2 - HalfWidth).Length() < HalfWidth + 8
                     select (Row: row, Column: column);
        // Meshes are built in parallel, so nothing may paint the map meanwhile. ToList waits for
        // all of them, and the scene objects are then made one by one on the calling thread.
        foreach (var mesh in chunks.AsParallel().Select(at => new GroundMesher(_map, coast).Build(at.Row, at.Column, ChunkSize)).ToList())
        {
            var chunk = new SceneObject("Chunk", ground);
            chunk.Add<MeshRenderer>().Mesh = mesh;
            if (!App.IsHeadless && Hilltops.Copy(mesh) is { } tops) ZoneLook.AddHills(chunk, tops);
        }
    }

    private static GroundCell ValleyAt(Vector2 at)
    {
        var beyond = at.Length() - BattleArena.Radius;
        // The second step begins 3 to 7 m beyond the rim. Fourteen whole waves fit around the
        // circle, so the line meets itself in the south, where the angle jumps from 180 to -180.
        var secondStep = 5 + 2 * MathF.Sin(MathF.Atan2(at.X, at.Y) * 14);
        return new GroundCell(GroundCover.Grass, (byte)(beyond < 0.6f ? 0 : beyond < secondStep ? 1 : 2));
    }

    private void SetDisc(Vector2 center, float radius, GroundCell cell)
    {
        for (var x = (int)(center.X - radius) - 1; x <= center.X + radius; x++)
            for (var z = (int)(center.Y - radius) - 1; z <= center.Y + radius; z++)
                if (Vector2.Distance(new(x, z), center) <= radius) _map[x + HalfWidth, z + HalfWidth] = cell;
    }

    private void AddFloorAndRim()
    {
        // The box is 1 m thick and lies half a metre down, which puts its top at 0. The 8 m extra
        // carry it under the rim, 4 m thick on either side.
        var floor = new SceneObject("Floor", Root) { Layer = Layers.Floor, Position = -Vector3.UnitY / 2 };
        floor.Add<BoxCollider>().Size = new Vector3(2 * BattleArena.Radius + 8, 1, 2 * BattleArena.Radius + 8);

        const float thickness = 4;
        // The length is measured at the outer edge, so the pieces overlap at the inner one, which
        // lies at the arena's radius, and leave no gap to slip through.
        var size = new Vector3(MathF.Tau * (BattleArena.Radius + thickness) / RimPieces, SolidHeight, thickness);
        for (var degrees = 0; degrees < 360; degrees += 360 / RimPieces)
            AddBox(OnFloor(Polar(BattleArena.Radius + thickness / 2, degrees)), size, Angles.FromEuler(0, degrees, 0));
    }

    private void AddBox(Vector3 foot, Vector3 size, Quaternion rotation)
    {
        var solid = new SceneObject("Obstacle", Root);
        solid.Transform.SetPose(foot + Vector3.UnitY * size.Y / 2, rotation);
        solid.Add<BoxCollider>().Size = size;
    }

    // The round end of the capsule is in the ground, or it would press fighters into the floor.
    private void AddPost(Vector2 at, float radius)
    {
        new SceneObject("Obstacle", Root) { Position = OnFloor(at) + Vector3.UnitY }.Add<CapsuleCollider>(post =>
        {
            post.Radius = radius;
            // The height includes both round ends. Around a middle at 1 m the straight part runs
            // from -0.5 to 2.5, whatever the radius.
            post.Height = SolidHeight + 2 * radius;
        });
        _taken.Add((at, radius));
    }
}
