/*
 * Warns the local player of the ring and of hits. Compose builds the widgets, and OnCreate finds
 * the zone and subscribes. The event handlers mostly just store state: the player, the two
 * cooldowns and whether the ring is narrowing. OnFrame turns that state into what is seen, and its
 * order matters, since the hint gives way to the countdown shown just before it.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>Counts down to the next narrowing, points the way when the player has to move, and reddens the screen at a hit.</summary>
public class UIPanelDanger : ScreenController, IBattleScreen
{
    private const float ArrowDistance = 250;
    private const float HurtSeconds = 0.5f;
    private const float HintSeconds = 20;

    private Widget _hint = null!;
    private Widget _wait = null!;
    private Row _warning = null!;
    private Ring _ring = null!;
    private Label _time = null!;
    private Label _note = null!;
    private Panel _arrow = null!;
    private HurtFrame _hurt = null!;
    /// <summary>
    /// Null when the scene has no restricted area; zone events are then ignored and the arrow stays
    /// hidden.
    /// </summary>
    private RestrictedArea? _zone;
    private Fighter? _player;
    private Cooldown _countdown;
    private Cooldown _pain;
    private bool _isNarrowing;
    private bool _isWarned;
    private int _shownSeconds;
    /// <summary>
    /// Infinite until the local player spawns, so the hint can't run out while the match is still
    /// being awaited.
    /// </summary>
    private double _hintUntil = double.PositiveInfinity;

    public void Compose(Widget sheet)
    {
        _hurt = sheet.AddWidget<HurtFrame>("Hurt").Fill();
        _arrow = sheet.AddWidget<Panel>("Way to the ring").Sized(60, 60).At(Spot.Center);
        _arrow.Look = Look.Glass;
        _arrow.Corner = 30;
        _arrow.AddSymbol(Icons.ArrowRight, 38).At(Spot.Center).Color = ZoneLook.RingColor;

        _hint = sheet.AddPill("Stand on a weapon to take it. Orbs raise your level.", Icons.Sword).At(Spot.Top, 0, BattleScreens.Margin);
        _hint.Object.Add<SeeThroughPanel>();

        // Online, the server's fighters take a moment to arrive.
        _wait = sheet.AddPill("The match is about to begin.", Icons.Timer).At(Spot.Center);

        _warning = sheet.AddRow(14).Named("Ring warning").Tall(76).At(Spot.Top, 0, BattleScreens.Margin);
        _warning.Look = Look.Glass;
        _warning.Corner = 38;
        _warning.Padding = new Sides(10, 0, 28, 0);
        _ring = _warning.AddWidget<Ring>().Sized(58, 58);
        _ring.HasGlass = false;
        _ring.Icon = Icons.Timer;
        _ring.Color = ZoneLook.RingColor;
        _warning.Object.Add<SeeThroughPanel>();
        var texts = _warning.AddColumn();
        _time = texts.AddLabel("", TextStyle.Heading3);
        _note = texts.AddNote("", TextStyle.Note);
    }

    protected override void OnCreate()
    {
        _zone = Find.First<RestrictedArea>();
        EventBus.Listen<RestrictedAreaEvent>(this, OnZone);
        EventBus.Listen<DamageTakenEvent>(this, hit =>
        {
            // Only a real loss of health counts, so a hit that leaves it unchanged shows nothing.
            // A further hit starts the half second anew.
            if (_player != null && hit.Affected == _player && hit.CurrentHealth < hit.PreviousHealth) _pain = Cooldown.Of(HurtSeconds);
        });
        EventBus.Listen<PlayerSpawnedEvent>(this, spawned =>
        {
            if (!spawned.isLocalPlayer) return;

            _player = spawned.newlySpawnedPlayer.Get<Fighter>();
            _hintUntil = Time.Now + HintSeconds;
            _wait.Object.SetActive(false);
        });
    }

    protected override void OnFrame()
    {
        _hurt.Object.SetActive(_pain.SecondsLeft > 0);
        _hurt.Alpha = 1 - _pain.Readiness;
        // Must run before ShowHint, which checks whether the warning is active.
        ShowCountdown();
        ShowHint();
        ShowWay();
    }

    private void OnZone(RestrictedAreaEvent zone)
    {
        if (_zone == null) return;

        _isNarrowing = zone.restrictedAreaState == RestrictedAreaState.OnNarrow;
        // Reads _isNarrowing, so it has to follow the line above.
        WarnOnce();

        var whole = _isNarrowing ? _zone.narrowDurationEachPhase : _zone.warningBeforeNarrowTime;
        // The start is set back by the time already gone: with a warning of 30 seconds and 12
        // left, the countdown begins 18 seconds ago. Narrowing starts now and runs for its whole
        // duration.
        _countdown = new Cooldown(Time.Now - (_isNarrowing ? 0 : whole - zone.timeLeftBeforeNarrow), whole);
        _note.Text = Languages.Translate(_isNarrowing ? "the ring is closing in" : "until the ring closes in");
    }

    // The countdown comes every second. Behind the result of the match this panel is hidden, and the player has nothing to run from.
    private void WarnOnce()
    {
        var isNew = !_isNarrowing && !_isWarned;
        // Set even when the sound is held back, so a warning missed while hidden isn't played
        // late. Narrowing clears it, which lets the next warning sound again.
        _isWarned = !_isNarrowing;
        if (isNew && IsActiveAndEnabled) GameSounds.Play("battle_warning");
    }

    private void ShowCountdown()
    {
        // Rounding up keeps the plate in view until the time is truly over: 0.2 seconds left still
        // reads 0:01.
        var seconds = (int)MathF.Ceiling(_countdown.SecondsLeft);
        _warning.Object.SetActive(seconds > 0);
        _ring.FillAmount = 1 - _countdown.Readiness;
        // The text is rebuilt only when the whole second changes, while the ring above moves each
        // frame. 95 seconds read 1:35.
        if (seconds == _shownSeconds) return;

        _shownSeconds = seconds;
        _time.Text = $"{seconds / 60}:{seconds % 60:00}";
    }

    // Until the player has a weapon, or the ring needs the place.
    private void ShowHint()
    {
        // Nothing switches the hint on again, so once hidden it is gone for good.
        if (!_hint.Object.IsActive) return;

        var weapon = _player != null ? _player.GetAbility<WeaponHand>()!.CurrentWeapon : null;
        // A weapon of type Punch counts as being unarmed.
        var isArmed = weapon != null && weapon.WeaponType != WeaponTypes.Punch;
        if (isArmed || _warning.Object.IsActive || Time.Now > _hintUntil) _hint.Object.SetActive(false);
    }

    // The ring is far larger than the picture, so nobody could tell where its inside is.
    private void ShowWay()
    {
        // The coming loss of radius is passed along, so the arrow already shows while the ring is
        // still waiting to close in.
        var isNeeded = _zone != null && _player != null && !_zone.IsSafe(_player.Position, NextRadiusLoss(_zone));
        _arrow.Object.SetActive(isNeeded);
        if (!isNeeded) return;

        var way = (_zone!.CurrentAreaCenter - _player!.Position).Flat().Normalized();
        // World X and Z become right and up on the screen, around a point 50 above the centre. A
        // way along +X puts the arrow at (250, 50) with no turn; one along +Z puts it at (0, 300),
        // turned by 90 degrees.
        _arrow.AnchoredPosition = new Vector2(way.X, way.Z) * ArrowDistance + Vector2.UnitY * 50;
        _arrow.Object.GetChild(0).Transform.LocalRotation = Angles.FromEuler(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Z, way.X)));
    }

    /// <summary>
    /// Nothing is added while the ring narrows or when no countdown runs. Otherwise the loss is one
    /// phase, but never past the smallest radius: with a step of 10, a radius of 25 and a minimum
    /// of 20 it is 5.
    /// </summary>
    private float NextRadiusLoss(RestrictedArea zone) => _isNarrowing || _countdown.SecondsLeft <= 0
        ? 0
        : MathF.Min(zone.narrowRadiusEachPhase, zone.CurrentAreaRadius - zone.minAreaRadius);
}
