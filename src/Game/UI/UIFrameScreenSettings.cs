using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Registers a scene's screens with the <see cref="ScreenFrame"/> on its object, and opens the first ones.</summary>
public class UIFrameScreenSettings : Script
{
    public bool autoRegisterScreensOnAwake;
    public bool deactivateScreenOnRegistered = true;
    public List<SceneObject> screensToRegister = [];
    public SceneObject? initialShowingWindow;
    public List<SceneObject?> initialShowingPanels = [];

    protected override void OnCreate()
    {
        if (!autoRegisterScreensOnAwake) return;

        var frame = Get<ScreenFrame>()!;
        foreach (var screen in screensToRegister) Register(frame, screen);
        if (initialShowingWindow != null && initialShowingWindow.Get<IScreenIDProvider>() is { } first) frame.OpenWindow(first.ScreenID);
        foreach (var panel in initialShowingPanels)
            if (panel != null) panel.SetActive(true);
    }

    private void Register(ScreenFrame frame, SceneObject screen)
    {
        if (!screen.Get<ScreenController>().IsAlive(out var controller))
        {
            Log.Error($"[UI] Screen has no controller, skipped: {screen.Name}");
            return;
        }

        // Before it is registered, or the frame would take it for open.
        if (deactivateScreenOnRegistered) screen.SetActive(false);
        frame.Register(screen.Get<IScreenIDProvider>()?.ScreenID ?? screen.Name, controller);
    }
}

/// <summary>A screen that is registered under another id than the name of its object.</summary>
public interface IScreenIDProvider
{
    string ScreenID { get; }
}
