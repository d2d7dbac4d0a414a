using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// What the host of the event stand says about one event. It stands beside a <see cref="Modal"/>, which holds the avatar still.
/// </summary>
public class NPCDialogueCanvas : Script
{
    public NPCEventType questType;

    public virtual void OnOkButtonClick() { }

    public virtual void OnBackButtonClick() { }

    public void Show() => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);
}

public enum NPCEventType { None = 0, DiamondHunter = 1, CheckIn = 2, EventShop = 3 }
