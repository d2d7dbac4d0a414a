using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The eye in a password field, which shows and hides what was typed.</summary>
public class LoginShowPassword : Script
{
    /// <summary>While the password shows.</summary>
    public Icon OpenSprite = Icons.EyeOff;

    /// <summary>While it is hidden.</summary>
    public Icon CloseSprite = Icons.Eye;

    /// <summary>Makes a field one for passwords, hidden at first.</summary>
    public static LoginShowPassword AddTo(TextField field)
    {
        field.IsPassword = true;
        field.HasTool = true;

        // A password that was set with tones apart has to be sent in the same way.
        field.KeepsTonesApart = true;
        var button = field.AddButton("", kind: ButtonKind.Plain).Named("Eye").Sized(52, TextField.FieldHeight);
        var eye = button.At(Spot.TopRight, 8, field.FieldTop).Object.Add<LoginShowPassword>();
        button.Icon = eye.CloseSprite;
        button.Clicked.Add(eye.ShowPass);
        return eye;
    }

    public void ShowPass()
    {
        var field = GetAbove<TextField>()!;
        field.IsPassword = !field.IsPassword;
        Get<Button>()!.Icon = field.IsPassword ? CloseSprite : OpenSprite;

        // After a click on the eye one writes on.
        if (!Focus.ShowsRing) Focus.Set(field);
    }
}
