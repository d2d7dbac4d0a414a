/*
 * Shows the opening of a prize as a pose for a given time, with no clock of its own: the caller
 * passes Pose a time that rises from 0 to 1. AddTo composes the widgets, Fill puts in a prize, and
 * Pose swaps the whole shell for the flying halves and the prize at BurstTime. A Fill must come
 * before that moment, because Burst reads IsWin and the item's visibility to choose sound, halo
 * and note. Each enabling goes back to the closed pose.
 */
using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A capsule or an egg that wobbles, bursts into its halves and shows what is in it.</summary>
public class Reveal : Modal
{
    public const float Seconds = 1.1f;

    private const float BurstTime = 0.45f;
    private const float Side = 300;

    public Image Whole = null!, FirstHalf = null!, SecondHalf = null!, Rays = null!;
    public Label Amount = null!;
    public Button Confirm = null!;
    public bool IsWin = true;

    private Halo _halo = null!;
    private Widget _prize = null!;
    private Symbol _coin = null!;
    private Image _item = null!;
    private Label _note = null!;
    private Vector2 _apart;
    private float _posed;

    /// <param name="apart">Where the second half flies to, y up; the first one flies the other way.</param>
    public static Reveal AddTo(Widget screen, string name, Vector2 apart, Action closed)
    {
        var reveal = AddTo<Reveal>(screen, name);
        reveal.Look = new Look(Color.Parse("#241848").WithAlpha(0.86f), default, 0);
        reveal.Cancelled = closed;
        reveal._apart = apart;
        reveal.Compose(closed);
        return reveal;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // No time from 0 to 1 equals -1, so Pose(0) is not skipped as a repeat, and the next run
        // can burst again.
        _posed = -1;
        Pose(0);
    }

    /// <summary>Puts a prize of any kind into it. Without this there are points.</summary>
    public void Fill(ClientMinigameSlotMachineResponsePrize prize)
    {
        var isItem = prize.prizeType == MachinePrize.Item;
        IsWin = MinigamePrizeHandler.IsWin(prize);
        Amount.Text = isItem ? PrizeItems.NameOf(prize.prizeReferenceId) : $"{prize.amount}";
        _coin.Artwork = prize.prizeType == MachinePrize.Gold ? Coins.Gold : Coins.Star;
        _coin.Object.SetActive(!isItem);
        _item.Sprite = isItem ? PrizeItems.PictureOf(prize.prizeReferenceId) : null;
        _item.Object.SetActive(isItem);
        // Set for points and gold too, but Burst hides the note for those.
        _note.Text = Languages.Translate(isItem ? "It waits among your gifts" : "Better luck next time!");
    }

    /// <param name="time">From 0 to 1.</param>
    public void Pose(float time)
    {
        if (time == _posed) return;

        var isOpen = time >= BurstTime;
        // _posed still holds the previous time here, so the burst comes only on the call that
        // crosses BurstTime: 0.4 to 0.5 bursts, 0.5 to 0.6 does not.
        if (isOpen && _posed < BurstTime) Burst();
        _posed = time;

        Whole.Object.SetActive(!isOpen);
        // The limit of the swing grows with time, up to 30 * 0.45 = 13.5 at the burst.
        Whole.TurnTo(MathF.Sin(time * 60) * time * 30);
        _prize.Object.SetActive(isOpen);

        // The time after the burst is stretched to run from 0 to 1, so 0.45 gives 0 and 0.725
        // gives 0.5. Before the burst it is negative, but then the prize is hidden.
        var opened = Curve.Pop.At((time - BurstTime) / (1 - BurstTime));
        Fly(FirstHalf, -opened);
        Fly(SecondHalf, opened);
        Rays.Transform.LocalScale = new Vector3(0.05f + 0.95f * opened);
        Amount.Parent!.Transform.LocalScale = Rays.Transform.LocalScale;
    }

    private void Burst()
    {
        _halo.IsLit = IsWin;
        _note.Object.SetActive(!IsWin || _item.Object.IsActive);
        GameSounds.Play("arcade_pop");
        GameSounds.Play(IsWin ? "arcade_win" : "failure");
    }

    private void Fly(Image half, float share)
    {
        half.AnchoredPosition = _apart * share;
        half.TurnTo(-16 * share);
    }

    private void Compose(Action closed)
    {
        var middle = this.AddWidget<Widget>("Middle").Sized(900, 900).At(Spot.Center, 0, -50);
        // Halves, rays and plate hang below this widget, so Pose shows them with one switch. Whole
        // is its sibling and can vanish on its own.
        _prize = middle.AddWidget<Widget>("Prize").Fill();
        Rays = _prize.AddPicture("prize_rays", 760, 760).At(Spot.Center);
        _halo = _prize.AddWidget<Halo>().Sized(220, 220).At(Spot.Center);
        FirstHalf = _prize.AddWidget<Image>("First half").Sized(Side, Side).At(Spot.Center);
        SecondHalf = _prize.AddWidget<Image>("Second half").Sized(Side, Side).At(Spot.Center);
        Whole = middle.AddWidget<Image>("Whole").Sized(Side, Side).At(Spot.Center);

        var plate = _prize.AddRow(14).Tall(120).At(Spot.Center);
        plate.Look = Look.Card;
        plate.Corner = 60;
        plate.Padding = new Sides(26, 0, 40, 0);
        _coin = plate.AddWidget<Symbol>().Sized(76, 76);
        _coin.Artwork = Coins.Star;
        _item = plate.AddWidget<Image>("Item").Sized(88, 88);
        _item.Object.SetActive(false);
        Amount = plate.AddLabel("", TextStyle.Title).Named("Won");
        _note = this.AddLabel("Better luck next time!", TextStyle.Heading2).At(Spot.Center, 0, 310);
        _note.Color = Color.White;

        Confirm = this.AddButton("OK", closed, ButtonKind.Primary).Sized(300, 84).At(Spot.Center, 0, 400);
        FirstFocus = Confirm;
    }
}
