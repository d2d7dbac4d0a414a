using System.Diagnostics;
using System.Numerics;
using Combat;
using KorvelEngine;
using KorvelEngine.Multiplayer;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>What a battle costs: thirty fighters, with the real screens and a camera on the thick of it.</summary>
public sealed class BattleComparison : Comparison
{
    private const int FullFightFrames = 20 * 60;

    public override string Name => "battle";
    public override string Summary => "a match of 30 fighters without drawing: loading, frames in full fight, the worst frame, garbage";
    public override int Rounds => 5;

    private static Fighter Player => NetworkPlayerManager.Instance.LocalPlayer!.Get<Fighter>()!;

    public override void Run(Figures figures)
    {
        figures.Add("the scene is ready after", Load(), "ms", aim: 1500);
        MeasureWholeMatch(figures);
        Loop.End();

        Load();
        MeasureFullFight(figures);
        Loop.End();
    }

    private static double Load()
    {
        MatchesComparison.Prepare();
        Scenes.Add<Crowded>("Crowded battle");
        Scenes.Load("Crowded battle");
        return PlayFrame() + PlayFrame();
    }

    // The player looks on unharmed from near the middle, where the fights are, until one opponent is left.
    private static void MeasureWholeMatch(Figures figures)
    {
        Player.Health.IsInvulnerable = true;
        Player.Position = FreePlace();
        var worst = 0.0;
        while (NetworkPlayerManager.Instance.AliveCount > 2 && Time.SinceSceneLoad < MatchesComparison.LongestSeconds)
            worst = Math.Max(worst, PlayFrame());
        figures.Add("the worst frame of a whole match", worst, "ms", aim: 8);
    }

    // Everybody is armed, skilled, in the picture and healed before they can fall.
    private static void MeasureFullFight(Figures figures)
    {
        foreach (var fighter in Fighter.All)
        {
            fighter.Position = FreePlace();
            var weapon = Chance.Shared.Pick([WeaponTemplates.Sword, WeaponTemplates.Spear, WeaponTemplates.Bow, WeaponTemplates.Staff]);
            fighter.GetAbility<WeaponHand>()!.ChangeWeapon(weapon, weapon.Name);
            ExpEvent.Trigger(ExpMethods.Set, 900, fighter.Object);
        }

        // In a small ring everybody fights.
        Find.First<RestrictedArea>()!.NarrowTo(Vector3.Zero, 15);
        var times = new List<double>(FullFightFrames);
        long bytes = 0;
        for (var frame = -FullFightFrames / 4; frame < FullFightFrames; frame++)
        {
            foreach (var fighter in Fighter.All) fighter.Health.CurrentHealth = fighter.Health.MaximumHealth;
            var before = GC.GetAllocatedBytesForCurrentThread();
            var time = PlayFrame();
            if (frame < 0) continue;

            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            times.Add(time);
        }

        figures.Add("a frame in full fight, mean", times.Average(), "ms", aim: 2);
        figures.Add("the worst frame in full fight", times.Max(), "ms", aim: 8);
        figures.Add("allocated in a frame of it, mean", (double)bytes / FullFightFrames, "bytes", aim: 1024);
    }

    private static Vector3 FreePlace()
    {
        while (true)
            if (Navigation.FindNearest(Chance.Shared.InSphere().Flat() * 12, 0.5f, out var place)) return place;
    }

    private static double PlayFrame()
    {
        var start = Stopwatch.GetTimestamp();
        Loop.Frame(1 / 60f);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private sealed class Crowded : BattleScene
    {
        protected override int FighterCount => 30;
    }
}
