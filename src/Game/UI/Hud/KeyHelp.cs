using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>A glass plate that lists what keys do. It shows the gamepad's buttons while that is in use.</summary>
public static class KeyHelp
{
    private const float LineHeight = 28;

    public static Row AddTo(Widget parent, params (string Deed, string[] Keys, string Gamepad)[] lines)
    {
        var plate = parent.AddRow(12).Named("Key help");
        plate.Look = Look.Glass;
        plate.Corner = 24;
        plate.Padding = new Sides(20, 16, 24, 16);
        var caps = plate.AddColumn(8);
        var deeds = plate.AddColumn(8);
        foreach (var (deed, keys, gamepad) in lines)
        {
            var row = caps.AddRow(6).Tall(LineHeight);
            row.Pack = Align.End;
            foreach (var key in keys) row.AddKeyCap(key).ForKeys();
            row.AddKeyCap(gamepad).ForGamepad();
            deeds.AddLabel(deed, TextStyle.FieldLabel).Tall(LineHeight);
        }

        return plate;
    }
}
