/*
 * Sets up what the sign-in tests share: a game world, a scripted server and the sign-in card on a
 * stage. The constructor sets the replies first, then runs the caller's own preparation, and
 * builds the screen last, so that its first requests find their answers. The helpers feed keys and
 * play frames until a state is reached.
 */
using KorvelEngine;
using KorvelEngine.Game;
using Quorrin.Engine.Interface;

namespace Quorrin.Game.Tests.Master;

/// <summary>The sign-in card before a master server that lets everybody in, until a test tells it otherwise.</summary>
internal sealed class LoginWorld : IDisposable
{
    public readonly TestWorld World = new();
    public readonly ScriptedMaster Server = new();
    public readonly LoginCanvas Screen;

    public LoginWorld(bool isTooOld = false, Action? before = null)
    {
        foreach (var path in (string[])["/game_maintenance", "/game_version", "/login", "/register", "/send_email_code",
            "/verify_email_code"])
            Server.Answer(path, 200, """{"access":true,"token":"t1"}""");
        // Overwrites the reply that the loop has just set, so it must come after it.
        if (isTooOld) Server.Answer("/game_version", 200, """{"access":false}""");
        SetAccount(isConfirmed: true);
        Scenes.Add<Hub>(SceneNameConfig.MENU_MOBILE_SCENE);
        before?.Invoke();
        Screen = LoginCanvas.AddTo(World.Add<Canvas>().AddStage());
        World.Frame();
    }

    public LoginForm? Shown => Screen.Card.Shown;

    public void SetAccount(bool isConfirmed, string wallet = "0x1") => Server.Answer("/account", 200, $$"""
        {"id":"ana","username":"ana","email":"ana@isle.org","email_confirmed":{{(isConfirmed ? "true" : "false")}},"address":"{{wallet}}"}
        """);

    /// <summary>Types into the field that has the focus and tabs on to the next; Return follows the last text.</summary>
    public void Fill(params string[] texts)
    {
        foreach (var text in texts)
        {
            InputFeed.Type(text);
            Press(Key.Tab);
        }

        // A Tab has followed the last text too, so Return comes from wherever that Tab left the
        // focus.
        Press(Key.Return);
    }

    public void Press(Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        InputFeed.Type(new Typed(TypedKind.Key, key, modifiers));
        World.Frame();
    }

    public void WaitForAnswer() => World.PlayUntil(() => Shown is LoginForm { IsWaiting: false }, "the answer");

    public void WaitForHub() => World.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.MENU_MOBILE_SCENE, "the hub");

    /// <summary>Waits for a dialog with this text and closes it with Return.</summary>
    public void Read(string text)
    {
        // The label must lie in a Popup, so the same words on the form itself do not count.
        World.PlayUntil(() => Find.All<Label>().Exists(label => label.Text.Contains(text) && label.GetAbove<Popup>() != null), text);
        Press(Key.Return);
        World.Play(seconds: 0.4f);
    }

    public bool WasAsked(string text) => Server.Asked.Any(line => line.Contains(text));

    public void Dispose()
    {
        // These three are static and would otherwise reach into the next test.
        Browser.Opener = null;
        PlatformServices.GoogleKit = null;
        PlatformServices.MakeAppleAuthManager = null;
        Server.Dispose();
        World.Dispose();
    }

    private sealed class Hub : Scene
    {
        protected override void Build() { }
    }
}
