/*
 * Makes its shape the brush on a click, and stays lit while that shape is the brush, whichever
 * tool chose it.
 */
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>The button of one brush shape.</summary>
public class SelectDecal : PainterTool
{
    public Sprite Img = null!;

    private Choice _button = null!;

    protected override void OnCreate() => _button = Get<Choice>()!;

    protected override void OnLateFrame()
    {
        if (_button.IsLit != (liveryCreator.Decal == Img)) _button.IsLit = !_button.IsLit;
    }

    public void SendDecal()
    {
        liveryCreator.SetDecal(Img);
        // Drops the stretch left by the keys or an imported picture's 0.03.
        liveryCreator.SetsheerXY(1, 1);
        sampleColor.TurnOff();
    }
}
