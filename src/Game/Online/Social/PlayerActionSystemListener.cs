using System.Numerics;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine.ChatSystem;

/// <summary>
/// Plays this avatar's half of a <see cref="SocialAction"/>. Only its own game moves it; copies start the clip by themselves, because
/// the animator sync shows everything a moment late and the hands would miss.
/// </summary>
public class PlayerActionSystemListener : Script
{
    /// <summary>The clips are made for partners who stand this far apart.</summary>
    public const float PartnerDistance = 1f;

    private const float FarthestPartner = 5f;
    private const float ReceiverSeconds = 6.5f;

    // Enough to walk away from somebody who would push again and again.
    private const float RespiteSeconds = 5f;
    private const float SettleSeconds = 0.3f;

    // A slower line than this is not worth a second start.
    private const float CrossingSeconds = 1.5f;
    private const float LongestSettle = 0.9f;

    // A message that was quicker than the one before it must not find everybody still busy.
    private const float JitterSeconds = 0.4f;

    private const float StepAside = 0.5f;
    private const int Walls = 1 << Layers.Default | 1 << Layers.Structure | 1 << Layers.Wall;

    private NetworkAuthority _playerNetworkAuthority = null!;
    private PlayerCharacter _character = null!;
    private double _busyUntil = double.NegativeInfinity;
    private double _respiteUntil = double.NegativeInfinity;
    private PlayerActionSystemListener? _greeted;
    private double _greetedAt;

    public bool IsOwn => _character == PlayerCharacter.GetFirst();

    /// <summary>That of the avatar with this identity in digits, or null.</summary>
    public static PlayerActionSystemListener? Named(string? networkID)
    {
        foreach (var player in PlayerCharacter.GetAll())
        {
            var listener = player.Get<PlayerActionSystemListener>();
            if (listener != null && NetcodeVoice.IsAbout(networkID, listener._playerNetworkAuthority)) return listener;
        }

        return null;
    }

    /// <summary>Two different avatars that are near each other and free. The other one may want to be left alone.</summary>
    public static bool CanMeet(PlayerActionSystemListener? one, PlayerActionSystemListener? other, bool isHeard = false)
    {
        var when = Time.Now + (isHeard ? JitterSeconds : 0);
        return one != null && other != null && one != other && one.IsFree(when) && other.IsFree(when) && when >= other._respiteUntil
            && !other._character.Readiness.IsAsleep && Vector3.Distance(one.Position, other.Position) <= FarthestPartner
            && (isHeard || !AreApart(one, other));
    }

    /// <summary>
    /// Both have greeted each other before either could know. Everybody then plays what the one with the smaller identity has begun, or
    /// both would walk up and end inside each other.
    /// </summary>
    public static bool IsGreetingCrossed(PlayerActionSystemListener? sender, PlayerActionSystemListener? receiver) =>
        sender != null && receiver != null && receiver._greeted == sender && Time.Now < receiver._greetedAt + CrossingSeconds
        && sender._playerNetworkAuthority.NetworkID.Value < receiver._playerNetworkAuthority.NetworkID.Value;

    /// <summary>What the player reads when <see cref="CanMeet"/> says no.</summary>
    public static string ExplainRefusal(PlayerActionSystemListener one, PlayerActionSystemListener other)
    {
        var own = one._character.Readiness.Find(Deed.Meet);
        return own != Hindrance.None ? AvatarReadiness.Explain(own) : other._character.Readiness.Find(Deed.Meet) switch
        {
            Hindrance.Ladder => "They have to get off the ladder first",
            Hindrance.Water => "They have to get out of the water first",
            Hindrance.Horse => "They have to get off the horse first",
            Hindrance.None when other._character.Readiness.IsAsleep => "They are asleep",
            Hindrance.None when AreApart(one, other) => "There is something between you. Come round first",
            _ => "One of you is busy. Try again in a moment",
        };
    }

    public bool IsActionMessageSentToSelf(IActionMessage message) => NetcodeVoice.IsAbout(message.Receiver, _playerNetworkAuthority);
    public bool IsActionMessageSentFromSelf(IActionMessage message) => NetcodeVoice.IsAbout(message.Sender, _playerNetworkAuthority);

    /// <summary>Somebody near a place is in the middle of a social action.</summary>
    public static bool IsAnyBusyAt(Vector3 place, float range)
    {
        foreach (var player in PlayerCharacter.GetAll())
            if (Vector3.Distance(player.Position, place) < range && player.Get<PlayerActionSystemListener>().IsAlive(out var partner)
                && Time.Now < partner._busyUntil)
                return true;

        return false;
    }

