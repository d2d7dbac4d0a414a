/*
 * Checks what headless games know of each other's avatars, first on the usual servers and then on
 * a world split between two region servers. Own and Others both filter the answer to "avatars"
 * through Avatars, and the tests poll them with WaitUntil until one game's view fits the other's.
 * Positions are compared with a start point read from Ana's own game, so the tests do not depend
 * on where newcomers land.
 */
using System.Text.Json;

namespace Quorrin.Journeys;

/// <summary>Real games and real servers. The games have no window here: what counts is what they know of each other.</summary>
public class RegionJourney
{
    [Fact]
    public void Players_see_each_other_come_walk_and_go()
    {
        using var ana = Start("ana");
        WaitForOwnAvatar(ana);
        using var ben = Start("ben", beside: ana);
        // An avatar can be listed before its clothes are known, so an empty Wears means waiting
        // on.
        ana.WaitUntil("Ben, dressed", () => Others(ana) is [var seen] && seen.Wears.Length > 0);
        ben.WaitUntil("Ana in her clothes", () => Others(ben) is [var seen] && seen.Wears.Length > 0 && seen.Wears == Own(ana)!.Wears);

        var start = Own(ana)!;
        // The walk is ordered again at each poll until it is accepted and Ben sees her move. The
        // target lies 6 further in z, which leaves room for the check below that she got more than
        // 3.
        ben.WaitUntil("Ana walking", () => Walk(ana, start.X + 0.5f, start.Z + 6) && Others(ben)[0].Walks);
        ben.WaitUntil("Ana where she stopped", () => Own(ana) is { Walks: false } own && Others(ben)[0].StandsLike(own));
        Assert.True(Others(ben)[0].Z > start.Z + 3);

        // The same player signs in a second time. The first game must fall back to the login, and
        // Ben must end up with one Ana, not two.
        using (var elsewhere = Start("ana", beside: ana))
        {
            ana.WaitForScene("Login");
            elsewhere.WaitUntil("Ben", () => Others(elsewhere).Length == 1);
            ben.WaitUntil("one Ana", () => Others(ben).Length == 1);
        }

        ben.WaitUntil("Ana gone", () => Others(ben).Length == 0, limitSeconds: 8);
    }

    [Fact]
    public void Two_regions_carry_one_world()
    {
        // Declared before the games, so it is disposed after them and the servers outlive their
        // players. Its ports go into Ana's environment first, and the regions start second, since
        // they need the port of her master server.
        using var regions = new TwoRegions();
        using var ana = Start("ana", data: regions.Data, environment: regions.Environment);
        regions.Start(ana.Servers);
        WaitForOwnAvatar(ana);
        using var ben = Start("ben", beside: ana);
        Game[] both = [ana, ben];
        foreach (var game in both)
            game.WaitUntil("company in two regions", () => Others(game).Length == 1 && game.Ask("regions").GetArrayLength() == 2);

        // Newcomers land on a path that runs along the border.
        var start = Own(ana)!;
        ana.WaitUntil("both in the other region", () =>
        {
            // Asserted at each poll and not just at the end, so losing sight of each other for a
            // moment during the crossing fails the test too.
            foreach (var game in both) Assert.Single(Others(game));
            Walk(ana, start.X - 1, start.Z + 3);
            Walk(ben, start.X - 1, start.Z + 1);
            return both.All(game => game.Log.Contains("on index (0, 0)"));
        });

        // The players now stand in the region that stays, so stopping the other one must not part
        // them.
        regions.Stop(1);
        foreach (var game in both) game.WaitUntil("one region less", () => game.Ask("regions").GetArrayLength() == 1);
        var lost = DateTime.UtcNow;
        Walk(ana, start.X - 1, start.Z + 5);
        // The 3 seconds give a late disappearance time to show. Single fails as soon as Ben no
        // longer sees her.
        ben.WaitUntil("Ana, still there", () => Assert.Single(Others(ben)).Z > start.Z + 4 && DateTime.UtcNow > lost.AddSeconds(3));

        regions.Stop(0);
        foreach (var game in both) game.WaitForScene("Login");
    }

    private static Game Start(
        string player, Game? beside = null, string? data = null, Dictionary<string, string>? environment = null) =>
        new(data, size: "64x64", ["--headless"], beside, player, environment, nameof(RegionJourney));

    private static void WaitForOwnAvatar(Game game) => game.WaitUntil("the own avatar", () => Own(game) != null, limitSeconds: 60);

    /// <summary>
    /// Invariant formatting keeps a decimal point where the system's culture would write a comma.
    /// </summary>
    private static bool Walk(Game game, float x, float z) => game.Ask(FormattableString.Invariant($"walk {x} {z}")).GetBoolean();

    private static Avatar? Own(Game game) => Avatars(game, isOwn: true).SingleOrDefault();
    private static Avatar[] Others(Game game) => Avatars(game, isOwn: false);

    private static Avatar[] Avatars(Game game, bool isOwn) =>
    [
        .. from seen in game.Ask("avatars").EnumerateArray()
           where seen.GetProperty("is_own").GetBoolean() == isOwn && seen.GetProperty("account").ValueKind != JsonValueKind.Null
           select new Avatar(
               seen.GetProperty("x").GetSingle(), seen.GetProperty("z").GetSingle(), seen.GetProperty("heading").GetSingle(),
               seen.GetProperty("walks").GetBoolean(), string.Join(' ', seen.GetProperty("wears").EnumerateArray())),
    ];

    private sealed record Avatar(float X, float Z, float Heading, bool Walks, string Wears)
    {
        /// <summary>
        /// Tests Walks on this side only; the caller has already made sure that the other one
        /// stands.
        /// </summary>
        public bool StandsLike(Avatar other) =>
            !Walks && float.Hypot(X - other.X, Z - other.Z) < 0.02 && Math.Abs(Heading - other.Heading) < 1;
    }
}
