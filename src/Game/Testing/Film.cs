/*
 * Plays a list of steps and photographs the star along the way, then joins the pictures into one
 * JPEG named after the object. The public fields have to be set before the first frame, when Shoot
 * begins. Shoot fixes the frame time, sets up a camera of its own, hands the steps to Follow one
 * by one and calls Save at the end. The pictures wait in _frames until then, so a step that throws
 * leaves no file.
 */
using System.Globalization;
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Steps the game at 30 frames a second, and puts all frames into one picture, in rows from the left.</summary>
internal sealed class Film : Script
{
    /// <summary>Whom it follows.</summary>
    public Transform Star = null!;

    /// <summary>From where it looks, against where the star faces in the first frame; null looks as the game does.</summary>
    public float? Degrees;

    public float Distance;
    public string[] Steps = [];

    private const float FrameSeconds = 1 / 30f;
    private const int Side = 240;
    private const int Columns = 8;

    private readonly List<Picture> _frames = [];
    private RenderTarget _target = null!;
    private Camera _camera = null!;
    private Quaternion _turn;
    /// <summary>
    /// _seen runs on across steps. After "4 | every 3" it stands at 4, so the next pictures come at
    /// 6 and 9.
    /// </summary>
    private int _every = 1, _seen;

    protected override void OnFirstFrame() => StartRoutine(Shoot);

    private async Task Shoot()
    {
        App.FrameSeconds = FrameSeconds;
        SetUpCamera();
        try
        {
            using (_target = new RenderTarget(Side, Side, "Film"))
                foreach (var step in Steps) await Follow(step);
            Save();
        }
        finally
        {
            // Also runs when a step throws, so the fixed frame time doesn't outlive the film and
            // "filming" doesn't stay true.
            App.FrameSeconds = 0;
            Object.Destroy();
        }
    }

    private void SetUpCamera()
    {
        _turn = Angles.FromEuler(8, Star.Euler.Y - (Degrees ?? 0), 0);
        _camera = Object.Add<Camera>();
        _camera.Enabled = false;
        _camera.FieldOfView = 28;
    }

    private async Task Follow(string step)
    {
        if (int.TryParse(step, CultureInfo.InvariantCulture, out var frames))
        {
            for (var frame = 0; frame < frames; frame++)
            {
                await Wait.EndOfFrame();
                if (_seen++ % _every == 0) TakeFrame();
            }
        }
        else if (step.Split(' ') is ["every", var count]) _every = int.Parse(count, CultureInfo.InvariantCulture);
        else if (step.Split(' ') is ["down", var pressed]) InputFeed.Press(Enum.Parse<Key>(pressed));
        else if (step.Split(' ') is ["up", var released]) InputFeed.Release(Enum.Parse<Key>(released));
        else Witness.Ask(step);
    }

    private void TakeFrame()
    {
        // The game's camera is read anew for each picture; a given angle stays as it was at the
        // start, even when the star turns.
        var turn = Degrees == null ? Cameras.Main!.Rotation : _turn;
        var middle = Star.Position + Vector3.UnitY * 0.7f;
        _camera.Transform.SetPose(middle - Vector3.Transform(Vector3.UnitZ * Distance, turn), turn);
        _camera.Render(_target, Cameras.Main!.LayerMask & ~(1 << Layers.UI));
        _frames.Add(_target.ReadPixels());
    }

    private void Save()
    {
        var (width, height) = (_frames[0].Width, _frames[0].Height);
        // Rounds up: 9 pictures need (9 + 7) / 8 = 2 rows.
        var rows = (_frames.Count + Columns - 1) / Columns;
        var sheet = new Picture(width * Columns, height * rows);   // pictures begin at the bottom
        // With 2 rows, i = 9 goes to the lower one, (2 - 1 - 1) * height = 0, and to column 9 % 8
        // = 1.
        for (var i = 0; i < _frames.Count; i++)
            for (var row = 0; row < height; row++)
                _frames[i].Pixels.Slice(row * width, width)
                    .CopyTo(sheet.Pixels[(((rows - 1 - i / Columns) * height + row) * sheet.Width + i % Columns * width)..]);

        Directory.CreateDirectory("artifacts/film");
        File.WriteAllBytes($"artifacts/film/{Name}.jpg", PictureFile.ToJpeg(sheet));
    }
}
