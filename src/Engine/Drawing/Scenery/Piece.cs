using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>One mesh in one material, standing somewhere on the scenery.</summary>
public sealed class Piece
{
    internal Batch Batch { get; set; }
    internal int Index { get; set; }

    internal Piece(Batch batch, int index)
    {
        Batch = batch;
        Index = index;
    }

    public void Place(in Matrix4x4 matrix) => Batch.Place(Index, matrix);

    /// <summary>For what reaches elsewhere than its mesh at rest: the ball (middle, radius) around it is given too.</summary>
    internal void Place(in Matrix4x4 matrix, Vector4 ball) => Batch.Place(Index, matrix, ball);

    /// <summary>Multiplies the material's colour for this piece alone.</summary>
    public void SetTint(Color tint) => Batch.SetTint(Index, new Vector4(tint.ToLinear(), tint.A));
}
