using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The wardrobe's notice that the default texture stays, and the place of its list of models.</summary>
public class CanvasBaseAnimation : TimedNotice
{
    public SceneObject CannotDeletePopup = null!;
    public SceneObject SelectModelsSwitch = null!;
    public bool isOn = true;

    protected override SceneObject Notice => CannotDeletePopup;

    public void SelectModelsSwitchANM()
    {
        if (isOn) SelectModelsSwitch.Position = SelectModelsSwitch.Position with { X = 35 };
    }

    public void UpdateStateSelectModelsSwitch() => isOn = false;
}
