using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>What lies below a stretch of a bridge, across its whole width. Its footprint is that of the whole bridge.</summary>
public abstract class BridgeCollision(FollowTime cursor) : PlacementCheckCollider(cursor)
{
    /// <summary>In metres of the bridge's length, both ends included.</summary>
    protected abstract (int First, int Last) Stretch { get; }

    public override void SetCollider() =>
        HalfSize = new Vector2(MathF.Max(Stretch.Last - Stretch.First + 0.7f, 0), widthY - 0.1f) / 2;

    public override void Measure(Vector3 foot, int rotation)
    {
        var turn = Angles.FromEuler(0, rotation * 45, 0);
        var (first, last) = Stretch;
        cubeBelow.Clear();
        for (var along = first; along <= last; along++)
            for (var across = 0; across < widthY; across++) cubeBelow.Add(Cursor.GetCellAt(PlaceOf(along, across)));
        Check(PlaceOf((first + last) / 2f, (widthY - 1) / 2f), rotation);

        Vector3 PlaceOf(float along, float across) =>
            foot + Vector3.Transform(new Vector3(along - (widthX - 1) / 2f, 0, across - (widthY - 1) / 2f), turn);
    }
}

/// <summary>The cells that one end of a bridge rests on.</summary>
public class BridgeEndCollision(FollowTime cursor) : BridgeCollision(cursor)
{
    private bool _isLeftEnd;

    protected override (int First, int Last) Stretch => _isLeftEnd ? (0, 0) : (widthX - 1, widthX - 1);

    public void SetWidth(int x, int y, bool isLeftEnd)
    {
        _isLeftEnd = isLeftEnd;
        SetWidth(x, y);
    }
}

/// <summary>The cells that a bridge spans.</summary>
public class BridgeMiddleCollision(FollowTime cursor) : BridgeCollision(cursor)
{
    protected override (int First, int Last) Stretch => (1, widthX - 2);
}
