using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;
using Sides = KorvelEngine.Editor.MakeGrid.Sides;

namespace KorvelEngine.Editor;

// Which block and which piece of path a cell is among its neighbours. A block lies on its back: its own z points up.
public partial class CubeInfoHolder
{
    // The slope of the beach carries people there, so the block keeps below it.
    private const float BeachThickness = 0.6f;

    private SceneObject? _shoreWall;
    private int _crossings;
    private bool _isCut, _isPathCut;

    public Block Block { get; private set; } = Block.Flat;

    /// <summary>Water with no bridge or deck over it.</summary>
    public bool IsOpenWater => state == State.Water && _crossings == 0;

    private bool HasFlatPath => !_isCut && !_isPathCut && !IsBeach;

    /// <summary>Null without a path.</summary>
    public PathPiece? Piece { get; private set; }

    /// <summary>Shapes ground and water. False when the water could not stay and has become ground.</summary>
    /// <param name="isWaterfall">Decides first whether water stays or falls here.</param>
    public bool CalculateMesh(bool isWaterfall)
    {
        var hasStayed = !isWaterfall || state != State.Water || ApplyWaterfallRule();
        if (state == State.Ground) ShapeGround();
        if (state == State.Water) ShapeWater();

        ShapeColliders();
        if (waterfall != null) waterfall.Rotation = waterfallrotation;
        mg.ground.MarkChanged(this);
        return hasStayed;
    }

    public void SetCliffCurves()
    {
        if (!cliffcorner) return;

        Block = Block.CliffCurve;
        for (var side = 0; side < 4; side++)
        {
            if (!IsLevelWith(ReturnCubeInfo(side)) || !IsLevelWith(ReturnCubeInfo(side + 1))) continue;

            Rotation = Angles.FromEuler(-90, side * 90, 0);
            return;
        }
    }

    /// <summary>Lays the piece of path that fits; from lawn and water it takes the old one away.</summary>
    public void CalculatePath()
    {
        RemovePath();
        mg.ground.MarkChanged(this);
        if (state != State.Path || pathType < 0) return;

        Block = isBorder ? Block.BorderPath : Block.Plain;
        Rotation = TurnedBy(0);
        var shape = SideShape.Of(FindSides(static (cell, other) => other != null && other.state == State.Path
            && other.height == cell.height && other.pathType == cell.pathType));
        if (shape.Joint is not (Joint.Lone or Joint.Corner)) waterCorner = false;
        LayPiece(shape);
    }

    /// <summary>Brings block, path and colliders in line with the cell's fields.</summary>
    public void Reshape(bool isWaterfall = false)
    {
        CalculateMesh(isWaterfall);
        CalculatePath();
        StandAtHeight();
        mg.CellChanged.Raise(this);
    }

    private void RemovePath()
    {
        if (pathChild != null) pathChild.Destroy();
        pathChild = null;
        Piece = null;
    }

    /// <summary>Water is for swimmers, except while a bridge or a deck lies over it.</summary>
    internal void CountCrossing(int change)
    {
        _crossings += change;
        ShapeColliders();
    }

    /// <summary>Something rounder stands for its top or its path, so its boxes make room. See <see cref="RoundSolids"/>.</summary>
    internal void SetRound(RoundKind kind, bool isRound)
    {
        if (kind == RoundKind.Addition) return;

        if (kind == RoundKind.Land) _isCut = isRound;
        else _isPathCut = isRound;
        ShapeColliders();
        if (pathChild != null) pathChild.SetActive(HasFlatPath);
    }

    private void ShapeGround()
    {
        waterCorner = false;
        if (cliffcorner)
        {
            SetCliffCurves();
            return;
        }

        Rotation = TurnedBy(0);
        Block = height == 0 && FindWetSides() == 0 ? Block.Flat : Block.Plain;
    }

    private void ShapeWater()
    {
        var falling = waterfallstate is >= 1 and <= 4 ? (Sides)(1 << waterfallstate - 1) : 0;
        var (joint, degrees) = SideShape.Of(FindWetSides() | falling);
        if (joint is not (Joint.Lone or Joint.Cross)) Rotation = TurnedBy(degrees);
        if (joint is not (Joint.Lone or Joint.Corner)) waterCorner = false;

        Block = joint switch
        {
            Joint.Tee when isBorder => Block.BorderWaterSide,
            _ when isBorder => Block.BorderWater,
            Joint.Lone => Block.WaterPond,
            Joint.End => Block.WaterEnd,
            Joint.Straight => Block.WaterStraight,
            Joint.Corner => waterCorner ? Block.WaterCurve : Block.WaterCorner,
            Joint.Tee => Block.WaterSide,
            _ => Block.WaterOpen,
        };
    }

    private void ShapeColliders()
    {
        Object.Layer = IsOpenWater ? Layers.Water : Layers.Cells;

        var box = Get<BoxCollider>()!;
        box.Center = new(0, 0, (FindBoxTop() - SurfaceHeight) / LevelHeight);
        box.Size = new(1, 1, IsBeach ? BeachThickness : 1);

        var needsWall = IsOpenWater && FindWetSides() != Sides.all;
        if (needsWall == (_shoreWall != null)) return;

        if (_shoreWall != null) _shoreWall.DestroyNow();
        _shoreWall = needsWall ? CellTemplates.ShoreWall.MakeUnder(Object) : null;
    }

    private float FindBoxTop()
    {
        if (state == State.Water) return Waters.HeightOf(height);
        if (!_isCut) return SurfaceHeight;
        return height == 0 ? Coast.SeaLevel : SurfaceHeight - LevelHeight;
    }

    private void LayPiece(SideShape shape)
    {
        var piece = shape.Joint switch
        {
            Joint.Lone => PathPiece.Lone,
            Joint.End => PathPiece.End,
            Joint.Straight => PathPiece.Straight,
            Joint.Corner => pathcorner ? PathPiece.Curve : PathPiece.Corner,
            Joint.Tee => PathPiece.Tee,
            _ => PathPiece.Cross,
        };
        Piece = piece;
        pathChild = CellTemplates.PathPieces[(int)piece].MakeUnder(Object);
        pathChild.Transform.SetLocalPose(new(0, 0, 0.5f + CoverHeights.Of(Cover) / LevelHeight), Angles.FromEuler(0, 0, shape.Degrees));
        if (mg.GetPathMat()[pathType].canPlaceObject) pathChild.Layer = Layers.PathPieces;
        if (!HasFlatPath) pathChild.SetActive(false);
    }

    private bool IsLevelWith(CubeInfoHolder? other) => other != null && other.height == height;

    private Sides FindWetSides() => FindSides(static (_, other) => StateOf(other) == State.Water);

    private Sides FindSides(Func<CubeInfoHolder, CubeInfoHolder?, bool> joins)
    {
        var sides = 0;
        for (var side = 0; side < 4; side++)
            if (joins(this, GetCubeInfo(side))) sides |= 1 << side;
        return (Sides)sides;
    }

    internal static Quaternion TurnedBy(int degrees) => Angles.FromEuler(-90, degrees, 180);
}

/// <summary>The shapes of a cell's block.</summary>
public enum Block
{
    Plain, WaterPond, WaterEnd, WaterCorner, WaterStraight, WaterSide, WaterOpen, WaterCurve, CliffCurve,
    BorderWater, BorderPath, BorderWaterSide, Flat,
}

public enum PathPiece { Lone, End, Straight, Corner, Tee, Curve, Cross }
