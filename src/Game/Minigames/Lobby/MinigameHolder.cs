namespace KorvelEngine;

/// <summary>The machines of the lobby, from left to right.</summary>
public class MinigameHolder
{
    public MinigameData[] Minigames = [];

    public MinigameData GetMinigameDataByIndex(int index) => Minigames[index];

    public MinigameData[] GetAllMinigameData() => Minigames;
}
