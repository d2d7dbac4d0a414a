using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Knows which part of the list the carousel shows, and keeps at most one machine and one tutorial alive.</summary>
public class MinigameManager : Script
{
    private const int Cards = 5;

    public MinigameHolder Minigames = new();

    /// <summary>The entry of the list on the leftmost card; at the start the first one stands in the middle.</summary>
    public int minigameCount = -2;
    public SceneObject? CurrentMinigame, CurrentTurtorial;

    public static MinigameManager Instance { get; private set; } = null!;

    protected override void OnCreate()
    {
        Instance = this;
        Addlistener();
    }

    public void Addlistener()
    {
        EventBus.Listen<OnOpenMinigameEvent>(this, opened => Open(opened.minigame));
        EventBus.Listen<OnCloseMinigameEvent>(this, _ => UIUserDataManager.Instance!.UpdateUserPoint());
        EventBus.Listen<OnOpenTurtorialEvent>(this, opened => Replace(ref CurrentTurtorial, opened.TurtorialOB));
        EventBus.Listen<OnCLoseTurtorialEvent>(this, _ => Replace(ref CurrentTurtorial, null));
    }

    public void AddMinigameToButtonWhenStart(IReadOnlyList<MinigameHandler> buttons)
    {
        for (var position = 0; position < buttons.Count; position++)
            Fill(buttons[position], position);
    }

    /// <summary>Fills the card that has gone round to the other end.</summary>
    /// <param name="isLeft">All cards have moved to the left.</param>
    public void UpdateMinigameForButton(bool isLeft, MinigameHandler handler)
    {
        minigameCount += isLeft ? 1 : -1;
        Fill(handler, isLeft ? Cards - 1 : 0);
    }

    private void Fill(MinigameHandler card, int position) =>
        card.Take(Minigames.GetAllMinigameData().ElementAtOrDefault(minigameCount + position));

    private void Open(SceneObject machine)
    {
        Replace(ref CurrentMinigame, machine);
        machine.Get<IMinigame>()!.OpenMinigame();
    }

    private static void Replace(ref SceneObject? current, SceneObject? next)
    {
        if (current != null) current.Destroy();
        current = next;
    }
}
