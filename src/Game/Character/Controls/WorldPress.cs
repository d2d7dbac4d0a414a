using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// One press of the left button or of a finger. What it hit and what it means is settled when it goes down; click, hold and drag are parts
/// of it. The rules are here for whoever acts on a press or foretells it, keys and prompt included.
/// </summary>
/// <param name="start">In pixels.</param>
/// <param name="ray">What lies under it, from the lens on.</param>
/// <param name="isOnWorld">It went down on the world of this scene, and not on a button or before the scene was there.</param>
public sealed class WorldPress(Vector2 start, Ray ray, bool isOnWorld)
{
    private const float LongClickSeconds = 0.5f;
    private const float HoldSeconds = 0.2f;
    private const float StillPixels = 5f;

    // Shorter than the key reaches, or a walk through the village would never be without a prompt.
    private const float AtHand = 2.5f;

    private readonly Vector2 _start = start;
    private bool _isHeld = isOnWorld;
    private bool _mayBeLong = true;
    private float _timer;

    public Ray Ray => ray;
    public bool IsOnWorld { get; } = isOnWorld;
    public Selectable? Thing { get; private set; }
    public Vector3 Floor { get; private set; }
    public PressDeed Deed { get; private set; }

    /// <summary>For how long it has been held over the world.</summary>
    public float HeldSeconds { get; private set; }

    /// <summary>A finger that may still mean the thing below it.</summary>
    public bool IsTap { get; set; }

    /// <summary>A finger that leads the avatar, from <see cref="DragStart"/> on.</summary>
    public bool IsSteering { get; set; }

    public Vector2 DragStart { get; set; } = start;

    /// <summary>A second finger has joined it.</summary>
    public bool HasPinched { get; set; }

    /// <summary>What to press there means now.</summary>
    public static PressDeed FindDeed(PlayerCharacter? player, Selectable? thing, Vector3 floor) =>
        thing != null && CanUse(player, thing) ? PressDeed.Use
        : player != null && IsPlacing(player) && player.Crafting.TakesSpot(floor) ? PressDeed.Place
        : PressDeed.Walk;

    /// <summary>
    /// Before the ghost of a building nothing else can be used. Seeds that go on by themselves give way to things of use, but free soil is
    /// where the next one goes.
    /// </summary>
    public static bool CanUse(PlayerCharacter? player, Selectable thing) => player == null || !player.IsBuildMode()
        || (player.Crafting.GoesOn && !thing.Object.Has<Soil>() && thing.IsOfUseTo(player));

    /// <summary>What the action key means and a prompt names. Null for the ghost, and for what is farther off.</summary>
    public static Selectable? FindAtHand(PlayerCharacter player) =>
        player.IsBuildMode() && player.Crafting.GetCurrentBuildable()!.CheckIfCanBuild()
            ? null
            : Selectable.GetNearestAutoInteract(player.Position, AtHand, player.GetFacing());

    public void Aim(Selectable? thing, Vector3 floor)
    {
        Thing = thing;
        Floor = floor;
        Deed = FindDeed(PlayerCharacter.GetFirst(), thing, floor);
    }

    /// <summary>
    /// The second half of a double click that places something belongs to the first: it would take the spot back, or use what stands there
    /// by now. False for any other press.
    /// </summary>
    public bool TryRepeat(WorldPress first)
    {
        if (first.Deed != PressDeed.Place || Pointer.ClickCount == 1) return false;

        Deed = first.Deed;
        return true;
    }

    /// <summary>Call it in each frame, and it says what the press is in this one.</summary>
    public PressPart Follow(Vector2 pointer, bool isHeld)
    {
        _isHeld &= isHeld;
        _mayBeLong &= isHeld && Vector2.Distance(pointer, _start) < StillPixels;
        if (!_isHeld) return PressPart.None;

        _timer += Time.Delta;
        HeldSeconds += Time.Delta;
        if (!_mayBeLong) return _timer > HoldSeconds ? PressPart.Hold : PressPart.None;
        if (_timer <= LongClickSeconds) return PressPart.None;

        _mayBeLong = false;
        _timer = 0;
        return PressPart.LongClick;
    }

    // An item that somebody holds is carried there and laid down.
    private static bool IsPlacing(PlayerCharacter player) =>
        player.IsBuildMode() && ItemSlotPanel.GetSelectedSlotInAllPanels() == null;
}

public enum PressDeed { None, Walk, Use, Place }

public enum PressPart { None, LongClick, Hold }

/// <summary>What a press on something see-through can mean behind it: things of use, near ground too, or all that is there.</summary>
public enum SeenBehind { Nothing, Things, Ground, Everything }
