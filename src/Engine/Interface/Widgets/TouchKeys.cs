using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>
/// A glass plate whose buttons stand in for keys and mouse buttons, so that a screen made for those can be used with one finger.
/// </summary>
public class TouchKeys : Column
{
    private const float KeySize = 76;

    private Button? _mode;
    private Key _modeKey;

    public static TouchKeys AddTo(Widget parent)
    {
        var plate = parent.AddWidget<TouchKeys>("Touch keys").Wide(288);
        plate.Look = Look.Glass;
        plate.Corner = 24;
        plate.Padding = 16;
        plate.Gap = 14;
        plate.IsTarget = true;
        return plate;
    }

    /// <summary>The key is down for as long as the button is.</summary>
    public static TouchButton AddKey(Widget parent, Icon icon, Key key)
    {
        var button = parent.AddWidget<TouchButton>($"Touch {key}").Sized(KeySize, KeySize);
        button.Icon = icon;
        button.FirstPressed.Add(() => InputFeed.Press(key));
        button.Released.Add(() => InputFeed.Release(key));
        return button;
    }

    /// <summary>For keys whose icons do not say enough.</summary>
    public TouchKeys AddCaption(string text)
    {
        this.AddLabel(text, TextStyle.SmallStrong).TextAlign = TextAlign.Center;
        return this;
    }

    public TouchKeys AddKeys(params (Icon Icon, Key Key)[] keys)
    {
        var row = this.AddRow(14);
        row.Pack = Align.Center;
        foreach (var (icon, key) in keys) AddKey(row, icon, key);
        return this;
    }

    /// <summary>
    /// A switch; only one is on at a time. While it is, the key is held, or the finger counts as that mouse button beside the interface.
    /// </summary>
    public TouchKeys AddMode(string name, Icon icon, Key key)
    {
        var button = this.AddButton(name, icon: icon).Tall(64);
        button.Clicked.Add(() => Switch(button, key));
        return this;
    }

    protected internal override void OnDisable()
    {
        EndMode();
        base.OnDisable();
    }

    private void Switch(Button button, Key key)
    {
        var wasOn = _mode == button;
        EndMode();
        if (wasOn) return;

        _mode = button;
        _modeKey = key;
        button.Kind = ButtonKind.Chosen;
        if (key is Key.Mouse1 or Key.Mouse2) InputFeed.LeftButtonAt = ButtonAt;
        else InputFeed.Press(key);
    }

    private Key ButtonAt(Vector2 pixel) => Pointer.FindTarget(pixel) == null ? _modeKey : Key.Mouse0;

    private void EndMode()
    {
        if (_modeKey == Key.None) return;

        if (_mode != null) _mode.Kind = ButtonKind.Quiet;
        InputFeed.LeftButtonAt = null;
        InputFeed.Release(_modeKey);
        _mode = null;
        _modeKey = Key.None;
    }
}
