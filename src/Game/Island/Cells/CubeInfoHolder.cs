using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// A cell of the island's ground: a block that people stand on. <see cref="GroundView"/> draws it together with its chunk.
/// </summary>
public partial class CubeInfoHolder : Script
{
    public const float LevelHeight = 1.5f;
    public const float SandDepth = 0.25f;
    public const int HighestLevel = 100;

    public string uid = "";
    public State state;
    public int height;

    /// <summary>The place in the catalogue of paths; -1 without a path.</summary>
    public int pathType = -1;

    // Which of its corners are round.
    public bool waterCorner, cliffcorner, pathcorner;

    /// <summary>False under houses and fences. Some paths can be laid there all the same.</summary>
    public bool canModify = true;

    /// <summary>Part of the island's design, or another player's: no tool touches it.</summary>
    public bool isForeign;

    /// <summary>Part of the meadow that is free to build on.</summary>
    public bool isMeadow;

    /// <summary>The dry bed of a water that has not been filled yet. Lawn that looks like sand.</summary>
    public bool isDryBed;

    public bool isBorder;

    /// <summary>0 without a waterfall, else the side that it falls to: 1 left, 2 up, 3 right, 4 down.</summary>
    public int waterfallstate;

    public SceneObject? waterfall;
    public Quaternion waterfallrotation;
    public SceneObject? pathChild;

    /// <summary>Where it stands on the lowest level.</summary>
    public Vector3 originalPos;

    // Left is towards smaller x, up towards larger z. Null at the edge of the grid.
    public CubeInfoHolder? leftcubeinfo, upcubeinfo, rightcubeinfo, downcubeinfo;

    public MakeGrid mg = null!;

    private int _things, _flatThings;

    public SceneObject? leftcube => GetCube(0);
    public SceneObject? upcube => GetCube(1);
    public SceneObject? rightcube => GetCube(2);
    public SceneObject? downcube => GetCube(3);

    public int Row => (int)originalPos.X;
    public int Column => (int)originalPos.Z;
    public float SurfaceHeight => height * LevelHeight;

    /// <summary>Sand on the lowest level, which slopes into the sea.</summary>
    public bool IsBeach => height == 0 && Cover == GroundCover.Sand;

    public GroundCover Cover => state == State.Water ? GroundCover.Water
        : state == State.Path && pathType >= 0 ? mg.GetPathMat()[pathType].cover
        : isDryBed ? GroundCover.Sand
        : GroundCover.Grass;

    protected override void OnCreate() => originalPos = Position;

    /// <summary>Lawn of the meadow with nothing on it.</summary>
    public bool IsWild => isMeadow && state == State.Ground && _things == 0;

    public string GetUID() => uid;
    public void SetUID(string value) => uid = value;
    public State GetState() => state;
    public void SetState(State value) => state = value;
    public int GetHeight() => height;
    public void SetHeight(int value) => height = value;
    public int GetPathType() => pathType;
    public void SetPathType(int value) => pathType = value;
    public bool GetWaterCorner() => waterCorner;
    public void SetCorner(bool value) => waterCorner = value;
    public bool GetCliffCorner() => cliffcorner;
    public void SetCliffCorner(bool value) => cliffcorner = value;
    public bool GetPathCorner() => pathcorner;
    public void SetPathCorner(bool value) => pathcorner = value;
    public bool GetCanModify() => canModify;
    public void SetCanModify(bool value) => canModify = value;
    public bool GetBorder() => isBorder;
    public void SetBorder(bool value) => isBorder = value;

    public void SetValues(SceneObject? lc, SceneObject? uc, SceneObject? rc, SceneObject? dc, State st, MakeGrid m)
    {
        leftcubeinfo = CellOf(lc);
        upcubeinfo = CellOf(uc);
        rightcubeinfo = CellOf(rc);
        downcubeinfo = CellOf(dc);
        state = st;
        mg = m;

        static CubeInfoHolder? CellOf(SceneObject? cube) => cube != null ? cube.Get<CubeInfoHolder>() : null;
    }

    /// <summary>0 left, 1 up, 2 right, 3 down; null for other numbers and at the edge of the grid.</summary>
    public CubeInfoHolder? GetCubeInfo(int i) => i switch
    {
        0 => leftcubeinfo,
        1 => upcubeinfo,
        2 => rightcubeinfo,
        3 => downcubeinfo,
        _ => null,
    };

    /// <summary>Like <see cref="GetCubeInfo"/>, but counts on around the cell.</summary>
    public CubeInfoHolder? ReturnCubeInfo(int i) => i < 0 ? null : GetCubeInfo(i % 4);

    public SceneObject? GetCube(int i)
    {
        var neighbour = GetCubeInfo(i);
        return neighbour != null ? neighbour.Object : null;
    }

    public State GetLeftState() => StateOf(leftcubeinfo);
    public State GetUpState() => StateOf(upcubeinfo);
    public State GetRightState() => StateOf(rightcubeinfo);
    public State GetDownState() => StateOf(downcubeinfo);

    /// <summary>No grass stands there, since it would grow through something.</summary>
    public bool IsMown => _flatThings > 0;

    /// <summary>Something was put there, or taken away.</summary>
    /// <param name="isFlat">Grass would grow through it.</param>
    public void CountThings(int change, bool isFlat)
    {
        _things += change;
        if (isFlat) _flatThings += change;
        if (state == State.Ground && (isMeadow || isFlat)) mg.ground.MarkChanged(this);
    }

    /// <summary>Moves the block to where its height says.</summary>
    public void StandAtHeight() => Position = originalPos + Vector3.UnitY * (SurfaceHeight - (IsBeach ? SandDepth : 0));

    /// <summary>Makes it lawn, water or a kind of path, and drops what belonged to its old cover. <see cref="Reshape"/> shows it.</summary>
    public void SetCover(State cover, int path = -1)
    {
        SetWaterfallState(0);
        state = cover;
        pathType = cover == State.Path ? path : -1;
        waterCorner = false;
        pathcorner &= cover == State.Path;
        isDryBed = false;
    }

    /// <summary>Lawn on the lowest level.</summary>
    public void Flatten()
    {
        SetCover(State.Ground);
        height = 0;
        cliffcorner = false;
    }

    /// <summary>Around the grid is the sea.</summary>
    private static State StateOf(CubeInfoHolder? cell) => cell != null ? cell.state : State.Water;
}
