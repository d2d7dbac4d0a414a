using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace Quorrin.ItemMaker;

/// <summary>The item maker's menu: to the models, to the wardrobe, or back to the hub.</summary>
public class MenuCanvasAnimation : Script
{
    private const float PressSeconds = 0.5f;

    public Animator ANMtor = null!;
    public SceneObject LoadingPopup = null!;
    public MaterialManager materialManager = null!;

    protected override void OnFirstFrame() => ANMtor.Play("StartScene");

    public void OnWardrobe() => LeaveFor(SceneNameConfig.WARDROBE_SCENE, () => { });

    public void OnItemEditor() => LeaveFor(SceneNameConfig.MODEL_SELECTION, () =>
    {
        materialManager.ResetValuesOfMaterials();
        materialManager.DestroyMaterialManager();
    });

    /// <summary>Back to the hub; this is a button's action, not the hook for the end of the program.</summary>
    public new void OnQuit() => LeaveFor(SceneNameConfig.MENU_MOBILE_SCENE, () =>
    {
        materialManager.DestroyMaterialManager();
        ModelCatalogue.Release();
        ImportImageManager.ForgetBrushes();
    });

    private void LeaveFor(string scene, Action before)
    {
        ANMtor.Play("PressButton");
        Delay(PressSeconds, () =>
        {
            LoadingPopup.SetActive(true);
            before();
            SceneNav.Leave(scene);
        });
    }
}
