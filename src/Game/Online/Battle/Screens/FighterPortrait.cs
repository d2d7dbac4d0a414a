using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Multiplayer;

/// <summary>
/// Takes the local fighter's pictures for both ends of a match whenever they are dressed anew. At the end they may lie on the ground.
/// </summary>
public class FighterPortrait : Script
{
    private const int Pixels = 320;
    private const float Distance = 3.4f;

    // Clothes are put on in the frames after the record has changed.
    private const int DressingFrames = 4;

    private static readonly Vector3 s_face = new(0, 1.32f, 0);

    private Snapshot? _happy, _sad;
    private Outfit? _outfit;
    private int _pieces = -1;
    private int _framesToWait;

    public Sprite? PictureOf(bool isWinner) => (isWinner ? _happy : _sad)?.Sprite;

    protected override void OnCreate() => EventBus.Listen<PlayerSpawnedEvent>(this, spawned =>
    {
        if (!spawned.isLocalPlayer) return;

        // On a layer of their own, or an opponent who stands close would be in the picture.
        _outfit = spawned.newlySpawnedPlayer.GetBelow<Outfit>()!;
        _outfit.Object.SetLayerOfAll(Layers.Player);
    });

    protected override void OnFrame()
    {
        if (_outfit == null) return;

        if (_outfit.ShownItems.Count != _pieces || _framesToWait > 0 && !BattleEffects.IsInView(_outfit.Position))
            _framesToWait = DressingFrames;
        _pieces = _outfit.ShownItems.Count;
        if (_framesToWait > 0 && --_framesToWait == 0) TakePictures(_outfit);
    }

    protected override void OnDestroy()
    {
        _happy?.Dispose();
        _sad?.Dispose();
    }

    private void TakePictures(Outfit outfit)
    {
        var face = outfit.GetBelow<AvatarFace>()!;
        var mood = face.Mood;
        face.Show("Happy");
        Take(_happy ??= new Snapshot("Winner's camera", Pixels), outfit.Transform);
        face.Show("Sad");
        Take(_sad ??= new Snapshot("Loser's camera", Pixels), outfit.Transform);
        face.Show(mood);
    }

    private static void Take(Snapshot snapshot, Transform body)
    {
        var camera = snapshot.Camera;
        camera.FieldOfView = 23;
        camera.Near = Distance - 1;
        camera.Far = Distance + 1;
        camera.LayerMask = 1 << Layers.Player;
        camera.HasClearGround = true;
        camera.Position = body.Position + s_face + body.Forward * Distance;
        camera.Transform.LookAt(body.Position + s_face);
        snapshot.Take();
    }
}
