using System.Globalization;
using System.Numerics;
using Combat;
using Combat.Addons;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>What journeys can ask about a battle, and the short cuts that bring one to its end in seconds.</summary>
internal static class BattleQuestions
{
    private static Fighter? Own => Fighter.All.FirstOrDefault(fighter => fighter.Input != null);

    [Question("fighter")]
    private static Sighting? OwnFighter() => Own != null ? new Sighting(Own) : null;

    [Question("fighters")]
    private static List<Sighting> Fighters() => [.. Fighter.All.Select(fighter => new Sighting(fighter))];

    /// <summary>The last lines of the kill feed, those that have gone again too: the window of the result hides the last within a moment.
    /// </summary>
    [Question("feed")]
    private static List<string> KillFeed() =>
        [.. Find.All<UIItemDeathNotification>(inactiveToo: true).Select(line => line.notificationMessage)];

    /// <summary>Puts the player on the nearest loot whose name begins like this.</summary>
    [Question("stand")]
    private static bool TryStandOn(string loot)
    {
        var own = Own!;
        var nearest = Find.All<Pickable>().Where(item => item.Name.StartsWith(loot) && item.Get<Collider>()!.Enabled)
            .MinBy(item => Vector3.Distance(item.Position, own.Position));
        if (nearest != null) own.Position = nearest.Position.Flat();
        return nearest != null;
    }

    /// <param name="place">x and z.</param>
    [Question("warp")]
    private static bool Warp(string place)
    {
        var at = Array.ConvertAll(place.Split(' '), text => float.Parse(text, CultureInfo.InvariantCulture));
        var isFree = Navigation.FindNearest(new Vector3(at[0], 0, at[1]), 5, out var free);
        if (isFree) Own!.Position = free.Flat();
        return isFree;
    }

    /// <summary>Brings so many of the computer's fighters to the player.</summary>
    [Question("gather")]
    private static bool Gather(string count)
    {
        foreach (var fighter in Fighter.All.Where(fighter => !fighter.IsPlayer && !fighter.IsDead).Take(int.Parse(count)))
        {
            if (Navigation.FindNearest(Own!.Position + Chance.Shared.OnSphere().Flat().Normalized() * 6, 4, out var place))
                fighter.Position = place.Flat();
            fighter.Get<AITemper>()!.BreakPeace();
        }

        return true;
    }

    /// <summary>The computer's fighters stand still from now on.</summary>
    [Question("truce")]
    private static bool StopComputerFighters()
    {
        foreach (var brain in Find.All<AIBrain>())
        {
            brain.IsBrainActive = false;
            brain.Get<Fighter>()!.Reset();
        }

        return true;
    }

    /// <summary>Leaves one opponent, who stands just north of the player and falls at the first blow.</summary>
    [Question("showdown")]
    private static bool LeaveOneOpponent()
    {
        var others = Fighter.All.Where(fighter => !fighter.IsPlayer && !fighter.IsDead).ToList();
        foreach (var other in others.Skip(1)) other.Health.Kill();

        var last = others[0];
        Own!.Position = Arena.Instance!.EntryPoints[0].Position;
        last.Position = Own.Position + Vector3.UnitZ;
        last.Get<CustomHealth>()!.SetForHPShield(1, 0);
        return true;
    }

    private sealed class Sighting(Fighter fighter)
    {
        public readonly string? name = fighter.Get<CharacterUsername>()!.username;
        public readonly string weapon = fighter.GetAbility<WeaponHand>()!.CurrentWeapon.IsAlive(out var held) ? held.Name : "";
        public readonly float health = fighter.Health.CurrentHealth;
        public readonly float shield = fighter.Get<CustomHealth>()!.CurrentShield;
        public readonly int level = fighter.Get<Exp>()!.CurrentLevel;
        public readonly int skills = CountSkills(fighter.GetAbility<CharacterSkill>()!);
        public readonly float x = fighter.Position.X;
        public readonly float z = fighter.Position.Z;

        private static int CountSkills(CharacterSkill taken) =>
            taken.playerModifiers.Count + taken.weaponModifiers.Count + taken.damageOnTouchModifiers.Count;
    }
}
