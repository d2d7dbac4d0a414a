using System.Runtime.CompilerServices;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>
/// A button that can be the chosen one among its like. With a picture or a colour it gets a ring then, otherwise it takes the accent.
/// </summary>
public class Choice : Button
{
    private const int ThumbnailPixels = 128;

    private static readonly ConditionalWeakTable<Texture, Task<Picture>> s_thumbnails = [];

    private Image? _image;
    private Label? _caption;
    private Routine? _thumbnail;

    public bool IsLit
    {
        get;
        set
        {
            field = value;
            Restyle();
        }
    }

    public Sprite? Sprite
    {
        get;
        set
        {
            field = value;
            Picture.Sprite = value;
            Restyle();
        }
    }

    /// <summary>Its whole face, for swatches. What is clear in it shows as milk.</summary>
    public Color? Color
    {
        get;
        set
        {
            field = value;
            Restyle();
        }
    }

    public float CaptionWidth { get; set; } = 156;

    /// <summary>In English; it stands below the button and names its object.</summary>
    public string Caption
    {
        set
        {
            if (_caption == null) _caption = this.AddNote("", TextStyle.Note).At(Spot.Bottom, 0, -34).Wide(CaptionWidth);
            _caption.IsTarget = true;
            _caption.TextAlign = TextAlign.Center;
            _caption.Text = Languages.Translate(value);
            Object.Name = value;
        }
    }

    public Image Picture => _image != null ? _image : _image = this.AddWidget<Image>("Picture").Fill(8);

    /// <summary>Decodes and shrinks a stored texture on another thread. Without one it is an empty slot.</summary>
    public void ShowThumbnail(Texture? texture)
    {
        _thumbnail?.Stop();
        Sprite = null;
        IsInteractable = texture != null;
        if (texture == null) return;

        var png = texture.ToPng();
        Picture.Corner = 12;
        _thumbnail = StartRoutine(async () =>
            Sprite = new Sprite(new Texture(await s_thumbnails.GetValue(texture, _ => Task.Run(() => Shrink(texture.Decode(png)))))));
    }

    protected override float Overhang => 16;

    protected override void OnPaint(Painter painter)
    {
        if (IsLit && HasRing)
            painter.Raised(new Rect(0, -1, Size.X, Size.Y + 2).Grown(4), Corner + 4, new Look(Accent.Base, default, 0, Accent.Lip, 5));
        base.OnPaint(painter);
    }

    private bool HasRing => _image != null || Color != null;

    private static Picture Shrink(Picture picture) =>
        picture.Shrunk(Math.Max(1, Math.Max(picture.Width, picture.Height) / ThumbnailPixels));

    private void Restyle()
    {
        Kind = IsLit && !HasRing ? ButtonKind.Chosen : ButtonKind.Quiet;
        Look = Color is { } color ? SwatchLook(Maths.Color.Lerp(Palette.Milk, color.WithAlpha(1), color.A)) : null;
        if (_caption != null) _caption.Color = IsLit ? Accent.Base : Palette.SecondInk;
        Repaint();
    }

    private static Look SwatchLook(Color face) => Look.On(face, Maths.Color.Lerp(face, Palette.Ink, 0.3f)) with { Lip = 4 };
}
