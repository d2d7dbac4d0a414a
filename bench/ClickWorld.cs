using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>
/// A scene that is clicked: the avatar, its camera and what lies under the pointer, beside two flat pictures that tell what is seen there.
/// </summary>
internal sealed class ClickWorld : IDisposable
{
    private const float FrameSeconds = 1 / 60f;
    private const int SettleFrames = 70;

    private static readonly Template s_person = new("friend", root => AvatarTemplates.AddPerson(root));

    private readonly HiddenWindow _window;

    /// <param name="window">Its context must not be current: frames are played without drawing.</param>
    /// <param name="player">The account, which is the local player's.</param>
    /// <param name="place">Where they stand.</param>
    public ClickWorld(HiddenWindow window, string player, Vector3 place)
    {
        _window = window;
        Player = AddPerson(place, player);
        PlayerCharacter.SetFirst(Player);
    }

    public PlayerCharacter Player { get; }
    public PlayerControlsMouse Mouse => PlayerControlsMouse.Get()!;
    public Camera Lens => TheCamera.GetCamera()!;

    /// <summary>What hides all that lies behind it.</summary>
    public FlatPicture Solid { get; private set; } = null!;

    /// <summary>What is see-through for a while.</summary>
    public FlatPicture Faded { get; private set; } = null!;

    /// <summary>The game's own dice fall alike in each run: they turn animals and begin their moves.</summary>
    public static void LoadDice() => typeof(Chance).GetField("_random", BindingFlags.Instance | BindingFlags.NonPublic)!
        .SetValue(Chance.Shared, new Random(1));

    /// <summary>Another player, as others see them.</summary>
    public static PlayerCharacter AddFriend(Vector3 place, string name)
    {
        var friend = AddPerson(place, name);
        friend.Enabled = false;
        return friend;
    }

    /// <summary>From now on clicks do nothing: who follows them would walk off, or open a menu.</summary>
    public void IgnoreClicks()
    {
        Mouse.onClick.Clear();
        Mouse.onClickFloor.Clear();
        Mouse.onClickObject.Clear();
        Mouse.onLongClick.Clear();
        Mouse.onHold.Clear();
        Mouse.onRelease.Clear();
    }

    /// <summary>Puts the avatar somewhere and waits until camera, see-through trees and sleeping things have followed.</summary>
    public void StandAt(Vector3 place, int side, float zoom)
    {
        Player.Position = place;
        var camera = TheCamera.Get()!;
        camera.smooth_camera = false;
        camera.current_zoom = zoom;
        for (var turn = 0; turn < side; turn++)
        {
            camera.ChangeRotation(toRight: true);
            while (camera.isAnchorMoving) Play();
        }

        for (var frame = 0; frame < SettleFrames; frame++) Play();
        Time.Scale = 0;
        Player.Position = place with { Y = Player.Position.Y };
        Pose();
        Play();
        Draw();
    }

    /// <summary>Lets time go on.</summary>
    public static void Release() => Time.Scale = 1;

    /// <summary>A frame in which no animal walks off.</summary>
    public static void Play()
    {
        foreach (var animal in Character.GetAll()) animal.StandStill();
        Loop.Frame(FrameSeconds);
    }

    /// <summary>What the mouse is on at a pixel, counted from the bottom left; null for the ground.</summary>
    public Selectable? Point(int x, int y)
    {
        InputFeed.MovePointer(new Vector2(x + 0.5f, y + 0.5f));
        Play();
        return Mouse.GetPointedThing();
    }

    /// <summary>In milliseconds, how long each frame takes to find that while the mouse rests.</summary>
    public double TimeLook()
    {
        var start = Stopwatch.GetTimestamp();
        Mouse.RaycastFloorPos();
        Mouse.RaycastSelectables();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>The same for a finger, which has to be down.</summary>
    public Selectable? Tap(int x, int y)
    {
        InputFeed.MovePointer(new Vector2(x + 0.5f, y + 0.5f));
        InputFeed.Press(Key.Mouse0);
        Play();
        var thing = Mouse.GetPointedThing();
        InputFeed.Release(Key.Mouse0);
        Play();
        return thing;
    }

    public void Draw()
    {
        _window.MakeCurrent();
        Solid ??= new FlatPicture(Window.Width, Window.Height);
        Faded ??= new FlatPicture(Window.Width, Window.Height);
        Solid.Draw(Lens, static shown => !shown.IsFaded && !shown.IsCircling && !IsOwn(shown));
        Faded.Draw(Lens, static shown => shown.IsFaded);
        _window.ReleaseContext();
    }

    /// <summary>For people who doubt the flat pictures.</summary>
    public void Save(string path)
    {
        _window.MakeCurrent();
        using var target = new RenderTarget(Window.Width, Window.Height);
        Lens.Render(target, asOnScreen: true);
        Lens.Render(target, asOnScreen: true);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes($"{path}.png", PictureFile.ToPng(target.ReadPixels()));
        File.WriteAllBytes($"{path}-solid.png", PictureFile.ToPng(Solid.ToPicture()));
        File.WriteAllBytes($"{path}-faded.png", PictureFile.ToPng(Faded.ToPicture()));
        _window.ReleaseContext();
    }

    public void Dispose()
    {
        _window.MakeCurrent();
        Solid?.Dispose();
        Faded?.Dispose();
        _window.ReleaseContext();
        Loop.End();
    }

    private static PlayerCharacter AddPerson(Vector3 place, string name)
    {
        PlayerCharacter person = null!;
        SceneObject.Compose(() =>
        {
            person = s_person.Make(place).Get<PlayerCharacter>()!;
            person.player_id = name;
        });
        return person;
    }

    // All that is up to dice, or to what of the island came first, is the same in each run.
    private static void Pose()
    {
        foreach (var animal in Character.GetAll()) animal.Position = animal.Home;
        foreach (var thing in Craftable.GetAll())
            if (thing is Character or Item) PutOnGround(thing);
        foreach (var fish in Find.All<Leaping>())
        {
            fish.Enabled = false;
            fish.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        }
        foreach (var animator in Find.All<Animator>()) animator.Play(animator.GetState(0).Hash, time: 0);
        foreach (var animal in Character.GetAll())
        {
            animal.Rotation = Angles.FromEuler(0, 37 * animal.Home.X + 91 * animal.Home.Z, 0);
            if (animal.GetBelow<Animator>() is { Plan: { } plan } body) body.Play(plan.Layers[0].States[0].Hash, time: 0);
        }
    }

    private static void PutOnGround(Craftable thing)
    {
        var above = thing.Position + 2 * Vector3.UnitY;
        if (Physics.Ray(above, -Vector3.UnitY, out var ground, 4, Layers.Ground)) thing.Position = ground.Point;
    }

    private static bool IsOwn(Shown shown) => shown.Thing != null && shown.Thing.IsOwnAvatar();
}
