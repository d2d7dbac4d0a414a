using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The slot machine as a machine that can be opened.</summary>
public class SlotMachine : Script, IMinigame
{
    /// <summary>Composed when it is first opened, since one stands on the island and most players walk by.</summary>
    public UIMinigameSlotMachine? uiMinigameSlotMachine;
    public Template tutorial = null!;

    public void OpenMinigame()
    {
        if (uiMinigameSlotMachine == null)
            SceneObject.Compose(() => uiMinigameSlotMachine = MachineScreen.AddTo<UIMinigameSlotMachine>(Object, tutorial));

        uiMinigameSlotMachine!.Show();
    }

    public void CloseMinigame()
    {
        if (uiMinigameSlotMachine != null) uiMinigameSlotMachine.Hide();
    }
}
