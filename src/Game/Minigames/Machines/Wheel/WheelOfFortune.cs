using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The wheel as a machine that can be opened.</summary>
public class WheelOfFortune : Script, IMinigame
{
    public UIMinigameWheelOfFortune uiMinigameWheelOfFortune = null!;

    public void OpenMinigame() => uiMinigameWheelOfFortune.Show();

    public void CloseMinigame() => uiMinigameWheelOfFortune.Hide();
}
