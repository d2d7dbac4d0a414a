using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Bench;

/// <summary>
/// Whether a click takes what the picture shows at its pixel: 5,000 random ones from a hundred places of the island.
/// </summary>
public sealed class ClicksComparison : Comparison
{
    private const int Places = 100, PixelsEach = 50;
    private const int Width = 1280, Height = 720;

    // Names a folder for the flat pictures and the real ones.
    private const string PicturesVariable = "QUORRIN_CLICKS_PICTURES";

    private static readonly string[] s_tools = ["", "hoe", "watering_can", "axe", "fishing_rod"];

    private const int FarmRows = 6;

    private static readonly Vector2 s_farm = new(93, 15);
    private static readonly string[] s_crops = ["carrot_plant", "", "tomato_plant", "wheat_plant", "", "cabbage_plant", "pumpkin_plant"];
    private static readonly string[] s_built = ["chest", "campfire", "workbench", "fence", "fence", "gate", "lamp", "cooking_pot"];

    // Mostly the usual distance.
    private static readonly float[] s_zooms = [0, 0, 0.3f, 0, -0.4f];

    // Where players go: x and z. Only on the first ones do friends stand, since on the hill they are pushed about.
    private const int FlatSpots = 16;
    private static readonly Vector2[] s_spots =
    [
        new(60.5f, 38), new(60, 26), new(63, 47), new(70, 47), new(75, 50), new(80, 50), new(88, 43), new(92, 52), new(86, 60), new(50, 49),
        new(45, 50), new(38, 48), new(30, 48), new(26, 42), new(18, 46), new(44, 42), new(62, 62), new(60, 73), new(70, 64), new(102, 70),
        new(60, 18), new(46, 14), new(72, 21), new(96, 13), new(96, 21),
    ];

    public override string Name => "clicks";
    public override string Summary => "how often a click takes what the picture shows (needs a display)";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        if (!HiddenWindow.TryOpen(Width, Height, out var window, out var reason)) throw new InvalidOperationException(reason);

        window.ReleaseContext();
        var master = new BenchMaster();
        master.SignIn("clicker");
        Window.Size = new Vector2(Width, Height);
        var world = Arrive(window);
        var report = new ClickReport();
        var looks = new List<double>();
        for (var number = 0; number < Places; number++)
        {
            // One of its own, or a difference at one place would change all that follow.
            var chance = new Chance(seed: number);
            var place = FindFreePlace(s_spots[number % s_spots.Length], chance);
            Hold(world.Player, s_tools[number % s_tools.Length]);
            world.StandAt(place, side: number % 3 == 0 ? 1 : 0, s_zooms[number / 2 % s_zooms.Length]);
            if (Environment.GetEnvironmentVariable(PicturesVariable) is { } folder) world.Save(Path.Combine(folder, $"{number}"));
            for (var i = 0; i < PixelsEach; i++)
            {
                report.Add(new ClickTrial(world, chance));
                looks.Add(world.TimeLook());
            }

            ClickWorld.Release();
        }

        report.Print(Console.Out, figures);
        figures.Add("the part of a frame that looks under the mouse", Figures.MedianOf(looks), "ms");
        figures.Add("the same for the slowest of a hundred", looks.Order().ElementAt(looks.Count * 99 / 100), "ms");
        world.Dispose();

        master.SignIn("gardener");
        Window.Size = new Vector2(Width, Height);
        ClickTable.Print(Console.Out, window);
    }

    private static ClickWorld Arrive(HiddenWindow window)
    {
        // No animal sets off while the island comes, which takes longer in one run than in the next.
        Time.Scale = 0;
        ClickWorld.LoadDice();
        SceneObject.Compose(() =>
        {
            HomesteadComparison.AddRules();
            Outdoors.Add(hour: 10).AddLightManager();
            Island.Add();
            ControlTemplates.Controls.Make();
            ControlTemplates.FollowCamera.Make();
            WorldInterface.AddTo(new SceneObject("Interface"));
        });
        var world = new ClickWorld(window, "clicker", new Vector3(60.5f, 0, 38));
        BenchMaster.PlayUntil(() => Island.IsWhole);
        ClickWorld.Release();
        ClickWorld.LoadDice();
        world.IgnoreClicks();
        AddFarm();
        var chance = new Chance(seed: 78);
        foreach (var (number, spot) in s_spots.Take(FlatSpots).Index())
            if (number % 2 == 0) ClickWorld.AddFriend(FindFreePlace(spot, chance), $"friend{number}");
        return world;
    }

    /// <summary>What players build and sow: rows of beds, some bare, some with crops of each age, and what stands beside them.</summary>
    private static void AddFarm()
    {
        var soil = ConstructionData.Get("soil")!;
        for (var i = 0; i < FarmRows * FarmRows; i++)
        {
            var place = Island.OnGround(new Vector3(s_farm.X + i % FarmRows, 0, s_farm.Y + i / FarmRows));
            Construction.Create(soil, place);
            var plant = PlantData.Get(s_crops[i % s_crops.Length]);
            if (plant != null) Plant.Create(plant, place, i / s_crops.Length % plant.growth_stage_prefabs.Count);
        }

        foreach (var (number, name) in s_built.Index())
        {
            var place = new Vector3(s_farm.X + number * 2 - 5, 0, s_farm.Y + FarmRows + 2);
            Construction.Create(ConstructionData.Get(name)!, Island.OnGround(place));
        }
    }

    private static void Hold(PlayerCharacter player, string tool)
    {
        player.EquipData.UnequipItem(EquipSlot.Hand);
        if (tool != "") player.EquipData.EquipItem(EquipSlot.Hand, tool, 1000, tool);
    }

    /// <summary>Some metres from a spot, where nothing is in the avatar's way.</summary>
    private static Vector3 FindFreePlace(Vector2 spot, Chance chance)
    {
        var around = new List<Collider>();
        while (true)
        {
            var aside = chance.InCircle() * 6;
            var place = Island.OnGround(new Vector3(spot.X + aside.X, 0, spot.Y + aside.Y));
            if (MakeGrid.current!.GetCellAt(place) is not { IsOpenWater: false }) continue;

            Physics.OverlapBox(place + Vector3.UnitY, new Vector3(0.4f, 0.6f, 0.4f), Quaternion.Identity, around, Layers.AllMask);
            if (around.TrueForAll(static collider => collider.IsTrigger || IsAlive(collider))) return place;
        }
    }

    private static bool IsAlive(Collider collider) => collider.Object.Layer is Layers.Player or Layers.Creature;
}
