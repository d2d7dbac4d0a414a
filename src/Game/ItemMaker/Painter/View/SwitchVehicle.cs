using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>Starts anew with a blank texture, and parks the next vehicle in the studio.</summary>
public class SwitchVehicle : PainterTool
{
    public List<SceneObject> vehicles = [];
    public int iterator;

    protected override void OnCreate() => SwitchBackground.ShowOnly(vehicles, 0);

    public void SwitchV()
    {
        iterator = (iterator + 1) % vehicles.Count;
        SwitchBackground.ShowOnly(vehicles, iterator);
        liveryCreator.ClearCanvas();
        liveryCreator.canvasMaterial.SetNumber("_FirstTexUVSet", 0);
    }
}
