using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Keeps the emote wheel open while the right mouse button, its key or its gamepad button is held, and plays what was chosen.
/// </summary>
public class UIEmotionCanvas : Script, IPointerListener
{
    public const Key WheelKey = Key.G;
    public const GamepadButton WheelButton = GamepadButton.LeftShoulder;

    public EmotionSelector emotionSelector = null!;

    /// <summary>Only for fingers.</summary>
    public Button? emotionSelectorButton;

    // Near the edge of the screen the ring opens with a face under the pointer, and a plain click must not play that.
    private const float MinPixels = 12;

    private const float HintMargin = 16;

    private Panel _veil = null!;
    private Row _hint = null!;
    private Opener _opener;
    private Vector2 _openedAt;
    private bool _wasRightButtonUsed;

    /// <summary>The arrow keys have chosen, and the mouse has not moved since.</summary>
    private bool _isChosenByArrow;

    private enum Opener { None, Mouse, Key, Gamepad, Touch }

    public EmotionType currentEmotion { get; private set; } = EmotionType.None;

    public static UIEmotionCanvas AddTo(Widget display) => display.AddWidget<Widget>("Emotes").Fill().Object.Add<UIEmotionCanvas>(emotes =>
    {
        var screen = emotes.Get<Widget>()!;
        emotes._veil = screen.AddWidget<Panel>("Veil").Fill();
        emotes._veil.Look = new Look(Palette.ThinVeil, default, 0);

        emotes._hint = emotes._veil.AddPill("").At(Spot.Bottom, 0, 150);
        emotes.emotionSelector = EmotionSelector.AddTo(screen, emotes);
        if (!TheGame.IsMobile()) return;

        // The faces around it just fit between the map and the buttons in the corner.
        emotes.emotionSelectorButton = screen.AddButton("", emotes.OnEmotionSelectorButtonClick, icon: Icons.Smile)
            .Named("Emote button").Sized(112, 112).At(Spot.Right, 32, 115);
    });

    protected override void OnCreate()
    {
        Close();
        var hint = TheGame.IsMobile() ? "Tap a face" : "Click a face";
        EventBus.Listen<EmotesRequested>(this, _ => Open(Opener.Touch, Input.PointerPosition, hint));
    }

