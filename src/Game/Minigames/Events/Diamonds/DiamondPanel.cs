/*
 * Shows one message card with five sets of words, of which Show switches on the one that fits the
 * status. Diamond sets parentObject, and after the last find rewardPoints, before it calls Show.
 * Confirming or cancelling hides the card and, if the status was a find, also the diamond.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tells what came of taking a diamond. One that was found disappears when this is confirmed.</summary>
public class DiamondPanel : Script
{
    /// <summary>The diamond that it speaks of.</summary>
    public SceneObject? parentObject;
    public Widget NotStartedPanel = null!, InProgressPanel = null!, FinishedPanel = null!, RewardPanel = null!, ClaimablePanel = null!;
    public int rewardPoints;

    private MessageCard _card = null!;
    private Image _picture = null!;
    private Label _reward = null!;

    /// <summary>
    /// Read from the panels themselves, so it speaks of the status last given to Show and still
    /// holds while the card is being confirmed.
    /// </summary>
    private bool IsFound => ClaimablePanel.Object.IsActive || RewardPanel.Object.IsActive;

    public static DiamondPanel AddTo(Widget canvas)
    {
        var card = MessageCard.AddEmpty(canvas, "Diamond popup");
        return card.Object.Add<DiamondPanel>(panel => panel.Compose(card));
    }

    public void Show(DiamondHunterQuestStatus status)
    {
        NotStartedPanel.Object.SetActive(status == DiamondHunterQuestStatus.NotStarted);
        InProgressPanel.Object.SetActive(status == DiamondHunterQuestStatus.InProgress);
        FinishedPanel.Object.SetActive(status == DiamondHunterQuestStatus.Finished);
        RewardPanel.Object.SetActive(status == DiamondHunterQuestStatus.JustFinished);
        ClaimablePanel.Object.SetActive(status == DiamondHunterQuestStatus.Claimed);

        // Put together on each call, even when the reward words stay hidden, from the rewardPoints
        // of that moment.
        _reward.Text = string.Format(Languages.Translate("You have found every diamond and won {0} points."), rewardPoints);
        _picture.Sprite = ItemIcons.Get("diamond");
        ((Halo)_picture.Parent!).IsLit = IsFound;
        _card.Show();
        // The reward is asked first because IsFound is true for it too: JustFinished plays
        // "arcade_win", Claimed "success" and the other three "open".
        GameSounds.Play(RewardPanel.Object.IsActive ? "arcade_win" : IsFound ? "success" : "open");
    }

    public void OnConfirmButtonClick()
    {
        _card.Hide();
        // After NotStarted, InProgress or Finished the diamond stays where it is.
        if (IsFound && parentObject != null) parentObject.SetActive(false);
    }

    private void Compose(MessageCard card)
    {
        _card = card;
        _picture = card.AddPicture();
        NotStartedPanel = card.AddWords("A diamond!", "It belongs to the hunt. Ask at the event stand on the square first.").Words;
        InProgressPanel = card.AddWords("A diamond!", "It will not come loose. Try again.").Words;
        FinishedPanel = card.AddWords("A diamond!", "You have found them all. Next season I will hide them again.").Words;
        (RewardPanel, _reward) = card.AddWords("That was the last one!", "");
        ClaimablePanel = card.AddWords("Found one!", "On to the next diamond.").Words;
        card.AddAnswer("OK", OnConfirmButtonClick);
        // Cancelling does the same as "OK", so a found diamond does not stay behind when the card
        // is closed that way.
        card.Cancelled = OnConfirmButtonClick;
    }
}
