using System.Numerics;
using System.Runtime.CompilerServices;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>A patch of tilled ground. It stays wet until the plant on it has used the water up.</summary>
public class Soil : Script
{
    public MeshRenderer? mesh;
    public Material? watered_mat;

    private static readonly List<Soil> s_soilList = Statics.List<Soil>();

    // By its cell, for feet, which ask in each frame.
    private static readonly Dictionary<(int, int), Soil> s_beds = Statics.Map<(int, int), Soil>();

    private UniqueID _uniqueId = null!;
    private Material? _originalMat;
    private Plant? _plant;
    private bool _isCleared;
    private (int, int) _cell;
    private SlowTimer _updateTimer = SlowTimer.Start();

    /// <summary>Nothing grows there.</summary>
    public bool IsEmpty => _plant == null;

    public static List<Soil> GetAll() => s_soilList;

    public static Soil? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_soilList, range, pos, Measure);

    /// <summary>How much higher than the floor the bed on it is. 0 without a bed, and in a field, which is as high.</summary>
    internal static float GetRiseAt(Vector3 floor)
    {
        if (s_beds.Count == 0 || !s_beds.TryGetValue(CellOf(floor), out var bed)) return 0;

        return Math.Clamp(bed.Position.Y + CoverHeights.Of(GroundCover.Soil) - floor.Y, 0, CoverHeights.Of(GroundCover.Soil));
    }

    public string GetSubUID(string tag) => _uniqueId.GetSubUID(tag);

    public bool IsWatered() => PlayerData.LoadLast().GetCustomInt(GetSubUID("water")) > 0;

    protected override void OnCreate()
    {
        s_soilList.Add(this);
        _uniqueId = Get<UniqueID>()!;
        if (mesh != null) _originalMat = mesh.Material;
        if (Get<Selectable>().IsAlive(out var thing)) thing.onDestroy.Add(OnRemoved);
        if (Get<Buildable>().IsAlive(out var ghost)) ghost.onBuild.Add(OnTilled);
    }

    protected override void OnFirstFrame()
    {
        ShowWater();
        TakeCell();
    }

    protected override void OnFrame()
    {
        if (!_updateTimer.Tick()) return;

        if (!_isCleared && Island.IsWhole) ClearFlowers();
        if (IsWatered() || !Sprinkler.IsWaterFallingOn(Position)) return;

        // Through the plant, or its wait would count from when it was last dry.
        if (_plant != null) _plant.Water();
        Water();
    }

    protected override void OnDestroy()
    {
        s_soilList.Remove(this);
        LeaveCell();
    }

    public void Water()
    {
        PlayerData.LoadLast().SetCustomInt(GetSubUID("water"), 1);
        ShowWater();
    }

    public void RemoveWater()
    {
        PlayerData.LoadLast().RemoveCustomInt(GetSubUID("water"));
        ShowWater();
    }

    /// <summary>While a plant stands on it, clicks and the action key mean the plant.</summary>
    public void Hold(Plant? plant)
    {
        if (_plant != null && _plant.Get<Selectable>().IsAlive(out var last)) last.place = null;
        if (plant != null && plant.Get<Selectable>().IsAlive(out var next)) next.place = Object;
        _plant = plant;
        if (Get<Selectable>().IsAlive(out var thing)) thing.type = plant == null ? SelectableType.Interact : SelectableType.CantSelect;
    }

    public void Release(Plant plant)
    {
        if (ReferenceEquals(_plant, plant)) Hold(null);
    }

    /// <summary>It lay there until now. The flowers of both places follow.</summary>
    public void LeavePlace(Vector3 before)
    {
        if (_isCleared) Farmland.ShowFlowers(before, shown: true);
        _isCleared = false;
        LeaveCell();
        TakeCell();
    }

    private void TakeCell()
    {
        _cell = CellOf(Position);
        s_beds[_cell] = this;
    }

    private void LeaveCell()
    {
        if (s_beds.TryGetValue(_cell, out var bed) && ReferenceEquals(bed, this)) s_beds.Remove(_cell);
    }

    private static (int, int) CellOf(Vector3 place) => (GroundMap.CellOf(place.X), GroundMap.CellOf(place.Z));

    private void ClearFlowers()
    {
        _isCleared = true;
        Farmland.ShowFlowers(Position, shown: false);
    }

    private void OnTilled()
    {
        TakeCell();
        Item.SettleAround(Position);
    }

    private void OnRemoved()
    {
        RemoveWater();
        s_soilList.Remove(this);
        LeaveCell();
        Item.SettleAround(Position);
        if (_isCleared) Farmland.ShowFlowers(Position, shown: true);
    }

    private void ShowWater()
    {
        if (mesh == null || watered_mat == null) return;

        var wanted = IsWatered() ? watered_mat : _originalMat!;
        if (mesh.Material != wanted) mesh.Material = wanted;
    }

    // Restoring a farm asks this for every pair of plant and soil, before the runtime would optimise it by itself.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static float Measure(Soil soil, Vector3 from) =>
        soil.IsPendingDestroy || !soil._uniqueId.HasUID() ? float.PositiveInfinity : Vector3.Distance(soil.Position, from);
}
