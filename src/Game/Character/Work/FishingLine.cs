using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>While the player fishes: a float that flies out and bobs on the water, and the line from it to the tip of the rod.</summary>
[HookOrder(10)]
public class FishingLine : Script
{
    private const float FlightSeconds = 0.5f;

    // The rod is whipped forward so long after the movement has begun.
    private const float WhipSeconds = 0.3f;
    private const float FloatHeight = 0.2f;

    private PlayerCharacter _player = null!;
    private SceneObject? _float;
    private SceneObject? _line;
    private Transform? _tip;
    private float _seconds;

    protected override void OnCreate() => _player = Get<PlayerCharacter>()!;

    protected override void OnLateFrame()
    {
        if (!_player.IsFishing())
        {
            if (_float != null) ReelIn();
            return;
        }

        if (_float == null) Cast();
        if (_float == null || _line == null || _tip == null) return;

        _seconds += Time.Delta;
        var flown = Math.Clamp(_seconds / FlightSeconds, 0, 1);
        var lift = flown < 1 ? 3 * flown * (1 - flown) : 0.03f * MathF.Sin(_seconds * 5);
        _float.Position = Vector3.Lerp(_tip.Position, _player.FishingSpot, flown) + Vector3.UnitY * lift;

        var way = _float.Position + Vector3.UnitY * FloatHeight - _tip.Position;
        _line.Position = _tip.Position;
        _line.Rotation = Angles.Look(way);
        _line.Transform.LocalScale = new Vector3(1, 1, way.Length());
    }

    private void Cast()
    {
        if (!_player.Inventory.GetEquippedItemMesh(EquipSlot.Hand).IsAlive(out var rod) || rod.Object.ChildCount == 0) return;
        if (!rod.Object.GetChild(0).FindChild("Line").IsAlive(out var tip)) return;

        _tip = tip.Transform;
        _seconds = -WhipSeconds;
        _float = GameModels.Get("fishing_float")!.AddTo(Object);
        _line = GameModels.Get("fishing_line")!.AddTo(Object);
    }

    private void ReelIn()
    {
        _float!.Destroy();
        _line!.Destroy();
        _float = null;
    }
}
