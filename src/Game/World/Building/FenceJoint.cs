using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Joins a built fence to its neighbours on the grid, also to the island's own: it turns into a straight piece, a corner, a tee or a
/// cross.
/// </summary>
public class FenceJoint : Script, IBuiltFence
{
    /// <summary>The straight piece. Empty for a gate, which keeps its shape and offers only its two ends.</summary>
    public string model = "";

    /// <summary>Holds the copy of the model.</summary>
    public SceneObject looks = null!;

    /// <summary>The body of the straight piece.</summary>
    public BoxCollider rail = null!;

    // In the order of quarter turns.
    private static readonly Vector3[] s_ways = [Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitZ];

    // The arms of each piece, one bit for each way. A single neighbour is met by a straight piece.
    private static readonly (string Suffix, int Arms)[] s_pieces = [("", 0b0101), ("_corner", 0b0011), ("_tee", 0b1011),
        ("_cross", 0b1111)];

    private BoxCollider? _crossRail;
    private int _arms = s_pieces[0].Arms;
    private Vector3? _left;

    // A gate goes on only at its two ends, but into every fence.
    public bool Joins(string model, Vector3 way) =>
        this.model == model || this.model == "" && MathF.Abs(Vector3.Dot(Transform.Right, way)) > 0.5f;

    protected override void OnCreate()
    {
        Get<Buildable>()!.onBuild.Add(Join);
        Get<Selectable>()!.onDestroy.Add(Leave);
    }

    protected override void OnFirstFrame()
    {
        if (!Buildable.IsGhost(this)) Join();
    }

    protected override void OnDestroy() => BuiltFences.Remove(this, Position);

    /// <summary>The pieces here and there keep their shapes until <see cref="Join"/>, since all of a fence may be on the move.</summary>
    public void StandAt(Vector3 place)
    {
        BuiltFences.Remove(this, Position);
        _left = Position;
        Position = place;
        BuiltFences.Add(this, place);
    }

    /// <summary>Its neighbours go on into it from now on.</summary>
    public void Join()
    {
        BuiltFences.Add(this, Position);
        Reshape();
        ReshapeNeighboursOf(Position);
        if (_left is { } before) ReshapeNeighboursOf(before);
        _left = null;
    }

    private static int Turned(int arms, int quarters) => (arms << quarters | arms >> 4 - quarters) & 0b1111;

    private void Leave()
    {
        BuiltFences.Remove(this, Position);
        ReshapeNeighboursOf(Position);
    }

    private static void ReshapeNeighboursOf(Vector3 place)
    {
        foreach (var way in s_ways) BuiltFences.ReshapeAt(place + way);
        if (MakeGrid.current != null) MakeGrid.current.ShapeFencesAround(place);
    }

    public void Reshape()
    {
        if (model == "") return;

        var arms = 0;
        for (var i = 0; i < s_ways.Length; i++)
            if (HasNeighbourAt(Vector3.Transform(s_ways[i], Rotation))) arms |= 1 << i;
        if (BitOperations.PopCount((uint)arms) < 2) arms = (arms & 0b1010) != 0 ? 0b1010 : 0b0101;
        if (arms == _arms) return;

        _arms = arms;
        ShowPiece();
        FitBody();
    }

    private bool HasNeighbourAt(Vector3 way) => BuiltFences.GoesOn(Position, way, model)
        || MakeGrid.current != null && MakeGrid.current.HasFenceAt(Position + way, model);

    private void ShowPiece()
    {
        foreach (var (suffix, arms) in s_pieces)
        {
            for (var quarters = 0; quarters < s_ways.Length; quarters++)
            {
                if (Turned(arms, quarters) != _arms || !GameModels.Has(model + suffix)) continue;

                for (var i = 0; i < looks.ChildCount; i++) looks.GetChild(i).Destroy();
                GameModels.Get(model + suffix)!.AddTo(looks).Transform.LocalRotation = Angles.FromEuler(0, 90 * quarters, 0);
                return;
            }
        }
    }

    private void FitBody()
    {
        var thickness = rail.Size.Z;
        float Arm(int way) => (_arms & 1 << way) != 0 ? 0.5f : thickness / 2;

        rail.Size = rail.Size with { X = Arm(0) + Arm(2) };
        rail.Center = rail.Center with { X = (Arm(0) - Arm(2)) / 2 };
        if (_crossRail == null) _crossRail = Object.Add<BoxCollider>();
        _crossRail.Size = rail.Size with { X = thickness, Z = Arm(3) + Arm(1) };
        _crossRail.Center = rail.Center with { X = 0, Z = (Arm(3) - Arm(1)) / 2 };
    }
}
