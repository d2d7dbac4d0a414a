/*
 * Keeps a list of the stations in existence, from which the nearest usable one is looked up by
 * position. Using a station through its Selectable only raises CraftStationUsed, and showing the
 * recipes is left to whoever listens.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A workbench: whoever stands near it chooses from its recipes instead of their own.</summary>
public class CraftStation : Script
{
    public List<GroupData> craft_groups = [];
    public float range = 3f;

    private static readonly List<CraftStation> s_stationList = Statics.List<CraftStation>();

    public bool HasCrafting() => craft_groups.Count > 0;

    public static List<CraftStation> GetAll() => s_stationList;

    /// <summary>
    /// Each station's own range decides. With a range of 3, one at 2.5 metres counts as 2.5, while
    /// one at exactly 3, or a ghost still being placed, counts as infinitely far.
    /// </summary>
    public static CraftStation? GetNearestInRange(Vector3 pos) => Nearest.Among(s_stationList, 99f, pos, static (station, from) =>
    {
        var distance = Vector3.Distance(station.Position, from);
        return distance < station.range && !Buildable.IsGhost(station) ? distance : float.PositiveInfinity;
    });

    protected override void OnCreate()
    {
        s_stationList.Add(this);
        Get<Selectable>()!.onUse.Add(OnUse);
    }

    protected override void OnDestroy() => s_stationList.Remove(this);

    public void OnUse(PlayerCharacter player)
    {
        if (TheGameplay.Get().craftItemActionEnabled) EventBus.Raise(new CraftStationUsed(this));
    }
}

/// <summary>The player wants to see the recipes.</summary>
public readonly record struct CraftStationUsed(CraftStation Station);
