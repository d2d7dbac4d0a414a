/*
 * Builds the six landmarks and the square in the middle at fixed positions. Draw paints the paths
 * first, then lets each landmark paint its ground and put up its cover, and claims places for two
 * boxes and a weapon there before it goes on to the next. The square comes last. Everything goes
 * through the shared ArenaPlan, whose record of taken ground steers the claims, so cover has to
 * stand before loot is claimed beside it.
 */
using System.Numerics;
using KorvelEngine.Editor;
using static KorvelEngine.Multiplayer.ArenaPlan;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// The places that players steer by, each with loot of its own. Tall things stand at the north side, where they hide nobody.
/// </summary>
internal sealed class ArenaLandmarks(ArenaPlan plan)
{
    public static void Draw(ArenaPlan plan)
    {
        // The directions of these middles have to agree with the order of
        // ArenaGroups.s_byLandmark, where At finds the groups by angle; otherwise hay would lie
        // around the quarry.
        var landmarks = new ArenaLandmarks(plan);
        (Vector2 Middle, Action<Vector2> Draw)[] places =
        [
            (new(0, 47), landmarks.Mill), (new(42, 24), landmarks.Market), (new(42, -24), landmarks.Quarry),
            (new(0, -47), landmarks.Temple), (new(-42, -24), landmarks.Camp), (new(-42, 24), landmarks.Orchard),
        ];
        // All paths come before any landmark, whose own ground then covers their ends. Market and
        // Quarry share the stretch from the middle to x = 42, where one path turns north and the
        // other south.
        foreach (var (middle, _) in places) plan.PaintPath(Vector2.Zero, middle);
        foreach (var (middle, draw) in places)
        {
            draw(middle);
            plan.BoxPlaces.Add(OnFloor(plan.Claim(middle + new Vector2(-3, 1), 1.6f)));
            plan.BoxPlaces.Add(OnFloor(plan.Claim(middle + new Vector2(3, -2), 1.6f)));
            // This is 3.16 m from the second box, just beyond the gap of 3 that Claim keeps, so
            // the two do not push each other away.
            plan.WeaponPlaces.Add(OnFloor(plan.Claim(middle + new Vector2(0, -3), 1.3f)));
        }

        landmarks.Square();
    }

    private void Square()
    {
        // The larger disc goes first, or it would cover the paving. Both replace the paths that
        // cross here.
        plan.PaintDisc(Vector2.Zero, 9.4f, GroundCover.Earth);
        plan.PaintDisc(Vector2.Zero, 4.6f, GroundCover.Paving);
        plan.PutRound("fountain", Vector2.Zero, 1.45f, 1.6f);
        // Four walls stand on the diagonals. Their banners are at 13 and 77 degrees, then at 103
        // and so on, which leaves about 5.2 m open at each compass point, where the paths leave
        // the square.
        for (var degrees = 45; degrees < 360; degrees += 90)
        {
            plan.PutBlock("ruin_wall", Polar(7.5f, degrees), degrees);
            plan.PutRound("banner_red", Polar(11.5f, degrees - 32), 0.2f);
            plan.PutRound("banner_teal", Polar(11.5f, degrees + 32), 0.2f);
        }

        plan.BoxPlaces.Add(OnFloor(plan.Claim(new Vector2(-5, 0), 1)));
        plan.BoxPlaces.Add(OnFloor(plan.Claim(new Vector2(5, 0), 1)));
    }

    private void Mill(Vector2 at)
    {
        plan.PaintDisc(at, 4.4f, GroundCover.Earth);
        plan.PutRound("windmill", at + new Vector2(0, 7), 2.1f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var field = at + new Vector2(9 * side, 1);
            plan.PaintBox(field, 2, 3, GroundCover.Soil);
            // Nine plants, 2 m apart. The turn gives each of them another angle, and as decoration
            // they leave the field open to run through.
            for (var x = -2; x <= 2; x += 2)
                for (var z = -2; z <= 2; z += 2)
                    plan.Decorate(side < 0 ? "pumpkin_plant_4" : "cabbage_plant_3", field + new Vector2(x, z), x * 50 + z * 70, 1.2f);

            plan.PutBlock("hay_bale", at + new Vector2(5.5f * side, -5), 25 * side, 1.6f);
            plan.PutRound("straw_doll", field + new Vector2(0, 4.4f), 0.3f, 1.2f);
        }
    }

