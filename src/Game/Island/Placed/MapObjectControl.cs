using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>On everything that stands on the island: what it is and under which id the master server knows it.</summary>
public abstract class MapObjectControl : Script
{
    /// <summary>Of colliders that are only there for the editor's pointer: things may be placed below them.</summary>
    public const string CrownTag = "Crown";

    /// <summary>Of flat things, on which others may stand.</summary>
    public const string CarpetTag = "Carpet";

    /// <summary>Empty until the master server has it.</summary>
    public string _id = "";

    /// <summary>Null for fences.</summary>
    public ObjectEntry? entry;

    /// <summary>
    /// Carries model and colliders. It stands on the ground as that is drawn, while the object itself keeps its stored place.
    /// </summary>
    public SceneObject look = null!;

    public MapPlace Place { get; private set; }
    public State State => Place.Kind;

    /// <summary>Its place in the catalogue of its kind.</summary>
    public int SubState { get; set; }

    /// <summary>In eighths of a turn.</summary>
    public int Turn { get; private set; }

    /// <summary>In cells, before it is turned.</summary>
    public Vector2 Size => entry == null ? Vector2.One : new(entry.size[0], entry.size[1]);

    /// <summary>It stands in a room, on a wall or on a table: the grid does not know it, and it has no record of its own.</summary>
    public bool IsLoose { get; private set; }

    /// <summary>The player has placed it, or the master server has listed it as theirs.</summary>
    public virtual bool IsOwn => _id == "" || Grid.Changes.IsOwn(Place);

    protected MakeGrid Grid { get; private set; } = null!;

    private float _sunk;

    /// <summary>Makes something that stands at its place below any parent.</summary>
    public static MapObjectControl MakeLoose(Template template, MakeGrid grid, SavedObject saved, SceneObject parent)
    {
        MapObjectControl control = null!;
        SceneObject.Compose(() =>
        {
            control = template.MakeUnder(parent).Get<MapObjectControl>()!;
            control.Transform.LocalPosition = saved.Place.Position;
            control.IsLoose = true;
            control.SetUp(grid, saved);
        });
        return control;
    }

    /// <summary>Called before its first hook.</summary>
    public virtual void SetUp(MakeGrid grid, SavedObject saved)
    {
        Grid = grid;
        _id = saved.Id;
        Place = saved.Place;
        SubState = saved.SubState;
        Turn = saved.Rotation & 7;
        Transform.LocalRotation = Angles.FromEuler(0, Turn * 45, 0);
        if (!IsLoose) AdjustHeight();

        // The saved game knows by this what was picked or taken here.
        if (entry is not { template.Length: > 0 }) return;

        var id = look.GetBelow<UniqueID>();
        if (id != null) id.unique_id = Place.Uid;
        look.GetBelow<IPlacedListener>()?.SetId(_id);
        look.GetBelow<IRoamer>(inactiveToo: true)?.LeaveHome(this);
    }

    /// <summary>Something in it was shown or hidden; the distant view of its chunk follows.</summary>
    public void MarkLookChanged() => Grid.Distant.MarkChanged(Object.Parent!);

    // All else has a foundation or roots, and goes on beside the path.
    private bool IsOnPath => State is State.Prop or State.Table or State.Vehicle or State.Decal;

    /// <summary>Puts the look onto a beach, a path or the water. False when it stays where it was.</summary>
    public virtual bool AdjustHeight()
    {
        var sunk = Grid.ground.GetDepthAt(look.Position + Vector3.UnitY * _sunk, floats: entry is { canPlaceOnWater: true });
        if (sunk == 0 && IsOnPath) sunk = -Grid.ground.GetPathHeightAt(look.Position);
        if (sunk == _sunk) return false;

        look.Transform.LocalPosition -= Vector3.UnitY * (sunk - _sunk);
        _sunk = sunk;
        return true;
    }

    public virtual bool IsRemovedWith(State tool) => tool >= State.Building;

    /// <summary>Takes it away, and notes that for the next save.</summary>
    public virtual void Remove()
    {
        if (IsLoose) Object.Destroy();
        else OnObjectRemove();
        ControlManager.current.ObjectRemove(State, SubState, Object);
    }

    /// <summary>Settles its record: a loaded one is marked as gone, a new one is dropped.</summary>
    public void OnObjectRemove() => Grid.Changes.RecordRemoval(_id, State, Place.Position);

    /// <summary>The cells whose middles lie within its size, grown by a margin on each side.</summary>
    protected List<CubeInfoHolder> FindCellsBelow(float margin = 0)
    {
        var half = Size / 2 + new Vector2(margin - 0.1f);
        var row = GroundMap.CellOf(Position.X);
        var column = GroundMap.CellOf(Position.Z);
        var reach = (int)half.Length() + 1;
        var cells = new List<CubeInfoHolder>();
        for (var i = row - reach; i <= row + reach; i++)
        {
            for (var j = column - reach; j <= column + reach; j++)
            {
                var cell = Grid.GetCell(i, j);
                var off = Transform.ToLocalPoint(new(i, 0, j));
                if (cell != null && MathF.Abs(off.X) < half.X && MathF.Abs(off.Z) < half.Y) cells.Add(cell);
            }
        }
        return cells;
    }
}
