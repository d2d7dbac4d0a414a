using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Puts up walls along the edges of cells, while the button is held. A cell takes one on each of its sides.</summary>
public class WallPlacer : InteriorPlacer
{
    private int _shownMode;

    // At first on the far side, with its face to the camera.
    public WallPlacer()
    {
        rotation = 2;
        rotatePerPress = 2;
    }

    protected override bool ShowsRefusals => false;

    public override void PlaceObjects()
    {
        if (_shownMode != InfoHolder.WallMode) SubStateChange();
        if (cursor.IsClicked && !PlacementCheck() || !cursor.IsDragging) return;

        foreach (var cell in cursor.Stroke)
        {
            Position = cell.Position;
            if (IsSpotTaken()) continue;

            Put().Get<WallHandler>()!.Show(InfoHolder.WallMode);
            cursor.PlayStrokeSound("build");
        }
    }

    protected override Model? FindPreviewModel()
    {
        _shownMode = InfoHolder.WallMode;
        return Entry == null ? null : GameModels.Get(Entry.ModelName + WallEntry.Endings[_shownMode]);
    }

    protected override string? FindRefusal() => IsSpotTaken() ? NearStructure : null;

    protected override bool IsSpotTaken() => ((InteriorCursor)cursor).interior.Room.FindAt(Place, rotation) != null;
}