    private void Market(Vector2 at)
    {
        // Half sizes: 8 and 5 make 17 by 11 cells. The paving has to follow, since it replaces the
        // earth in the middle.
        plan.PaintBox(at, 8, 5, GroundCover.Earth);
        plan.PaintBox(at, 3, 2, GroundCover.Paving);
        plan.PutBlock("market_stall", at + new Vector2(-5.5f, 4.5f));
        plan.PutBlock("flower_stall", at + new Vector2(5.5f, 4.5f));
        plan.PutRound("well", at + new Vector2(0, 4.5f), 0.95f);
        plan.PutBlock("crate_apples", at + new Vector2(-6.5f, -3), 20, 1.7f);
        plan.PutBlock("crate_oranges", at + new Vector2(7, -2.5f), -15, 1.7f);
        plan.PutRound("barrel", at + new Vector2(7.3f, -1.4f), 0.5f, 1.4f);
    }

    private void Quarry(Vector2 at)
    {
        plan.PaintDisc(at, 9.4f, GroundCover.Earth);
        string[] rocks = ["boulder", "copper_rock", "boulder", "iron_rock", "boulder", "copper_rock"];
        // The bearings run from 35 to 325 in steps of 58, so the gap across the north is 70
        // degrees wide. Each rock stops fighters at 1.15 m, whatever the size of its model.
        foreach (var (place, rock) in rocks.Index())
            plan.PutRound(rock, at + Polar(7.4f, 35 + place * 58), 1.15f, rock == "boulder" ? 1.9f : 2.9f, place * 70);

        plan.PutBlock("wheelbarrow", at + new Vector2(1, 2.5f), 60, 1.2f);
        plan.Decorate("rock_flat", at + new Vector2(-2, -3));
    }

    private void Temple(Vector2 at)
    {
        plan.PaintBox(at, 7, 5, GroundCover.Paving);
        for (var column = 0; column < 4; column++)
        {
            // Gives -6, -2, 2 and 6. Columns 4 m apart with a radius of 0.55 leave 2.9 m to run
            // through.
            var x = -6 + column * 4;
            plan.PutRound(column == 2 ? "ruin_stump" : "ruin_pillar", at + new Vector2(x, 4.5f), 0.55f, turn: column * 90);
            plan.PutRound(column == 0 ? "ruin_pillar" : "ruin_stump", at + new Vector2(x, -4.5f), 0.55f, turn: column * 90);
        }

        plan.PutBlock("ruin_wall", at + new Vector2(-9.5f, 0), 90);
        plan.PutBlock("ruin_wall", at + new Vector2(9.5f, 0), 90);
    }

    private void Camp(Vector2 at)
    {
        plan.PaintDisc(at, 6.4f, GroundCover.Earth);
        plan.PutRound("campfire", at, 0.7f, 1.7f);
        plan.PutRound("camp_tent", at + new Vector2(-5, 5), 1.45f, turn: -35);
        plan.PutRound("camp_tent", at + new Vector2(5.5f, 4.5f), 1.45f, turn: 35);
        plan.PutBlock("log", at + new Vector2(-4.5f, -3.5f), 40, 1.7f);
        foreach (var degrees in (ReadOnlySpan<int>)[75, 105, 140, 255, 285])
            plan.PutRound("fir", at + Polar(10.5f, degrees), 0.7f, turn: degrees);
    }

    private void Orchard(Vector2 at)
    {
        plan.PaintDisc(at, 4.4f, GroundCover.Earth);
        plan.PutBlock("hut", at + new Vector2(0, 7.5f));
        plan.Decorate("picnic_blanket", at + new Vector2(6, -6), 20, 1.3f);
        for (var tree = 0; tree < 6; tree++)
        {
            // Trees 0 to 2 stand in the west and 3 to 5 in the east, at z = -4, 1 and 6. As the
            // kinds alternate by number, each cherry tree faces an apple tree.
            var place = at + new Vector2(tree < 3 ? -8.5f : 8.5f, tree % 3 * 5 - 4);
            plan.PutRound(tree % 2 == 0 ? "cherry_tree" : "apple_tree", place, 0.45f, turn: tree * 60);
        }

        plan.PutRound("beehive", at + new Vector2(-4.5f, -6), 0.5f, 1.4f);
    }
}
