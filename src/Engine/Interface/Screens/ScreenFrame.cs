namespace Quorrin.Engine.Interface;

/// <summary>
/// Opens and closes the screens of a scene by their ids. Windows replace each other: closing one brings back the one before. Panels come
/// and go beside them.
/// </summary>
public class ScreenFrame : Script
{
    private readonly Dictionary<string, ScreenController> _screens = [];
    private readonly List<ScreenController> _windows = [];

    /// <summary>The canvas that the screens lie on.</summary>
    public Canvas? Canvas => GetAbove<Canvas>(inactiveToo: true).IsAlive(out var above) ? above : GetBelow<Canvas>(inactiveToo: true);

    /// <summary>The open window that lies on top, or null.</summary>
    public ScreenController? CurrentWindow
    {
        get
        {
            for (var i = _windows.Count - 1; i >= 0; i--)
                if (_windows[i] != null) return _windows[i];
            return null;
        }
    }

    /// <summary>A screen whose object is active counts as shown from now on.</summary>
    public void Register(string id, ScreenController screen)
    {
        _screens[id] = screen;
        screen.Frame = this;
        if (screen.IsWindow && screen.IsVisible) _windows.Add(screen);
    }

    /// <summary>
    /// Registers all screens below this object under their ids, which are the names of their objects unless the screen says otherwise.
    /// </summary>
    public void RegisterAll()
    {
        foreach (var screen in Object.GetAllBelow<ScreenController>(inactiveToo: true)) Register(screen.ScreenId, screen);
    }

    /// <summary>The screen with this id, or null.</summary>
    public ScreenController? Find(string id) => _screens.GetValueOrDefault(id).IsAlive(out var screen) && screen != null ? screen : null;

    public bool IsVisible(string id) => Find(id).IsAlive(out var screen) && screen.IsVisible;

    /// <summary>Opens a window on top. Unless it is a popup, the one below is hidden until this one is closed.</summary>
    public void OpenWindow(string id, object? payload = null)
    {
        if (!Demand(id).IsAlive(out var window)) return;

        var below = CurrentWindow;
        if (below != null && below != window && !window.IsPopup) below.Hide();
        _windows.Remove(window);
        _windows.Add(window);
        window.Object.MoveToLast();
        window.Show(payload);
    }

    /// <summary>Closes this window and no other, wherever it lies. Whoever closes something names it.</summary>
    public void CloseWindow(string id)
    {
        if (Demand(id).IsAlive(out var window)) CloseWindow(window);
    }

    internal void CloseWindow(ScreenController window)
    {
        if (!_windows.Remove(window)) return;

        window.Hide();
        if (CurrentWindow.IsAlive(out var before) && !before.IsVisible) before.ShowAgain();
    }

    /// <summary>Shows a panel. One that is visible already takes the new payload.</summary>
    public void ShowPanel(string id, object? payload = null)
    {
        if (Demand(id).IsAlive(out var panel)) panel.Show(payload);
    }

    public void HidePanel(string id)
    {
        if (Demand(id).IsAlive(out var panel)) panel.Hide();
    }

    /// <summary>All at once, each with its own transition. One of them may stay.</summary>
    public void HideAllPanels(ScreenController? except = null)
    {
        foreach (var screen in _screens.Values)
            if (screen != null && !screen.IsWindow && screen != except) screen.Hide();
    }

    private ScreenController? Demand(string id)
    {
        var screen = Find(id);
        if (screen == null) Log.Error($"There is no screen '{id}'; register it first.", this);
        return screen;
    }
}
