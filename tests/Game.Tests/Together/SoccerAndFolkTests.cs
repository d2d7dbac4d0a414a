/*
 * Checks the soccer score as it is shared over the network, and walkers that follow chains of
 * waypoints. The score tests build the pitch with AddPitch, then either roll the ball or send
 * messages through a RemotePeer, and read the result from the labels with Shown. The walker test
 * needs its floor and waypoints first, then the baked navigation, then the walkers. The last test
 * only feeds lines of text to the check of the waypoint syntax.
 */
using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using KorvelEngine;
using Quorrin.Game.Tests.Net;

namespace Quorrin.Game.Tests.Together;

public sealed class SoccerAndFolkTests : IDisposable
{
    private readonly NetworkWorld _world = new();

    public SoccerAndFolkTests() => GameModels.OpenWorks();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The goal goes to the second score. With 3 and 0 the owner gets "3 1"; with 10 and 10 the
    /// finished game is cleared first, so the same goal gives "0 1". Without ownership the labels
    /// stay at "3 0".
    /// </summary>
    [Theory]
    [InlineData(true, "3", "3 1")]
    [InlineData(true, "10", "0 1")]
    [InlineData(false, "3", "3 0")]
    public void A_goal_counts_once_and_only_for_the_owner_of_the_ball(bool isOwner, string redBefore, string after)
    {
        var board = AddPitch();
        board.textScores[0].Text = redBefore;
        board.textScores[1].Text = redBefore == "10" ? "10" : "0";
        if (isOwner) board.ball.Get<NetworkAuthority>()!.Claim(1);
        board.ball.Get<Body>()!.Velocity = Vector3.UnitX * 9;
        _world.Play(3);

        Assert.Equal(after, Shown(board));
        // The owner's ball is back in the middle after the goal. Without ownership it must not be
        // there, as nothing was counted and nobody put it back.
        Assert.Equal(isOwner, MathF.Abs(board.ball.Position.X) < 0.1f);
    }

    /// <summary>
    /// Refused are a number above ten, a word, a single score and broken JSON. A refused text
    /// leaves the board at "0 0" rather than half changed.
    /// </summary>
    [Theory]
    [InlineData("""["3","1"]""", "3 1")]
    [InlineData("""["11","1"]""", "0 0")]
    [InlineData("""["rude","1"]""", "0 0")]
    [InlineData("""["3"]""", "0 0")]
    [InlineData("""{"3""", "0 0")]
    public void A_board_takes_only_two_numbers_up_to_ten_from_others_and_tells_them_to_whoever_asks(string said, string shown)
    {
        var board = AddPitch();
        board.ball.Get<NetworkAuthority>()!.Claim(1);
        using var server = new RemotePeer(_world);
        // Sent as bare text, because ScoreBoardSyncMessage could not carry the malformed cases.
        // The first case shows that two numbers are accepted without any seconds beside them.
        server.Send(NetworkIds.ScoreBoard, new Text(said));
        server.Send(NetworkIds.ScoreBoard, new NetworkMessageRequest(0));
        server.Receive(NetworkIds.ScoreBoard, "09000000");

        Assert.Equal(shown, Shown(board));
    }

    [Fact]
    public void Who_has_heard_the_score_tells_it_when_the_owner_of_the_ball_has_left()
    {
        var board = AddPitch();
        using var ana = new RemotePeer(_world);
        ana.Send(NetworkIds.ScoreBoard, new ScoreBoardSyncMessage(["3", "1"], 0));
        _world.PlayUntil(() => Shown(board) == "3 1", "the score");
        // Takes away what Ana has received so far, so that the answers awaited below belong to her
        // return.
        ana.TakeReceived(NetworkIds.ScoreBoard);

        // She comes back and has seen no goal, whether she asks or her ball claims to be new.
        ana.Send(NetworkIds.ScoreBoard, new NetworkMessageRequest(0));
        Assert.Equal(["3", "1"], ScoreBoardSyncMessage.Read(new(ana.Receive(NetworkIds.ScoreBoard, "09").Body)).scoreValues);
        // Never stands in place of the seconds since a goal, so these zeros must not replace a
        // score that somebody has seen; the board answers with its own.
        ana.Send(NetworkIds.ScoreBoard, new ScoreBoardSyncMessage(["0", "0"], ScoreBoardSyncMessage.Never));
        Assert.Equal(["3", "1"], ScoreBoardSyncMessage.Read(new(ana.Receive(NetworkIds.ScoreBoard, "09").Body)).scoreValues);
    }

