using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

public enum ButtonKind
{
    /// <summary>Milk; for everything that has no better reason.</summary>
    Quiet,

    /// <summary>Yellow. One on a screen: the thing that most players came for.</summary>
    Primary,

    /// <summary>In the accent of the screen: chosen, or a second action.</summary>
    Chosen,
    Danger,

    /// <summary>Flat, for the few buttons on the world.</summary>
    Glass,

    /// <summary>Only a text in the accent.</summary>
    Link,

    /// <summary>Only an icon or text, for what lies on other raised things.</summary>
    Plain,
}

/// <summary>A raised thing that sinks when it is pressed. It shows an icon and a text, and other widgets can lie on it.</summary>
public class Button : Panel, IPointerListener
{
    public const float NormalHeight = 60;
    public const float SmallHeight = 48;

    private const float LeastPadding = 10;
    private const float ListInset = 26;
    private const float HoverLift = 2;
    private const float HoverLight = 0.04f;
    private const double TurnsASecond = 0.8;

    private Glide? _hover, _press;
    private TextBlock _block = TextBlock.Empty;
    private (TextBlock Whole, float Room, TextBlock Block) _fitted;

    /// <summary>Some button or row of a menu is about to act; the game makes its click sound here.</summary>
    public static Signal AnyClicked { get; } = new();

    /// <summary>Pressed and released here, by pointer, key or code.</summary>
    public Signal Clicked { get; } = new();

    public string Text { get; set => SetLayout(ref field, value ?? ""); } = "";
    public Icon? Icon { get; set => SetLayout(ref field, value); }
    public ButtonKind Kind { get; set => SetLayout(ref field, value); }

    /// <summary>Off, it looks pale and ignores presses.</summary>
    public bool IsInteractable { get; set => SetLayout(ref field, value); } = true;

    /// <summary>It spends or deletes something. The ring never starts on it.</summary>
    public bool CannotBeUndone { get => field || Kind == ButtonKind.Danger; set; }

    /// <summary>Shows a turning mark instead of its text and ignores presses, until the answer is there.</summary>
    public bool IsWaiting { get; set => SetLayout(ref field, value); }

    /// <summary>One of several below each other: icon and text begin at the left, and the text does not grow with the height.</summary>
    public bool IsInList { get; set => SetLayout(ref field, value); }

    /// <summary>Of the text of a link.</summary>
    public float LinkSize { get; set => SetLayout(ref field, value); } = 18;

    /// <summary>Another colour for its text and icon.</summary>
    public Color? InkColor { get; set => SetLayout(ref field, value); }

    /// <summary>Another colour for its face.</summary>
    public Color? FaceColor { get; set => SetLayout(ref field, value); }

    /// <summary>Its text has no room, even with smaller letters, and ends in "…".</summary>
    public bool IsCut => Text.Length > 0 && FittedBlock().IsCut;

    public Button() => IsTarget = true;

    public override bool CanFocus => IsInteractable;

    /// <summary>Does what a click does; nothing while it can't be clicked.</summary>
    public void Click()
    {
        if (!Enabled || !IsInteractable || IsWaiting) return;

        AnyClicked.Raise();
        Clicked.Raise();
    }

