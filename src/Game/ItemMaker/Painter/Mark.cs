using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>A sprite on its way onto a model.</summary>
/// <param name="Sprite">Over a whole texture.</param>
/// <param name="Color">Multiplies the sprite.</param>
/// <param name="FromModel">From the model to the mark: x and y go from -1 to 1 over the sprite, z comes out of the surface.</param>
public readonly record struct Mark(Sprite Sprite, Color Color, Matrix4x4 FromModel)
{
    /// <summary>The same on the model's other side.</summary>
    public Mark Mirrored => this with { FromModel = Matrix4x4.CreateScale(-1, 1, 1) * FromModel };
}
