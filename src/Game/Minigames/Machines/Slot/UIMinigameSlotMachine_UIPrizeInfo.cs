using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The tab that shows what the slot machine pays.</summary>
public class UIMinigameSlotMachine_UIPrizeInfo : Script
{
    public void Show() => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);
}
