/*
 * Turns a click on a kind into a new row of that kind's models, and moves the light to the clicked
 * button.
 */
using Quorrin.Engine;

namespace Quorrin.ItemMaker;

/// <summary>The button of one kind in "Model Selection".</summary>
public class ModelTypeSelection : Script
{
    public ModelType modelTypeButton;
    public Choice highLight = null!;
    public ModelManager modelManager = null!;
    public ButtonSelectManager buttonSelectManager = null!;
    public ButtonSelectManager2 buttonSelectManager2 = null!;

    protected override void OnFirstFrame() => highLight.IsLit = modelManager.modelTypeCurrent == modelTypeButton.ToString();

    public void OnUpdateModelType()
    {
        var kind = modelTypeButton.ToString();
        modelManager.UpdateModelsOfType(kind);
        // Shows the first model of the row just rebuilt. A click on the current kind leaves the
        // shown model alone, so the old kind is compared before it is overwritten.
        if (modelManager.modelTypeCurrent != kind) buttonSelectManager2.CreateModelAfterSwitchModelType();

        modelManager.modelTypeCurrent = kind;
        buttonSelectManager.DisableImageButtons();
        highLight.IsLit = true;
    }
}
