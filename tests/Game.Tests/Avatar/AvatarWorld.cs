using System.Numerics;
using KorvelEngine;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Avatar;

/// <summary>
/// A flat meadow with the real avatar, controls and camera, and no network. Ana stands in the middle and is the local player.
/// </summary>
public class AvatarWorld : TestWorld
{
    private static readonly Template s_person = new("test person", root => AvatarTemplates.AddPerson(root));

    /// <param name="rules">Changes the switches of the scene, which are those of the shared world.</param>
    public AvatarWorld(Action<TheGameplay>? rules = null)
    {
        GameModels.OpenWorks();
        new SceneObject("Switches").Add<TheGameplay>(all =>
        {
            all.isMetaverseScene = true;
            all.dropItemActionEnabled = true;
            rules?.Invoke(all);
        });
        Add<TheData>();
        Game = Add<TheGame>();
        ControlTemplates.Controls.Make();
        Camera = ControlTemplates.FollowCamera.Make().Get<TheCamera>()!;
        AddBlock(new Vector3(0, -0.5f, 0), new Vector3(200, 1, 200), Layers.Floor);

        Player = AddPlayer(Vector3.Zero, "ana");
        PlayerCharacter.SetFirst(Player);
        Play(0.1f);
    }

    public TheGame Game { get; }
    public TheCamera Camera { get; }
    public PlayerCharacter Player { get; }

    public PlayerCharacter AddPlayer(Vector3 at, string id)
    {
        PlayerCharacter player = null!;
        SceneObject.Compose(() =>
        {
            player = s_person.Make(at).Get<PlayerCharacter>()!;
            player.player_id = id;
        });
        return player;
    }

    public SceneObject AddBlock(Vector3 centre, Vector3 size, int layer = Layers.Default, Vector3 turn = default)
    {
        var block = Add<BoxCollider>(centre, "Block");
        block.Size = size;
        block.Object.Layer = layer;
        block.Rotation = Angles.FromEuler(turn);
        return block.Object;
    }

    /// <summary>Something of a person's size that can be clicked.</summary>
    public Selectable AddThing(Vector3 at, params SAction[] actions)
    {
        var box = Add<BoxCollider>(at, "Thing");
        box.Size = new Vector3(0.8f, 1.4f, 0.8f);
        box.Center = new Vector3(0, 0.7f, 0);
        return box.Object.Add<Selectable>(thing => thing.actions = [.. actions]);
    }

    /// <summary>Moves the pointer to where a point of the world is seen, and plays a frame.</summary>
    public void PointAt(Vector3 point)
    {
        var pixel = Camera.GetCam()!.ToScreen(point);
        InputFeed.MovePointer(new Vector2(pixel.X, pixel.Y));
        Frame();
    }

    public void Click(Vector3 point)
    {
        PointAt(point);
        Tap(Key.Mouse0);
    }

    public void Tap(Key key) => Hold(key, 1 / 60f);

    public void Hold(Key key, float seconds)
    {
        InputFeed.Press(key);
        Play(seconds);
        InputFeed.Release(key);
        Frame();
    }
}
