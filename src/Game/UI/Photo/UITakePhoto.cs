/*
 * Runs photo mode on a canvas of its own. Show finds the camera's CameraTakePhoto, switches it on
 * and swaps the rest of the interface for the shutter and the close button; Hide undoes this. The
 * shutter starts Capture, which awaits the picture, then lets Save write it through PhotoAlbum
 * while ShowPicture shrinks it on the screen. The script sits on the canvas and not on the panel
 * it hides, so closing the panel does not switch the script off.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.UI;

/// <summary>Photo mode: a shutter in place of the rest of the interface, a short look at each picture, and where it was saved.</summary>
public class UITakePhoto : Script, IKeyListener
{
    public Widget panelContainer = null!;
    public Button buttonTakePhoto = null!;
    public Button buttonClose = null!;
    public Label textSaveLocation = null!;
    public Image imageTakenPhoto = null!;
    public Panel frameTakenPhoto = null!;
    public float takenPhotoTweenSizeDeltaTime = 0.6f;
    public float takenPhotoShowingTime = 1.5f;

    /// <summary>Hidden meanwhile, besides the game's own canvas.</summary>
    public List<SceneObject> otherUI = [];

    private const float FrameWidth = 18;
    private const float MessageSeconds = 2.5f;

    /// <summary>
    /// The frame adds 18 on each side: 480 + 36 by 270 + 36 gives 516 by 306, which leaves the
    /// picture itself 480 by 270.
    /// </summary>
    private static readonly Vector2 s_shrunk = new Vector2(480, 270) + new Vector2(2 * FrameWidth);

    private Widget _tools = null!;
    private UIPanel _message = null!;
    private Routine? _hidingMessage;
    private CameraTakePhoto? _cameraTakePhoto;

    public bool IsOpen => panelContainer.Object.IsActive;

    /// <summary>On a canvas of its own, because the game's is hidden meanwhile.</summary>
    public static UITakePhoto Add()
    {
        var canvas = new SceneObject("Photo mode") { Layer = Layers.UI }.Add<Canvas>(added => added.Order = 1);
        var photo = canvas.Object.Add<UITakePhoto>(added => added.Compose(canvas));
        canvas.Object.Add<Translation>();
        return photo;
    }

    protected override void OnFrame()
    {
        // Closes photo mode when the player dies or is gone, as the normal interface would
        // otherwise stay hidden.
        var player = PlayerCharacter.GetFirst();
        if (IsOpen && (player == null || player.IsDead())) Hide();
    }

    protected override void OnDestroy() => imageTakenPhoto.Sprite?.Texture.Dispose();

    // The arrows slide the camera, so they do not move the focus off the shutter.
    public bool OnKey(Key key)
    {
        if (key is Key.Escape or Key.Backspace or Key.P) Hide();
        else return key is Key.LeftArrow or Key.RightArrow or Key.UpArrow or Key.DownArrow;
        return true;
    }

    public void Show()
    {
        var follow = TheCamera.Get();
        _cameraTakePhoto = follow == null ? null : follow.Get<CameraTakePhoto>();
        // Leaves before anything is hidden: without a camera that can take photos the player keeps
        // the normal interface.
        if (_cameraTakePhoto == null) return;

        _cameraTakePhoto.EnableTakePhotoFunction();
        SetOpen(true);
        Focus.Set(buttonTakePhoto);
    }

    public void Hide()
    {
        if (_cameraTakePhoto != null) _cameraTakePhoto.DisableTakePhotoFunction();
        SetOpen(false);
    }

    private void SetOpen(bool open)
    {
        panelContainer.Object.SetActive(open);
        // Closing switches each of these on, so the list is for objects that belong on the screen
        // outside photo mode.
        foreach (var other in otherUI) other.SetActive(!open);
        var ui = TheUI.Get();
        if (ui != null) ui.Object.SetActive(!open);
    }

    private void Compose(Canvas canvas)
    {
        panelContainer = canvas.AddWidget<Widget>("Photo screen").Fill();
        panelContainer.IsTarget = true;
        panelContainer.TakesKeys = true;
        AddTools();

        frameTakenPhoto = panelContainer.AddWidget<Panel>("Taken photo").At(Spot.Center);
        frameTakenPhoto.Look = Look.Card;
        frameTakenPhoto.Shade = Shade.Menu;
        frameTakenPhoto.Corner = 12;
        imageTakenPhoto = frameTakenPhoto.AddWidget<Image>().Fill(FrameWidth);
        frameTakenPhoto.Object.SetActive(false);
        panelContainer.Object.SetActive(false);

        // Hangs on the canvas beside the panel, so the message can still be read after photo mode
        // is closed.
        var pill = canvas.AddPill("", Icons.Image).Named("Save message").At(Spot.Top, 0, 32);
        textSaveLocation = pill.GetBelow<Label>()!;
        _message = pill.Object.Add<UIPanel>(panel => panel.display_speed = 2);
    }

    private void AddTools()
    {
        _tools = panelContainer.AddEdges();
        buttonTakePhoto = _tools.AddButton("", () => StartRoutine(Capture), icon: Icons.Camera).Named("Shutter");
        buttonTakePhoto.Sized(96, 96).At(Spot.Bottom, 0, 48).Corner = 48;
        buttonClose = _tools.AddButton("", Hide, ButtonKind.Glass, Icons.Close).Named("Close photo mode").At(Spot.TopRight, 32, 32);
        if (TheGame.IsMobile())
        {
            buttonClose.Sized(88, 88);
            _tools.AddPill("Drag to orbit, pinch to zoom", Icons.Hand).At(Spot.BottomLeft, 32, 32);
            return;
        }

        KeyHelp.AddTo(_tools,
            ("Orbit", ["Right drag"], "RS"),
            ("Zoom", ["Wheel"], "LB RB"),
            ("Slide", ["W A S D"], "LS"),
            ("Take a photo", ["Enter", "Space"], "A"),
            ("Close", ["Esc", "P"], "B")).At(Spot.BottomLeft, 32, 32);
    }

    private async Task Capture()
    {
        // The buttons stay away during the shot and its showing, which takes 0.6 + 1.5 = 2.1
        // seconds by default. The finally block brings them back even when the shot fails.
        _tools.Object.SetActive(false);
        try
        {
            var picture = await _cameraTakePhoto!.TakePhoto(new((int)Canvas.ReferenceSize.X, (int)Canvas.ReferenceSize.Y));
            GameSounds.Play("shutter");
            // Not awaited, so a slow disk does not hold up the showing.
            _ = StartRoutine(() => Save(picture));
            await ShowPicture(picture);
        }
        finally
        {
            _tools.Object.SetActive(true);
            // The keys can close photo mode during the waits, and then the focus must not go to a
            // hidden shutter.
            if (IsOpen) Focus.Set(buttonTakePhoto);
        }
    }

    private async Task Save(Picture picture)
    {
        var folder = PhotoAlbum.Folder;
        try
        {
            // Encoding and writing run on a pool thread, so the game does not stall meanwhile.
            var path = await Task.Run(() => PhotoAlbum.Save(folder, picture, DateTime.UtcNow));
            textSaveLocation.Text = Languages.Translate("Photo saved at: ") + path;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Both types are named above because UnauthorizedAccessException is not an
            // IOException. Other exceptions leave the method.
            Log.Info("save photo error: " + error.Message);
            textSaveLocation.Text = Languages.Translate("Unexpected error occurred while saving photo.");
        }

        _message.Show();
        // Without this, a message 2.2 seconds after the last one would vanish after 0.3, when the
        // older timer runs out.
        _hidingMessage?.Stop();
        _hidingMessage = Delay(MessageSeconds, () => _message.Hide());
    }

    private async Task ShowPicture(Picture picture)
    {
        // This screen owns the texture: the old one is freed before it is replaced, and OnDestroy
        // frees the last.
        imageTakenPhoto.Sprite?.Texture.Dispose();
        imageTakenPhoto.Sprite = new Sprite(new Texture(picture));
        frameTakenPhoto.Size = Canvas.ReferenceSize;
        frameTakenPhoto.Object.SetActive(true);
        await Tween.Of(this, () => frameTakenPhoto.Size, size => frameTakenPhoto.Size = size, s_shrunk, takenPhotoTweenSizeDeltaTime)
            .With(Easing.QuarticInOut);
        await Wait.Seconds(takenPhotoShowingTime);
        frameTakenPhoto.Object.SetActive(false);
    }
}
