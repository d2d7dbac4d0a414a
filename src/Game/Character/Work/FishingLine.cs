using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>While somebody fishes: a float that flies out and bobs on the water, and the line from it to the tip of the rod.</summary>
[HookOrder(10)]
public class FishingLine : Script
{
    private const float FlightSeconds = 0.5f;

    // The rod is whipped forward so long after the movement has begun.
    private const float WhipSeconds = 0.3f;
    private const float FloatHeight = 0.2f;

    // How far before others a fishing place is looked for, and within which distance from there.
    private const float UsualCast = 2f, LongestMiss = 3f;

    private PlayerCharacter _player = null!;
    private SceneObject? _float;
    private SceneObject? _line;
    private Transform? _tip;
    private Vector3 _spot;
    private float _seconds;

    // Copies of other players only have the movement that they are seen in.
    private bool IsFishing => _player.Enabled ? _player.IsFishing() : _player.Animation.IsAlive(out var shown) && shown.IsShown("Fish");

    protected override void OnCreate() => _player = Get<PlayerCharacter>()!;

    protected override void OnLateFrame()
    {
        if (!IsFishing)
        {
            if (_float != null) ReelIn();
            return;
        }

        if (_float == null) Cast();
        if (_float == null || _line == null || _tip == null) return;

        var hasLanded = _seconds >= FlightSeconds;
        _seconds += Time.Delta;
        if (!hasLanded && _seconds >= FlightSeconds) PositionalSound.Play("fishing", "splash", _spot, volume: 0.3f);

        var flown = Math.Clamp(_seconds / FlightSeconds, 0, 1);
        var lift = flown < 1 ? 3 * flown * (1 - flown) : 0.03f * MathF.Sin(_seconds * 5);
        _float.Position = Vector3.Lerp(_tip.Position, _spot, flown) + Vector3.UnitY * lift;

        var way = _float.Position + Vector3.UnitY * FloatHeight - _tip.Position;
        _line.Position = _tip.Position;
        _line.Rotation = Angles.Look(way);
        _line.Transform.LocalScale = new Vector3(1, 1, way.Length());
    }

    private void Cast()
    {
        if (!_player.Inventory.GetEquippedItemMesh(EquipSlot.Hand).IsAlive(out var rod) || rod.Object.ChildCount == 0) return;
        if (!rod.Object.GetChild(0).FindChild("Line").IsAlive(out var tip) || !TryFindSpot(out _spot)) return;

        _tip = tip.Transform;
        _seconds = -WhipSeconds;
        _float = GameModels.Get("fishing_float")!.AddTo(Object);
        _line = GameModels.Get("fishing_line")!.AddTo(Object);
    }

    private bool TryFindSpot(out Vector3 spot)
    {
        spot = _player.FishingSpot;
        if (_player.Enabled) return true;

        var place = Nearest.Among(Selectable.GetAllActive(), LongestMiss, Position + Transform.Forward * UsualCast, static (thing, aim) =>
            thing.actions.Exists(static action => action is ActionFish) ? Vector3.Distance(thing.Position, aim) : float.PositiveInfinity);
        if (place != null) spot = place.Position;
        return place != null;
    }

    private void ReelIn()
    {
        _float!.Destroy();
        _line!.Destroy();
        _float = null;
    }
}
