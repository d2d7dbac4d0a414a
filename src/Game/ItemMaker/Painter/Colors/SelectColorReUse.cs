using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>A slot that remembers a colour. An empty one takes the picker's when it is clicked.</summary>
public class SelectColorReUse : PainterTool
{
    public ButtonType buttonType;
    public int Index;
    public Choice Img = null!;

    /// <summary>The sign on it once it has a colour, in place of that of an empty slot.</summary>
    public Icon? currentColor;

    public bool isEmpty => Img.Color == null;

    /// <summary>It is the selected one of its row.</summary>
    public bool isSetColor
    {
        get => Img.IsLit;
        set => Img.IsLit = value;
    }

    public void SendReUseColor()
    {
        // A lit colour that has gone from the model, by undo or another fill, is wanted again and not switched off.
        var isWantedAgain = isSetColor && Img.Color is { } lit && !liveryCreator.IsFilledWith(lit);
        if (!isWantedAgain) Flip(liveryCreator.colorReUseManager);
        if (!isSetColor) return;

        if (Img.Color is { } color) FillWith(color);
        else TakePickerColor();
    }

    public void SendReUseColorDecal()
    {
        if (Img.Color is { } color) sampleColor.Take(color);
        else TakePickerColor();

        Flip(liveryCreator.decalColorReUse);
    }

    public void Remember(Color color)
    {
        Img.Icon = currentColor;
        Img.Color = color;
    }

    private void Flip(ColorSlots row)
    {
        row.DisableColorReUse(Index);
        row.index = Index;
        isSetColor = !isSetColor;
    }

    private void TakePickerColor() =>
        Remember(buttonType == ButtonType.Body ? bodyPaintPicker.resultColor : liveryCreator.decalPaintPicker.resultColor);
}

public enum ButtonType { Body = 0, Decal = 1 }
