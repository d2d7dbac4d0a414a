using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A line that the player writes in, with a caption above it and room for an error below.</summary>
public class TextField : Widget, IPointerListener
{
    public const float FieldHeight = 60;
    private const float Inset = 20;
    private const float IconSize = 26;
    private const float IconRoom = 38;
    private const float Gap = 8;
    private const char PasswordDot = '●';

    private readonly TextEditor _editor = new();
    private TextBlock _block = TextBlock.Empty;
    private string _composed = "";
    private int _composedCaret;
    private string _textAtFocus = "";
    private float _scroll;

    /// <summary>By the player or by code, when the text differs. The handler may write another text.</summary>
    public Signal<string> TextChanged { get; } = new();

    /// <summary>Return was pressed or the focus went elsewhere. After Escape it brings the text from before.</summary>
    public Signal<string> EditEnded { get; } = new();

    /// <summary>Return was pressed in the field.</summary>
    public Signal<string> Submitted { get; } = new();

    public Signal FocusGained { get; } = new();
    public Signal FocusLost { get; } = new();

    /// <summary>Kept while the field is hidden.</summary>
    public string Text
    {
        get => _editor.Text;
        set
        {
            if (_editor.Text == (value ?? "")) return;

            SetSilently(value ?? "");
            TextChanged.Raise(_editor.Text);
        }
    }

    /// <summary>Shown above the field.</summary>
    public string Caption { get; set => SetLayout(ref field, value); } = "";

    /// <summary>Where the field itself begins, below the caption.</summary>
    public float FieldTop => Caption.Length > 0 ? TextStyle.FieldLabel.Line + Gap : 0;

    /// <summary>Shown while the field is empty.</summary>
    public string Hint { get; set => SetLayout(ref field, value); } = "";

    /// <summary>Shown below until the text changes; empty for none.</summary>
    public string Error { get; set => SetLayout(ref field, value); } = "";

    public Icon? Icon { get; set => SetLayout(ref field, value); }

