/*
 * Builds the widgets of photo mode and stores them in the fields of CameraPhoto, which does the
 * rest: its ShowMode and ShowPrint switch them on and off as the mode changes. Add has to run
 * before the OnCreate of CameraPhoto, which already uses these fields. The buttons call back into
 * CameraPhoto, and the poses work on the mannequin's avatar.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Quorrin.ItemMaker;

/// <summary>The wardrobe's screen in photo mode: frame, poses, shutter, and the print with its two buttons.</summary>
public static class PhotoScreen
{
    public static void Add(Widget edges, CameraPhoto photo, Mannequin mannequin)
    {
        // Both frames exist from the start; CameraPhoto shows the one that fits the chosen shape.
        photo.formPhoto = AddFrame(edges, 16 / 9f);
        photo.formPhoto2 = AddFrame(edges, 1);
        photo.photoButton = AddControls(edges, photo);
        photo.PoseCanvas = AddPoses(edges, mannequin);
        AddResult(edges, photo);
    }

    private static SceneObject AddFrame(Widget edges, float aspect)
    {
        // Lies on the canvas rather than in the edges, because PhotoFrame takes its own size for
        // that of the window.
        var frame = edges.Canvas!.AddWidget<PhotoFrame>().Fill();
        frame.Aspect = aspect;
        // First among its siblings, so the controls come after it and its veils do not dim them.
        frame.Object.SiblingIndex = 0;
        return frame.Object;
    }

    private static SceneObject AddControls(Widget edges, CameraPhoto photo)
    {
        var controls = edges.AddWidget<Widget>("Photo controls").Fill();
        controls.AddTitle("Pose and photo", photo.EnableCameraPhoto);
        controls.AddTopButtons(row => row.AddButton("Wide or square", photo.SetSize, icon: Icons.Expand));
        controls.AddButton("", photo.TakePhoto, ButtonKind.Primary, Icons.Camera).Sized(96, 96).At(Spot.Bottom, 0, 40).Named("Shutter")
            .Corner = 48;
        var help = App.IsMobile ? AddTouchKeys(controls) : controls.AddKeyHelp(
            ("Turn the camera", ["Right drag"]),
            ("Move the camera", ["Middle drag"]),
            ("Zoom", ["Wheel", "-", "="]),
            ("Front, side, top", ["1", "2", "3"]));
        help.At(Spot.BottomRight, 32, 32);
        return controls.Object;
    }

    /// <summary>
    /// The touch modes and keys stand for the same mouse buttons and keys that the help names
    /// elsewhere, so whatever reads the input needs no second way. The three fixed views have no
    /// touch key.
    /// </summary>
    private static TouchKeys AddTouchKeys(Widget controls) => TouchKeys.AddTo(controls)
        .AddMode("Turn the camera", Icons.TurnRight, Key.Mouse1)
        .AddMode("Move the camera", Icons.Hand, Key.Mouse2)
        .AddKeys((Icons.Minus, Key.Minus), (Icons.Plus, Key.Equals));

    private static SceneObject AddPoses(Widget edges, Mannequin mannequin)
    {
        var screen = edges.AddWidget<Widget>("Pose canvas").Fill();
        var poses = screen.Object.Add<PosesManager>();
        poses.character = mannequin.character;
        // Counted from the same list that gives the animator its flags and PosePictures its clips,
        // so a pose has the same number in all three.
        poses.poseNumber = Mannequin.Poses.Count;

        var panel = screen.AddSidePanel().At(Spot.BottomLeft, 32, 128);
        poses.PoseList = panel.Object;
        poses.contentPoseTypeButton = panel.AddThumbnailGrid();
        screen.AddButton("Poses", poses.UpdatePoseList, icon: Icons.Walk).At(Spot.BottomLeft, 32, 36);
        return screen.Object;
    }

    private static void AddResult(Widget edges, CameraPhoto photo)
    {
        var veil = edges.Canvas!.AddWidget<StudioScreen.QuestionVeil>("Photo result").Fill();
        // Cancelling only opens the question; the photo stays on screen until ExitSave is called
        // from there.
        veil.Cancelled = () => Dialog.Ask(veil, "Discard this photo?", "It can't be brought back.", "Discard", photo.ExitSave,
            sign: Icons.Trash, isDanger: true);
        photo.panel = veil.Object;

        var print = veil.AddColumn().At(Spot.Center, 0, -50);
        print.Look = new Look(Palette.Milk, default, 0);
        print.Corner = 40;
        print.Padding = 45;
        // CameraPhoto shrinks the parent of this image, so it must lie directly in the column to
        // take the white border along.
        photo.textureRaw = print.AddWidget<Image>("Photo");

        // The field holds the whole row, so both buttons stay hidden until the print has finished
        // shrinking. The row is beside the print, not in it, and keeps its size.
        photo.SaveButton = veil.AddRow(16, row =>
        {
            row.AddButton("Discard", photo.ExitSave, icon: Icons.Trash);
            row.AddButton("Save photo", photo.OnSavePhoto, ButtonKind.Primary, Icons.Save);
        }).At(Spot.Center, 0, 250).Object;
    }
}
