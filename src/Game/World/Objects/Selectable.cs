using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine;

/// <summary>
/// Makes a thing in the world one that players can point at and use. It needs a model, or else a collider, for which a trigger will do.
/// </summary>
public partial class Selectable : Script
{
    public SelectableType type;

    /// <summary>So near to its point of interaction the avatar stops and uses it.</summary>
    public float use_range = 2f;

    /// <summary>Bumping into it uses it.</summary>
    public bool AutoAction;

    /// <summary>In the order of its menu.</summary>
    public List<SAction> actions = [];

    public List<GroupData> groups = [];

    /// <summary>Shown only while the pointer is on it.</summary>
    public SceneObject? outline;

    /// <summary>A line is drawn round all its meshes while the pointer is on it.</summary>
    public bool generate_outline;

    /// <summary>Its groups, and those that it has for a while.</summary>
    public List<GroupData> active_groups = [];

    private static readonly List<Renderer> s_renderers = [];
    private static readonly List<Collider> s_colliders = [];

    /// <summary>It was clicked.</summary>
    public Signal onSelect { get; } = new();

    /// <summary>After every use, whether an action ran or not.</summary>
    public Signal<PlayerCharacter> onUse { get; } = new();

    /// <summary>From <see cref="Destroy(float)"/>, while it still stands.</summary>
    public Signal onDestroy { get; } = new();

    public Transform GetTransform() => Transform;
    public Vector3 GetPosition() => Position;
    public Destructible? GetDestructible() => Get<Destructible>();
    public Character? GetCharacter() => Get<Character>();

    /// <summary>Empty for a thing that is not saved.</summary>
    public string GetUID() => Object.Has<UniqueID>() ? Get<UniqueID>()!.unique_id : "";

    public bool IsHovered()
    {
        var mouse = PlayerControlsMouse.Get();
        return IsActive() && mouse != null && mouse.IsInRaycast(this);
    }

    public bool CanBeClicked() => IsActive() && type != SelectableType.CantSelect;
    public bool CanBeInteracted() => CanBeClicked() && type != SelectableType.CantInteract;
    public bool CanAutoInteract() => CanBeInteracted() && (onUse.HasListeners || OffersMoreThanUndoing()) && !IsOwnAvatar();

    /// <summary>A click by this player does something, and not only tell how long it still has to grow.</summary>
    public bool IsOfUseTo(PlayerCharacter player) => (CanAutoInteract() && FindAutoAction(player) is not ActionTellGrowth)
        || (player.Combat != null && player.Combat.CanAutoAttack(GetDestructible()));

    /// <summary>Just now a use would only say something.</summary>
    public bool IsOnlyExplainedTo(PlayerCharacter player) => FindAutoAction(player) is ActionExplain;

    /// <summary>It is the local player's avatar, or the animal that this one rides.</summary>
    public bool IsOwnAvatar() => PlayerCharacter.GetFirst().IsAlive(out var player)
        && (player.Object == Object || (player.GetMount().IsAlive(out var mount) && mount.Object == Object));

    public bool HasGroup(GroupData? group) => active_groups.Contains(group!);
    public bool HasGroup(IEnumerable<GroupData> any) => any.Any(active_groups.Contains);

    /// <summary>The item that is dragged or lifted has an action for things of its kind.</summary>
    public bool TakesSelectedItem() =>
        ItemSlotPanel.GetSelectedSlotInAllPanels().IsAlive(out var held) && held.GetItem()?.FindMergeAction(this) != null;

    public bool IsInUseRange(Vector3 pos) => Vector3.Distance(pos, GetClosestInteractPoint(pos)) <= use_range;

    public bool IsNearCamera(float distance)
    {
        var camera = TheCamera.Get();
        return camera != null && Vector3.Distance(camera.GetTargetPos(), Position) < distance;
    }

    /// <summary>Where somebody who comes from a place has to go.</summary>
    public Vector3 GetClosestInteractPoint(Vector3 pos) =>
        type is SelectableType.InteractBound or SelectableType.InteractSurface ? GetClosestPoint(pos) : Position;

