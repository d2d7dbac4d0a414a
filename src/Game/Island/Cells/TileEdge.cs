using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Gives a tile one of several edges, so that a row of them does not repeat.</summary>
public class TileEdge : Script
{
    public Mesh[] tileEdgeMeshs = [];

    public void ReplaceMesh()
    {
        var renderer = Get<MeshRenderer>();
        if (tileEdgeMeshs.Length < 2 || renderer == null) return;

        renderer.Mesh = Chance.Shared.Pick(tileEdgeMeshs);
        Log.Info("Replaced");
    }

    public static void RandomAllTile()
    {
        foreach (var tile in Find.All<TileEdge>()) tile.ReplaceMesh();
        Log.Info("Replaced all tile");
    }
}
