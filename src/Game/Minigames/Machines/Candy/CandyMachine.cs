using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The candy machine as a machine that can be opened.</summary>
public class CandyMachine : Script, IMinigame
{
    public UICandyMachineHandle uiCandyMachineHandle = null!;

    public void OpenMinigame() => uiCandyMachineHandle.Show();

    public void CloseMinigame() => uiCandyMachineHandle.Hide();
}