    /// <inheritdoc cref="GetClosestInteractPoint(Vector3)"/>
    public Vector3 GetClosestInteractPoint(Vector3 pos, Vector3 click_pos) =>
        type == SelectableType.InteractSurface ? click_pos : GetClosestInteractPoint(pos);

    /// <summary>On the boxes around its colliders.</summary>
    public Vector3 GetClosestPoint(Vector3 pos)
    {
        var closest = Position;
        Object.GetAllBelow(s_colliders);
        foreach (var collider in s_colliders)
        {
            var point = collider.Bounds.ClosestPoint(pos);
            if (Vector3.DistanceSquared(point, pos) < Vector3.DistanceSquared(closest, pos)) closest = point;
        }

        s_colliders.Clear();
        return closest;
    }

    public AAction? FindAutoAction(PlayerCharacter character)
    {
        foreach (var action in actions)
            if (action is AAction auto && auto.CanDoAction(character, this)) return auto;

        return null;
    }

    protected override void OnCreate()
    {
        Register();
        active_groups.AddRange(groups);
        if (outline != null) outline.SetActive(false);
    }

    protected override void OnDestroy() => Unregister();

    public void Select() => onSelect.Raise();

    /// <summary>The item in the hand acts on it; failing that its first automatic action runs; failing that its menu opens.</summary>
    /// <param name="character">Who has arrived.</param>
    /// <param name="pos">The point that they walked to.</param>
    public void Use(PlayerCharacter character, Vector3 pos)
    {
        if (!Enabled) return;

        if (!TryMerge(character) && !TryAutoAction(character)) OpenMenu(character, pos);
        onUse.Raise(character);
    }

    /// <summary>Somebody bumped into it.</summary>
    public void AutoUse(PlayerCharacter character)
    {
        if (AutoAction) Use(character, Position);
    }

    public void AddGroup(GroupData group)
    {
        if (!HasGroup(group)) active_groups.Add(group);
    }

    public void RemoveGroup(GroupData group) => active_groups.Remove(group);

    /// <summary>Removes the whole thing after some seconds, in which nobody can mean it any more.</summary>
    public void Destroy(float delay)
    {
        type = SelectableType.CantSelect;
        if (delay > 0) Object.Destroy(delay);
        else Object.Destroy();
        onDestroy.Raise();
    }

    // The pointer calls this, so that thousands of things need not ask it in every frame.
    internal void ShowOutline(bool shown)
    {
        if (outline != null) outline.SetActive(shown);
        if (!generate_outline) return;

        Object.GetAllBelow(s_renderers, inactiveToo: true);
        foreach (var renderer in s_renderers) renderer.IsOutlined = shown;
        s_renderers.Clear();
    }

    // No key levels a fresh bed again, which is why nothing offers that but a click.
    private bool OffersMoreThanUndoing()
    {
        var player = PlayerCharacter.GetFirst();
        var isOwnWork = actions.Exists(static action => action.UndoesWork);
        foreach (var action in actions)
            if (!action.UndoesWork && (!isOwnWork || (player != null && action.CanDoAction(player, this)))) return true;
        return false;
    }

    private bool TryMerge(PlayerCharacter character)
    {
        var held = ItemSlotPanel.GetSelectedSlotInAllPanels();
        if (held == null || held.GetItem()?.FindMergeAction(this) is not { } merge || !merge.CanDoAction(character, held, this))
            return false;

        merge.DoAction(character, held, this);
        ((ItemSlotPanel)held.GetParent()!).CancelPlayerSelection();
        return true;
    }

    private bool TryAutoAction(PlayerCharacter character)
    {
        var auto = FindAutoAction(character);
        auto?.DoAction(character, this);
        return auto != null;
    }

    private void OpenMenu(PlayerCharacter character, Vector3 pos)
    {
        if (actions.Count > 0) EventBus.Raise(new ActionsOffered(character, this, pos));
    }
}

/// <summary>Where one walks to use a thing: to its middle, to its nearest edge, or to the very spot that was clicked.</summary>
public enum SelectableType { Interact = 0, InteractBound = 5, InteractSurface = 10, CantInteract = 20, CantSelect = 30 }
