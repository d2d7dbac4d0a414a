/*
 * Shows a fighter's name on a label above them: AddTo makes the label, then SetCharacterToTrack
 * binds the fighter, copies the name and listens for a newly given one.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>A fighter's name.</summary>
public class UIItemCharacterUsernameTracker : UIItemTracker
{
    public Label usernameText = null!;
    public string? username;

    private CharacterUsername _characterUsername = null!;

    public UIItemCharacterUsernameTracker() => offsetY = 100;

    public static UIItemCharacterUsernameTracker AddTo(Widget sheet, bool isLocalPlayer)
    {
        var text = sheet.AddLabel("", (isLocalPlayer ? TextStyle.Body : TextStyle.Small).WithWeight(Weight.Bold)).At(Spot.Center);
        text.Color = Color.White;
        text.Outline = 5;
        text.MaxWidth = 220;
        return text.Object.Add<UIItemCharacterUsernameTracker>(label =>
        {
            label.usernameText = text;
            // These are 40 and 30 units more than the offsets of the health plates, which puts the
            // name above the plate.
            label.offsetY = isLocalPlayer ? 192 : 174;
        });
    }

    public override void SetCharacterToTrack(SceneObject characterToTrack)
    {
        base.SetCharacterToTrack(characterToTrack);
        _characterUsername = characterToTrack.Get<CharacterUsername>()!;
        // The name may be there already or be given later, so it is read now and again at the
        // event.
        TakeName();
        EventBus.Listen<PlayerFinishRandomUsernameEvent>(this, named =>
        {
            if (named.Username == _characterUsername) TakeName();
        });
    }

    /// <summary>
    /// A null name shows as empty text.
    /// </summary>
    public void SetDisplayUsername() => usernameText.Text = username ?? "";

    private void TakeName()
    {
        username = _characterUsername.username;
        SetDisplayUsername();
    }
}
