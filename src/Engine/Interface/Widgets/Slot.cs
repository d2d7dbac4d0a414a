using System.Globalization;
using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The look of a place for one item: what lies in it, how much, how worn, and how it answers.</summary>
public class Slot : Widget
{
    private const float NormalSize = 88;
    private const float PictureShare = 0.8f;

    private readonly Glide _gain;

    /// <summary>The item; null is an empty slot.</summary>
    public Sprite? Sprite { get; set => SetLook(ref field, value); }

    /// <summary>What would lie in it: shown while it is empty.</summary>
    public Icon? EmptyIcon { get; set => SetLook(ref field, value); }

    /// <summary>Shown from 2 up.</summary>
    public int Quantity { get; set => SetLook(ref field, value); }

    /// <summary>From 0 to 1; shown below 1.</summary>
    public float Durability { get; set => SetLook(ref field, value); } = 1;

    /// <summary>The whole slot takes this colour.</summary>
    public Color? Tint { get; set => SetLook(ref field, value); }

    /// <summary>Ringed and lifted: selected, or its menu is open.</summary>
    public bool IsChosen { get; set => SetLook(ref field, value); }

    /// <summary>Keys or gamepad are at it.</summary>
    public bool IsKeyHovered { get; set => SetLook(ref field, value); }

    /// <summary>Arrow keys and gamepad can walk onto it.</summary>
    public bool IsReachable { get; set; }

    public override bool CanFocus => IsReachable;

    /// <summary>Would take what is dragged over it.</summary>
    public bool IsOffered { get; set => SetLook(ref field, value); }

    /// <summary>Its item is under way with the pointer.</summary>
    public bool IsDragged { get; set => SetLook(ref field, value); }

    /// <summary>Can't be used now.</summary>
    public bool IsForbidden { get; set => SetLook(ref field, value); }

    /// <summary>Marks a forbidden item with a cross; shops leave it out.</summary>
    public bool HasCross { get; set => SetLook(ref field, value); } = true;

    /// <summary>Lies on the world or on glass instead of a window.</summary>
    public bool IsOnGlass { get; set => SetLook(ref field, value); }

    /// <summary>Empty, it is only a lighter spot in the dark glass of a bar.</summary>
    public bool IsInBar { get; set => SetLook(ref field, value); }

    /// <summary>Only the picture, for what is shown and never pressed.</summary>
    public bool IsBare { get; set => SetLook(ref field, value); }

    /// <summary>The key that uses it, in the lower left corner.</summary>
    public string KeyName { get; set => SetLook(ref field, value); } = "";

    public Slot()
    {
        IsTarget = true;
        _gain = new Glide(this, time => Sway = (1.15f - 0.15f * Curve.Pop.At(time), Size / 2, default));
    }

    /// <summary>Jumps for a moment: something came in.</summary>
    public void Gain()
    {
        _gain.Set(0);
        _gain.GoTo(1, 0.3f, Curve.Even);
    }

    protected override Vector2 OnMeasure(float room) => new(NormalSize);
    protected override float Overhang => 14;

    protected override void OnPaint(Painter painter)
    {
        var face = new Rect(0, IsChosen ? -3 : 0, Size.X, Size.Y);
        if (!IsBare) PaintFace(painter, face);
        if (Sprite == null) PaintEmpty(painter, face);
        else PaintItem(painter, face);
        if (KeyName.Length > 0) KeyCap.Paint(painter, KeyName, new Vector2(face.X + 4, face.Bottom - 12), Align.Start, isOnGlass: false);
        if (!IsKeyHovered && !(HasFocus && Focus.ShowsRing)) return;

        painter.Frame(face.Grown(3), Corner + 3, 3, Color.White);
        painter.Frame(face.Grown(7), Corner + 7, 4, Palette.Focus);
    }

    private float Corner => Size.X >= 100 ? 24 : 20;

    private void PaintFace(Painter painter, Rect face)
    {
        if (IsInBar && !IsOffered && (Sprite == null || IsDragged))
        {
            painter.Fill(face, Corner, Color.White.WithAlpha(0.16f));
            return;
        }

        if (Sprite == null || IsForbidden || IsDragged)
        {
            var color = IsOffered ? Accent.Tint : Palette.Oat;
            painter.Sunken(face, Corner, color, IsForbidden ? 0 : 4);
            return;
        }

        var look = new Look(Tint ?? (IsOffered ? Accent.Tint : Palette.Milk), Tint ?? Color.White, 2, Palette.Rim, 4);
        if (!IsChosen)
        {
            painter.Raised(face, Corner, look);
            return;
        }

        var ring = IsOnGlass ? (Palette.Sun, Palette.SunLip) : (Accent.Base, Accent.Lip);
        painter.Raised(face.Grown(3), Corner + 3, new Look(ring.Item1, default, 0, ring.Item2, 8));
        painter.Fill(face.Grown(-1), Corner - 1, look.Color);
    }

    private void PaintEmpty(Painter painter, Rect face)
    {
        if (EmptyIcon != null) painter.Icon(EmptyIcon, face, Size.X * 0.42f, Palette.SlotInk.WithAlpha(IsOnGlass ? 1 : 0.55f));
    }

    private void PaintItem(Painter painter, Rect face)
    {
        var size = Size.X * PictureShare;
        var place = new Rect(face.Center.X - size / 2, face.Center.Y - size / 2, size, size);
        painter.Sprite(Sprite!, place, Color.White.WithAlpha(IsForbidden ? 0.45f : IsDragged ? 0.4f : 1), isGrey: IsForbidden);
        if (IsForbidden)
        {
            if (HasCross) PaintCross(painter, new Vector2(face.Right - 4, face.Y + 4));
            return;
        }

        if (Durability < 1) PaintDurability(painter, face);
        if (Quantity < 2) return;

        var style = TextStyle.Body.WithSize(19).WithWeight(Weight.Bold);
        var digits = Quantity.ToString(CultureInfo.InvariantCulture);

        // On a plate, or it would be lost in a busy picture. All digits are equally wide.
        var width = 11 + 13 * digits.Length;
        var plate = new Rect(face.Right - 3 - width, face.Bottom - 3 - 24, width, 24);
        painter.Fill(plate, 12, Tint ?? Palette.Milk);
        painter.Text(digits, style, plate, Palette.Ink, TextAlign.Center);
    }

    private void PaintDurability(Painter painter, Rect face)
    {
        var percent = $"{MathF.Round(Durability * 100).ToString(CultureInfo.InvariantCulture)}%";
        painter.Text(percent, TextStyle.StrongNote, new Rect(face.X + 7, face.Y + 3, face.Width, 20), Palette.Ink, TextAlign.Left, 5,
            Tint ?? Palette.Milk);

        var bar = new Rect(face.X + 10, face.Bottom - 15, face.Width - 20, 8);
        painter.Fill(bar, 4, Palette.Ink.WithAlpha(0.2f));
        var color = Durability < 0.2f ? Palette.DurabilityLow : Durability < 0.4f ? Palette.DurabilityMiddle : Palette.DurabilityHigh;
        painter.Fill(bar with { Width = MathF.Max(8, bar.Width * Durability) }, 4, color);
    }

    private static void PaintCross(Painter painter, Vector2 center)
    {
        painter.Disc(center, 15, Palette.Milk);
        painter.Disc(center, 12, Palette.Bad);
        painter.Icon(Icons.Close, new Rect(center.X - 8, center.Y - 8, 16, 16), 16, Color.White);
    }
}
