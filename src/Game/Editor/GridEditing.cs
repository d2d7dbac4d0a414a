using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>What only the map editor asks of the grid.</summary>
public static class GridEditing
{
    extension(MakeGrid grid)
    {
        public FenceEntry[] GetFenceEntries() => grid.catalogues.Fence;
        public SlopeBridgeEntry[] GetSlopeBridgeEntries() => grid.catalogues.BridgeIncline;
        public FlooringEntry[] GetFlooringEntry() => grid.catalogues.Flooring;

        public Material? GetFakeWaterMat() => grid.fakewaterMat;
        public Material GetStencilMat(int i) => grid.stencilMat[i];
        public Material GetGroundMat(bool issand = false) => issand ? grid.GetSandMat() : grid.ground.Material;

        /// <summary>Sand shares the mesh of its chunk with the lawn, and has its colours in the vertices.</summary>
        public Material GetSandMat() => grid.ground.Material;

        /// <summary>Sand is a kind of path.</summary>
        public bool GetSand(int x, int y) => grid.cubeArray[x, y].Cover == GroundCover.Sand;

        public void SetSand(int x, int y, bool b)
        {
            if (b != grid.GetSand(x, y)) grid.cubeArray[x, y].SetCover(b ? State.Path : State.Ground, grid.catalogues.SandPath);
        }

        /// <summary>The beach that a new or an imported island has on three sides.</summary>
        public bool IsInSandBorder(int row, int column) => row < 10 || column < 7 || row > grid.rows - 11;

        /// <summary>Makes every cell flat lawn, with nothing on it. From then on the grid is the player's own.</summary>
        /// <param name="truereset">With a beach on three sides.</param>
        public void ResetWorld(bool truereset)
        {
            grid.ClearObjects();
            foreach (var cell in grid.cubeArray)
            {
                cell.Flatten();
                if (truereset && grid.IsInSandBorder(cell.Row, cell.Column)) grid.SetSand(cell.Row, cell.Column, true);
            }
            grid.ReshapeAll();
        }
    }
}
