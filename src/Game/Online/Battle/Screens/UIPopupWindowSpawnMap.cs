using Combat;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>The arena from above with the ring and the player on it. A click sets a marker.</summary>
public class UIPopupWindowSpawnMap : BattleWindow
{
    public ArenaMap imageMap = null!;
    public Symbol markerLocalPlayerSelection = null!;

    public Presenter presenter { get; } = new();

    protected override void Fill(Widget stage)
    {
        var window = stage.AddWindow("Map", Icons.Map, 800, 860, Close).At(Spot.Center);
        imageMap = window.AddWidget<ArenaMap>("Arena map").Sized(720, 720).Aligned(Align.Center);
        markerLocalPlayerSelection = imageMap.AddSymbol(Icons.Flag, 40).At(Spot.Center);
        markerLocalPlayerSelection.Color = Accent.Battle.Base;
        markerLocalPlayerSelection.Object.SetActive(false);
        imageMap.Clicked.Add(point =>
        {
            markerLocalPlayerSelection.AnchoredPosition = point;
            markerLocalPlayerSelection.Object.SetActive(true);
        });
    }

    /// <summary>Knows the arena's entry points by their place on the map.</summary>
    public sealed class Presenter
    {
        /// <summary>Null until it is filled.</summary>
        public KdTree<EntryPoint>? pointOfEntry2DMap { get; private set; }

        public void PopulatePointOfEntryOn2DMap()
        {
            pointOfEntry2DMap ??= new KdTree<EntryPoint>(just2D: true);
            pointOfEntry2DMap.AddAll(Arena.Instance!.EntryPoints.Select(point => point.Object.Get<EntryPoint>()!));
        }
    }
}
