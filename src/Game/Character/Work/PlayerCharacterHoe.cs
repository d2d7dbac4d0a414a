using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Tills the spot that was clicked with a hoe in the hand, or levels the empty soil that lies there.</summary>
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

    public bool IsHoeInHand => _character.EquipData.GetEquippedItemData(EquipSlot.Hand)?.HasGroup(hoe_item) == true;

    public bool CanHoe() => _character.HasEnergy(hoe_energy) && IsHoeInHand;

    protected override void OnCreate() => _character = Get<PlayerCharacter>()!;

    protected override void OnFrame()
    {
        if (!_character.Walk.IsToPlainClick || _character.IsDoingAction() || !_character.Readiness.Can(Deed.Hoe)) return;

        // A click on a path means to walk there, whatever is in the hand.
        var spot = _character.GetAutoMoveTarget();
        if (Vector3.Distance(Position, spot) < hoe_range && Farmland.CanTill(spot)) HoeGroundAuto(spot);
    }

    /// <summary>The bed before somebody. On a slant a plain metre could end in the cell in which they stand.</summary>
    public static Vector3 FindSpotAhead(PlayerCharacter character, float range = 1)
    {
        var facing = character.GetFacing();
        return character.Position + facing * (range / MathF.Max(MathF.Abs(facing.X), MathF.Abs(facing.Z)));
    }

    /// <summary>Hoes the ground that the avatar looks at.</summary>
    public void HoeAhead(float range)
    {
        var spot = FindSpotAhead(_character, range);
        if (!_character.HasEnergy(hoe_energy)) PlayerMessage.Show("You are too tired. Rest a moment.");
        else if (Farmland.CanTill(spot)) HoeGround(spot);
        else PlayerMessage.Show("There is no room for soil here");
    }

    public void HoeGroundAuto(Vector3 pos) => HoeGround(pos);

    /// <summary>Energy and hoe are spent at the end, so giving up costs nothing.</summary>
    public void HoeGround(Vector3 pos)
    {
        if (!CanHoe() || !_character.Readiness.TryBegin(Deed.Hoe) || _character.IsDoingAction()) return;

        var cell = new Vector3(MathF.Round(pos.X), pos.Y, MathF.Round(pos.Z));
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

    private void Till(Vector3 pos)
    {
        var soil = Construction.CreateBuildMode(hoe_soil!, pos);
        var ghost = soil.GetBuildable();
        ghost.StartBuild(_character);
        ghost.SetBuildPosition(pos);

        // All furrows run the same way, wherever the camera looks.
        soil.Rotation = Quaternion.Identity;
        // Before a cliff the ghost climbs onto it, out of the hoe's reach.
        if (ghost.CheckIfCanBuild() && soil.Position.Y < pos.Y + HighestStep)
        {
            ghost.FinishBuild();
            TheLogger.Log($"Player {_character.player_id} hoes a new slot {soil.Name} (UID: {soil.GetUID()}) at position {pos}");
            return;
        }

        soil.Object.DestroyNow();
        TheLogger.Log($"Player {_character.player_id} tries to hoe a new slot but failed");
        PlayerMessage.Show("There is no room for soil here");
    }
}
