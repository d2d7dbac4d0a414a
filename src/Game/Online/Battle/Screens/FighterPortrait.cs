using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Multiplayer;

/// <summary>Takes the local fighter's picture whenever they are dressed anew. At the end of a match they may lie on the ground.</summary>
public class FighterPortrait : Script
{
    private const int Pixels = 320;
    private const float Distance = 3.4f;

    // Clothes are put on in the frames after the record has changed.
    private const int DressingFrames = 4;

    private static readonly Vector3 s_face = new(0, 1.32f, 0);

    private Snapshot? _snapshot;
    private Outfit? _outfit;
    private int _pieces = -1;
    private int _framesToWait;

    public Sprite? Sprite => _snapshot?.Sprite;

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
        if (_framesToWait > 0 && --_framesToWait == 0) Take(_outfit.Transform);
    }

    protected override void OnDestroy() => _snapshot?.Dispose();

    private void Take(Transform body)
    {
        _snapshot ??= new Snapshot("Portrait camera", Pixels);
        var camera = _snapshot.Camera;
        camera.FieldOfView = 23;
        camera.Near = Distance - 1;
        camera.Far = Distance + 1;
        camera.LayerMask = 1 << Layers.Player;
        camera.HasClearGround = true;
        camera.Position = body.Position + s_face + body.Forward * Distance;
        camera.Transform.LookAt(body.Position + s_face);
        _snapshot.Take();
    }
}
