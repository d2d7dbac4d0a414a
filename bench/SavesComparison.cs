using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using KorvelEngine;
using Quorrin.Engine;

namespace Quorrin.Bench;

/// <summary>Writes and reads a big saved game, and the same record as JSON.</summary>
public sealed class SavesComparison : Comparison
{
    private const double AimMilliseconds = 100;

    private static readonly JsonSerializerOptions s_json = new()
    {
        IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { UseOwnConstructor } },
    };

    private readonly PlayerData _game = MakeGame();

    public override string Name => "saves";
    public override string Summary => "a saved game with 5,000 filled slots and 5,000 things in the world, beside System.Text.Json";

    // Many, since other programs disturb short measurements.
    public override int Rounds => 15;

    public override void Run(Figures figures)
    {
        App.DataFolder = Path.Combine(Path.GetTempPath(), "quorrin-bench");
        figures.Add("write a save", Time(() => SaveSystem.SaveFile("bench", _game)), "ms", AimMilliseconds);
        figures.Add("read a save", Time(() => SaveSystem.LoadFile("bench")), "ms", AimMilliseconds);
        figures.Add("size of the save", new FileInfo(Path.Combine(App.DataFolder, "bench.farming")).Length / 1024.0, "KB");

        var path = Path.Combine(App.DataFolder, "bench.json");
        figures.Add(
            "write it with System.Text.Json", Time(() => Files.Replace(path, JsonSerializer.SerializeToUtf8Bytes(_game, s_json))), "ms");
        figures.Add(
            "read it with System.Text.Json", Time(() => JsonSerializer.Deserialize<PlayerData>(File.ReadAllBytes(path), s_json)), "ms");
        figures.Add("size as JSON", new FileInfo(path).Length / 1024.0, "KB");
        Directory.Delete(App.DataFolder, recursive: true);
    }

    private static double Time(Action action)
    {
        // The garbage of one measurement is not to slow down the next.
        GC.Collect();
        var watch = Stopwatch.StartNew();
        action();
        return watch.Elapsed.TotalMilliseconds;
    }

    private static PlayerData MakeGame()
    {
        var game = new PlayerData("bench");
        for (var chest = 0; chest < 50; chest++)
        {
            var inventory = game.GetInventoryData(InventoryType.Storage, $"chest_{chest}")!;
            for (var slot = 0; slot < 100; slot++) inventory.AddItemAt("carrot", slot, 20, 239.5f, UniqueID.GenerateUniqueID());
        }

        for (var i = 0; i < 1250; i++)
        {
            var place = new Vector3(i, 0.5f, -i);
            game.AddDroppedItem("egg", "Metaverse", place, 1, 120);
            game.AddConstruction("fence", "Metaverse", place, Quaternion.Identity, 0);
            game.AddPlant("wheat_plant", "Metaverse", place, Quaternion.Identity, 2);
            game.AddSpawnedObject("tree", "Metaverse", place, Quaternion.Identity, 1);
        }

        return game;
    }

    // The constructor that save files are read with; the public ones want arguments that JSON does not have.
    private static void UseOwnConstructor(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        if (type.Type.GetConstructor(BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes) is { } own)
            type.CreateObject = () => own.Invoke(null);
    }
}
