namespace KorvelEngine.Editor;

/// <summary>On what hangs on a wall.</summary>
public class WallCollisionControl : ObjectCollisionControl
{
    public override bool IsRemovedWith(State tool) => tool == State.WallDecoration;
}
