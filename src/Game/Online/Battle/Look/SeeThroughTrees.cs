using System.Numerics;
using Combat;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// On the camera of a battle: what hides the fighter that it follows turns to glass. Others can still hide behind it.
/// </summary>
public class SeeThroughTrees : Script
{
    public float opacity = 0.35f;
    public float fade_seconds = 0.2f;

    // Farther away, not even the tallest tree reaches into the line of sight.
    private const float Reach = 6;

    // The lower ones never hide more than legs.
    private const float LowestTop = 1.5f;

    private static readonly Vector3[] s_bodySpots = [new(0, 0.4f, 0), new(-0.2f, 0.55f, 0), new(0.2f, 0.55f, 0), new(0, 1f, 0)];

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
            var goal = isNear && Hides(parts, fighter.Position) ? opacity : 1;
            if (parts[0].Opacity == goal) continue;

            var shown = Vectors.MoveToward(parts[0].Opacity, goal, Time.Delta / fade_seconds);
            foreach (var part in parts) part.Opacity = shown;
        }
    }

    // One spot may be hidden: a branch across the arm is no reason to fade a tree.
    private bool Hides(List<Renderer> parts, Vector3 feet)
    {
        var hidden = 0;
        foreach (var spot in s_bodySpots)
            if (IsCrossed(parts, feet + spot)) hidden++;

        return hidden > 1;
    }

    private bool IsCrossed(List<Renderer> parts, Vector3 spot)
    {
        foreach (var part in parts)
            if (part.IsCrossedBy(Position, spot)) return true;

        return false;
    }
}
