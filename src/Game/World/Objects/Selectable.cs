using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Makes a thing in the world one that players can point at and use.</summary>
public class Selectable : Script
{
    public List<GroupData> groups = [];

    /// <summary>Farther from the player's view it is switched off.</summary>
    public float active_range = 40f;

    public bool always_run_scripts;
    public bool dont_optimize;
    public bool is_active = true;

    /// <summary>Its groups, and those that it has for a while.</summary>
    public List<GroupData> active_groups = [];

    private static readonly List<Selectable> selectable_list = Statics.List<Selectable>();

    public static List<Selectable> GetAll() => selectable_list;

    protected override void OnCreate()
    {
        selectable_list.Add(this);
        active_groups.AddRange(groups);
    }

    protected override void OnDestroy() => selectable_list.Remove(this);

    public bool HasGroup(GroupData? group) => active_groups.Contains(group!);
    public Vector3 GetPosition() => Position;

    /// <summary>Switches the whole object, or only its scripts.</summary>
    public void SetActive(bool visible, bool turn_off_gameobject)
    {
        if (visible == is_active || (!visible && dont_optimize)) return;

        is_active = visible;
        if (turn_off_gameobject && !always_run_scripts) Object.SetActive(visible);
        if (!turn_off_gameobject && !always_run_scripts)
            foreach (var script in Object.GetAll<Script>()) script.Enabled = visible;

        Enabled = visible;
    }
}
