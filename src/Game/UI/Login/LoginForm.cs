using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>One page of the sign-in card: fields from top to bottom, and a yellow button that Return presses too.</summary>
public class LoginForm : Column
{
    private readonly List<TextField> _fields = [];
    public LoginForm()
    {
        TakesKeys = true;
        LetsKeysOut = true;
        Padding = new Sides(44, 44, 44, 30);
    }

    /// <summary>A request is under way: the yellow button turns, and nothing else answers.</summary>
    public bool IsWaiting
    {
        get;
        set
        {
            field = value;
            if (value) Focus.Clear();
            foreach (var input in _fields) input.IsInteractable = !value;
            foreach (var button in Object.GetAllBelow<Button>(inactiveToo: true))
                if (button == Submit) button.IsWaiting = value;
                else button.IsInteractable = !value;
        }
    }

    /// <summary>The yellow button; null on a page without one.</summary>
    public Button? Submit { get; private set; }

    /// <summary>Return went down in this form and has not been dealt with yet.</summary>
    public bool HasReturn { get; set; }

    /// <summary>What Escape does; without it the key is left to the screen.</summary>
    public Action? Back
    {
        get;
        set
        {
            field = value;
            foreach (var input in _fields) input.LeavesEscape = value != null;
        }
    }

    /// <summary>Gives the line under the title.</summary>
    public Label AddTitle(string title, string line)
    {
        this.AddLabel(title, TextStyle.Heading1);
        var note = this.AddNote(line, TextStyle.Body).After(6);
        note.MaxLines = 6;
        return note;
    }

    public TextField AddInput(string caption, Icon icon, string hint = "")
    {
        var input = this.AddField(caption, icon, hint).After(_fields.Count == 0 ? 26 : 20);
        input.StaysFocused = true;
        input.Submitted.Add(_ => HasReturn = true);
        _fields.Add(input);
        return input;
    }

    public TextField AddPassword(string caption, string hint = "")
    {
        var input = AddInput(caption, Icons.Lock, hint);
        LoginShowPassword.AddTo(input);
        return input;
    }

    /// <summary>At the right, below the fields.</summary>
    public Button AddSideLink(string text) => this.AddLink(text).Aligned(Align.End).After(14);

    public Button AddSubmit(string text) => Submit = this.AddButton(text, kind: ButtonKind.Primary).Tall(72).After(28);

    /// <summary>The way to another form, at the very bottom.</summary>
    public Button AddFoot(string question, string answer, float gap = 32)
    {
        var row = this.AddRow(6).Aligned(Align.Center).After(gap);
        row.AddNote(question, TextStyle.Body);
        var link = row.AddLink(answer);
        link.LinkSize = 20;
        return link;
    }

    /// <summary>Where the player has to go on: in the first empty field.</summary>
    public void FocusField()
    {
        var empty = _fields.Find(input => input.Text == "");
        Focus.Set(empty != null ? empty : _fields.LastOrDefault());
    }

    protected override bool OnTyped(in Typed typed)
    {
        if (typed.Kind != TypedKind.Key || Time.Scale == 0) return false;

        if (typed.Key == Key.Tab) Walk(typed.HasShift);
        else if (typed.Key is Key.Return or Key.KeypadEnter && !typed.IsRepeat) HasReturn = true;
        else if (typed.Key == Key.Escape && Back != null && !IsWaiting) Back();
        else return false;
        return true;
    }

    // Tab stops at the last field, where Return is all that is left to press. The arrow keys reach the buttons.
    private void Walk(bool upwards)
    {
        if (IsWaiting) return;

        if (Focus.Current == null) FocusField();
        else if (Focus.FindNeighbour(Focus.Current, upwards ? Vector2.UnitY : -Vector2.UnitY).IsAlive(out var next)
            && (upwards || next is not Button))
            Focus.Set(next);
    }
}
