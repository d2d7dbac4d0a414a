/*
 * Shows messages sent through the editor's hub in a single panel that is built once and reused.
 * SendPlayerMessage fills the panel and starts a countdown, which OnFrame runs down, fading the
 * panel at its end. Good news is announced by a separate event before the message, and that flag
 * colours just the next one.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The one message of the editor. It stays longer the longer it is, and a new one takes its place.</summary>
public class PlayerMessages : Script
{
    private const float ShortestSeconds = 1.5f, SecondsForLetter = 0.05f, FadeSeconds = 1;

    private Row _panel = null!;
    private Symbol _sign = null!;
    private Label _text = null!;
    private float _untilGone;
    private bool _isGoodNews;

    /// <summary>Empty while none is shown.</summary>
    public string Text => _untilGone > 0 ? _text.Text : "";

    public static void AddTo(Widget screen)
    {
        // The script goes on the screen and not on the panel, which is inactive between messages.
        var messages = screen.Object.Add<PlayerMessages>();
        var panel = screen.AddRow(14).Tall(58).At(Spot.Top, 0, 112).Named("Message");
        messages._panel = panel;
        panel.Corner = 29;
        panel.Padding = new Sides(20, 0, 26, 0);
        panel.Object.SetActive(false);
        messages._sign = panel.AddSymbol(Icons.Warning);
        messages._text = panel.AddLabel("", TextStyle.Body.WithWeight(Weight.Bold));
    }

    protected override void OnCreate()
    {
        EditorHub.Get().GoodNewsFollows.Add(this, () => _isGoodNews = true);
        EditorHub.Get().MessageIsDone.Add(this, Hide);
        EditorHub.Get().onSendPlayerMessage += SendPlayerMessage;
    }

    protected override void OnFrame()
    {
        if (_untilGone <= 0) return;

        _untilGone -= Time.Delta;
        // Above one second left the clamp keeps the panel opaque; at 0.4 seconds its alpha is 0.4.
        _panel.Alpha = Math.Clamp(_untilGone / FadeSeconds, 0, 1);
        _panel.Object.SetActive(_untilGone > 0);
    }

    private void Hide()
    {
        // Clearing the countdown also makes Text empty and stops OnFrame from touching the panel.
        _untilGone = 0;
        _panel.Object.SetActive(false);
    }

    public void SendPlayerMessage(string id)
    {
        _text.Text = Languages.Translate(id);
        _panel.Look = _isGoodNews ? Look.Good : Look.Danger;
        _sign.Icon = _isGoodNews ? Icons.Check : Icons.Warning;
        _panel.Alpha = 1;
        _panel.Object.SetActive(true);
        // The fade is added on top of the reading time: 20 translated letters give 1.5 + 1 + 1 =
        // 3.5 seconds, the last of them fading.
        _untilGone = ShortestSeconds + _text.Text.Length * SecondsForLetter + FadeSeconds;
        _isGoodNews = false;
    }
}