    public bool Handles(PointerAct act) =>
        act is PointerAct.Enter or PointerAct.Exit or PointerAct.Down or PointerAct.Up or PointerAct.Click;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Enter) Glide(ref _hover, 1, 0.09f);
        if (happened.Act == PointerAct.Exit) Glide(ref _hover, 0, 0.09f);
        if (happened.Button != PointerButton.Left) return;

        if (happened.Act == PointerAct.Down && IsInteractable) Glide(ref _press, 1, 0.06f);
        if (happened.Act == PointerAct.Up) Glide(ref _press, 0, 0.12f);
        if (happened.Act == PointerAct.Click) Click();
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (!typed.IsPress) return false;

        if (IsInteractable) (_press ??= AddGlide()).Set(1);
        Glide(ref _press, 0, 0.12f);
        Click();
        return true;
    }

    protected override bool IsHiddenWhenOff => false;
    protected override float Overhang => MathF.Max(base.Overhang, 12);

    private bool IsIconOnly => Text.Length == 0 && Icon != null;

    protected override Vector2 OnMeasure(float room)
    {
        if (Kind == ButtonKind.Link) return new Vector2(MathF.Ceiling(BlockFor(NormalHeight).Width), 24);
        if (IsIconOnly) return new Vector2(NormalHeight);

        var height = HasHeight ? Size.Y : NormalHeight;
        return new Vector2(ContentWidth(height) + 2 * PaddingOf(height), height);
    }

    protected override void OnPaint(Painter painter)
    {
        var look = CurrentLook();
        var sink = SinkOf(look);
        var face = new Rect(0, ContentDrop, Size.X, Size.Y);
        if (HasFace)
        {
            if (Shade is { } shade) painter.Shadow(face, CurrentCorner, shade);
            painter.Raised(face, CurrentCorner, look, sink);
        }

        PaintContent(painter, face, InkColor ?? InkOn(look));
        PaintFocus(painter, face, HasFace ? CurrentCorner : 8);
    }

    private protected override float ContentDrop
    {
        get
        {
            var look = CurrentLook();
            var isLifted = IsInteractable && look.Lip > 0 && _hover != null;
            return SinkOf(look) - (isLifted ? _hover!.Value * HoverLift : 0);
        }
    }

    private float SinkOf(Look look) => (_press?.Value ?? 0) * MathF.Max(0, look.Lip - 1);

    private bool HasFace => Kind is not (ButtonKind.Link or ButtonKind.Plain);

    private Color InkOn(Look look) => Kind switch
    {
        _ when !IsInteractable => Palette.OffInk,
        ButtonKind.Link => Accent.Base,
        ButtonKind.Plain => Inks.Second,
        _ => look.Inks.First,
    };

    private float CurrentCorner => Corner > 0 ? Corner : Size.Y < 56 ? 16 : MathF.Max(20, Size.Y / 3);

    private Look CurrentLook()
    {
        var look = Look ?? Kind switch
        {
            _ when !IsInteractable => Look.Off,
            ButtonKind.Primary => Look.Primary,
            ButtonKind.Chosen => Look.Chosen(Accent),
            ButtonKind.Danger => Look.Danger,
            ButtonKind.Glass => Look.Glass,
            _ => Look.Quiet,
        };
        if (FaceColor is { } color) look = look with { Color = color };
        return IsInteractable && _hover is { Value: > 0 } ? look.Lighter(1 + _hover.Value * HoverLight) : look;
    }

    private void PaintContent(Painter painter, Rect face, Color ink)
    {
        if (IsWaiting)
        {
            PaintWaiting(painter, face, ink);
            return;
        }

        if (IsIconOnly)
        {
            painter.Icon(Icon!, face, !HasFace ? 26 : Size.Y <= SmallHeight ? 22 : Size.Y / 2, ink);
            return;
        }

        var text = FittedBlock();
        var x = IsInList ? ListInset : face.Center.X - (IconRoom + text.Width) / 2;
        if (Icon != null) painter.Icon(Icon, new Rect(x, face.Y, IconSize, face.Height), IconSize, ink);
        painter.Text(text, face with { X = x + IconRoom, Width = text.Width }, TextAlign.Left, ink);
    }

    private void PaintWaiting(Painter painter, Rect face, Color ink)
    {
        painter.Canvas.Save();
        painter.Canvas.RotateDegrees((float)(Time.UnscaledNow * TurnsASecond % 1 * 360), face.Center.X, face.Center.Y);
        painter.Icon(Icons.Reload, face, IconSizeOf(face.Height), ink);
        painter.Canvas.Restore();
        ScreenSurface.RepaintNextFrame(this);
    }

    private TextBlock BlockFor(float height)
    {
        var size = Kind == ButtonKind.Link ? LinkSize : height < 56 ? 18 : height <= NormalHeight ? 21 : MathF.Round(5 + height * 0.28f);
        size = TextStyle.ReadableSize(size, PixelsPerUnit);
        if (_block.Text != Text || _block.Style.Size != size) _block = TextLayout.Set(Text, TextStyle.Button.WithSize(size));
        return _block;
    }

    private float IconSize => IsInList ? 30 : IconSizeOf(Size.Y);
    private float IconRoom => Icon == null ? 0 : IconSize + (IsInList ? 18 : GapOf(Size.Y));

    // A button of a fixed width may be too narrow for its text in another language.
    private TextBlock FittedBlock()
    {
        var margins = IsInList ? ListInset + LeastPadding : HasFace ? 2 * LeastPadding : 0;
        var room = Size.X - IconRoom - margins;
        var whole = BlockFor(IsInList ? NormalHeight : Size.Y);
        if (whole.Width <= room) return whole;

        if (_fitted.Whole != whole || _fitted.Room != room) _fitted = (whole, room, TextLayout.Fit(Text, whole.Style, room));
        return _fitted.Block;
    }

    private float ContentWidth(float height) => BlockFor(height).Width + (Icon == null ? 0 : IconSizeOf(height) + GapOf(height));

    private static float IconSizeOf(float height) => height <= SmallHeight ? 22 : height <= NormalHeight ? 26 : MathF.Round(height * 0.48f);
    private static float GapOf(float height) => height <= SmallHeight ? 8 : height <= NormalHeight ? 10 : 12;
    private static float PaddingOf(float height) => height <= SmallHeight ? 20 : 28;

    private void Glide(ref Glide? glide, float target, float seconds) => (glide ??= AddGlide()).GoTo(target, seconds, Curve.Press);

    // What stands on or beside the button moves with it.
    private Glide AddGlide() => new(this, _ => RepaintAll());
}
