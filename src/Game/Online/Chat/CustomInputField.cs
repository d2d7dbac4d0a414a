using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.ChatSystem;

/// <summary>The line of the chat. Its signals come after the field's own, so the last words are sent by then.</summary>
public class CustomInputField : TextField
{
    public Signal OnInputFieldSelected { get; } = new();
    public Signal OnInputFieldDeselected { get; } = new();

    protected override void OnFocusGained()
    {
        base.OnFocusGained();
        OnInputFieldSelected.Raise();
    }

    protected override void OnFocusLost()
    {
        base.OnFocusLost();
        OnInputFieldDeselected.Raise();
    }
}
