using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>A glass plate that lists what keys do. It shows the gamepad's buttons while that is in use.</summary>
public static class KeyHelp
{
    public static Column AddTo(Widget parent, params (string Key, string Gamepad, string Deed)[] lines)
    {
        var plate = parent.AddColumn(10).Named("Key help");
        plate.Look = Look.Glass;
        plate.Corner = 24;
        plate.Padding = new Sides(20, 16, 32, 16);
        var capWidth = 20 + 10 * lines.Max(line => line.Key.Length);
        foreach (var (key, gamepad, deed) in lines)
        {
            var row = plate.AddRow(12);
            var cap = row.AddRow().Wide(capWidth);
            cap.Pack = Align.End;
            cap.AddKeyCap(key).GamepadText = gamepad;
            row.AddLabel(deed, TextStyle.FieldLabel);
        }

        return plate;
    }
}
