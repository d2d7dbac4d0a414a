using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>
/// How easy each kind of thing is to hit, alone on an open lawn and seen from the usual distance: on how many pixels it is drawn, and on
/// how many a mouse and a finger take it. Then how many of a hundred presses that are aimed at its picture take it, since hands are not
/// exact. A line for each kind, sorted by name, so that two runs can be compared with diff.
/// </summary>
internal static class ClickTable
{
    // Only each fourth pixel is clicked, across and up.
    private const int Step = 4;

    // Pixels around the picture in which a click might still take it.
    private const int Around = 48;

    // Pixels by which a press misses the point that it is aimed at.
    private const int MouseError = 8, FingerError = 24;

    private static readonly Vector3 s_spot = new(1.5f, 0, 3.5f);

    public static void Print(TextWriter output, HiddenWindow window)
    {
        var world = Arrive(window);
        output.WriteLine($"How easy each kind is to hit alone on a lawn, in pixels of a grid of {Step}:");
        output.WriteLine($"  {"",-28} picture  mouse finger   aimed by mouse, finger");
        foreach (var (name, make) in ListKinds().OrderBy(kind => kind.Name, StringComparer.Ordinal))
        {
            ClickWorld.LoadDice();
            var made = make(s_spot);
            world.StandAt(Vector3.Zero, side: 0, zoom: 0);
            var area = FindArea(world, made);
            var picture = FindPixels(area, (x, y) => world.Solid[x, y]?.Root, made);
            var byMouse = FindPixels(area, (x, y) => RootOf(world.Point(x, y)), made);
            App.IsMobile = true;
            var byFinger = FindPixels(area, (x, y) => RootOf(world.Tap(x, y)), made);
            App.IsMobile = false;
            output.WriteLine(
                $"  {name,-28} {picture.Count,7} {byMouse.Count,6} {byFinger.Count,6} {FindShare(picture, byMouse, MouseError),10:0} %"
                + $" {FindShare(picture, byFinger, FingerError),5:0} %");
            made.DestroyNow();
            ClickWorld.Release();
        }

        world.Dispose();
    }

    private static ClickWorld Arrive(HiddenWindow window)
    {
        new SceneObject("Rules").Add<TheGameplay>().isMetaverseScene = true;
        new SceneObject("Data").Add<TheData>();
        new SceneObject("Game").Add<TheGame>();
        ControlTemplates.Controls.Make();
        ControlTemplates.FollowCamera.Make();
        var lawn = new SceneObject("Lawn") { Layer = Layers.Floor };
        lawn.Add<BoxCollider>(box =>
        {
            box.Size = new Vector3(200, 1, 200);
            box.Center = -Vector3.UnitY / 2;
        });
        var world = new ClickWorld(window, "gardener", Vector3.Zero);
        ClickWorld.Play();
        world.IgnoreClicks();
        return world;
    }

    /// <summary>All that content defines and that can stand in the world, but for items, of which one stands for all.</summary>
    private static IEnumerable<(string Name, Func<Vector3, SceneObject> Make)> ListKinds()
    {
        var content = GameContent.Get();
        var templates = content.Spawns.Select(resource => (resource.id, resource.prefab))
            .Concat(content.Sources.Select(source => (source.id, source.id)))
            .Concat(content.Constructions.Select(construction => (construction.id, construction.construction_prefab)))
            .Concat(content.Plants.Select(plant => (plant.id, plant.growth_stage_prefabs[^1])))
            .Concat(content.Characters.Select(animal => (animal.id, animal.character_prefab)))
            .Concat(content.Shops.Select(shop => (shop.id, shop.id)))
            .Concat(content.Notices.Select(notice => (notice.id, notice.id)))
            .Append(("wood", "wood"));
        foreach (var (name, template) in templates)
            yield return (name, place => Template.Get(template)!.Make(place, Angles.FromEuler(0, 180, 0)));
        yield return ("person", static place => ClickWorld.AddFriend(place, "friend").Object);
    }

    private static Rect FindArea(ClickWorld world, SceneObject made)
    {
        var area = new Rect();
        for (var y = 0; y < world.Solid.Height; y += Step)
            for (var x = 0; x < world.Solid.Width; x += Step)
                if (world.Solid[x, y]?.Root == made) area = area.With(new Rect(x, y, 1, 1));
        return area.Grown(Around).Within(new Rect(0, 0, world.Solid.Width, world.Solid.Height));
    }

    private static SceneObject? RootOf(Selectable? thing) => thing != null ? thing.Object.Root : null;

    private static HashSet<(int X, int Y)> FindPixels(Rect area, Func<int, int, SceneObject?> look, SceneObject made)
    {
        var found = new HashSet<(int X, int Y)>();
        for (var y = (int)area.Y / Step * Step; y < area.Bottom; y += Step)
            for (var x = (int)area.X / Step * Step; x < area.Right; x += Step)
                if (look(x, y) == made) found.Add((x, y));
        return found;
    }

    private static double FindShare(HashSet<(int X, int Y)> picture, HashSet<(int X, int Y)> taken, int error)
    {
        var presses = 0;
        var hits = 0;
        foreach (var (x, y) in picture)
            for (var dx = -error; dx <= error; dx += Step)
                for (var dy = -error; dy <= error; dy += Step)
                {
                    if (dx * dx + dy * dy > error * error) continue;

                    presses++;
                    if (taken.Contains((x + dx, y + dy))) hits++;
                }
        return 100.0 * hits / Math.Max(presses, 1);
    }
}
