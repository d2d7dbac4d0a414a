namespace KorvelEngine;

/// <summary>A machine that the lobby or a player on the island opens.</summary>
public interface IMinigame
{
    void OpenMinigame();

    void CloseMinigame();
}
