/*
 * Furnishes the studio with the painter, her tools and a kitten, sets the camera before them and
 * opens the menu with a new MaterialManager, which WardrobeScene looks for later.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The menu of the item maker.</summary>
[Scene(SceneNameConfig.ITEM_MAKER_MENU)]
public class ItemMakerMenuScene : Scene
{
    private static readonly Villager s_painter =
        new("female", "F3C6A2", "E9A352", "buns", "overalls", "sneakers", "round_glasses", "paint_brush");

    protected override void Build()
    {
        var room = Studio.AddRoom();
        s_painter.AddTo(room, "pose_002").Rotation = Angles.FromEuler(0, 196, 0);
        Studio.Put(room, "easel", 58, 1.15f, turn: -28);
        Studio.Put(room, "paint_pots", 120, 0.95f);
        // The model and its idle clip both have to exist, because nothing here handles a missing
        // one.
        Ornaments.Play(Studio.Put(room, "kitten", -110, 0.72f, turn: 95), GameModels.Get("kitten")!.FindClip("idle")!);

        Studio.AddCamera(tilt: 9, fieldOfView: 38).Position = new Vector3(-0.55f, 1.45f, -3.9f);
        StudioMenuScreen.Add(Add<MaterialManager>("Material manager"));
    }
}
