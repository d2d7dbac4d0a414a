using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The tool that opens a house.</summary>
public class InteriorEditor : Script
{
    public FollowTime cursor = null!;
    public InteriorManager interior = null!;

    /// <summary>The manager knows the house; whoever hears this switches the view.</summary>
    public Signal Chosen { get; } = new();

    protected override void OnEnable() => EditorHub.Get().SendGoodNews("Click one of your houses to furnish it.");

    protected override void OnLateFrame() => CheckOnClick();

    public void CheckOnClick()
    {
        if (!cursor.IsClicked || !cursor.FindPointed(State.Building).IsAlive(out var house) || house.State != State.Building) return;

        if (cursor.GetCellAt(house.Position).IsAlive(out var below) && below.isForeign)
        {
            ControlManager.current.SendPlayerMessage("This house is not yours.");
            return;
        }

        interior.CurrentBuilding = house;
        GameSounds.Play("open");
        Chosen.Raise();
    }
}
