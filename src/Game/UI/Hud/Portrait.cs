using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Head and shoulders of the player's own avatar in a disc, taken anew whenever it is dressed otherwise.</summary>
public class Portrait : Script
{
    private const int Pixels = 160;
    private const float Distance = 2.5f;

    // Clothes are put on in the frames after the record has changed.
    private const int DressingFrames = 3;

    // Nearer people would be in the picture.
    private const float RoomAround = 1f;

    private static readonly Vector3 s_face = new(0, 1.09f, 0);

    private static int s_lastOutfit;

    private Snapshot? _snapshot;
    private Sprite? _copy;
    private InventoryData? _worn;
    private int _outfit, _framesToWait;

    /// <summary>The one that was taken last, for scenes without an avatar.</summary>
    public static Sprite? Last { get; private set; }

    public static Panel AddTo(Widget parent, float size, float rim = 4)
    {
        var disc = parent.AddWidget<Panel>("Portrait").Sized(size, size);
        disc.Look = new Look(Color.White, default, 0);
        disc.Corner = size / 2;
        var sky = disc.AddWidget<Panel>("Sky").Fill(rim);
        sky.Look = new Look(Palette.PortraitSky, default, 0);
        sky.Corner = size / 2 - rim;
        var face = sky.AddWidget<Image>("Face").Fill();
        face.Corner = sky.Corner;
        face.Object.Add<Portrait>();
        return disc;
    }

    /// <summary>For <see cref="IslandWarmUp"/>.</summary>
    public static void WarmUp()
    {
        using var snapshot = new Snapshot("Portrait camera", Pixels);
        LookAt(snapshot.Camera, Vector3.Zero, Vector3.UnitZ);
        snapshot.WarmUp();
    }

    protected override void OnFrame()
    {
        var player = PlayerUI.FindLocalPlayer();
        if (player == null || !player.HasAccount) return;

        var outfit = OutfitOf(_worn ??= player.EquipData);
        if (outfit != _outfit)
        {
            _outfit = outfit;
            _framesToWait = DressingFrames;
            if (outfit == s_lastOutfit) ShowLast();
        }
        else if (_framesToWait > 0 && IsPosing(player) && --_framesToWait == 0) Take(player.GetBelow<Animator>()!);
    }

    protected override void OnDestroy()
    {
        _snapshot?.Dispose();
        _copy?.Texture.Dispose();
    }

    // Another display has taken it already, and the player may not pose for a while.
    private void ShowLast()
    {
        if (Last?.Texture.Picture is not { } picture) return;

        _framesToWait = 0;
        _copy?.Texture.Dispose();
        _copy = new Sprite(new Texture(picture.Copy()));
        Show(_copy);
    }

    // Nobody wants to be remembered blinking, or behind a friend's face.
    private static bool IsPosing(PlayerCharacter player) =>
        (!player.GetBelow<AvatarFace>().IsAlive(out var face) || face.Mood == AvatarFace.Usual)
        && !IsCrowded(player) && !(player.Get<CharacterOptimization>().IsAlive(out var looks) && looks.IsSwitchedOff);

    private static bool IsCrowded(PlayerCharacter player) =>
        PlayerCharacter.GetAll().Exists(other => other != player && Vector3.Distance(other.Position, player.Position) < RoomAround);

    private static int OutfitOf(InventoryData worn)
    {
        var outfit = worn.uid.GetHashCode();
        foreach (var (slot, entry) in worn.items) outfit ^= HashCode.Combine(slot, entry.item_id);
        return outfit;
    }

    // By the model, which sinks into water and rises onto a saddle.
    private void Take(Animator avatar)
    {
        _snapshot ??= new Snapshot("Portrait camera", Pixels);
        LookAt(_snapshot.Camera, avatar.Position + s_face, avatar.Transform.Forward);
        avatar.RunAtRest(_snapshot.Take);
        Last?.Texture.Dispose();
        Last = new Sprite(new Texture(_snapshot.Sprite.Texture.Picture!.Copy()));
        s_lastOutfit = _outfit;
        Show(_snapshot.Sprite);
    }

    private static void LookAt(Camera camera, Vector3 face, Vector3 forward)
    {
        camera.FieldOfView = 21;
        camera.FocusDistance = Distance;
        camera.Near = Distance - 0.7f;
        camera.Far = Distance + 0.7f;
        camera.LayerMask = 1 << Layers.Player;
        camera.HasClearGround = true;
        camera.Position = face + forward * Distance;
        camera.Transform.LookAt(face);
    }

    private void Show(Sprite portrait)
    {
        var image = Get<Image>()!;
        image.Sprite = portrait;
        image.Repaint();
    }
}
