/*
 * Plays offline matches through the game's own windows and checks what the player sees and what is
 * reported to the server. SignedIn supplies the world, the scripted server and the key presses and
 * clicks, and each test sets the server's answers before the match ends. Load registers the
 * templates and the answers and opens the battle scene, and Enter also waits until all 20 fighters
 * are there. Tests then end the match by killing fighters or leaving, and wait for a text, a
 * window or a report. One case connects to a silent online host instead, to have a winner before
 * the own fighter is known.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Combat;
using Combat.Addons;
using Corvane.Addon;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Scene.Core;
using KorvelEngine;
using KorvelEngine.Game;
using KorvelEngine.Multiplayer;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Hub;

namespace Quorrin.Game.Tests.Battle;

public sealed class ScreenTests : IDisposable
{
    private const string Start = "/start_new_offline_battle_royale_game";
    private const string End = "/end_offline_battle_royale_game";

    private readonly SignedIn _game = new();

    /// <summary>
    /// Searched anew at each use, and it throws when no fighter has an input. Tests that look at
    /// the fighter after a scene change therefore keep it in a variable first.
    /// </summary>
    private static Fighter Own => Fighter.All.First(fighter => fighter.Input != null);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_winner_sees_the_reward_that_the_server_gave_and_the_match_is_reported_once()
    {
        Enter();
        _game.Server.Answer(End, _ =>
        {
            // The points change only when the report arrives, and the window shows the difference.
            // 1370 gives +1,250 here and 160 gives +40 in another test, both counted from 120.
            _game.SetPoints(1370);
            return Task.FromResult("{}");
        });
        foreach (var other in Fighter.All.Where(fighter => fighter != Own).ToList()) other.Health.Kill();
        _game.WaitFor("Victory!");
        _game.WaitFor("+1,250 Points");

        // Dying after the victory must neither replace the window nor send a second report.
        Own.Health.Kill();
        _game.World.Play(3);
        Assert.IsType<UIPopupWindowVictory>(Find.First<ResultWindow>());
        Assert.Single(_game.Server.Asked, path => path.Contains(End));
    }

    [Fact]
    public void Whoever_still_dashes_when_the_result_appears_reads_it_before_the_next_match()
    {
        Enter();
        _game.Server.Answer(End, 200, "{}");
        var own = Own;
        foreach (var other in Fighter.All.Where(fighter => fighter != own).ToList()) other.Health.Kill();
        _game.World.PlayUntil(() => Find.First<ResultWindow>() != null, "the result");
        // Two presses right after the result appeared must be ignored. Only the one after a
        // further second starts the next match, which shows in the old fighter being destroyed.
        _game.Press(Key.Return);
        _game.Press(Key.Return);
        _game.World.Play(1);
        Assert.True(own != null && Find.First<ResultWindow>() != null);

        _game.Press(Key.Return);
        _game.World.PlayUntil(() => own == null, "the next match");
    }

    [Fact]
    public void The_pause_stops_the_match_and_a_loser_learns_the_place_and_can_play_again_although_the_server_fails()
    {
        Enter();
        _game.Server.Answer(End, 500, """{"error":"Out of order"}""");
        _game.World.ExpectError("Out of order");
        _game.Press(Key.Escape);
        _game.World.PlayUntil(() => Time.Scale == 0, "the pause");
        // These 20 s pass while the scale is 0. The played time checked below, at most 10 s, shows
        // that they were not counted.
        _game.World.Play(20);
        _game.Press(Key.Escape);
        _game.World.PlayUntil(() => Time.Scale == 1, "the match going on");

        // Three of 20 fall before the player, so 17 are left when the player dies, and 17 is the
        // place shown.
        foreach (var other in Fighter.All.Where(fighter => fighter != Own).Take(3).ToList()) other.Health.Kill();
        // Kept because Own would find the new fighter after "Play again", while this one has to
        // become null.
        var first = Own;
        first.Health.Kill();
        _game.World.PlayUntil(() => !first.Model.IsActive, "the fallen to be gone");
        _game.WaitFor("Place");
        Assert.Contains(Find.First<UIPopupWindowDeath>()!.Object.GetAllBelow<Label>(), label => label.Text == "17");
        Assert.True(Find.First<UIPopupWindowDeath>()!.panelError.Object.IsActive);
        Assert.InRange(Find.First<BattleRoyaleAnalytics>()!.PlayedTime.TotalSeconds, 0.3, 10);

        _game.Click("Play again");
        _game.World.PlayUntil(() => first == null && Fighter.All.Count == 20 && Time.Scale == 1, "a new match");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_matches_in_a_row_without_a_server_each_have_a_result_and_a_way_out(bool isSilent)
    {
        Enter();
        foreach (var path in (string[])[Start, End])
        {
            // This task never completes, so the request neither fails nor succeeds, and the game
            // has to go on without waiting for it. The other case fails at once with 503.
            if (isSilent) _game.Server.Answer(path, _ => new TaskCompletionSource<string>().Task);
            else _game.Server.Answer(path, 503, "");
        }

        if (!isSilent) _game.World.ExpectError("503");
        Own.Health.Kill();
        _game.WaitFor("Defeat");
        _game.Click("Play again");
        _game.World.PlayUntil(() => Fighter.All.Count == 20 && Fighter.All.Any(fighter => fighter.Input != null), "the second match");

        Own.Health.Kill();
        _game.WaitFor("Defeat");
        _game.Click("Home");
        _game.World.PlayUntil(() => Scenes.ActiveName == SceneNameConfig.MENU_MOBILE_SCENE, "the hub");
    }

    [Fact]
    public void Who_begins_a_match_without_a_server_wears_the_last_clothes()
    {
        // The hub is entered while the server still answers, so the clothes become known before
        // the three paths start to fail.
        _game.EnterHub();
        foreach (var path in (string[])["/account", "/inventory_definitions", "/inventory_items"]) _game.Server.Answer(path, 503, "");
        _game.World.ExpectError("No error");
        Enter();

        var worn = Own.GetBelow<CustomPlayerCharacter>()!.Inventory.EquipData.items.Values;
        Assert.Equal("hoodie", Assert.Single(worn).item_id);
    }

    [Theory]
    [InlineData("won", "Victory!", true)]
    [InlineData("lost", "Defeat", false)]
    [InlineData("left", "+40 Points for 0:0", false)]
    [InlineData("won while the server is away", "Victory!", true)]
    [InlineData("won before the game had loaded", "Victory!", true)]
    public void However_a_match_ends_there_is_one_result_and_one_report(string way, string result, bool isVictory)
    {
        // Only the last case has a server, and it uses Load because its own fighter is made later
        // by hand. In the other cases this is null, which a using declaration accepts.
        using var server = way.EndsWith("loaded") ? ConnectToServer() : null;
        if (server == null) Enter();
        else Load();
        var reports = new ConcurrentQueue<string>();
        var shown = new List<string>();
        EventBus.Listen<PlayerMessage>(message => shown.Add(message.Text));
        // A victory that could not be reported yet is noted as "later", so that it can be told
        // from the final one.
        EventBus.Listen<UIVictoryEvent>(told => shown.Add(told.IsError ? "later" : "Victory!"));
        EventBus.Listen<UIDeathEvent>(_ => shown.Add("Defeat"));
        // A function, because the case in which the server is away has to switch to this answer in
        // the middle of the match.
        void LetServerAnswer() => _game.Server.Answer(End, body =>
        {
            reports.Enqueue(body);
            _game.SetPoints(160);
            return Task.FromResult("{}");
        });

        if (way.EndsWith("away"))
        {
            _game.Server.Answer(End, 503, "");
            _game.World.ExpectError("503");
        }
        else
        {
            LetServerAnswer();
        }

        if (server != null) WinBeforeOwnFighterIsKnown();
        else if (way == "lost") Own.Health.Kill();
        else if (way == "left") SceneNav.Leave(SceneNameConfig.MENU_MOBILE_SCENE);
        else foreach (var other in Fighter.All.Where(fighter => fighter != Own).ToList()) other.Health.Kill();
        if (way.EndsWith("away"))
        {
            // Remove returns true only once the entry is there, and takes it out in the same step.
            // The list is then empty again, and the single result counted at the end is the final
            // one.
            _game.World.PlayUntil(() => shown.Remove("later"), "the window of a victory that is not reported yet");
            LetServerAnswer();
        }

        _game.World.PlayUntil(() => shown.Count > 0, "the result");
        // Eight more seconds give a second window or a second report time to show up before both
        // are counted.
        _game.World.Play(8);
        Assert.StartsWith(result, Assert.Single(shown));
        Assert.Equal(isVictory, Assert.Single(reports).Contains("\"isWinner\":true"));
    }

    [Fact]
    public void The_report_of_a_match_that_began_without_a_server_tells_how_long_ago_that_was()
    {
        var end = "";
        _game.World.ExpectError("503");
        Enter(startStatus: 503);
        _game.Server.Answer(End, body =>
        {
            end = body;
            return Task.FromResult("{}");
        });
        foreach (var brain in Find.All<AIBrain>()) brain.IsBrainActive = false;
        // 31 s are just over the 0.5 minutes expected as the least, and with the brains off nobody
        // ends the match before that.
        _game.World.Play(31);
        // The server answers again before the match ends, so that the report can get through.
        _game.Server.Answer(Start, 200, "{}");

        Own.Health.Kill();
        _game.WaitFor("No points for this match");
        Assert.InRange(Json.Read<ClientBattleRoyaleRequestEndGame>(end)!.minutesSinceStart, 0.5f, 2);
    }

    [Fact]
    public void The_horn_warns_once_of_each_narrowing_and_not_behind_the_result()
    {
        Enter();
        _game.Server.Answer(End, 200, "{}");
        foreach (var brain in Find.All<AIBrain>()) brain.IsBrainActive = false;
        _game.World.Play(3);
        Assert.True(IsHeardAt(RestrictedAreaState.OnBeforeNarrow));
        // The same warning again is silent. The narrowing itself makes no sound either, but after
        // it the next warning is heard.
        Assert.False(IsHeardAt(RestrictedAreaState.OnBeforeNarrow));
        Assert.False(IsHeardAt(RestrictedAreaState.OnNarrow));
        Assert.True(IsHeardAt(RestrictedAreaState.OnBeforeNarrow));

        // Called only for its effect: after a narrowing a warning would sound again, so the
        // silence at the end must come from the result being shown.
        IsHeardAt(RestrictedAreaState.OnNarrow);
        Own.Health.Kill();
        _game.WaitFor("Place");
        _game.World.Play(3);
        Assert.False(IsHeardAt(RestrictedAreaState.OnBeforeNarrow));
    }

    /// <summary>
    /// Triggers the event, mixes the sound that follows and tells whether there is any. The 3 s
    /// played before returning separate one call from the next.
    /// </summary>
    private bool IsHeardAt(RestrictedAreaState state)
    {
        RestrictedAreaEvent.Trigger(state, 5, 0, 0, 0, 250);
        var heard = new float[9600];
        Speaker.Mix(heard);
        _game.World.Play(3);
        return heard[4800..].Any(sample => sample != 0);   // the mixer still holds the last moment of what was heard before
    }

    [Fact]
    public void The_labels_of_a_brawl_do_not_overlap()
    {
        Enter();
        Vector3[] around = [new(1, 0, 0), new(-0.9f, 0, 0.2f), new(0.2f, 0, 0.9f), new(0, 0, -0.9f), new(1, 0, 0.9f)];
        foreach (var brain in Find.All<AIBrain>()) brain.IsBrainActive = false;
        var others = Fighter.All.Where(fighter => fighter != Own).ToList();
        foreach (var other in others) other.Reset();   // or they would walk on
        foreach (var (other, place) in others.Zip(around)) other.Position = Own.Position + place;
        // Zip placed only as many fighters as there are places, five. The rest are killed, which
        // leaves 5 + 1 labels with the player's own.
        foreach (var other in others.Skip(around.Length)) other.Health.Kill();
        _game.World.Play(2);

        var labels = Find.All<UIItemCharacterHPTracker>().Where(label => label.Object.IsActive)
            .Select(label => label.Get<Widget>()!).ToList();
        Assert.Equal(around.Length + 1, labels.Count);
        foreach (var one in labels)
        {
            foreach (var other in labels.Where(other => other != one))
            {
                // The distance of the centres less half of both sizes, for each axis. With widths
                // of 100 and centres 110 apart the gap is 10, and one axis without overlap is
                // enough.
                var gap = Vector2.Abs(one.AnchoredPosition - other.AnchoredPosition) - (one.Size + other.Size) / 2;
                Assert.True(gap.X >= 0 || gap.Y >= 0, $"{one.AnchoredPosition} lies on {other.AnchoredPosition}");
            }
        }
    }

    /// <summary>Makes this game a member of an online match whose server says nothing by itself.</summary>
    private Host ConnectToServer()
    {
        var door = new HostEvents();
        door.OnReceiveRequest += (request, _) => request.Accept();
        // Accepts whoever connects and sends nothing more. The caller has to dispose the returned
        // host, and the client takes the port from it, so none is fixed here.
        var server = new Host(RegionConnection.CreateHostConfig(), door);
        var network = new SceneObject("Network");
        Scenes.Keep(network);
        network.Add<NetworkHost>(host => host.HostConfiguration = RegionConnection.CreateHostConfig());
        Assert.True(_game.World.Await(network.Add<NetworkHostHelper>().StartClient("127.0.0.1", server.BindAddress.Port)));
        return server;
    }

    private void WinBeforeOwnFighterIsKnown()
    {
        var own = FighterTemplates.Player.Make(Vector3.Zero);
        _game.World.Frame();
        // The order is the point: the winner is set first, and only a second later is the game
        // told that this fighter is its own.
        NetworkPlayerManager.Instance.SetWinner(own.Get<Fighter>()!);
        _game.World.Play(1);
        PlayerSpawnedEvent.Trigger(own, isLocalPlayer: true);
    }

    /// <summary>
    /// The fighters appear some time after the scene is loaded, so this waits for all 20 and for
    /// the one with an input, without which Own would throw.
    /// </summary>
    private void Enter(int startStatus = 200)
    {
        Load(startStatus);
        _game.World.PlayUntil(() => Fighter.All.Count == 20 && Fighter.All.Any(fighter => fighter.Input != null), "the fighters");
        _game.World.Play(0.3f);
    }

    private void Load(int startStatus = 200)
    {
        // The answers are set before the scene is loaded, because the start is reported as soon as
        // the match begins.
        _game.Server.Answer(Start, startStatus, "{}");
        _game.Server.Answer("/fetch_random_usernames", 200, """{"usernames":["ben","cleo"]}""");
        GameTemplates.Register();
        Scenes.Add<BattleScene>(SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE);
        Scenes.Load(SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE);
        // After a successful start this waits for a request about the points. After a failed one
        // it waits only until the start was asked for.
        var answered = startStatus == 200 ? "won_points" : Start;
        _game.World.PlayUntil(() => _game.Server.Asked.Any(path => path.Contains(answered)), "the start of the report");
    }
}