    protected override void OnFrame()
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null) return;

        if (emotionSelectorButton != null) emotionSelectorButton.Object.SetActive(CanEmote(player) && !TheUI.IsWorldCovered);
        if (_opener == Opener.None) ListenForOpening(player);
        else if (_opener != Opener.Gamepad && !CanEmote(player) || player.IsDead()) Close();
        else if (_opener == Opener.Touch && TheGame.IsMobile()) CloseOnTapBeside();
        else if (_opener == Opener.Touch) SetCurrentEmotion(emotionSelector.EmotionAt(Input.PointerPosition));
        else FollowChoice();

        // The same press has ended that job by the time this hook runs.
        _wasRightButtonUsed = ItemSlotPanel.GetSelectedSlotInAllPanels() != null || player.IsBuildMode();
    }

    protected override void OnDisable() => Close();

    /// <summary>A mouse needs no button to be held when another button has opened the wheel: it clicks a face, or beside them.</summary>
    public bool Handles(PointerAct act) => act == PointerAct.Click && !TheGame.IsMobile();

    public void OnPointer(PointerEvent happened) => PlayAndClose();

    public void SetCurrentEmotion(EmotionType emotion)
    {
        currentEmotion = emotion;
        emotionSelector.ShowChosen(emotion);
    }

    public void SetCharacterEmotion()
    {
        var player = PlayerCharacter.GetFirst();
        if (player == null || player.Emotions == null || currentEmotion == EmotionType.None) return;

        // Still running out from a walk, it would turn back to where it was going.
        player.StopMove();
        player.StopSleep();
        player.Emotions.PlayEmotion(currentEmotion);
    }

    public void OnEmotionSelectorButtonClick()
    {
        if (_opener == Opener.Touch) PlayAndClose();
        else if (emotionSelectorButton != null) Open(Opener.Touch, emotionSelectorButton.ScreenArea.Center, "Tap a face");
    }

    private static bool CanEmote(PlayerCharacter player) => player.IsControlsEnabled() && player.Readiness.Can(Deed.Emote);

    private void ListenForOpening(PlayerCharacter player)
    {
        var isMouse = Input.IsPressed(Key.Mouse1) && !Pointer.IsOverInterface;
        var isGamepad = Gamepad.IsPressed(WheelButton);
        if (!isMouse && !isGamepad && !Input.IsPressed(WheelKey)) return;
        if (TheGame.IsMobile() || (isMouse && _wasRightButtonUsed) || Focus.IsInWindow || !TheUI.MayOpenScreen()) return;
        if (!player.Readiness.TryBegin(Deed.Emote)) return;

        if (isGamepad) Open(Opener.Gamepad, new Vector2(Window.Width, Window.Height) / 2, "Point with the stick and let go to play it");
        else if (isMouse) Open(Opener.Mouse, Input.PointerPosition, "Let go of the right mouse button to play it");
        else Open(Opener.Key, Input.PointerPosition, "Choose with the mouse or ← →, and let go of the key to play it");

        // The stick points at faces now.
        if (isGamepad) player.DisableControls(this);
    }

    private void Open(Opener opener, Vector2 pixel, string hint)
    {
        _opener = opener;
        _openedAt = pixel;
        _veil.Object.SetActive(true);

        // A tap that only closes the faces must not send the avatar there.
        _veil.IsTarget = opener == Opener.Touch;
        _hint.GetBelow<Label>()!.Text = Languages.Translate(hint);
        emotionSelector.Show(pixel);
        if (!TheGame.IsMobile()) PlaceHint();
    }

    // On the side of the ring that has more room, clear of the names that stand around it, and all of it on the screen.
    private void PlaceHint()
    {
        var ring = emotionSelector.AnchoredPosition;
        var distance = emotionSelector.Size.Y / 2 + 96;
        var aside = MathF.Max(0, (_veil.Width - _hint.Measure(float.PositiveInfinity).X) / 2 - HintMargin);
        _hint.At(Spot.Center).AnchoredPosition = new Vector2(
            Math.Clamp(ring.X, -aside, aside), ring.Y + (ring.Y > 0 ? -distance : distance));
    }

    private void CloseOnTapBeside()
    {
        if (!Input.IsPressed(Key.Mouse0)) return;

        var tapped = Pointer.FindTarget(Input.PointerPosition);
        if (tapped == null || tapped != emotionSelectorButton && !tapped.Object.Has<EmotionEntry>()) Close();
    }

    private void FollowChoice()
    {
        var stick = Gamepad.LeftStick + Gamepad.RightStick;
        var isGamepad = _opener == Opener.Gamepad;
        if (isGamepad && stick.Length() > 0.5f) SetCurrentEmotion(emotionSelector.EmotionTowards(stick));
        if (_opener == Opener.Key) ListenForArrows();
        if (!isGamepad && !_isChosenByArrow)
        {
            var hasMoved = Vector2.Distance(Input.PointerPosition, _openedAt) > MinPixels;
            SetCurrentEmotion(hasMoved ? emotionSelector.EmotionAt(Input.PointerPosition) : EmotionType.None);
        }

        var isHeld = isGamepad ? Gamepad.IsHeld(WheelButton) : Input.IsHeld(_opener == Opener.Mouse ? Key.Mouse1 : WheelKey);
        if (!isHeld) PlayAndClose();
    }

    private void ListenForArrows()
    {
        if (Input.PointerMove != Vector2.Zero) _isChosenByArrow = false;
        var step = (Input.IsPressed(Key.RightArrow) ? 1 : 0) - (Input.IsPressed(Key.LeftArrow) ? 1 : 0);
        if (step == 0) return;

        _isChosenByArrow = true;
        SetCurrentEmotion(emotionSelector.EmotionBeside(currentEmotion, step));
    }

    private void PlayAndClose()
    {
        SetCharacterEmotion();
        Close();
    }

    private void Close()
    {
        var player = PlayerCharacter.GetFirst();
        if (player != null) player.EnableControls(this);
        if (emotionSelector == null) return;

        _opener = Opener.None;
        _isChosenByArrow = false;
        SetCurrentEmotion(EmotionType.None);
        emotionSelector.Hide();
        _veil.Object.SetActive(false);
    }
}
