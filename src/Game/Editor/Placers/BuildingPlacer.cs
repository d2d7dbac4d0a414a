/*
 * Places houses and keeps each one's room together with its record. The frame loop of ObjectPlacer
 * calls FindRefusal, which adds a roof test to the inherited ones, and a click that passes goes on
 * to Put. While the streamer is on, Put clears the saved room of the new house, and a save hands
 * over only rooms marked as changed.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Places houses. In the island file each carries its room.</summary>
public class BuildingPlacer : ObjectPlacer
{
    // Neighbours may touch.
    private const float Gap = 0.1f;

    private static readonly List<Collider> s_found = Statics.SceneList<Collider>();

    private static SavedRooms Rooms => EditorHub.Get().Rooms;

    public override void OnSaveEvent() => Record.buildingdata = Describe<BuildingData>((record, building) =>
    {
        var room = BuildingInterior.Of(building);
        room.WriteTo(record);
        if (room.IsChanged && mg.Streamer.IsOn) Rooms.Change(building, record);
        room.IsChanged = false;
    });

    public override void OnLoadEvent() =>
        Restore(Record.buildingdata, (record, building) => BuildingInterior.Of(building).ReadFrom(record));

    protected override string? FindRefusal()
    {
        var refusal = base.FindRefusal();
        // The inherited check leaves out colliders with the crown tag, so houses whose roofs meet
        // are refused only here. An earlier refusal spares the physics query.
        return refusal == null && MeetsRoof() ? NearStructure : refusal;
    }

    private bool MeetsRoof()
    {
        var around = Bounds.Empty;
        foreach (var node in Entry!.FindModel()?.Nodes ?? [])
            if (node is { IsSpare: false, Mesh: { } mesh }) around = around.With(mesh.Bounds);
        if (around.IsEmpty) return false;

        // Gap comes off each half size, so a model 4 wide is tested with a box 3.8 wide.
        Physics.OverlapBox(
            Transform.ToWorldPoint(around.Center), around.Size / 2 - new Vector3(Gap), Transform.Rotation, s_found, 1 << Layers.Structure);
        var meets = s_found.Exists(static found => found.Object.Tag == MapObjectControl.CrownTag
            && found.GetAbove<MapObjectControl>().IsAlive(out var thing) && thing.State == State.Building);
        s_found.Clear();
        return meets;
    }

    protected override MapObjectControl Put()
    {
        // It does not inherit the room of a house that once stood here.
        var building = base.Put();
        if (mg.Streamer.IsOn) Rooms.Change(building, null);
        BuildingInterior.Of(building).InitializeData();
        return building;
    }
}
