using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Tills the lawn that is clicked with a hoe in the hand, and levels empty soil when its menu is asked to.</summary>
public class PlayerCharacterHoe : Script
{
    public GroupData? hoe_item;
    public ConstructionData? hoe_soil;

    /// <summary>The avatar stops and hoes when the clicked spot is nearer than this.</summary>
    public float hoe_range = 1f;
    public float hoe_build_radius = 0.5f;
    public int hoe_energy = 1;

    private const float Seconds = 0.8f;
    private const float HighestStep = 0.5f;

    private PlayerCharacter _character = null!;

    // The goal of this walk, where no soil fits.
    private Vector3? _refused;

    public bool IsHoeInHand => _character.EquipData.GetEquippedItemData(EquipSlot.Hand)?.HasGroup(hoe_item) == true;

    public bool CanHoe() => _character.HasEnergy(hoe_energy) && IsHoeInHand;

    protected override void OnCreate() => _character = Get<PlayerCharacter>()!;

    protected override void OnFrame()
    {
        if (!_character.Walk.IsToPlainClick) _refused = null;
        if (!_character.Walk.IsToPlainClick || _character.IsDoingAction() || !_character.Readiness.Can(Deed.Hoe) || !CanHoe()) return;

        var spot = _character.GetAutoMoveTarget();
        if (spot == _refused || Vector3.Distance(Position, spot) >= hoe_range) return;

        var cell = CellAt(spot);
        if (FindBed(cell) != null)
        {
            HoeGroundAuto(spot);
            return;
        }

        // A click on a path, a bed or a shop's floor means to walk there, whatever is in the hand.
        _refused = spot;
        if (Footing.CoverAt(spot) == GroundCover.Grass && Farmland.HasRoomForSoil(cell)) TellNoRoom();
    }

    /// <summary>The bed before somebody. On a slant a plain metre could end in the cell in which they stand.</summary>
    public static Vector3 FindSpotAhead(PlayerCharacter character, float range = 1)
    {
        var facing = character.GetFacing();
        return character.Position + facing * (range / MathF.Max(MathF.Abs(facing.X), MathF.Abs(facing.Z)));
    }

    /// <summary>Tills the ground that the avatar looks at.</summary>
    public void HoeAhead(float range)
    {
        var spot = FindSpotAhead(_character, range);
        if (!_character.HasEnergy(hoe_energy)) PlayerMessage.Show("You are too tired. Rest a moment.");
        else if (FindBed(CellAt(spot)) != null) HoeGround(spot);
        else TellNoRoom();
    }

    public void HoeGroundAuto(Vector3 pos) => HoeGround(pos);

    /// <summary>Levels empty soil, and tills any other ground. Energy and hoe are spent at the end, so giving up costs nothing.</summary>
    public void HoeGround(Vector3 pos)
    {
        if (!CanHoe() || !_character.Readiness.TryBegin(Deed.Hoe) || _character.IsDoingAction()) return;

        var cell = CellAt(pos);
        _character.TriggerAnim(static named => named.hoe_anim, cell);
        _character.TriggerProgressAction(Seconds, () =>
        {
            if (!CanHoe()) return;

            _character.SpendEnergy(hoe_energy);
            _character.EquipData.AddItemDurability((int)EquipSlot.Hand, -1);
            TheAudio.SFX("plant", GameSounds.Get("till"));
            if (!TryLevel(cell)) Till(cell);
        });
    }

    private bool TryLevel(Vector3 pos)
    {
        var built = Construction.GetNearest(pos, hoe_build_radius);
        if (built == null || built.data != hoe_soil || Plant.GetNearest(pos, hoe_build_radius) != null) return false;

        TheLogger.Log($"Player {_character.player_id} destroyed previous hoed slot {built.Name} (UID: {built.GetUID()})");
        built.Kill();
        return true;
    }

    private void Till(Vector3 cell)
    {
        if (FindBed(cell) is not { } bed)
        {
            TheLogger.Log($"Player {_character.player_id} tries to hoe a new slot but failed");
            TellNoRoom();
            return;
        }

        // All furrows run the same way, wherever the camera looks.
        var soil = Construction.Create(hoe_soil!, bed);
        soil.TellThatFriendsMissIt();
        TheLogger.Log($"Player {_character.player_id} hoes a new slot {soil.Name} (UID: {soil.GetUID()}) at position {cell}");
    }

    private static void TellNoRoom() => PlayerMessage.Show("There is no room for soil here");

    // Where soil would lie in a cell; null where there is no room for it.
    private Vector3? FindBed(Vector3 cell)
    {
        var soil = Template.Get(hoe_soil!.construction_prefab)!.Prototype.Get<Buildable>()!;
        var (bed, _) = soil.FindAutoPose(cell, Quaternion.Identity);

        // Before a cliff it would climb onto that, out of the hoe's reach.
        return bed.Y < cell.Y + HighestStep && soil.MayStandAt(bed) ? bed : null;
    }

    private static Vector3 CellAt(Vector3 pos) => new(MathF.Round(pos.X), pos.Y, MathF.Round(pos.Z));
}
