/*
 * Places slopes and bridges with one tool, the chosen catalogue entry deciding which rules apply.
 * Slopes go through the base placer's checks, while a bridge is measured by three colliders, one
 * for each end and one for the middle, together with the inherited placementCheck. SubStateChange
 * sizes these for a bridge, Aim measures the three at the pointer and lifts the bridge to the
 * level of its ends, and FindBridgeRefusal reads the results. Saving splits the placed objects
 * into a list of bridges and one of inclines.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Places slopes, which stand on level ground at the foot of a cliff, and bridges, whose ends rest on the same level.</summary>
public class SlopeInclinePlacer : ObjectPlacer
{
    public const string NearPath = "too close to path!";
    public const string EndsInWater = "Both ends of a bridge must stand on land.";

    public BridgeEndCollision leftEndCollider = null!, rightEndCollider = null!;
    public BridgeMiddleCollision bridgeMiddleCollider = null!;

    private bool IsBridge => Entry is SlopeBridgeEntry { isBridge: true };

    public override void InitializeEvents()
    {
        base.InitializeEvents();
        leftEndCollider = new(cursor);
        rightEndCollider = new(cursor);
        bridgeMiddleCollider = new(cursor);
    }

    public override void SubStateChange()
    {
        base.SubStateChange();
        // A slope takes only even rotations, so a press moves it two steps, and an odd rotation
        // that a bridge may have left is moved up to the next even one: 3 becomes 3 + 1 = 4,
        // wrapped by Directions.
        rotatePerPress = IsBridge ? 1 : 2;
        if (IsBridge) FitBridgeColliders((int)Size[0], (int)Size[1]);
        else rotation = (rotation + rotation % 2) % Directions;
    }

    public override void OnObjectRemove(State kind, int subState, SceneObject removed)
    {
        base.OnObjectRemove(kind, subState, removed);
        leftEndCollider.RemoveStructure(removed);
        rightEndCollider.RemoveStructure(removed);
        bridgeMiddleCollider.RemoveStructure(removed);
    }

    public override bool PlacementCheck() => IsBridge ? BridgePlacementCheck() : base.PlacementCheck();

    /// <summary>False, with a message, where the chosen bridge may not lie.</summary>
    public bool BridgePlacementCheck() => ShowIfRefused(FindBridgeRefusal());

    public override void OnSaveEvent()
    {
        var entries = mg.GetSlopeBridgeEntries();
        // This filter and the one for inclines are opposites, so a given subState ends up in just
        // one of the lists.
        Record.bridgedata = Describe<BridgeData>().FindAll(record => entries[record.subState].isBridge);
        Record.inclinedata = Describe<InclineData>((record, slope) => record.type = ((BridgeInclineCollisionControl)slope).type)
            .FindAll(record => !entries[record.subState].isBridge);
    }

    public override void OnLoadEvent()
    {
        Restore(Record.bridgedata);
        Restore(Record.inclinedata, (record, slope) => ((BridgeInclineCollisionControl)slope).type = record.type);
    }

    /// <summary>A bridge lies at the level of its ends, however deep the cell under the pointer is.</summary>
    protected override void Aim()
    {
        base.Aim();
        if (!IsBridge) return;

        leftEndCollider.Measure(Position, rotation);
        rightEndCollider.Measure(Position, rotation);
        bridgeMiddleCollider.Measure(Position, rotation);
        // When the ends differ or report a negative level, Position keeps the height from
        // base.Aim, and FindBridgeRefusal refuses the spot.
        var level = leftEndCollider.GetHeight();
        if (level >= 0 && level == rightEndCollider.GetHeight()) Position = Position with { Y = level * CubeInfoHolder.LevelHeight };
    }

    protected override string? FindRefusal()
    {
        if (IsBridge) return FindBridgeRefusal();

        var refusal = base.FindRefusal();
        return refusal == NearPaths ? NearPath : refusal;
    }

    /// <summary>
    /// The division is between integers: a length of 5 gives 5 / 2 = 2, less 0.1, so a half size of
    /// 1.9.
    /// </summary>
    private void FitBridgeColliders(int length, int width)
    {
        leftEndCollider.SetWidth(length, width, isLeftEnd: true);
        rightEndCollider.SetWidth(length, width, isLeftEnd: false);
        bridgeMiddleCollider.SetWidth(length, width);

        // Whole halves: the last half metre of an odd length may lie under something.
        placementCheck.HalfSize = new Vector2(length / 2, width / 2) - new Vector2(0.1f);
    }

    private string? FindBridgeRefusal()
    {
        // Only placementCheck is measured here. The three bridge colliders still hold what Aim
        // measured, so Aim has to run first for the same position and rotation.
        placementCheck.Measure(Position, rotation);
        if (placementCheck.isForeign) return ControlManager.ForeignGround;
        if (leftEndCollider.GetInPath() || rightEndCollider.GetInPath() || bridgeMiddleCollider.GetInPath()) return NearPath;
        if (placementCheck.GetInStructure() || IsSpotTaken()) return NearStructure;

        var level = leftEndCollider.GetHeight();
        var below = bridgeMiddleCollider.GetHeight();
        // Ends at level 2 over a middle at 1 or 2 pass; a middle at 3, or ends at 2 and 1, are
        // refused.
        if (level < 0 || below < 0 || level != rightEndCollider.GetHeight() || below > level) return NearCliff;
        return (leftEndCollider.GetOnWater() || rightEndCollider.GetOnWater()) && !Entry!.canPlaceOnWater ? EndsInWater : null;
    }
}
