using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Puts together everything that lies over the world, from the bottom to the top.</summary>
public static class WorldInterface
{
    public static TheUI Add()
    {
        var canvas = new SceneObject("Interface") { Layer = Layers.UI }.Add<Canvas>();
        var ui = canvas.Object.Add<TheUI>();
        ui.gameplay_ui = canvas.AddWidget<Widget>("Gameplay").Fill();

        var display = ui.gameplay_ui.AddWidget<Widget>("Player display").Fill();
        display.Object.Add<PlayerUI>();
        var edges = display.AddEdges();
        edges.AddButton("", ui.OnClickPause, ButtonKind.Glass, Icons.Pause).Named("Pause").At(Spot.TopRight, 32, 32);
        return ui;
    }
}
