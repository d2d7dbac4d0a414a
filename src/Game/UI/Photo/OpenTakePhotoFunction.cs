/*
 * Opens photo mode from a button over the world, from the P key or from the right stick. AddTo
 * builds the button and hangs the script on it; OnCreate wires the click and OnFrame polls the
 * inputs, and both end in Open.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.UI;

/// <summary>The camera button over the world, and its key.</summary>
public class OpenTakePhotoFunction : Script
{
    public Button buttonTakePhoto = null!;

    private UITakePhoto _uiTakePhoto = null!;

    public static Button AddTo(Widget parent, UITakePhoto screen)
    {
        var button = parent.AddButton("", icon: Icons.Camera).Named("Photo");
        if (!TheGame.IsMobile()) button.AddKeyCap("P").At(Spot.TopRight, -8, -10).GamepadText = "Press RS";
        button.Object.Add<OpenTakePhotoFunction>(opener =>
        {
            // OnCreate reads the button, so it is set here, while the script is being added.
            opener.buttonTakePhoto = button;
            opener._uiTakePhoto = screen;
        });
        return button;
    }

    protected override void OnCreate() => buttonTakePhoto.Clicked.Add(this, Open);

    protected override void OnFrame()
    {
        var isAsked = Input.IsPressed(Key.P) || Gamepad.IsPressed(GamepadButton.RightStick);
        if (isAsked) Open();
    }

    private void Open()
    {
        if (TheUI.MayOpenScreen()) _uiTakePhoto.Show();
    }
}
