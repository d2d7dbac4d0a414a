/*
 * Shows one entry of the machine list on a card and opens that machine when clicked. AddTo builds
 * the card once; after that MinigameManager calls Take whenever the card stands for another entry.
 * A click makes the machine from its template and raises an event, on which the manager destroys
 * the earlier machine and opens the new one. Size of the title, tint and button state are set from
 * outside and are not touched by Take.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>One of the five cards that the carousel fills again and again.</summary>
public class MinigameHandler : Script
{
    /// <summary>Null on a card beyond the ends of the list.</summary>
    public Template? Minigame;
    public Template? MinigameTurtorial;
    public Image BackGround = null!, Picture = null!, MinigameName = null!;
    public Button OwnerButton = null!;

    public static MinigameHandler AddTo(Widget carousel, Vector2 size)
    {
        var card = carousel.AddHandle("Card", size.X, size.Y).At(Spot.Center);
        return card.Object.Add<MinigameHandler>(handler =>
        {
            handler.OwnerButton = card;
            handler.BackGround = card.AddWidget<Image>("Background").Fill();
            handler.BackGround.KeepsShape = false;

            handler.Picture = card.AddWidget<Image>("Machine").Fill();
            // Anchors are shares of the card: the machine takes the width from 8 to 92 percent,
            // which on a card 500 wide is from 40 to 460.
            handler.Picture.MinAnchor = new Vector2(0.08f, 0.25f);
            handler.Picture.MaxAnchor = new Vector2(0.92f, 0.91f);

            handler.MinigameName = card.AddWidget<Image>("Title").At(Spot.Center);
            handler.MinigameName.MinAnchor = new Vector2(0.5f, 0.108f);
            // With both anchors on one point the title does not grow with the card; its size comes
            // from the two SetMinigameNameSize methods.
            handler.MinigameName.MaxAnchor = handler.MinigameName.MinAnchor;
            card.Clicked.Add(handler.OnClickButton);
        });
    }

    public Template? GetMinigame() => Minigame;

    public Template? GetMinigameTurtorial() => MinigameTurtorial;

    public Image GetMinigameName() => MinigameName;

    public bool GetButtonState() => OwnerButton.Enabled;

    public void OnClickButton()
    {
        // An empty card does nothing. Each click makes a new machine, and whoever hears the event
        // has to take charge of it.
        if (Minigame != null) OnOpenMinigameEvent.Trigger(Minigame.Make());
    }

    /// <summary>Null empties the card.</summary>
    public void Take(MinigameData? data)
    {
        // Comes first, because the two calls at the end read Minigame to decide whether the
        // pictures are shown. With null data each value becomes null, so nothing of the earlier
        // entry stays.
        SetMinigame(data?.GetMinigame());
        SetMinigameTurtorial(data?.GetTurtorial());
        SetBackGround(data?.GetBackGround());
        SetMinigameName(data?.GetMinigameName());
        Picture.Sprite = data?.Picture;
        UpdateBackgroundState(Minigame != null);
        UpdateMinigameNameState(Minigame != null);
    }

    public void SetMinigame(Template? template) => Minigame = template;

    public void SetMinigameTurtorial(Template? template) => MinigameTurtorial = template;

    public void SetBackGround(Sprite? sprite) => BackGround.Sprite = sprite;

    public void SetMinigameName(Sprite? sprite) => MinigameName.Sprite = sprite;

    /// <summary>
    /// Touches the button alone; the pictures of the card stay as they are.
    /// </summary>
    public void UpdateButtonState(bool enabled) => OwnerButton.Enabled = enabled;

    public void UpdateMinigameNameState(bool shown) => MinigameName.Enabled = shown;

    public void UpdateBackgroundState(bool shown)
    {
        // Background and machine go together, while the title has a switch of its own.
        BackGround.Enabled = shown;
        Picture.Enabled = shown;
    }

    public void SetMinigameNameSizeToDefault() => MinigameName.Size = new Vector2(500, 80);

    public void SetMinigameNameSizeToSmall() => MinigameName.Size = new Vector2(280, 50);

    /// <summary>
    /// Darkens the background and the machine but not the title. It lasts until SetColorToDefault,
    /// even when the card is filled with another entry.
    /// </summary>
    public void SetColorToGray()
    {
        BackGround.Tint = new Color(0.5f, 0.5f, 0.5f);
        Picture.Tint = new Color(0.5f, 0.5f, 0.5f);
    }

    public void SetColorToDefault()
    {
        BackGround.Tint = Color.White;
        Picture.Tint = Color.White;
    }
}
