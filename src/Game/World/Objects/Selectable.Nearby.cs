using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// Only things near the player's view are switched on, and only those are found.
public partial class Selectable
{
    /// <summary>Farther from the player's view it is switched off.</summary>
    public float active_range = 40f;

    /// <summary>Far away it cannot be used, but its other scripts go on.</summary>
    public bool always_run_scripts;

    /// <summary>It is never switched off.</summary>
    public bool dont_optimize;

    /// <summary>The <see cref="key_handicap"/> of what can never do more than say something.</summary>
    public const float LookHandicap = 1.5f;

    /// <summary>To the action key it seems so much farther away.</summary>
    public float key_handicap;

    // A thing behind the player seems three times as far away, so this lets one go first that is a metre off.
    private const float ExplainedHandicap = 3f;

    private const float Anywhere = 999f;
    private const float Never = float.PositiveInfinity;

    private static readonly List<Selectable> s_selectableList = Statics.List<Selectable>();
    private static readonly List<Selectable> s_activeList = Statics.List<Selectable>();

    // What the distance switched off, and so may switch on again.
    private List<Component>? _disabledScripts;
    private bool _isHidden;

    public bool is_active { get; private set; } = true;

    public static List<Selectable> GetAll() => s_selectableList;
    public static List<Selectable> GetAllActive() => s_activeList;

    public static Selectable? GetByUID(string? uid) => string.IsNullOrEmpty(uid) ? null : s_activeList.Find(thing => thing.GetUID() == uid);

    public static Selectable? GetNearest(Vector3 pos, float range = Anywhere) => Nearest.Among(s_activeList, range, pos,
        static (thing, from) => thing.IsActiveAndEnabled ? Vector3.Distance(thing.Position, from) : Never);

    public static Selectable? GetNearestHover(Vector3 pos, float range = Anywhere) => Nearest.Among(s_activeList, range, pos,
        static (thing, from) => thing.IsActiveAndEnabled && thing.IsHovered() ? Vector3.Distance(thing.Position, from) : Never);

    /// <summary>What the action key means.</summary>
    /// <param name="pos">Where somebody stands.</param>
    /// <param name="range">In metres, whichever way they look.</param>
    /// <param name="facing">Where they look, on the flat. Of what is in range, a thing beside them seems twice as far away and one behind
    /// them three times; zero for nobody.</param>
    public static Selectable? GetNearestAutoInteract(Vector3 pos, float range = Anywhere, Vector3 facing = default) =>
        Nearest.Among(s_activeList, Never, (pos, range, facing), static (thing, asked) =>
        {
            if (!thing.CanAutoInteract() || !WorldPress.CanUse(PlayerCharacter.GetFirst(), thing)) return Never;

            var way = thing.WayFrom(asked.pos, surfaceExtra: 2f);
            if (way + thing.key_handicap >= asked.range) return Never;

            // A wet bed gives way to what lies beside or behind the player, a dry one does not.
            var isExplained = PlayerCharacter.GetFirst().IsAlive(out var player) && thing.IsOnlyExplainedTo(player);
            return way + (isExplained ? ExplainedHandicap : thing.key_handicap) + thing.WayAside(asked.pos, asked.facing);
        });

    public static Selectable? GetNearestGroup(GroupData? group, Vector3 pos, float range = Anywhere) =>
        Nearest.Among(s_activeList, range, (group, pos),
        static (thing, asked) => thing.HasGroup(asked.group) ? thing.WayFrom(asked.pos, surfaceExtra: 1f) : Never);

    public static Selectable? GetNearestGroup(IEnumerable<GroupData> groups, Vector3 pos, float range = Anywhere) =>
        Nearest.Among(s_activeList, range, (groups, pos),
            static (thing, asked) => thing.HasGroup(asked.groups) ? thing.WayFrom(asked.pos, surfaceExtra: 1f) : Never);

    public bool IsActive() => is_active && IsActiveAndEnabled;
    public bool AreScriptsActive() => is_active || always_run_scripts;

    /// <summary>Switches the whole object, or only its scripts. What was off for another reason stays off.</summary>
    public void SetActive(bool visible, bool turn_off_gameobject = false)
    {
        if (visible == is_active || (!visible && dont_optimize)) return;

        is_active = visible;
        if (visible) EnableScripts();
        else DisableScripts(turn_off_gameobject);
    }

    private void Register()
    {
        s_selectableList.Add(this);
        s_activeList.Add(this);
    }

    private void Unregister()
    {
        s_selectableList.Remove(this);
        s_activeList.Remove(this);
    }

    // A pond is near wherever one stands on its bank, so it lets the things beside it go first.
    private float WayFrom(Vector3 pos, float surfaceExtra) => IsActiveAndEnabled
        ? Vector3.Distance(pos, GetClosestInteractPoint(pos)) + (type == SelectableType.InteractSurface ? surfaceExtra : 0)
        : Never;

    // None for what lies straight ahead, and little for what lies at the feet.
    private float WayAside(Vector3 pos, Vector3 facing)
    {
        if (facing == Vector3.Zero) return 0;

        var way = (GetClosestInteractPoint(pos) - pos).Flat();
        return way.Length() - Vector3.Dot(way, facing);
    }

    private void DisableScripts(bool wholeObject)
    {
        s_activeList.Remove(this);
        _disabledScripts ??= [];
        foreach (var component in Object.Components)
            if (component is Script { Enabled: true } && (component == this || !(wholeObject || always_run_scripts)))
                _disabledScripts.Add(component);

        foreach (var script in _disabledScripts) script.Enabled = false;
        _isHidden = wholeObject && !always_run_scripts && Object.IsActive;
        if (_isHidden) Object.SetActive(false);
    }

    private void EnableScripts()
    {
        s_activeList.Add(this);
        if (_isHidden) Object.SetActive(true);
        foreach (var script in _disabledScripts!) script.Enabled = true;
        _disabledScripts.Clear();
    }
}
