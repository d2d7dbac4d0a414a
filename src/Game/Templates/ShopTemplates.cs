/*
 * Builds each shop with its keeper, either as an open stall or as a building with a room inside.
 * AddShop decides by whether the data names an interior. A stall gets its keeper outside, and a
 * click on the stall counts for the keeper. For a room, AddInterior makes the room, its keeper and
 * a fade, ties them together in a ShopHandler, and gives that handler to both doors, one leading
 * in and one leading out.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;
using Quorrin.Maths;
using static KorvelEngine.Usables;

namespace KorvelEngine;

/// <summary>The stalls and shops of <c>shops.json</c>, each with its keeper. The catalogue gives the building its body.</summary>
[Templates]
public static class ShopTemplates
{
    /// <summary>
    /// Measured from the shop's root. The room uses its X as well, so people come in and go out on
    /// the same side.
    /// </summary>
    private static readonly Vector3 s_door = new(-0.9f, 0, 1.85f);
    private static readonly Bounds s_room = new(new(-3.5f, 0, -2.5f), new(3.5f, 2.6f, 2.5f));

    // Without light and shade it is the same at every hour, like that around the rooms of the map editor.
    private static readonly Material s_backdrop = new("Shop backdrop", MaterialKind.Picture);

    static ShopTemplates()
    {
        // One material serves the backdrops of all shops, so it is set up here once.
        s_backdrop.SetBlendMode(BlendMode.Fade);
        foreach (var shop in GameContent.Get().Shops) _ = new Template(shop.id, root => AddShop(root, shop));
    }

    private static void AddShop(SceneObject root, ShopData data)
    {
        Ornaments.Add(AddLooks(root, data.model));
        if (data.interior != "")
        {
            AddInterior(root, data);
            return;
        }

        // A click on the counter or the awning is meant for the keeper.
        AddKeeper(root, data, new Vector3(0.85f, 0, 1.05f)).Get<Selectable>()!.place = root;
    }

    private static SceneObject AddKeeper(SceneObject parent, ShopData data, Vector3 place)
    {
        var keeper = AddSpot(parent, "Keeper", place);
        AddPost(keeper, 0.3f, 1.1f);
        // The looks need at least three entries: build, skin and hair, with clothes after them.
        // Five entries give two pieces of clothing. With fewer than three no villager is drawn,
        // but the keeper can still be clicked.
        if (GameModels.Has(data.model) && data.keeper_looks is [var build, var skin, var hair, .. var wears])
            new Villager(build, skin, hair, [.. wears]).AddTo(keeper, "idle");

        // Seen from here, the keeper stands left of the shop's window.
        var view = AddSpot(keeper, "View", new Vector3(0.15f, 1.25f, 3.1f)).Transform;
        // AddSpot takes only a yaw, so the tilt is set afterwards. The view is 3.1 in front of the
        // keeper, and 204 degrees turn it back towards the shop.
        view.LocalRotation = Angles.FromEuler(4, 204, 0);

        AddSelectable(keeper, data.keeper, data.title, 1.6f).actions = [new ActionShop()];
        keeper.Add<ShopNPC>(npc =>
        {
            npc.title = data.title;
            npc.greeting = data.greeting;
            npc.items = data.items;
            npc.sell_group = data.sell_group;
            npc.view = view;
        });
        return keeper;
    }

    private static void AddInterior(SceneObject root, ShopData data)
    {
        var room = AddSpot(root, "Inside", Vector3.UnitY * ShopHandler.RoomHeight);
        AddRoom(room, data);
        AddKeeper(room, data, new Vector3(1.2f, 0, -0.5f));

        // Must exist before the doors, which both point to it.
        var handler = root.Add<ShopHandler>(shop =>
        {
            shop.Inside = room;
            shop.EffectImage = AddFade(root);
            // Arrivals stand at 1.3 and face into the room, clear of the way out, whose area
            // begins at 2.2 - 0.4 = 1.8.
            shop.PointToGetIn = AddSpot(room, "Arrival", new Vector3(s_door.X, 0, 1.3f), 180).Transform;
            // Lies at 1.85 + 1.5 = 3.35, beyond the outer door's area, which ends at 2.95.
            shop.PointToGetOut = AddSpot(root, "Doorstep", s_door + new Vector3(0, 0, 1.5f)).Transform;
        });
        AddDoor(AddSpot(root, "Shop door", s_door), data, handler, TeleType.In, new Bounds(new(-0.7f, 0, -0.1f), new(0.7f, 2, 1.1f)));
        AddDoor(AddSpot(room, "Way out", new Vector3(s_door.X, 0, 2.2f)), data, handler, TeleType.Out,
            new Bounds(new(-0.7f, 0, -0.4f), new(0.7f, 0.3f, 0.5f)));
        room.SetActive(false);
    }

    private static void AddRoom(SceneObject room, ShopData data)
    {
        var looks = AddLooks(room, data.interior);
        Ornaments.Add(looks);
        var backdrop = looks.FindChild("Backdrop")!.Get<MeshRenderer>()!;
        backdrop.Material = s_backdrop;
        backdrop.CastsShadows = false;

        var (min, max) = s_room;
        // One unit thick, with its top at floor height.
        AddBox(new SceneObject("Ground", room) { Layer = Layers.Structure }, new Bounds(min with { Y = -1 }, max with { Y = 0 }));
        AddBox(new SceneObject("Counter", room), new Bounds(new(-2.4f, 0, -1.2f), new(0.5f, 0.8f, -0.5f)));

        // The walls are solid outwards from the room's edge, but this one also reaches half a unit
        // inwards, from -3.5 to -2.
        AddWall(looks, "Back wall", new Bounds(min - Vector3.UnitZ, new(max.X, max.Y, min.Z + 0.5f)));
        AddWall(looks, "Left wall", new Bounds(min - Vector3.UnitX, max with { X = min.X }));
        AddWall(looks, "Right wall", new Bounds(min with { X = max.X }, max + Vector3.UnitX));

        // No part of the model stands here, so an object of its own keeps people from walking out
        // of the picture.
        var front = new SceneObject("Open side", room) { Layer = Layers.Wall };
        AddBox(front, new Bounds(min with { Z = max.Z }, max + Vector3.UnitZ));
    }

    // On the layer of houses, so that it fades when the camera is turned behind it.
    private static void AddWall(SceneObject looks, string part, Bounds body)
    {
        var wall = looks.FindChild(part);
        // An interior may lack a wall; then it gets no body for it either.
        if (wall == null) return;

        wall.Layer = Layers.Structure;
        AddBox(wall, body);
    }

    private static void AddDoor(SceneObject door, ShopData data, ShopHandler handler, TeleType way, Bounds area)
    {
        AddBox(door, area, isTrigger: true);
        var thing = AddSelectable(door, data.title, "", 1f);
        thing.type = SelectableType.InteractBound;
        thing.actions = [new ActionGoToShop { title = way == TeleType.In ? "Go in" : "Go out" }];
        door.Add<GetInsideManager>(manager =>
        {
            manager.teleType = way;
            manager.shop = handler;
        });
    }

    private static Widget AddFade(SceneObject root)
    {
        var canvas = new SceneObject("Fade", root) { Layer = Layers.UI }.Add<Canvas>();
        canvas.Order = 10;
        canvas.AddWidget<Panel>("Black").Fill().Look = new Look(Color.Black, default, 0);
        // Starts switched off, so the black covers nothing until it is wanted.
        canvas.Object.SetActive(false);
        return canvas;
    }
}
