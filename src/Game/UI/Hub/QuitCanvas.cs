using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Asks on Escape whether the program is to end, and stops time meanwhile. Only for scenes without a pause menu.</summary>
public class QuitCanvas : Script
{
    /// <summary>The question, while it is open.</summary>
    public Popup? QuitPanel;

    private bool _isOpen;

    /// <summary>The question is open in this scene.</summary>
    public static bool IsOpen => Find.All<QuitCanvas>().Exists(quit => quit._isOpen);

    public static void Add()
    {
        var canvas = new SceneObject("Quit") { Layer = Layers.UI }.Add<Canvas>();
        canvas.Order = 100;
        canvas.Object.Add<QuitCanvas>();
    }

    // The open question handles Escape itself.
    protected override void OnFrame()
    {
        if ((Input.IsPressed(Key.Escape) || Gamepad.IsPressed(GamepadButton.Start)) && !_isOpen) OpenQuestion();
    }

    protected override void OnDestroy()
    {
        if (_isOpen) Time.Scale = 1;
    }

    private void OpenQuestion()
    {
        _isOpen = true;
        Time.Scale = 0;
        QuitPanel = Dialog.Ask(
            Get<Canvas>()!, "Quit the game?", "The island will be here when you come back.", "Yes", App.Quit, "No", Icons.Leave);
        QuitPanel.Closed.Add(this, () =>
        {
            _isOpen = false;
            Time.Scale = 1;
        });
    }
}
