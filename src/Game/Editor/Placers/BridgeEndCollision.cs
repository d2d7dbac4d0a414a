using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The cells below a stretch of a bridge, across its whole width.</summary>
public abstract class BridgeCollision(FollowTime cursor) : PlacementCheckCollider(cursor)
{
    /// <summary>The stretch is counted in metres of the bridge's length, both ends included.</summary>
    protected void Measure(Vector3 middle, int rotation, float[] size, int first, int last)
    {
        Clear();
        var turn = Angles.FromEuler(0, rotation * 45, 0);
        for (var along = first; along <= last; along++)
        {
            for (var across = 0; across < size[1]; across++)
                Add(Cursor.GetCellAt(
                    middle + Vector3.Transform(new Vector3(along - (size[0] - 1) / 2, 0, across - (size[1] - 1) / 2), turn)));
        }
    }
}

/// <summary>The cells that one end of a bridge rests on.</summary>
public class BridgeEndCollision(FollowTime cursor, bool isLeftEnd) : BridgeCollision(cursor)
{
    public void MeasureEnd(Vector3 middle, int rotation, float[] size)
    {
        var metre = isLeftEnd ? 0 : (int)size[0] - 1;
        Measure(middle, rotation, size, metre, metre);
    }
}

/// <summary>The cells that a bridge spans.</summary>
public class BridgeMiddleCollision(FollowTime cursor) : BridgeCollision(cursor)
{
    public void MeasureSpan(Vector3 middle, int rotation, float[] size) => Measure(middle, rotation, size, 1, (int)size[0] - 2);
}
