using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>What only the map editor asks of the grid. What it has to remember for that is in <see cref="EditedGrid"/>.</summary>
public static class GridEditing
{
    extension(MakeGrid grid)
    {
        public FenceEntry[] GetFenceEntries() => grid.catalogues.Fence;
        public SlopeBridgeEntry[] GetSlopeBridgeEntries() => grid.catalogues.BridgeIncline;
        public FlooringEntry[] GetFlooringEntry() => grid.catalogues.Flooring;

        public Material? GetFakeWaterMat() => EditedGrid.Of(grid).fakewaterMat;
        public Material GetStencilMat(int i) => EditedGrid.Of(grid).stencilMat[i];
        public Material GetGroundMat(bool issand = false) => issand ? grid.GetSandMat() : grid.ground.Material;

        /// <summary>Sand shares the mesh of its chunk with the lawn, and has its colours in the vertices.</summary>
        public Material GetSandMat() => grid.ground.Material;

        /// <inheritdoc cref="EditedGrid.changedcubes"/>
        public List<CubeInfoHolder> changedcubes => EditedGrid.Of(grid).changedcubes;

        public void AddCubeToChange(CubeInfoHolder cell) => grid.changedcubes.Add(cell);
        public void ClearCubes() => grid.changedcubes.Clear();

        public float zoom => EditedGrid.Of(grid).zoom;
        public int zoomstage => EditedGrid.Of(grid).zoomstage;
        public int GetZoomStage() => grid.zoomstage;
        public void SetZoom(float z) => EditedGrid.Of(grid).SetZoom(z);

        public Color[] mapColors => MapPicture.Colors;

        /// <summary>A pixel for each cell.</summary>
        public Texture mapTex => EditedGrid.Of(grid).Map.Texture;

        public void PaintMap(int i, int j, int val) => EditedGrid.Of(grid).Map.Paint(i, j, val);
        public void PaintMapApply() => EditedGrid.Of(grid).ApplyPixels();

        public HashSet<MapPlace> objectPositionList => grid.Placed.Places;
        public Dictionary<string, MongoMapObject> loadedMapObjects => grid.Changes.ListLoaded();
        public Dictionary<string, MongoMapObject> newMapObjects => grid.Changes.ListNew();
        public Dictionary<string, CubeInfoHolder> modifiedMapCubes => grid.Changes.Cells;

        public void OnMapEditorLoadTree() => grid.Changes.RequestOwn(State.NaturalFeature, "NATURAL FEATURES");
        public void OnMapEditorLoadFence() => grid.Changes.RequestOwn(State.Fence, "FENCES");

        /// <summary>Plants entry <paramref name="val"/> - 1 of the catalogue where the rules allow it, or puts it back.</summary>
        public void PlaceTree(int i, int j, int val, bool isFromLoad)
        {
            if (val < 1 || !grid.IsInside(i, j)) return;
            if (!isFromLoad && !(grid.CanPlant(i, j, val) && grid.HasRoomForCrown(i, j, val))) return;

            grid.PutTree(new("", grid.PlaceOn(i, j, State.NaturalFeature), 0, val - 1));
            if (!isFromLoad) grid.AddNewTree(i, j, val);
        }

        public void AddNewTree(int x, int y, int val)
        {
            if (grid.treeArray[x, y] == null) return;

            var name = grid.catalogues.NaturalFeature[val - 1].name;
            grid.Changes.RecordPlaced(grid.PlaceOn(x, y, State.NaturalFeature), name, 0, val - 1);
        }

        /// <summary>New trees of any kind keep a cell apart, or their crowns melt into one. Loaded ones may stand closer.</summary>
        public bool HasRoomForCrown(int row, int column, int val) =>
            !grid.IsTree(val) || !grid.Around(row, column, corners: true).Any(cell => grid.IsTree(grid.tree[cell.Row, cell.Column]));

        private bool IsTree(int val) => val > 0 && grid.catalogues.NaturalFeature[val - 1].isTree;

        public int GetFenceType(int i, int j) => grid.fence[i, j];

        public void AddNewFence(int x, int y)
        {
            if (grid.fenceArray[x, y] == null) return;

            // Not the turn of the piece: that follows from the neighbours, and a tee may be turned like a fence of the other direction.
            var rotation = grid.fenceState[x, y] ? 0 : MakeGrid.AlongZ;
            grid.Changes.RecordPlaced(grid.PlaceOn(x, y, State.Fence), grid.fencePrefab.Name, rotation, grid.fence[x, y] - 1);
        }

        public bool GetFakeWater(int x, int y) => grid.cubeArray[x, y].isDryBed;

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

        /// <summary>Takes everything off the cells, and parts the grid from the shared island: no cell is foreign any more.</summary>
        public void ClearObjects()
        {
            ControlManager.current.PreLoadEvent();
            ControlManager.current.ResetEvent();
            foreach (var cell in grid.cubeArray)
            {
                grid.ClearTree(cell.Row, cell.Column);
                grid.DestroyIn(grid.fenceArray, cell.Row, cell.Column);
                grid.fence[cell.Row, cell.Column] = 0;
                cell.isForeign = false;
                cell.canModify = true;
            }
            grid.Streamer.Stop();
            grid.Placed.StopLoading();
            grid.Changes.ForgetAll();
        }

        /// <summary>After many cells have been written at once.</summary>
        public void ReshapeAll()
        {
            foreach (var cell in grid.cubeArray) cell.Reshape(isWaterfall: true);
            grid.Budget.HurryUntil = Time.UnscaledNow + 1;
        }

        /// <summary>Shows or hides the whole island, ground and distant view included, as for the time that a room is open.</summary>
        public void ShowExterior(bool isShown)
        {
            grid.exterior.SetActive(isShown);
            grid.ground.Object.SetActive(isShown);
            grid.Distant.Clear();
            foreach (var holder in grid.cubeHolderArray) grid.Distant.MarkChanged(holder);
        }
    }
}
