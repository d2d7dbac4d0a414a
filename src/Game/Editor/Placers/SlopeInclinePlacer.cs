using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>Places slopes, which stand on level ground at the foot of a cliff, and bridges, whose ends rest on the same level.</summary>
public class SlopeInclinePlacer : ObjectPlacer
{
    public const string NearPath = "too close to path!";

    private BridgeEndCollision _left = null!, _right = null!;
    private BridgeMiddleCollision _middle = null!;

    private bool IsBridge => Entry is SlopeBridgeEntry { isBridge: true };

    public override void InitializeEvents()
    {
        base.InitializeEvents();
        _left = new(cursor, isLeftEnd: true);
        _right = new(cursor, isLeftEnd: false);
        _middle = new(cursor);
    }

    public override void SubStateChange()
    {
        base.SubStateChange();
        rotatePerPress = IsBridge ? 1 : 2;
        if (!IsBridge) rotation = (rotation + rotation % 2) % Directions;
    }

    public override void OnSaveEvent()
    {
        var entries = mg.GetSlopeBridgeEntries();
        SaveData.current.bridgedata = Describe<BridgeData>().FindAll(record => entries[record.subState].isBridge);
        SaveData.current.inclinedata = Describe<InclineData>((record, slope) => record.type = ((BridgeInclineCollisionControl)slope).type)
            .FindAll(record => !entries[record.subState].isBridge);
    }

    public override void OnLoadEvent()
    {
        Restore(SaveData.current.bridgedata);
        Restore(SaveData.current.inclinedata, (record, slope) => ((BridgeInclineCollisionControl)slope).type = record.type);
    }

    /// <summary>A bridge lies at the level of its ends, however deep the cell under the pointer is.</summary>
    protected override void Aim()
    {
        base.Aim();
        if (!IsBridge) return;

        _left.MeasureEnd(Position, rotation, Size);
        _right.MeasureEnd(Position, rotation, Size);
        _middle.MeasureSpan(Position, rotation, Size);
        if (_left.height >= 0 && _left.height == _right.height) Position = Position with { Y = _left.height * CubeInfoHolder.LevelHeight };
    }

    protected override string? FindRefusal()
    {
        if (IsBridge) return FindBridgeRefusal();

        var refusal = base.FindRefusal();
        return refusal == NearPaths ? NearPath : refusal;
    }

    private string? FindBridgeRefusal()
    {
        placementCheck.Measure(Position, rotation, Size);
        placementCheck.CheckStructure(Position, rotation, new Vector2((int)Size[0] / 2, (int)Size[1] / 2) - new Vector2(0.1f));

        if (placementCheck.isForeign) return ControlManager.ForeignGround;
        if (_left.inPath || _right.inPath || _middle.inPath) return NearPath;
        if (placementCheck.inStructure || IsSpotTaken()) return NearStructure;
        if (_left.height < 0 || _middle.height < 0 || _left.height != _right.height || _middle.height > _left.height) return NearCliff;
        return (_left.onWater || _right.onWater) && !Entry!.canPlaceOnWater ? NearWater : null;
    }
}
