using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The tool that opens a house.</summary>
public class InteriorEditor : Script
{
    public FollowTime cursor = null!;
    public InteriorManager interior = null!;

    /// <summary>Raised when the manager has the house. The listener switches the view.</summary>
    public Signal Chosen { get; } = new();

    protected override void OnEnable() => EditorHub.Get().SendGoodNews("Choose one of your houses to furnish it.");

    protected override void OnLateFrame() => CheckOnClick();

    /// <summary>The tool is chosen, and this is a house on the player's ground.</summary>
    public static bool CanOpen(MapObjectControl thing) => InfoHolder.state == State.Interior && thing.State == State.Building
        && !(MakeGrid.current!.GetCellAt(thing.Position).IsAlive(out var below) && below.isForeign);

    public void CheckOnClick()
    {
        if (!cursor.IsClicked || !cursor.FindPointed(State.Building).IsAlive(out var house) || house.State != State.Building) return;

        if (!CanOpen(house))
        {
            ControlManager.current.SendPlayerMessage("This house is not yours.");
            return;
        }

        interior.CurrentBuilding = house;
        EditorHub.Get().MessageIsDone.Raise();
        GameSounds.Play("door_open");
        Chosen.Raise();
    }
}
