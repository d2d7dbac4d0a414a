using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tells what came of taking a diamond. One that was found disappears when this is confirmed.</summary>
public class DiamondPanel : Script
{
    /// <summary>The diamond that it speaks of.</summary>
    public SceneObject? parentObject;
    public int rewardPoints;

    private MessageCard _card = null!;
    private Image _picture = null!;
    private bool _isFound;

    public static DiamondPanel AddTo(Widget canvas)
    {
        var card = MessageCard.AddTo(canvas, "Diamond popup", null, "");
        return card.Object.Add<DiamondPanel>(panel =>
        {
            panel._card = card;
            panel._picture = card.AddPicture();
            card.AddAnswer("OK", panel.OnConfirmButtonClick);
            card.Cancelled = panel.OnConfirmButtonClick;
        });
    }

    public void Show(DiamondHunterQuestStatus status, SceneObject diamond)
    {
        parentObject = diamond;
        _isFound = status is DiamondHunterQuestStatus.Claimed or DiamondHunterQuestStatus.JustFinished;

        var (title, text) = status switch
        {
            DiamondHunterQuestStatus.NotStarted => ("A diamond!", "It belongs to the hunt. Ask at the event stand on the square first."),
            DiamondHunterQuestStatus.InProgress => ("A diamond!", "It will not come loose. Try again."),
            DiamondHunterQuestStatus.Finished => ("A diamond!", "You have found them all. Next season I will hide them again."),
            DiamondHunterQuestStatus.JustFinished => ("That was the last one!", "You have found every diamond and won {0} points."),
            _ => ("Found one!", "On to the next diamond."),
        };
        _picture.Sprite = ItemIcons.Get("diamond");
        ((Halo)_picture.Parent!).IsLit = _isFound;
        _card.Title.Text = Languages.Translate(title);
        _card.Show(string.Format(Languages.Translate(text), rewardPoints));
        GameSounds.Play(status == DiamondHunterQuestStatus.JustFinished ? "arcade_win" : _isFound ? "success" : "open");
    }

    public void OnConfirmButtonClick()
    {
        _card.Hide();
        if (_isFound && parentObject != null) parentObject.SetActive(false);
    }
}
