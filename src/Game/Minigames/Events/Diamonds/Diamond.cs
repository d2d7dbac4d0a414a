/*
 * Ties one placed diamond to the player's hunt record on the master server. SetId stores the id
 * and joins the quest, which passes the record to CheckDiamondStatus, at once or when it arrives;
 * a diamond that the record lists is switched off. Taking one runs UpdateProgress, where Claim
 * asks the server and its status, or its error, is then shown to the player.
 */
using KorvelEngine.Editor;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>One of the hidden diamonds. The master server knows it by the id of its map object.</summary>
public class Diamond : Script, IPlacedListener
{
    public string _id = "";

    /// <summary>The quest as it was last reported.</summary>
    public bool finished, inProgress;
    public bool claimed;

    /// <summary>
    /// Held while a claim waits for the server, so that a second call of UpdateProgress sends no
    /// second request.
    /// </summary>
    private bool _isClaiming;

    public void SetId(string id)
    {
        _id = id;
        if (DiamondQuest.Get().IsAlive(out var quest)) quest.Join(this);
    }

    public void CheckDiamondStatus(ClientMinigameDiamondHunterResponseUserData record)
    {
        finished = record.finished;
        inProgress = record.inProgress;
        // A record without a list of ids counts as not claimed.
        claimed = record.diamondIds?.Contains(_id) ?? false;
        if (!claimed) return;

        Object.SetActive(false);
        // The object was switched off just above, so the search has to take in inactive ones.
        if (GetAbove<MapObjectControl>(inactiveToo: true).IsAlive(out var placed)) placed.MarkLookChanged();
    }

    /// <summary>The player has taken it.</summary>
    public void UpdateProgress() => StartRoutine(async () =>
    {
        if (_isClaiming || !DiamondQuest.Get().IsAlive(out var quest)) return;

        _isClaiming = true;
        var (status, error) = await Claim();
        _isClaiming = false;
        // Set before the panel shows, because confirming it switches off whichever object is named
        // here.
        quest.diamondPanel.parentObject = Object;
        if (error != null) Toasts.ShowBad(MasterServerError.Explain(error));
        else quest.diamondPanel.Show(status);
    });

    private async Task<(DiamondHunterQuestStatus Status, Exception? Error)> Claim()
    {
        if (finished) return (DiamondHunterQuestStatus.Finished, null);

        var (record, error) = await SingletonMasterClient.DiamondHunterGetUserData(new());
        // Without a record the values last known stay.
        finished = record?.finished ?? finished;
        inProgress = record?.inProgress ?? inProgress;
        if (finished) return (DiamondHunterQuestStatus.Finished, null);
        if (!inProgress) return (DiamondHunterQuestStatus.NotStarted, error);

        (record, error) = await SingletonMasterClient.DiamondHunterUpdateProgress(new() { diamondId = _id });
        // InProgress without a record means that the claim did not go through; the diamond stays
        // and can be tried again.
        if (record == null) return (DiamondHunterQuestStatus.InProgress, error);

        claimed = true;
        finished = record.finished;
        if (DiamondHunterInfo.Get().IsAlive(out var counter)) counter.Show(record);
        if (!finished) return (DiamondHunterQuestStatus.Claimed, null);

        // Has to be stored before UpdateProgress shows the panel, which writes the number into its
        // text.
        DiamondQuest.Get()!.diamondPanel.rewardPoints = record.amount;
        WonPointUpdateEvent.Trigger();
        return (DiamondHunterQuestStatus.JustFinished, null);
    }
}
