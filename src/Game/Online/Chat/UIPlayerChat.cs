/*
 * Builds the chat corner and leads the player in and out of writing. Open swaps the invitation for
 * the line and focuses it; the field's signals then drive the rest. Gaining focus runs
 * BeginWriting, which grows the log and stops the avatar's controls. The end of an edit runs Send,
 * and losing focus runs Close, which undoes all of it.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.ChatSystem;

/// <summary>The line in which the player writes. Return opens it, sends and closes; Escape closes it without a word.</summary>
public class UIPlayerChat : Script
{
    private const float PlateWidth = 480;
    private const float LookSeconds = 0.2f;

    public UIChatLog uiChatLogComponent = null!;
    public CustomInputField inputfieldChat = null!;

    private NetcodeChat? _chatSystem;
    private Widget _invitation = null!;
    private KeyCap _key = null!;

    /// <summary>
    /// Shared by OnFrame and the key cap, so the cap is enabled only while Return would open the
    /// line. During typing it is false, and Return is left to the field.
    /// </summary>
    private static bool HearsKey => !Focus.IsTyping && !Focus.IsInWindow;

    /// <summary>Puts log and line into the bottom left corner.</summary>
    public static UIPlayerChat AddTo(Widget edges)
    {
        var plate = edges.AddColumn(10).Wide(PlateWidth).At(Spot.BottomLeft, 32, 32).Named("Chat");
        plate.Look = Look.Glass;
        plate.Corner = 26;
        plate.Padding = 14;
        plate.IsSign = true;

        // A thumb begins to steer there.
        plate.IsTarget = !TheGame.IsMobile();
        return plate.Object.Add<UIPlayerChat>(chat =>
        {
            // The order is the order in the column: log, invitation, line.
            chat.uiChatLogComponent = UIChatLog.AddTo(plate, PlateWidth - 34);
            chat.AddInvitation(plate);
            chat.AddLine(plate);
        });
    }

    protected override void OnCreate()
    {
        _chatSystem = NetcodeComponentManager.GetNetcodeComponent<NetcodeChat>();
        inputfieldChat.EditEnded.Add(this, Send);
        inputfieldChat.OnInputFieldSelected.Add(this, BeginWriting);
        inputfieldChat.OnInputFieldDeselected.Add(this, Close);
    }

    /// <summary>
    /// The cap is checked five times a second, not in each frame.
    /// </summary>
    protected override void OnFirstFrame() => Repeat(0, LookSeconds, () => _key.Enabled = HearsKey);

    protected override void OnFrame()
    {
        if ((Input.IsPressed(Key.Return) || Input.IsPressed(Key.KeypadEnter)) && HearsKey) Open();
    }

    public void Open()
    {
        // AddLine leaves the field inactive, so it is switched on before it gets the focus.
        // BeginWriting follows from the focus signal and is not called here.
        SetWriting(true);
        Focus.Set(inputfieldChat);
    }

    private void BeginWriting()
    {
        uiChatLogComponent.Show();
        if (PlayerCharacter.GetFirst().IsAlive(out var player)) player.DisableControls(this);
    }

    private void Send(string text)
    {
        // The words arrive as an argument, so the field can be emptied first. Blank text is
        // cleared too, but not sent.
        inputfieldChat.Text = "";
        if (_chatSystem != null && !string.IsNullOrWhiteSpace(text)) _chatSystem.SendChatMessage(text);
    }

    private void Close()
    {
        SetWriting(false);
        uiChatLogComponent.Hide();
        // Passes the same key, this component, as DisableControls did in BeginWriting.
        if (PlayerCharacter.GetFirst().IsAlive(out var player)) player.EnableControls(this);
    }

    private void SetWriting(bool isWriting)
    {
        inputfieldChat.Object.SetActive(isWriting);
        _invitation.Object.SetActive(!isWriting);
    }

    private void AddInvitation(Column plate)
    {
        var invitation = plate.AddButton("", Open, ButtonKind.Glass).Tall(46);
        invitation.FaceColor = Color.Lerp(Palette.Outline, Color.White, 0.27f);
        invitation.Corner = 16;
        var row = invitation.AddRow(10).Fill(new Sides(14, 0, 10, 0));
        row.AddSymbol(Icons.Chat, 22).Color = Palette.SecondOnGlass;
        row.AddNote("Say something", TextStyle.Chat).Growing();
        _key = row.AddKeyCap("Enter").ForKeys();
        _invitation = invitation;
    }

    private void AddLine(Column plate)
    {
        inputfieldChat = plate.AddWidget<CustomInputField>("Chat line");
        inputfieldChat.Icon = Icons.Chat;
        inputfieldChat.Hint = "Say something";
        // The limit to which NetcodeChat cuts messages, so a line typed here goes out whole.
        inputfieldChat.MaxLength = NetcodeChat.LongestLine;
        inputfieldChat.Object.SetActive(false);
        // Needs inputfieldChat to be set, because the button and the panel of signs are built
        // inside that field.
        UIPanelEmoji.AddTo(this);
    }
}
