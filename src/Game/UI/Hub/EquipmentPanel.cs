using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.UI;

/// <summary>The backpack in the world. While it is open the avatar takes no orders, and the camera looks it in the face.</summary>
public class EquipmentPanel : Script
{
    public Backpack Screen = null!;

    /// <summary>The display, which makes room for it.</summary>
    public UIPanel OuterMenu = null!;

    // They would walk through between the camera and the avatar.
    private const int Passers = 1 << Layers.Folk | 1 << Layers.Creature;

    private PlayerCharacter? _character;
    private Vector3 _facingBefore;

    public bool IsOpen => Screen.IsOpen;

    public ItemSlotPanel? GetCurrentActivePanel() => Screen.currentActivePanel;

    protected override void OnCreate()
    {
        Screen.BackWanted.Add(this, OnBackButtonClick);
        StartRoutine(LoadAccount);
    }

    public void Open()
    {
        _character = PlayerCharacter.GetFirst();
        if (IsOpen || _character == null) return;

        Log.Info($"IDDDD = {_character.player_id}");
        OuterMenu.Hide();
        Screen.Open(_character);
        Pose(_character, isPosing: true);
    }

    public void OnBackButtonClick()
    {
        if (!IsOpen) return;

        Screen.Close();
        OuterMenu.Show();
        if (_character != null) Pose(_character, isPosing: false);
    }

    public void OnLogoutButtonClick() => Leaving.SignOut();

    private async Task LoadAccount()
    {
        var (account, error) = await SingletonMasterClient.Account();
        if (MasterServerError.IsRefusal(error)) OnLogoutButtonClick();
        if (account is not { id: { Length: > 0 } id }) return;

        Screen.Account.Show(account);
        await ServerInventory.Sync(id);
    }

    private void Pose(PlayerCharacter player, bool isPosing)
    {
        if (isPosing) player.DisableControls(this);
        else player.EnableControls(this);
        if (player.character_light != null) player.character_light.SetActive(isPosing);

        var camera = TheCamera.Get();
        if (camera == null || player.equipment_camera == null) return;

        if (isPosing)
        {
            // Towards the camera, where the view is free; ahead there may be the board that was just read.
            player.StopMove();
            _facingBefore = player.GetFacing();
            player.FaceTorward(camera.Position);
            player.Rotation = Angles.Look(player.GetFacing());
            camera.GetCam()!.LayerMask &= ~(player.GetMount() == null ? Passers : 1 << Layers.Folk);
            camera.GetCam()!.ClearWayTo = player.Position + Vector3.UnitY * AvatarSize.Chest;
            camera.DisableFollow();
            camera.SetToTarget(player.equipment_camera, true);
        }
        else
        {
            player.FaceTorward(player.Position + _facingBefore);
            camera.GetCam()!.LayerMask |= Passers;
            camera.GetCam()!.ClearWayTo = null;
            camera.RestoreDefaultTarget(true);
            camera.EnableFollow();
        }
    }
}
