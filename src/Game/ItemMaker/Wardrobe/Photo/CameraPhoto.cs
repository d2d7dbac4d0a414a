using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace Quorrin.ItemMaker;

/// <summary>
/// The wardrobe's photo mode. The camera keeps drawing to the window, where a frame shows what will be in the picture; only the shutter
/// draws at the photo's size.
/// </summary>
public class CameraPhoto : Script
{
    public const float LandscapeFocalLength = 22;

    private const float SquareFocalLength = 33;
    private const float SmallestPreview = 0.4f;

    public SceneObject canvasBase = null!;
    public SceneObject CanvasModel = null!;
    public SceneObject PoseCanvas = null!;
    public SceneObject photoButton = null!;
    public SceneObject formPhoto = null!;
    public SceneObject formPhoto2 = null!;
    public SceneObject panel = null!;
    public SceneObject SaveButton = null!;
    public Image textureRaw = null!;

    /// <summary>How much the preview shrinks in a sixtieth of a second.</summary>
    public float downValue = 0.025f;

    /// <summary>Of the preview; the photo is twice as large each way.</summary>
    public int width = 1920, height = 1080;

    public Texture? texPhoto;

    private bool _isScale;

    public bool isPhoto { get; private set; }

    // The preview lies in a frame that shrinks with it.
    private Widget Print => textureRaw.Parent!;

    protected override void OnCreate()
    {
        ShowMode();

        // Whoever gives up the file window has the photo back.
        FileDialogs.Saved.Add(this, (isSaved, _) =>
        {
            if (!isSaved && isPhoto && texPhoto != null) ShowPrint();
        });
    }

    protected override void OnLateFrame()
    {
        if (!_isScale) return;

        var scale = MathF.Max(SmallestPreview, Print.Transform.LocalScale.X - downValue * Time.Delta * 60);
        Print.Transform.LocalScale = new Vector3(scale, scale, 1);
        _isScale = scale > SmallestPreview;
        SaveButton.SetActive(!_isScale);
    }

    public void EnableCameraPhoto()
    {
        isPhoto = !isPhoto;
        width = 1920;
        ShowMode();
    }

    /// <summary>Switches between landscape and square.</summary>
    public void SetSize()
    {
        width = width == 1920 ? 1080 : 1920;
        ShowMode();
    }

    public void TakePhoto()
    {
        texPhoto = new Texture(Render());
        textureRaw.Sprite = new Sprite(new Texture(texPhoto.Picture!.Shrunk(3)));
        textureRaw.Size = new Vector2(width, height);
        ShowPrint();
        GameSounds.Play("take");
    }

    public void OnSavePhoto()
    {
        if (texPhoto is { } photo) StartRoutine(() => Export(photo));
        ExitSave();
    }

    public void ExitSave() => ShowMode();

    private static async Task Export(Texture photo)
    {
        Directory.CreateDirectory(Path.Combine(App.DataFolder, "Photos", "savephoto"));
        Toasts.Show("Developing the photo…");
        var png = await Task.Run(photo.ToPng);
        await Wait.Until(() => !FileDialogs.IsOpen);
        SaveSystem.PickSavePath(png);
    }

    // A photo may take a moment, so it gets shadows even where the window has none.
    private Picture Render()
    {
        var camera = Get<Camera>()!;
        var live = camera.OwnQuality;
        using var renderTex = new RenderTarget(2 * width, 2 * height, "Photo");

        camera.OwnQuality = live!.Value with { HasShadows = true, HasOcclusion = true, HasSamples = false, HasCoarseMask = true };
        camera.Render(renderTex);
        camera.OwnQuality = live;
        return renderTex.ReadPixels();
    }

    private void ShowPrint()
    {
        Print.Transform.LocalScale = Vector3.One;
        _isScale = true;
        panel.SetActive(true);
        PoseCanvas.SetActive(false);
    }

    private void ShowMode()
    {
        var isSquare = width == height;
        Get<Camera>()!.FocalLength = isSquare ? SquareFocalLength : LandscapeFocalLength;
        canvasBase.SetActive(!isPhoto);
        CanvasModel.SetActive(!isPhoto);
        photoButton.SetActive(isPhoto);
        PoseCanvas.SetActive(isPhoto);
        formPhoto.SetActive(isPhoto && !isSquare);
        formPhoto2.SetActive(isPhoto && isSquare);

        _isScale = false;
        panel.SetActive(false);
        SaveButton.SetActive(false);
    }
}
