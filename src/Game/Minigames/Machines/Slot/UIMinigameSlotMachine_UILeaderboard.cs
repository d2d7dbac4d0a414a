/*
 * Fills a page with ranked rows from the master server. Show asks for the list through UpdateUI,
 * the screen's Read hands the reply to UpdateLeaderboard, and that rebuilds the rows. Hide
 * destroys them, so each opening asks anew. _instantiatedItems holds the rows on display and also
 * yields the next rank.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The tab with the ten players who have won most at the machines.</summary>
public class UIMinigameSlotMachine_UILeaderboard : Script
{
    private const int Rows = 10;

    public Widget containerItemTopPlayer = null!;

    private readonly List<SceneObject> _instantiatedItems = new(Rows);
    private Label _nobody = null!;

    public static UIMinigameSlotMachine_UILeaderboard AddTo(Column page) => page.Object.Add<UIMinigameSlotMachine_UILeaderboard>(board =>
    {
        board._nobody = page.AddNote("Nobody has won yet. Be the first!", TextStyle.Body).At(Spot.Center);
        // Off until a reply has come, so an unanswered request does not look like an empty list.
        board._nobody.Enabled = false;
        board.containerItemTopPlayer = page.AddColumn(4);
    });

    public void Show()
    {
        if (Object.IsActive) return;

        UpdateUI();
        Object.SetActive(true);
    }

    public void Hide()
    {
        Object.SetActive(false);
        Clear();
    }

    /// <summary>
    /// Show calls this while the page is still inactive, hence inactiveToo.
    /// </summary>
    public void UpdateUI() =>
        GetAbove<MachineScreen>(inactiveToo: true)!.Read(SingletonMasterClient.SlotMachineGetLeaderboard(Rows), UpdateLeaderboard);

    public void UpdateLeaderboard(List<ClientMinigameSlotMachineResponseLeaderboard> top10Players)
    {
        Clear();
        _nobody.Enabled = top10Players.Count == 0;
        foreach (var player in top10Players.Take(Rows))
        {
            var row = containerItemTopPlayer.AddListRow(player.playerName == Singleton.Get<SingletonMasterClient>().Username, height: 30);
            row.Padding = new Sides(0, 0, 16, 0);
            // The row is not in the list yet, so ranks run from 1, and players with equal points
            // get different ones.
            row.AddRank(_instantiatedItems.Count + 1);
            row.AddLabel(player.playerName ?? "", TextStyle.SmallStrong).Growing();
            row.AddLabel($"{player.wonPoint}", TextStyle.SmallStrong);
            _instantiatedItems.Add(row.Object);
        }
    }

    private void Clear()
    {
        _instantiatedItems.ForEach(row => row.Destroy());
        _instantiatedItems.Clear();
    }
}
