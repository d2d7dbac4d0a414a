using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The egg grab as a machine that can be opened.</summary>
public class EggGrabMachine : Script, IMinigame
{
    public UIEggGrabMachineHandle uiEggGrabMachineHandle = null!;

    public void OpenMinigame() => uiEggGrabMachineHandle.Show();

    public void CloseMinigame() => uiEggGrabMachineHandle.Hide();
}
