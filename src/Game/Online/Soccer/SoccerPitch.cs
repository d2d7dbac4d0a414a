using System.Numerics;
using Corvane.Netcode.Messages;
using Corvane.Scene.Components;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Composes the pitch. Ball and board stand in everybody's scene under fixed identities, so that anybody can claim the ball.
/// </summary>
public static class SoccerPitch
{
    /// <summary>The lawn south of the square, which the island's map leaves free.</summary>
    public static readonly Vector3 OnTheIsland = new(69.5f, 0, 29);

    // These follow the models.
    private const float HalfLength = 5;
    private const float HalfWidth = 3;
    private const float HalfGoal = 1.1f;
    private const float HalfGate = 0.55f;
    private const float GoalHeight = 1.3f;
    private const float GoalDepth = 0.9f;
    private const float BallRadius = 0.24f;

    private const float BoardHeight = 0.6f;
    private const float Thickness = 0.14f;

    /// <summary>The cells of the island that it lies on or reaches into.</summary>
    public static Rect Cells { get; } =
        new Rect(OnTheIsland.X - HalfLength, OnTheIsland.Z - HalfWidth, 2 * HalfLength, 2 * HalfWidth).Grown(0.6f);

    public static SceneObject Add(Vector3 center)
    {
        var pitch = new SceneObject("Soccer pitch") { Position = center };
        GameModels.Get("soccer_lawn")!.AddTo(pitch);

        // The island's own ground is switched off far from the player, who may still own the ball.
        AddBox(new SceneObject("Floor", pitch) { Layer = Layers.Floor }, new(0, -0.47f, 0), new(2 * HalfLength + 2, 1, 2 * HalfWidth));

        var board = AddScoreBoard(pitch, AddBall(pitch));
        AddEnd(pitch, "red", turn: 0, board, scorer: 1);
        AddEnd(pitch, "blue", turn: 180, board, scorer: 0);
        return pitch;
    }

    private static SoccerBall AddBall(SceneObject pitch)
    {
        var ball = new SceneObject("Soccer ball", pitch) { Layer = Layers.Loot };
        ball.Transform.LocalPosition = Vector3.UnitY * (BallRadius + 0.03f);
        GameModels.Get("soccer_ball")!.AddTo(ball);
        ball.Add<SphereCollider>().Radius = BallRadius;
        ball.Add<Body>(body =>
        {
            body.Mass = 0.6f;
            body.Bounciness = 0.55f;
            body.NeverSleeps = true;
        });
        ball.Add<NetworkAuthority>(authority =>
        {
            authority.NetworkIDSerialized = NetworkIds.BallAuthority;
            authority.Authority = false;
        });
        ball.Add<NetworkTransform>(movement =>
        {
            movement.NetworkIDSerialized = NetworkIds.BallTransform;
            movement.SyncScale = NetworkSyncModeVector3.None;
        });
        return ball.Add<SoccerBall>(added =>
        {
            added.boostedForceWhenCollideWithPlayer = 40;
            added.boostedYForceWhenCollideWithPlayer = 1.4f;
            added.claimAuthorityCooldown = 0.4f;
        });
    }

    private static ScoreBoard AddScoreBoard(SceneObject pitch, SoccerBall ball)
    {
        var looks = GameModels.Get("score_board")!;
        var model = looks.AddTo(pitch);
        model.Layer = Layers.Structure;
        model.Transform.SetLocalPose(new Vector3(2.8f, 0, HalfWidth + 0.6f), Angles.FromEuler(0, 180, 0));
        var outline = looks.Outline(Matrix4x4.Identity);
        AddBox(model, outline.Center, outline.Size);
        return model.Add<ScoreBoard>(board =>
        {
            board.NetworkIDSerialized = NetworkIds.ScoreBoard;
            board.ball = ball;
            board.textScores = [AddScore(model.FindChild("Red")!), AddScore(model.FindChild("Blue")!)];
        });
    }

    private static WorldText AddScore(SceneObject spot) => spot.Add<WorldText>(text =>
    {
        text.LineHeight = 0.62f;
        text.Text = "0";
    });

    private static void AddEnd(SceneObject pitch, string team, float turn, ScoreBoard board, int scorer)
    {
        var half = new SceneObject("Half", pitch);
        half.Transform.LocalRotation = Angles.FromEuler(0, turn, 0);
        var frame = AddSolid(half, $"soccer_goal_{team}", new(HalfLength, 0));
        AddBox(frame, new(GoalDepth, GoalHeight / 2, 0), new(Thickness, GoalHeight, 2 * HalfGoal + Thickness));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddBox(frame, new(GoalDepth / 2, GoalHeight / 2, HalfGoal * side), new(GoalDepth + Thickness, GoalHeight, Thickness));
            AddBoard(half, $"soccer_side_{team}", new(HalfGate, HalfWidth * side), new(HalfLength, HalfWidth * side));
            AddBoard(half, $"soccer_end_{team}", new(HalfLength, HalfWidth * side), new(HalfLength, HalfGoal * side));
        }

        // It begins a ball's width behind the line, so that all of the ball has to be in.
        var mouth = new SceneObject("Goal", half);
        var depth = GoalDepth - 2 * BallRadius;
        AddBox(mouth, new(HalfLength + GoalDepth - depth / 2, 0.4f, 0), new(depth, 0.8f, 2 * (HalfGoal - BallRadius))).IsTrigger = true;
        mouth.Add<SoccerGoal>(goal =>
        {
            goal.scoreBoard = board;
            goal.teamIndex = scorer;
        });

        // One end line and one side line for each half make the whole boundary.
        var outside = new SceneObject("Boundary", half);
        AddBox(outside, new(0, 2, HalfWidth + 1.4f), new(2 * HalfLength + 4, 6, 1)).IsTrigger = true;
        AddBox(outside, new(HalfLength + GoalDepth + 1.2f, 2, 0), new(1, 6, 2 * HalfWidth + 3)).IsTrigger = true;
        outside.Add<StadiumBoundary>();
    }

    private static void AddBoard(SceneObject half, string model, Vector2 from, Vector2 to)
    {
        var size = Vector2.Abs(to - from) + new Vector2(Thickness);
        AddBox(AddSolid(half, model, (from + to) / 2), new(0, BoardHeight / 2, 0), new(size.X, BoardHeight, size.Y));
    }

    // On this layer it fades when it hides the player. It is found for that by its own place.
    private static SceneObject AddSolid(SceneObject half, string model, Vector2 place)
    {
        var solid = GameModels.Get(model)!.AddTo(half);
        solid.Layer = Layers.Structure;
        solid.Transform.LocalPosition = new(place.X, 0, place.Y);
        return solid;
    }

    private static BoxCollider AddBox(SceneObject holder, Vector3 center, Vector3 size) => holder.Add<BoxCollider>(box =>
    {
        box.Center = center;
        box.Size = size;
    });
}