    /// <summary>Shows dots for letters.</summary>
    public bool IsPassword
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            ShowText();
        }
    }

    public bool IsInteractable { get; set => SetLayout(ref field, value); } = true;

    /// <summary>The text leaves room at the right for a small button.</summary>
    public bool HasTool { get; set => SetLayout(ref field, value); }

    /// <summary>Keeps the focus after Return, as a chat does.</summary>
    public bool StaysFocused { get; set; }

    /// <summary>Escape goes to the form around it, and does not just undo the edit.</summary>
    public bool LeavesEscape { get; set; }

    /// <summary>Does not join a Vietnamese tone with its letter when a keyboard sends the two one after the other.</summary>
    public bool KeepsTonesApart { get => _editor.KeepsTonesApart; set => _editor.KeepsTonesApart = value; }

    public int MaxLength { get => _editor.MaxLength; set => _editor.MaxLength = value; }

    /// <summary>
    /// Gets the text, a place in it and a character that comes in there; gives back the character to take, or '\0' for none.
    /// </summary>
    public Func<string, int, char, char>? Filter { get => _editor.Filter; set => _editor.Filter = value; }

    public TextField() => IsTarget = true;

    public override bool CanFocus => IsInteractable;

    protected internal override CursorShape Cursor => IsInteractable ? CursorShape.Text : CursorShape.Arrow;

    /// <summary>Changes the text without telling anybody.</summary>
    public void SetSilently(string text)
    {
        _editor.Reset(text);
        ShowText();
    }

    public void SelectAll()
    {
        _editor.SelectAll();
        Repaint();
    }

    public virtual bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Drag or PointerAct.DragBegin or PointerAct.DragEnd;

    public virtual void OnPointer(PointerEvent happened)
    {
        if (!IsInteractable || happened.Button != PointerButton.Left) return;

        var place = IndexAt(ToCornerPoint(happened.Position).X);
        if (happened.Act is PointerAct.Drag) _editor.MoveTo(place, selects: true);
        if (happened.Act is PointerAct.Down) Press(place, happened.ClickCount);
        ShowCaret();
    }

    protected internal override void OnFocusGained()
    {
        _textAtFocus = Text;
        ShowCaret();
        FocusGained.Raise();
    }

    protected internal override void OnFocusLost()
    {
        _composed = "";
        TextInput.Stop();
        EditEnded.Raise(Text);
        FocusLost.Raise();
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        var before = Text;
        var isMine = typed.Kind switch
        {
            TypedKind.Text => Type(typed.Text),
            TypedKind.Composition => Compose(typed),
            _ => OnKey(typed),
        };
        if (!isMine) return false;

        if (Text != before) RaiseChanged();
        if (HasFocus) ShowCaret();
        return true;
    }

    protected override Vector2 OnMeasure(float room) =>
        new(MathF.Min(room, 420), FieldTop + FieldHeight + (Error.Length > 0 ? TextStyle.FieldLabel.Line + Gap : 0));

    protected override float Overhang => 8;

    protected override void OnArrange()
    {
        base.OnArrange();
        if (HasFocus) ShowCaret();
    }

    protected override void OnPaint(Painter painter)
    {
        if (Caption.Length > 0) painter.Text(Caption, TextStyle.FieldLabel, new Rect(0, 0, Size.X, TextStyle.FieldLabel.Line), Inks.First);

        var face = new Rect(0, FieldTop, Size.X, FieldHeight);
        PaintFace(painter, face);
        if (Icon != null)
            painter.Icon(Icon, face with { X = Inset - 2, Width = IconSize }, IconSize, IsInteractable ? Palette.Ink : Palette.OffInk);
        PaintText(painter, face);
        if (Error.Length == 0) return;

        painter.Icon(Icons.Warning, new Rect(Size.X - Inset - IconSize, face.Y, IconSize, FieldHeight), IconSize, Palette.Bad);
        painter.Text(Error, TextStyle.SmallStrong, new Rect(0, face.Bottom + Gap, Size.X, TextStyle.SmallStrong.Line), Palette.Bad);
    }

    private float TextLeft => Icon != null ? Inset + IconRoom : Inset;
    private float TextWidth => Size.X - TextLeft - Inset - (HasTool || Error.Length > 0 ? IconRoom : 0);
    private string Shown => IsPassword ? new string(PasswordDot, _editor.Text.Length) : _editor.Text;
    private int CaretInBlock => _composed.Length > 0 ? _editor.Start + _composedCaret : _editor.Caret;

    private void PaintFace(Painter painter, Rect face)
    {
        var (color, width) = HasFocus ? (Palette.Focus, 4) : Error.Length > 0 ? (Palette.Bad, 3) : (Palette.Rim, 2);
        painter.Fill(face, 18, !IsInteractable ? Palette.Oat : Error.Length > 0 ? Palette.BadField : Palette.Milk);
        painter.Frame(face, 18, width, color);
    }

    private void PaintText(Painter painter, Rect face)
    {
        var room = new Rect(TextLeft, face.Y, TextWidth, FieldHeight);
        if (_block.Text.Length == 0 && Hint.Length > 0) painter.Text(Hint, TextStyle.Body, room, Palette.Hint);

        var saved = painter.Canvas.Save();
        painter.Clip(room.Grown(3), 0);
        var text = room with { X = room.X - _scroll, Width = _block.Width };
        if (HasFocus && _editor.HasSelection)
        {
            var (from, to) = (_block.XOf(_editor.Start), _block.XOf(_editor.End));
            painter.Fill(new Rect(text.X + from, face.Center.Y - 16, to - from, 32), 5, Palette.Focus.WithAlpha(0.22f));
        }

        var ink = IsInteractable ? Palette.Ink : Palette.OffInk;
        if (IsPassword) PaintDots(painter, text, ink);
        else painter.Text(_block, text, TextAlign.Left, ink);
        if (HasFocus) PaintCaret(painter, text, face);
        painter.Canvas.RestoreToCount(saved);
    }

    private void PaintDots(Painter painter, Rect text, Color ink)
    {
        for (var i = 0; i < _block.Text.Length; i++)
            painter.Disc(new Vector2(text.X + (_block.XOf(i) + _block.XOf(i + 1)) / 2, text.Center.Y + 2), 4.5f, ink);
    }

    private void PaintCaret(Painter painter, Rect text, Rect face)
    {
        if (_composed.Length > 0)
        {
            var (from, to) = (_block.XOf(_editor.Start), _block.XOf(_editor.Start + _composed.Length));
            painter.Fill(new Rect(text.X + from, face.Center.Y + 13, to - from, 2), 1, Palette.Focus);
        }

        painter.Fill(new Rect(text.X + _block.XOf(CaretInBlock) + 1, face.Center.Y - 14, 2.5f, 28), 1, Palette.Focus);
    }

    private void Press(int place, int count)
    {
        if (count == 1) _editor.MoveTo(place, Input.IsHeld(Key.LeftShift) || Input.IsHeld(Key.RightShift));
        else if (count == 2 && !IsPassword) _editor.SelectWord(place);
        else _editor.SelectAll();
    }

    private int IndexAt(float x) => _block.IndexAt(x - TextLeft + _scroll, 0);

    private bool Type(string text)
    {
        _composed = "";
        _editor.Insert(text);
        return true;
    }

    private bool Compose(in Typed typed)
    {
        if (typed.Text.Length > 0 && _editor.HasSelection) _editor.Delete(1, false);
        _composed = typed.Text;
        _composedCaret = typed.CaretStart;
        return true;
    }

    private bool OnKey(in Typed typed)
    {
        // While an input method is at work the keys are its own.
        if (_composed.Length > 0) return true;
        if (typed.HasCommand && OnCommand(typed)) return true;

        switch (typed.Key)
        {
            case Key.LeftArrow: _editor.Move(-1, typed.HasCommand, typed.HasShift); return true;
            // At the end of the text lies the eye, or whatever else the field has there.
            case Key.RightArrow when HasTool && _editor.Caret == Text.Length && !typed.HasShift: return false;
            case Key.RightArrow: _editor.Move(1, typed.HasCommand, typed.HasShift); return true;
            case Key.Home: _editor.MoveTo(0, typed.HasShift); return true;
            case Key.End: _editor.MoveTo(Text.Length, typed.HasShift); return true;
            case Key.Backspace: _editor.Delete(-1, typed.HasCommand); return true;
            case Key.Delete: _editor.Delete(1, typed.HasCommand); return true;
            case Key.Return or Key.KeypadEnter when !typed.IsRepeat: Submit(); return true;
            case Key.Escape when LeavesEscape: return false;
            case Key.Escape: GiveUp(); return true;
            case Key.Tab or Key.UpArrow or Key.DownArrow: return false;
            // Letters come as text; the key itself must not fall through to the game.
            default: return true;
        }
    }

    private bool OnCommand(in Typed typed)
    {
        switch (typed.Key)
        {
            case Key.A: _editor.SelectAll(); return true;
            case Key.C: Copy(); return true;
            case Key.X:
                Copy();
                if (_editor.HasSelection) _editor.Delete(1, false);
                return true;
            case Key.V: _editor.Insert(Clipboard.Text); return true;
            case Key.Z when typed.HasShift: _editor.Redo(); return true;
            case Key.Z: _editor.Undo(); return true;
            case Key.Y: _editor.Redo(); return true;
            default: return false;
        }
    }

    private void Copy()
    {
        if (_editor.HasSelection && !IsPassword) Clipboard.Text = _editor.Selected;
    }

    private void Submit()
    {
        Submitted.Raise(Text);
        if (!HasFocus) return;

        if (StaysFocused) EditEnded.Raise(Text);
        else Focus.Clear();
    }

    // First the old text, then the end: nothing half typed may be sent.
    private void GiveUp()
    {
        Text = _textAtFocus;
        Focus.Clear();
    }

    private void RaiseChanged()
    {
        Error = "";
        TextChanged.Raise(Text);
    }

    private void ShowText()
    {
        var shown = Shown;
        if (_composed.Length > 0) shown = shown.Insert(_editor.Start, _composed);
        if (_block.Text != shown) _block = TextLayout.Set(shown, TextStyle.Body);
        Repaint();
    }

    private void ShowCaret()
    {
        ShowText();
        // Before the first layout nobody knows the width; the layout calls again.
        if (TextWidth <= 0) return;

        var caret = _block.XOf(CaretInBlock);
        _scroll = Math.Clamp(_scroll, MathF.Max(0, caret - TextWidth), caret);
        _scroll = MathF.Min(_scroll, MathF.Max(0, _block.Width - TextWidth));
        if (!HasFocus) return;

        var area = ScreenArea;
        TextInput.Start(
            area with { Y = Window.Height - area.Bottom },
            (TextLeft + caret - _scroll) * (Canvas.IsAlive(out var canvas) ? canvas.Scale : 1));
    }
}
