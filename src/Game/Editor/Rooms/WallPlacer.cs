using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>
/// Puts up walls along the edges of cells, while the button is held. A cell takes one on each of its sides; another
/// kind or piece takes the place of the wall that stands there.
/// </summary>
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

    private MapObjectControl? Standing => ((InteriorCursor)cursor).interior.Room.FindAt(Place, rotation);

    public override void PlaceObjects()
    {
        if (_shownMode != InfoHolder.WallMode) SubStateChange();
        if (cursor.IsClicked && !PlacementCheck() || !cursor.IsDragging) return;

        foreach (var cell in cursor.Stroke)
        {
            Position = cell.Position;
            if (IsSpotTaken()) continue;
            if (Standing.IsAlive(out var old)) old.Remove();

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

    /// <summary>By just such a wall, or by one with something hanging on it.</summary>
    protected override bool IsSpotTaken() => Standing.IsAlive(out var old) && old.Get<WallHandler>().IsAlive(out var wall)
        && (old.SubState == subState && wall.Mode == InfoHolder.WallMode || wall.IsHung);
}
