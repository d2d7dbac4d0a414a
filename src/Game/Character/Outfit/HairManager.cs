using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>Names the meshes of a hair style, which become the avatar's hair while it is worn.</summary>
public class HairManager : Script
{
    /// <summary>In the order of <see cref="ItemData.headParts"/>.</summary>
    public SkinnedRenderer?[] hairMeshes = [];
}
