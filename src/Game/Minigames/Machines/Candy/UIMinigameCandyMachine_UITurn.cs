namespace KorvelEngine;

/// <summary>The turns that are left on the candy machine.</summary>
public class UIMinigameCandyMachine_UITurn : TurnPanel
{
    public UICandyMachineHandle uICandyMachineHandle = null!;

    /// <summary>The screen writes the same label, and its play button depends on it.</summary>
    public override void UpdateUIPlayTurnCount() => uICandyMachineHandle.UpdateUIPlayTurnCount();
}
