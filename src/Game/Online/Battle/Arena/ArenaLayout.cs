/*
 * Lays out the whole arena on an ArenaPlan and finds the places where players and loot appear.
 * Draw runs the steps from large to small: paths and landmarks, terraces, groups, single cover,
 * forest and flowers, and then the entries and loot, which are claimed in what is left. Most of
 * the steps try random places and keep those that IsOpenLawn or the plan accepts. They share one
 * seeded Chance, so the order of the steps and of the draws within them is part of the result: one
 * draw more or less changes what follows.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Maths;
using static KorvelEngine.Multiplayer.ArenaPlan;

namespace KorvelEngine.Multiplayer;

/// <summary>What stands where: a square in the middle, six landmarks around it, and terraces and cover on the lawns between them.</summary>
internal sealed class ArenaLayout(ArenaPlan plan)
{
    // Pieces of cover either touch or leave this much between them, so that nobody gets wedged in.
    private const float Passage = 2.6f;
    /// <summary>
    /// Smaller than Passage, so that AddCover still finds room where no group would fit.
    /// </summary>
    private const float NarrowPassage = 1.9f;
    private const int LootPlaceCount = 110;

    // Two of a kind are hardly ever in one picture.
    private const float RepeatDistance = 15;

    /// <summary>
    /// The seeded picks choose from these lists, so server and players need the same entries in the
    /// same order.
    /// </summary>
    private static readonly string[] s_trees = ["tree", "oak", "fir", "lime_tree", "autumn_tree", "fir_small", "cherry_tree"];
    private static readonly string[] s_bushes = ["bush", "rose_bush", "lilac_bush", "berry_bush"];
    private static readonly string[] s_flowers = ["daisies", "cornflowers", "tulips_red", "cosmoses", "fern", "tall_grass", "mushroom_red"];

    // Seeded: server and players must stand among the same rocks.
    private readonly Chance _chance = new(2107);

    /// <summary>Fills the plan and returns the entry points.</summary>
    public static Vector3[] Draw(ArenaPlan plan)
    {
        var layout = new ArenaLayout(plan);
        // Ground is painted before anything is placed at random, because IsOpenLawn keeps off
        // paths and landmarks by their cover alone.
        layout.PaintRounds();
        ArenaLandmarks.Draw(plan);
        layout.AddTerraces();
        layout.AddGroups();
        layout.AddCover();
        layout.AddForest();
        layout.AddFlowers();
        var entries = layout.FindEntries();
        // Comes after the entries, which have the first choice of free ground and from which the
        // weapon places are measured.
        layout.FindLootPlaces(entries);
        return Array.ConvertAll(entries, OnFloor);
    }

    private Vector2 Anywhere() => _chance.InCircle() * BattleArena.Radius;

    private float AnyTurn() => _chance.Range(0f, 360f);

    private bool IsOpenLawn(Vector2 at, float radius, float gap = Passage)
    {
        // Looks at twelve points just outside the circle, and then at the middle. Terraces are
        // grass too; what keeps others off them is the post that Raise adds, which IsFree sees.
        // IsFree also turns down places too near the rim.
        for (var degrees = 0; degrees < 360; degrees += 30)
            if (plan.CellAt(at + Polar(radius + 0.5f, degrees)).Cover != GroundCover.Grass) return false;

        return plan.CellAt(at).Cover == GroundCover.Grass && plan.IsFree(at, radius + gap);
    }

    // Two ways around the middle, between the square and the landmarks and behind these.
    private void PaintRounds()
    {
        // The radius swings by 1.3 m seven times around. Half a degree is 0.55 m on the outer
        // round, well below the 1.5 m of each disc, so the path has no holes.
        foreach (var radius in (ReadOnlySpan<float>)[30, 63])
            for (var degrees = 0f; degrees < 360; degrees += 0.5f)
                plan.PaintDisc(Polar(radius + 1.3f * MathF.Sin(float.DegreesToRadians(degrees * 7)), degrees), 1.5f, GroundCover.Earth);
    }

    private void AddTerraces()
    {
        // Ends at 22 terraces or after 600 tries, whichever comes first.
        for (int tries = 0, placed = 0; tries < 600 && placed < 22; tries++)
        {
            var anywhere = Anywhere();
            // In whole metres, so that terraces of one radius cover the same pattern of cells.
            var at = new Vector2(MathF.Round(anywhere.X), MathF.Round(anywhere.Y));
            var radius = _chance.Pick([2.3f, 3.2f, 3.7f]);
            if (at.Length() < 22 || !IsOpenLawn(at, radius + 2)) continue;

            placed++;
            // Has to come before the plants: Decorate reads the height of the cell, and they would
            // otherwise be put at the foot of the terrace.
            plan.Raise(at, radius);
            plan.Decorate(_chance.Pick(s_trees), at + Polar(radius * 0.3f, AnyTurn()), AnyTurn());
            plan.Decorate(_chance.Pick(s_flowers), at + Polar(radius * 0.7f, AnyTurn()), AnyTurn(), 1.4f);
            plan.Decorate(_chance.Pick(s_bushes), at + Polar(radius * 0.6f, AnyTurn()), AnyTurn(), 0.8f);
        }
    }

    private void AddGroups()
    {
        var placed = new List<(ArenaGroups.Group Group, Vector2 At)>();
        for (var tries = 0; tries < 20_000; tries++)
        {
            var at = Anywhere();
            var group = _chance.Pick(ArenaGroups.At(at));
            // Compares objects, not contents; each group exists once in ArenaGroups.
            var isRepeated = placed.Exists(other => other.Group == group && Vector2.Distance(other.At, at) < RepeatDistance);
            if (isRepeated || !IsOpenLawn(at, group.Radius)) continue;

            placed.Add((group, at));
            group.PutInto(plan, at, _chance.Range(0, 4) * 90 + _chance.Range(-12f, 12f));
        }
    }

    // In the gaps that are left.
    private void AddCover()
    {
        for (int tries = 0, placed = 0; tries < 10_000; tries++)
        {
            var at = Anywhere();
            // The number grows only when something is placed, so the kinds follow each other
            // evenly: of eight pieces two are walls, two are trees, and the other four kinds come
            // once each.
            if (IsOpenLawn(at, 1.2f, NarrowPassage)) AddCover(at, kind: placed++ % 8);
        }
    }

    private void AddCover(Vector2 at, int kind)
    {
        var turn = AnyTurn();
        // Near enough to touch: two barrels with a radius of 0.5 overlap at 0.95, and leave no
        // slit to get stuck in.
        var beside = at + Polar(0.95f, turn);
        switch (kind)
        {
            case 0 or 4:
                plan.PutBlock("ruin_wall", at, turn);
                break;
            case 1:
                plan.PutRound("boulder", at, 1.05f, 1.7f, turn);
                plan.Decorate("rock_small", at + Polar(1.7f, turn), turn);
                break;
            case 2:
                plan.PutRound("barrel", at, 0.5f, 1.6f);
                plan.PutRound("barrel", beside, 0.5f, 1.5f, turn);
                break;
            case 3 or 7:
                plan.PutRound(_chance.Pick(s_trees), at, 0.45f, 0.95f, turn);
                break;
            case 5:
                plan.PutBlock("supply_crate", at, turn);
                plan.PutBlock("supply_crate", beside, turn + 12, 0.8f);
                break;
            default:
                plan.PutRound(_chance.Pick(s_bushes), at, 0.8f, 1.6f, turn);
                break;
        }
    }

    // The south has bushes, because trees there would stand between the camera and the fighters.
    private void AddForest()
    {
        for (var degrees = 0f; degrees < 360; degrees += 2.4f)
        {
            var isSouth = degrees is > 115 and < 245;
            var near = Polar(BattleArena.Radius + _chance.Range(2f, 2.6f), degrees);
            // At least 8.5 m out, past the second step of the cliffs, which begins at 7 m at most;
            // so these trees stand two levels up and show above the near row.
            var far = Polar(BattleArena.Radius + _chance.Range(8.5f, 13f), degrees + 1);
            // In the south Hits is not called and draws nothing, so a change to the range of
            // isSouth also changes the random choices after it.
            plan.Decorate(_chance.Pick(isSouth || _chance.Hits(0.4f) ? s_bushes : s_trees), near, AnyTurn());
            plan.Decorate(_chance.Pick(s_trees), far, AnyTurn(), 1.15f);
        }
    }

    private void AddFlowers()
    {
        for (var patch = 0; patch < 450; patch++)
        {
            var middle = Anywhere();
            var flower = _chance.Pick(s_flowers);
            for (var i = 0; i < 3; i++)
            {
                var at = middle + _chance.InCircle() * 1.3f;
                // Each flower is checked by itself, so a patch at the edge of a path loses only
                // those that would stand on it.
                if (plan.CellAt(at).Cover == GroundCover.Grass && plan.IsFree(at, 0.4f)) plan.Decorate(flower, at, AnyTurn(), 1.35f);
            }
        }
    }

    /// <summary>
    /// Four rings with 30 entries in all. The list is filled at once, so the claims are made here
    /// in a fixed order, from the inner ring to the outer.
    /// </summary>
    private Vector2[] FindEntries()
    {
        (int Count, float Distance, float FirstDegrees)[] rings = [(4, 19, 45), (7, 36, 10), (9, 53, 15), (10, 65, 0)];
        return [.. from ring in rings
                   from place in Enumerable.Range(0, ring.Count)
                   select plan.Claim(Polar(ring.Distance, ring.FirstDegrees + place * 360f / ring.Count), 2)];
    }

    private void FindLootPlaces(Vector2[] entries)
    {
        // The weapon lies 4.5 m from the entry towards the middle. An entry must not be the middle
        // itself, which has no direction; the nearest ring begins at 19 m.
        foreach (var entry in entries)
            plan.WeaponPlaces.Add(OnFloor(plan.Claim(entry - Vector2.Normalize(entry) * 4.5f, 1.3f)));

        // Ten boxes, alternately at 24 and 60 m: 20 and 92 degrees are near, 56 and 128 are far.
        for (var degrees = 20; degrees < 360; degrees += 36)
            plan.BoxPlaces.Add(OnFloor(plan.Claim(Polar(degrees % 72 == 20 ? 24 : 60, degrees), 2.2f)));

        // The golden angle spreads them evenly over the disc.
        for (var i = 0; i < LootPlaceCount; i++)
        {
            // The root gives each place the same area: half of them lie within 0.7 of the full
            // distance. Without it they would crowd in the middle.
            var distance = (BattleArena.Radius - 4) * MathF.Sqrt((i + 0.5f) / LootPlaceCount);
            plan.LootPlaces.Add(OnFloor(plan.Claim(Polar(distance, i * 137.5f), 1.5f)));
        }
    }
}
