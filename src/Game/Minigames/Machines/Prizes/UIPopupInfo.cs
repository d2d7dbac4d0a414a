using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine;

/// <summary>The popup in which a machine tells what was won or bought.</summary>
public class UIPopupInfo : Script
{
    public MessageCard panelPopupInfo = null!;
    public Label textTitle = null!, textInfo = null!;
    public Button buttonConfirm = null!;
    public Image imageInfo = null!;

    private Halo Halo => (Halo)imageInfo.Parent!;

    public static UIPopupInfo AddTo(Widget screen)
    {
        var card = MessageCard.AddTo(screen, "Prize popup", null, "");

        // Beside the machine, so that reels and pointer can still be read.
        card.Card.At(Spot.Center, 378);
        return card.Object.Add<UIPopupInfo>(popup =>
        {
            popup.panelPopupInfo = card;
            popup.textTitle = card.Title;
            popup.textInfo = card.Text;
            popup.textInfo.Style = TextStyle.Label;
            popup.textInfo.ReadsTags = true;
            popup.imageInfo = card.AddPicture();
            popup.buttonConfirm = card.AddAnswer("OK", card.Hide);
        });
    }

    /// <param name="isWin">Rays and confetti surround the picture.</param>
    public void Show(string? title, string? info, Sprite? sprite = null, bool isWin = false)
    {
        textTitle.Text = Languages.Translate(title ?? "");
        textTitle.Object.SetActive(textTitle.Text != "");

        // Cyan cannot be read on paper.
        textInfo.Text = Languages.Translate(info ?? "").Replace("#00FFFF", "#0B7A86");
        imageInfo.Sprite = sprite;
        Halo.IsLit = isWin;
        Halo.Object.SetActive(sprite != null);
        panelPopupInfo.Show();
    }

    /// <summary>With the picture of an item, or else the given one.</summary>
    public void ShowPrize(MinigamePrizeHandler chain, ClientMinigameSlotMachineResponsePrize prize, Sprite? sprite)
    {
        var isWin = MinigamePrizeHandler.IsWin(prize);
        if (prize.prizeType == MachinePrize.Item) sprite = PrizeItems.PictureOf(prize.prizeReferenceId);

        Show("Prize", chain.GetPrizeInfoString(prize), sprite, isWin);
        if (IsActiveAndEnabled) GameSounds.Play(isWin ? "arcade_win" : "failure");
    }

    public void Hide() => panelPopupInfo.Hide();
}
