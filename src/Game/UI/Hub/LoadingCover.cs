/*
 * Covers the screen during a wait, with a text and a bar that fills in a planned time and not by
 * measured progress. AddTo builds it, Show may be called again for each next step, and Hide ends
 * the wait. Both keep the cover's input flags and Cameras.IsCovered in step.
 */
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The sea and the name of the game, over everything while the player has to wait.</summary>
public class LoadingCover : Panel
{
    private const float FadeSeconds = 0.4f;

    private readonly Glide _fade, _progress;
    private Bar _bar = null!;
    private Label _text = null!;

    public LoadingCover()
    {
        Look = new Look(Palette.Sea, default, 0);
        IsTarget = true;
        TakesKeys = true;
        _fade = new Glide(this, alpha => Alpha = alpha);
        _progress = new Glide(this, done => _bar.FillAmount = done);
    }

    /// <summary>
    /// False as soon as Hide begins, though the object stays active for the 0.4 seconds of the
    /// fade.
    /// </summary>
    public bool IsShown => Object.IsActive && IsTarget;

    public static LoadingCover AddTo(Widget screen)
    {
        var cover = screen.AddWidget<LoadingCover>("Loading cover").Fill();
        var middle = cover.AddColumn().At(Spot.Center);
        middle.Across = Align.Center;
        middle.AddWidget<Logo>().Tall(132);
        cover._bar = middle.AddWidget<Bar>().Sized(480, 22).After(48);
        cover._bar.FillAmount = 0;
        cover._bar.Color = Palette.Sun;
        cover._text = middle.AddLabel("").After(20);
        return cover;
    }

    /// <summary>
    /// Without this, an object switched off by other means than Hide would leave the cameras marked
    /// as covered.
    /// </summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        Cameras.IsCovered = false;
    }

    /// <summary>The bar moves from one part of the way to another in the time that this step should take.</summary>
    public void Show(string text, float from, float to, float seconds)
    {
        Object.SetActive(true);
        IsTarget = true;
        TakesKeys = true;
        _fade.Set(1);
        Cameras.IsCovered = true;
        _text.Text = Languages.Translate(text);
        // Set comes first so that the bar starts at the given part, wherever the last step left
        // it.
        _progress.Set(from);
        _progress.GoTo(to, seconds, Curve.Even);
        Focus.Clear();
    }

    public void Hide()
    {
        IsTarget = false;
        TakesKeys = false;
        Cameras.IsCovered = false;
        _fade.GoTo(0, FadeSeconds, Curve.Even);
        _fade.Arrived = () => Object.SetActive(false);
    }
}
