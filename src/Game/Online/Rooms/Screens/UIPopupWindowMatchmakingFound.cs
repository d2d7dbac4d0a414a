/*
 * Leads the player from a found match into its room. The payload starts a routine that shows the
 * card for a moment, then lets Join ask for entry and wait for membership, a refusal, a lost
 * connection or the end of the time. After success the room's window opens with the same payload;
 * either way the manager learns the outcome through EndJoin. OnKey can break this off at any point
 * by stopping the routine kept in _joining.
 */
using Corvane.Addon;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.MatchmakingSystem.UI;

/// <summary>Tells for a moment that a match was found, joins its room, and leads on to the room's window.</summary>
public class UIPopupWindowMatchmakingFound : ScreenController<WindowPayloadDataNetcodeRoom>, IScreenIDProvider, IKeyListener
{
    public const string SCREEN_ID = nameof(UIPopupWindowMatchmakingFound);

    /// <summary>
    /// Seconds before the join begins. They do not count towards timeoutJoinRoom, so with these
    /// values the popup may stay for about 2 + 10 = 12 seconds.
    /// </summary>
    public float maxShowingTime = 2;
    public float timeoutJoinRoom = 10;

    private NetcodeRoomManager _manager = null!;
    private Routine? _joining;
    /// <summary>
    /// Written by NoteRefusal when the room's event fires, and polled by Join.
    /// </summary>
    private string? _refusal;

    public string ScreenID => SCREEN_ID;
    public override bool IsWindow => true;
    public override bool IsPopup => true;

    public static SceneObject AddTo(Widget canvas, NetcodeRoomManager manager)
    {
        var veil = canvas.AddWidget<Panel>("Match found").Fill();
        veil.Look = new Look(Palette.Veil, default, 0);
        veil.IsTarget = true;
        veil.TakesKeys = true;
        var card = veil.AddStage().AddCard(480).At(Spot.Center);
        RoomPicture.AddTo(card, 160).Aligned(Align.Center);
        card.AddLabel("Match found!", TextStyle.Heading1).After(20).TextAlign = TextAlign.Center;
        card.AddNote("Entering the room...", TextStyle.Body).After(4).TextAlign = TextAlign.Center;
        veil.Object.Add<UIPopupWindowMatchmakingFound>(popup =>
        {
            popup._manager = manager;
            popup.Opening = new UIPopupWindowMatchmakingFoundAnimIn(card).Animate;
            popup.Closing = UIPopupWindowMatchmakingFoundAnimOut.Animate;
        });
        return veil.Object;
    }

    /// <summary>Escape gives the match up, on the way into the room too.</summary>
    public bool OnKey(Key key)
    {
        if (key is not (Key.Escape or Key.Backspace)) return false;

        // Stopped first, or the routine could still open the room's window and report a second end
        // of the join.
        _joining?.Stop();
        Close();
        _manager.CmdCancelFindMatch();
        _manager.EndJoin("");
        return true;
    }

    protected override void OnPayload(WindowPayloadDataNetcodeRoom payload) => _joining = StartRoutine(async () =>
    {
        GameSounds.Play("success");
        await Wait.Seconds(maxShowingTime);

        var refusal = await Join(payload.netcodeRoom);
        Close();
        if (refusal == null)
        {
            // Only after success: a refused player keeps the panels that were there.
            Frame!.HideAllPanels();
            Frame.OpenWindow(UIWindowRoomGameMatchmaking.SCREEN_ID, payload);
        }
        // Reached after success too, then with null.
        _manager.EndJoin(refusal);
    });

    /// <summary>Gives why the player is not in the room, or null.</summary>
    private async Task<string?> Join(NetcodeRoom room)
    {
        // One deadline for both waits below: if the player's id takes 7 of the 10 seconds, 3 are
        // left for the room's answer.
        var end = Time.UnscaledNow + timeoutJoinRoom;
        // Evaluated anew at each check, so a lost connection ends a wait before its time is up.
        bool IsHopeless() => Time.UnscaledNow >= end || NetworkHostHelper.Instance!.Peer is not { Connected: true };

        await Wait.Until(() => room.LocalPlayerId != null || IsHopeless());
        // An answer to an earlier attempt would end the second wait at once.
        _refusal = null;
        // Taken off before it is added, so that repeated joins of the same room leave one
        // subscription.
        room.OnJoinRoomFailed.Remove(NoteRefusal);
        room.OnJoinRoomFailed.Add(this, NoteRefusal);
        room.JoinRoom();
        await Wait.Until(() => room.GetLocalRoomPlayer() != null || _refusal != null || IsHopeless());
        // Membership decides, even if a refusal was noted as well. The fixed sentence covers a
        // timeout and a lost connection.
        return room.GetLocalRoomPlayer() != null ? null : _refusal ?? "The room did not answer.";
    }

    private void NoteRefusal(NetcodeRoom room, string? reason) => _refusal = reason;
}

/// <summary>The veil is there at once; only the card moves.</summary>
public sealed class UIPopupWindowMatchmakingFoundAnimIn(Widget card)
{
    public void Animate(Widget screen, Action done) => ScreenMoves.Pop(card, done);
}

/// <summary>The popup goes at once, since the room's window follows.</summary>
public static class UIPopupWindowMatchmakingFoundAnimOut
{
    public static void Animate(Widget screen, Action done)
    {
        done();
        screen.Object.SetActive(false);
    }
}

/// <summary>The room that a window is about.</summary>
public sealed record WindowPayloadDataNetcodeRoom(NetcodeRoom netcodeRoom);
