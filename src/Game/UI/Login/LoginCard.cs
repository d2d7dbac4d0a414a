using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The card of the sign-in screen. It shows one form at a time and grows or shrinks to fit it.</summary>
public class LoginCard : Panel
{
    private const float CardWidth = 520;
    private const float ChangeSeconds = 0.32f;

    public LoginCard()
    {
        Look = Look.Window;
        Shade = Shade.Window;
        Corner = 32;
        IsTarget = true;
        IsMask = true;
        MaskCorner = 32;
    }

    public LoginForm? Shown { get; private set; }

    /// <summary>Hidden until it is shown; it keeps its texts meanwhile.</summary>
    public LoginForm AddForm(string name, Action<LoginForm> content)
    {
        var form = this.AddWidget<LoginForm>(name).Wide(CardWidth).At(Spot.Top);
        form.Object.SetActive(false);
        form.Object.Add<LoginPunchEffect>();
        content(form);
        return form;
    }

    /// <summary>Ready to be typed in.</summary>
    public void Show(LoginForm form)
    {
        if (Shown != form) Change(form);
        form.IsWaiting = false;
        form.FocusField();
    }

    /// <summary>Says what went wrong, and then lets the player go on in the form, in the field that was at fault.</summary>
    public void ShowError(LoginForm form, string message, TextField? culprit = null)
    {
        Show(form);
        if (culprit != null) Focus.Set(culprit);
        if (Focus.Current is TextField field) field.SelectAll();
        Dialog.ShowError(this, message);
        GameSounds.Play("failure");
    }

    public void ShowError(LoginForm form, Exception error, TextField? culprit = null) =>
        ShowError(form, MasterServerError.Explain(error), culprit);

    private void Change(LoginForm form)
    {
        var before = Shown;
        Shown = form;
        Tween.StopAll(this);
        form.Object.SetActive(true);
        var wanted = form.Measure(CardWidth);
        if (before == null)
        {
            Size = wanted;
            ScreenMoves.Pop(this, wanted / 2);
            return;
        }

        before.Object.SetActive(false);
        form.Alpha = 0;
        Tween.Of(this, () => Height, height => Height = height, wanted.Y, ChangeSeconds).With(Easing.CubicOut).Unscaled();
        Tween.Count(0, 1, ChangeSeconds, alpha => form.Alpha = alpha, this).Unscaled();
    }
}
