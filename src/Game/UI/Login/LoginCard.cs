using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The card of the sign-in screen. It shows one form at a time and grows or shrinks to fit it.</summary>
public class LoginCard : Panel
{
    private const float CardWidth = 520;
    private const float ChangeSeconds = 0.32f;

    private TextField? _culprit;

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
        form.Object.Add<LoginPunchEffect>().duration = ChangeSeconds;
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

    /// <summary>Says what went wrong in a dialog over the form.</summary>
    /// <param name="culprit">The field that was at fault.</param>
    public Popup OpenError(LoginForm form, string message, TextField? culprit)
    {
        Show(form);
        _culprit = culprit;
        GameSounds.Play("failure");
        return Dialog.ShowError(this, message);
    }

    /// <summary>After an error the player goes on in the field that was at fault, and types over its text.</summary>
    public void Resume()
    {
        if (_culprit != null) Focus.Set(_culprit);
        if (Focus.Current is TextField field) field.SelectAll();
        _culprit = null;
    }

    /// <summary>Until the next <see cref="Show"/>, the card is gone with all its forms.</summary>
    public void Hide()
    {
        if (Shown != null) Shown.Object.SetActive(false);
        Shown = null;
        Tween.StopAll(this);
        Alpha = 0;
    }

    private void Change(LoginForm form)
    {
        var before = Shown;
        Shown = form;
        Tween.StopAll(this);
        form.Object.SetActive(true);
        var wanted = form.Measure(CardWidth);
        if (before == null)
        {
            Alpha = 1;
            form.Alpha = 1;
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