    protected override void OnCreate()
    {
        _playerNetworkAuthority = GetAbove<NetworkAuthority>()!;
        _character = GetAbove<PlayerCharacter>()!;
        var playerActionSystem = NetcodeComponentManager.GetNetcodeComponent<NetcodeAction>();
        if (playerActionSystem == null) return;

        playerActionSystem.OnActionBroadcastMessage.Add(this, OnMessage);
        playerActionSystem.OnReceiveActionMessage.Add(this, OnMessage);
    }

    /// <summary>Plays the animation when the partners have had time to meet. Its player has no controls for so many seconds.</summary>
    public void PerformAction(string animName, float seconds = ReceiverSeconds)
    {
        StopRoutines();
        Delay(SocialAction.ApproachSeconds, () => Play(animName));
        if (!IsOwn) return;

        _character.DisableControls(this);
        _character.StopSleep();
        Delay(seconds, () => _character.EnableControls(this));
    }

    // By a fence, a wall or a cliff. Only the game of who greets asks: what its player has crafted stands nowhere else.
    private static bool AreApart(PlayerActionSystemListener one, PlayerActionSystemListener other)
    {
        var way = other.Position - one.Position;
        if (way.Length() < PartnerDistance / 2) return false;
        if (MathF.Abs(way.Y) > AvatarSize.Waist && !AvatarPathfinder.IsStraightFree(one.Position, other.Position, 0)) return true;

        // A lamp or a tree between them is only a step aside.
        var aside = Vector3.Cross(Vector3.UnitY, way).Normalized() * StepAside;
        return IsWalled(-aside) && IsWalled(Vector3.Zero) && IsWalled(aside);

        bool IsWalled(Vector3 shift) =>
            Physics.Ray(one.Position + shift + Vector3.UnitY * AvatarSize.Waist, way.Normalized(), out _, way.Length(), Walls);
    }

    private bool IsFree(double when) => when >= _busyUntil && _character.Readiness.Can(Deed.Meet);

    private void OnMessage(IActionMessage message)
    {
        var isSender = IsActionMessageSentFromSelf(message);
        if (!isSender && !IsActionMessageSentToSelf(message) || SocialAction.Of(message) is not { } action) return;

        _busyUntil = Time.Now + action.Seconds;
        _greeted = isSender ? Named(message.Receiver) : null;
        _greetedAt = Time.Now;
        if (isSender) PerformAction(action.SenderAction, action.Seconds);
        else
        {
            _respiteUntil = Time.Now + ReceiverSeconds + RespiteSeconds;
            PerformAction(action.ReceiverAction);
        }

        var partner = IsOwn ? Named(isSender ? message.Receiver : message.Sender) : null;
        if (partner == null) return;

        StartRoutine(() => isSender ? WalkUp(partner) : TurnTo(partner));
        var camera = TheCamera.Get();
        if (camera != null && isSender) camera.LookAcross((partner.Position - Position).Flat().Normalized(), action.Seconds);
    }

    private void Play(string animName)
    {
        var animator = _character.GetBelow<Animator>();
        if (animator != null && !_character.IsDead()) animator.SetTrigger(animName);
    }

    // A walk ends a hand's breadth or two from its goal, and hands would miss. The rest is a glide while the avatar turns.
    private async Task WalkUp(PlayerActionSystemListener partner)
    {
        var end = Time.Now + SocialAction.ApproachSeconds + SettleSeconds;
        _character.MoveTo(FindPlaceBefore(partner));
        await Wait.Until(
            () => partner == null || Time.Now >= end || Vector3.Distance(Position, FindPlaceBefore(partner)) < LongestSettle / 2);

        while (partner != null && Time.Now < end + SettleSeconds)
        {
            _character.StopMove();
            _character.FaceTorward(partner.Position);
            var way = FindPlaceBefore(partner) - Position;
            if (way.Length() < LongestSettle) _character.Position += way.Flat() * MathF.Min(1, 14 * Time.Delta);
            await Wait.NextFrame();
        }
    }

    // Whoever is greeted turns round, on whichever side the other one comes.
    private async Task TurnTo(PlayerActionSystemListener partner)
    {
        var end = Time.Now + SocialAction.ApproachSeconds + 2 * SettleSeconds;
        _character.StopMove();
        while (partner != null && Time.Now < end)
        {
            _character.FaceTorward(partner.Position);
            await Wait.NextFrame();
        }
    }

    private Vector3 FindPlaceBefore(PlayerActionSystemListener partner)
    {
        var way = (Position - partner.Position).Flat();
        return partner.Position + (way.Length() > 0.05f ? way.Normalized() : partner.Transform.Forward) * PartnerDistance;
    }
}