    /// <summary>
    /// The seconds tell how long ago the last goal fell, so the smaller number is the later score:
    /// 60 beats 90 in either order. With equal seconds 4 1 wins over 3 2, also in either order. A
    /// goal is announced only when the new score is fresh and follows from the old one by one goal:
    /// 3 1 to 4 1 does, 3 2 to 4 1 does not, and 2 1 to 3 1 is a minute old. Negative seconds and
    /// NaN are ignored.
    /// </summary>
    [Theory]
    [InlineData("3 1", 60, "2 1", 90, "3 1", 0)]   // two answers, one of which missed a goal
    [InlineData("2 1", 90, "3 1", 60, "3 1", 0)]
    [InlineData("3 2", 0, "4 1", 0, "4 1", 0)]     // two goals at once
    [InlineData("4 1", 0, "3 2", 0, "4 1", 0)]
    [InlineData("3 1", 60, "4 1", 0, "4 1", 1)]
    [InlineData("10 4", 60, "1 0", 0, "1 0", 1)]   // the board starts over
    [InlineData("1 0", 0, "2 0", 0, "2 0", 1)]     // nobody scores so fast
    [InlineData("3 1", 60, "9 9", -5, "3 1", 0)]
    [InlineData("3 1", 60, "9 9", float.NaN, "3 1", 0)]
    public void Of_two_scores_all_choose_the_later_and_read_of_each_goal(
        string first, float firstSeconds, string second, float secondSeconds, string shown, int goals)
    {
        var board = AddPitch();
        SceneObject.Compose(() =>
        {
            var ana = new SceneObject("Ana");
            // Switched off before the component is added, so the player character never starts on
            // an active object.
            ana.SetActive(false);
            PlayerCharacter.SetFirst(ana.Add<PlayerCharacter>());
        });
        var told = 0;
        EventBus.Listen<PlayerMessage>(board, _ => told++);

        // What follows the first message travels together.
        using var others = new RemotePeer(_world);
        others.Send(NetworkIds.ScoreBoard, new NetworkMessageRequest(0));
        others.Send(NetworkIds.ScoreBoard, new ScoreBoardSyncMessage(first.Split(' '), firstSeconds));
        others.Send(NetworkIds.ScoreBoard, new ScoreBoardSyncMessage(second.Split(' '), secondSeconds));
        others.Send(NetworkIds.ScoreBoard, new NetworkMessageRequest(0));
        others.Receive(NetworkIds.ScoreBoard, "0");
        Assert.Equal((shown, goals), (Shown(board), told));
    }

    [Fact]
    public void A_walker_turns_round_at_the_ends_of_the_chain_and_one_without_a_way_stands_still()
    {
        // One unit thick and centred half a unit down, which puts its top at height 0, where the
        // ways are.
        new SceneObject("Floor") { Position = -Vector3.UnitY / 2 }.Add<BoxCollider>().Size = new Vector3(20, 1, 20);
        // Only "walk" chains are asked for. The first gives points 0 to 2 and the second the lone
        // point 3, the indexes used below.
        var points = Waypoint.AddChains(new SceneObject("Ways"), ["walk 0 0, 3 0, 3 3", "walk -4 -4", "drive 9 9"], "walk")
            .GetAllBelow<Waypoint>();
        Navigation.Bake(new Maths.Bounds(new Vector3(-8, -2, -8), new Vector3(8, 2, 8)), ~0);
        var walker = AddWalker(points[0]);
        var loner = AddWalker(points[3]);

        // Everybody keeps a little beside the way.
        const float near = 1.4f;
        // Point 2 lies 3 from point 1 and about 4.2 from point 0, so a distance under 1.4 cannot
        // be met before the walker has really come there.
        _world.PlayUntil(() => Vector3.Distance(walker.Position, points[2].Position) < near, "the far end");
        _world.PlayUntil(() => Vector3.Distance(walker.Position, points[0].Position) < near, "the way back");
        Assert.True(Vector3.Distance(loner.Position, points[3].Position) < near);
    }

    /// <summary>
    /// The message quotes the part between the commas that could not be read, or names the two
    /// allowed words. When a mistake is expected and none is found, null turns into "none", so the
    /// assertion fails with something readable.
    /// </summary>
    [Theory]
    [InlineData("walk 1 2, 3", "'3' is no point")]
    [InlineData("drive 1 2, 3 4x", "'3 4x' is no point")]
    [InlineData("wlak 1 2", "walk or drive")]
    [InlineData("walk  1 2,  3 4", "")]
    public void The_build_finds_mistakes_in_the_ways(string line, string mistake) =>
        Assert.Contains(mistake, Waypoint.FindMistake(line) ?? (mistake == "" ? "" : "none"));

    /// <summary>
    /// Starts on the waypoint itself. The stop distance of 0.4 is well below the 1.4 that the test
    /// allows.
    /// </summary>
    private static SceneObject AddWalker(Waypoint start)
    {
        var walker = new SceneObject("Walker") { Position = start.Position };
        walker.Add<ServerNPCController>(controller =>
        {
            controller.movementSpeed = 4;
            controller.stopDistance = 0.4f;
        });
        walker.Add<NavigationAI>().currentWaypoint = start;
        return walker;
    }

    /// <summary>
    /// The entrance is composed before the pitch, and a short play lets both settle before the
    /// board is looked up.
    /// </summary>
    private ScoreBoard AddPitch()
    {
        SceneObject.Compose(() => WorldNetwork.BuildEntrance());
        SceneObject.Compose(() => SoccerPitch.Add(Vector3.Zero));
        _world.Play(0.1f);
        return Find.First<ScoreBoard>()!;
    }

    private static string Shown(ScoreBoard board) => string.Join(' ', board.textScores.Select(label => label.Text));

    private sealed class Text(string said) : ComponentMessage
    {
        public override void Write(Writer writer) => writer.Write(said);
    }
}
