using System.Numerics;
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// On the camera of a battle: what hides the fighter that it follows becomes see-through. Others can still hide behind it.
/// </summary>
public class SeeThroughTrees : Script
{
    public float opacity = 0.35f;
    public float fade_seconds = 0.2f;

    // Farther away, not even the tallest tree reaches into the line of sight.
    private const float Reach = 6;

    // The lower ones never hide more than legs.
    private const float LowestTop = 1.5f;

    // One spot may be hidden: a branch across the arm is no reason to fade a tree.
    private const int HiddenSpots = 2;

    // To the right and up.
    private static readonly Vector2[] s_bodySpots = [new(0, 0.4f), new(-0.2f, 0.55f), new(0.2f, 0.55f), new(0, 1f)];

    private readonly List<List<Renderer>> _tall = [];

    public void Watch(IEnumerable<SceneObject> scenery)
    {
        foreach (var thing in scenery)
        {
            var parts = thing.GetAllBelow<Renderer>();
            if (parts.Exists(static part => part.Bounds.Max.Y > LowestTop)) _tall.Add(parts);
        }
    }

    protected override void OnLateFrame()
    {
        if (!Get<FollowCamera>()!.Target.IsAlive(out var fighter)) return;

        foreach (var parts in _tall)
        {
            var isNear = Vectors.FlatDistance(parts[0].Bounds.Center, fighter.Position) < Reach;
            var isHidden = isNear && parts.CountHidden(Transform, fighter.Position, s_bodySpots) >= HiddenSpots;
            var goal = isHidden ? opacity : 1;
            if (parts[0].Opacity == goal) continue;

            parts.SetOpacity(Vectors.MoveToward(parts[0].Opacity, goal, Time.Delta / fade_seconds));
        }
    }
}
