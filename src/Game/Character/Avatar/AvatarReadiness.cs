using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What a player can want of an avatar, as far as it matters where that is.</summary>
public enum Deed { Hoe, Attack, Use, Craft, Build, Jump, Ride, Emote, Meet }

/// <summary>What has to be left or ended before something else can begin.</summary>
public enum Hindrance { None, Fainted, Pause, Ladder, Water, Horse, Vehicle }

/// <summary>
/// Whether an avatar can do something now, and why not. Whatever a player can begin asks here, by key, click, menu or finger, so that
/// all of them get the same answer. It works for copies of other players too.
/// </summary>
public sealed class AvatarReadiness(PlayerCharacter avatar)
{
    public bool IsOnLadder => avatar.IsClimbing() || IsShown("Climb");
    public bool IsOnHorse => avatar.GetMount() != null || IsShown("RideAnimal");

    /// <summary>Whoever is left in bed for hours must not be found hungry beside it, so only their own player wakes them.</summary>
    public bool IsAsleep => avatar.IsSleeping() || IsShown("Sleep");

    /// <summary>A scooter or a moped. It is put aside by itself for all that is done on foot.</summary>
    public bool IsOnVehicle => avatar.Riding != null && avatar.Riding.IsOnVehicle;

    public Hindrance Find(Deed deed)
    {
        if (avatar.IsDead()) return Hindrance.Fainted;
        if (IsOnLadder) return Hindrance.Ladder;
        if (IsOnHorse && deed != Deed.Craft) return Hindrance.Horse;
        if (avatar.IsSwimming() && deed is Deed.Hoe or Deed.Jump or Deed.Meet) return Hindrance.Water;
        if (IsOnVehicle && deed is Deed.Jump or Deed.Ride) return Hindrance.Vehicle;

        // Friends do not know that somebody has paused.
        return avatar.IsLocal && TheGame.IsPausedNow() && deed != Deed.Meet ? Hindrance.Pause : Hindrance.None;
    }

    public bool Can(Deed deed) => Find(deed) == Hindrance.None;

    /// <summary>The same, and a no is explained to the player.</summary>
    public bool TryBegin(Deed deed)
    {
        var hindrance = Find(deed);
        if (hindrance != Hindrance.None) PlayerMessage.ShowBad(Explain(hindrance));
        return hindrance == Hindrance.None;
    }

    /// <summary>What the player has to do first.</summary>
    public static string Explain(Hindrance hindrance) => hindrance switch
    {
        Hindrance.Fainted => "You have fainted",
        Hindrance.Ladder => "Get off the ladder first",
        Hindrance.Water => "Get out of the water first",
        Hindrance.Horse => "Get off the horse first",
        Hindrance.Vehicle => "Take off what you are riding first",
        Hindrance.Pause => "The game is paused",
        _ => "",
    };

    // Copies have no ladder and no animal, only the movement that they are seen in.
    private bool IsShown(string flag) => !avatar.Enabled && avatar.Animation.IsAlive(out var animation) && animation.IsShown(flag);
}
