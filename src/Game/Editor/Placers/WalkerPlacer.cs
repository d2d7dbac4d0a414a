/*
 * Starts a walk on foot: each late frame PlacePlayer waits for a click on a permitted spot, makes
 * the avatar there, registers it as the first player and hands the view from the editor's camera
 * to the player's. Outside a room the map window is also rebuilt around the avatar. DestroyPlayer
 * removes the avatar only; it leaves cameras and cursor as they are.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Puts an avatar where the player clicks, to try the island or a room on foot.</summary>
public class WalkerPlacer : PlayerPlacer
{
    // Without paths: a street is where most walks begin.
    private const int Mask = Layers.Ground & ~(1 << Layers.Paths) | 1 << Layers.Water;

    public FollowTime cursor = null!;
    public Template avatar = null!;
    public SceneObject playerCamera = null!, mapEditorCamera = null!;

    protected override void OnLateFrame() => PlacePlayer();

    public void PlacePlayer()
    {
        // The click is tested first, so that a refusal message is sent only for a click and not on
        // every frame.
        if (!cursor.IsClicked || !PlacementCheck()) return;

        SceneObject.Compose(() =>
        {
            player = avatar.Make(Position + Vector3.UnitY * 0.05f);
            player.Get<PlayerCharacter>()!.player_id = mg.Streamer.Account ?? PlayerCharacter.NoAccount;
        });
        PlayerCharacter.SetFirst(player!.Get<PlayerCharacter>()!);
        if (!InfoHolder.isInteriorMode)
        {
            mg.SetCenterObject(player);
            mg.RebuildWindow(MakeGrid.PlayerRange);
        }

        mapEditorCamera.SetActive(false);
        playerCamera.SetActive(true);
        var follow = playerCamera.Get<TheCamera>()!;
        follow.follow_target = player;
        follow.MoveToTarget(Position);
        cursor.Object.SetActive(false);
    }

    public bool PlacementCheck()
    {
        // The ray starts 10 above the spot and is 100 long, so it reaches 90 below it. Hitting
        // nothing in the mask counts as permitted.
        if (InfoHolder.loading || !Physics.Ray(Position + Vector3.UnitY * 10, -Vector3.UnitY, out var hit, 100, Mask)) return true;

        var refusal = hit.Layer switch
        {
            Layers.Water => ObjectPlacer.NearWater,
            Layers.Structure => ObjectPlacer.NearStructure,
            _ => null,
        };
        if (refusal != null) ControlManager.current.SendPlayerMessage(refusal);
        return refusal == null;
    }

    public void DestroyPlayer()
    {
        if (player != null) player.Destroy();
        player = null;
    }
}
