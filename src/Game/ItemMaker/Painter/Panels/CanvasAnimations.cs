/*
 * Runs the painter's panels: a body tab and a decal tab, each with a colour picker that slides
 * out, a pause panel and the way back. ShowTab switches a whole tab, while LightTab moves only the
 * highlight. Escape, whether read in OnFrame or passed to OnKey, ends in GoBack, which closes one
 * thing per press. Both Yes buttons go through Leave, which destroys the model manager before the
 * scene changes.
 */
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>The painter's two tabs, their sliding colour pickers and the question before leaving.</summary>
public class CanvasAnimations : PainterTool, IKeyListener
{
    public const float BodyPickerWay = 250;
    public const float DecalPickerWay = 200;

    public Widget bp = null!;
    public Widget dpp = null!;
    public SceneObject decalScrollView = null!;
    public SceneObject pausePanel = null!;
    public Widget unsavedWarning = null!;
    public SceneObject bodyPainter = null!;
    public SceneObject decalPainter = null!;
    public Choice bodyPaintButtonHighLight = null!;
    public Choice decalPaintButtonHighLight = null!;
    public CanvasManager canvasManager = null!;
    public CanvasAnimation2 importMenu = null!;

    /// <summary>How much of a slide passes in a sixtieth of a second.</summary>
    public float animationSpeed = 0.03f;

    public Curve motion = Curve.Move;

    public bool isBodyPaintOn;

    /// <summary>How often the pickers' buttons were pressed; at an odd count the picker is out.</summary>
    public int toggle, toggle3;

    private Drawer? _bodyPicker, _decalPicker;

    /// <summary>
    /// At the default 0.03 this is 1 / (0.03 * 60), about 0.56 seconds; a larger animationSpeed
    /// makes the slide shorter.
    /// </summary>
    private float SlideSeconds => 1 / (animationSpeed * 60);

    protected override void OnFirstFrame() => ShowTab(isBody: false);

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.Escape) && !Focus.IsInWindow) GoBack();
    }

    // Only the gamepad's B comes this way.
    public bool OnKey(Key key)
    {
        if (key == Key.Escape) GoBack();
        return key == Key.Escape;
    }

    // What is open closes first.
    private void GoBack()
    {
        // The import menu comes first, then the texture list. With the pause panel also open, the
        // press closes that panel before the list, and with nothing open it brings the panel up.
        if (importMenu.isOpenMenu) importMenu.OnDropDownButtonClick();
        else if (liveryCreator.listTexReplay.IsActive && !pausePanel.IsActive) liveryCreator.listTexReplay.SetActive(false);
        else OnPauseButtonClick();
    }

    public void ShowBodyPaint()
    {
        ShowTab(isBody: true);
        liveryCreator.SetBrushColor(sampleColor.Current);
    }

    public void ShowDecalPaint()
    {
        ShowTab(isBody: false);
        liveryCreator.SetBrushColor(sampleColor.Current);
    }

    public void OnBodyPaintButtonClick() => LightTab(isBody: true);

    public void OnDecalPaintButtonClick() => LightTab(isBody: false);

    /// <summary>
    /// The count goes up before the test, so the first press gives 1 and slides the picker out, and
    /// the second gives 2 and slides it in. The drawer is made on the first press and kept.
    /// </summary>
    public void BodyPaintShowUp() => (_bodyPicker ??= new Drawer(bp, BodyPickerWay)).Slide(++toggle % 2 == 1, SlideSeconds, motion);

    public void DecalPaintPickerShowUp() =>
        (_decalPicker ??= new Drawer(dpp, DecalPickerWay)).Slide(++toggle3 % 2 == 1, SlideSeconds, motion);

    public void DecalPaintShowUp() => decalScrollView.SetActive(!decalScrollView.IsActive);

    public void OnPauseButtonClick()
    {
        // Set on each toggle, so the warning fits the state of the paint at the moment the panel
        // appears.
        unsavedWarning.Object.SetActive(liveryCreator.HasUnsavedPaint);
        pausePanel.SetActive(!pausePanel.IsActive);
    }

    public void OnNoButtonClick() => pausePanel.SetActive(false);

    /// <summary>To the item maker's menu.</summary>
    public void OnYesButtonClick()
    {
        // The choice is saved first, because SaveChoice reads the model manager that Leave
        // destroys.
        canvasManager.SaveChoice();
        Leave(SceneNameConfig.ITEM_MAKER_MENU);
    }

    /// <summary>Back to the models.</summary>
    public void OnYesButtonClick2() => Leave(SceneNameConfig.MODEL_SELECTION);

    private void Leave(string scene)
    {
        liveryCreator.modelManager.DestroyModelManager();
        SceneNav.Leave(scene);
    }

    private void ShowTab(bool isBody)
    {
        isBodyPaintOn = isBody;
        bodyPainter.SetActive(isBody);
        decalPainter.SetActive(!isBody);
        bp.Object.SetActive(isBody);
        dpp.Object.SetActive(!isBody);
        LightTab(isBody);
    }

    private void LightTab(bool isBody)
    {
        bodyPaintButtonHighLight.IsLit = isBody;
        decalPaintButtonHighLight.IsLit = !isBody;
    }
}
