using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// Lets a player place a thing: as a ghost it follows the pointer and is red where it may not stand; finished, it is solid and usable.
/// </summary>
public partial class Buildable : Script
{
    public BuildableType type;

    /// <summary>The builder begins from so near. It also climbs onto floor that is up to so much higher than the pointed spot.</summary>
    public float build_distance = 2f;

    public float grid_size = 1f;

    /// <summary>Once built, it breaks when it loses its floor.</summary>
    public bool auto_destroy;

    public string build_audio = "";
    public Template? build_fx;

    /// <summary>Degrees by which the ghost is turned away from where the camera looks.</summary>
    public float manual_rotate;

    /// <summary>
    /// A model that only the ghost has, at least as large as a cell: for what is too small to be seen while it is placed.
    /// </summary>
    public string ghost_model = "";

    private const float WatchSeconds = 0.5f;

    private static readonly Color s_allowed = new(1, 1, 1, 0.7f);
    private static readonly Color s_refused = new(0.9f, 0, 0, 0.7f);

    private PlayerCharacter? _buildingCharacter;
    private bool _buildingMode;
    private bool _positionSet;
    private bool _visibleSet = true;
    private Color _prevColor = Color.White;
    private bool _wasPinned;
    private SceneObject? _ghostLooks;

    // Found when they are first needed: most buildables are restored finished, and never are ghosts.
    private List<Collider>? _colliders;
    private List<(Renderer Renderer, Color Tint)>? _renders;

    /// <summary>It has become real, and should save itself.</summary>
    public Signal onBuild { get; } = new();

    public bool IsBuilding() => _buildingMode;
    public bool IsPositionSet() => _positionSet;
    public bool IsGrid() => type == BuildableType.Grid;
    public Selectable? GetSelectable() => Get<Selectable>();
    public Destructible? GetDestructible() => Get<Destructible>();
    public string GetUID() => Object.Has<UniqueID>() ? Get<UniqueID>()!.unique_id : "";

    /// <summary>The object of this component is still being placed.</summary>
    public static bool IsGhost(Component part) => part.Object.Has<Buildable>() && part.Get<Buildable>()!._buildingMode;

    private List<Collider> Solids => _colliders ??= Object.GetAllBelow<Collider>().FindAll(part => part.Enabled && !part.IsTrigger);

    private List<(Renderer Renderer, Color Tint)> Renders =>
        _renders ??= Object.GetAllBelow<Renderer>(inactiveToo: true).ConvertAll(renderer => (renderer, renderer.Tint));

    private static bool IsOnGamepad => PlayerControls.Get() != null && PlayerControls.Get()!.IsGamePad();

    protected override void OnFirstFrame()
    {
        if (auto_destroy) Repeat(Chance.Shared.Range(0f, WatchSeconds), WatchSeconds, WatchFloor);
    }

    public void StartBuild(PlayerCharacter character)
    {
        _buildingCharacter = character;
        _positionSet = false;
        if (_buildingMode) return;

        _buildingMode = true;
        if (GameModels.Has(ghost_model)) AddGhostLooks(GameModels.Get(ghost_model)!);
        SetReal(false);
        if (TheGame.IsMobile()) SetBuildVisible(false);
        StartRoutine(ShowGhost);
    }

    /// <summary>Tries a spot without choosing it.</summary>
    public void SetBuildPositionTemporary(Vector3 pos)
    {
        if (!_buildingMode) return;

        Position = pos;
        FindAutoPosition();
    }

    /// <summary>From now on the ghost stays there.</summary>
    public void SetBuildPosition(Vector3 pos)
    {
        if (!_buildingMode) return;

        _positionSet = true;
        SetBuildPositionTemporary(pos);
        SetBuildVisible(true);
    }

    /// <summary>The ghost follows the pointer again.</summary>
    public void ReleaseBuildPosition() => _positionSet = false;

    public void RotateManually(float angle_y)
    {
        if (_buildingMode) manual_rotate += angle_y;
    }

    public void FinishBuild()
    {
        Object.SetActive(true);
        if (_buildingMode) SetReal(true);
        if (_ghostLooks != null) _ghostLooks.Destroy();
        _buildingCharacter = null;
        _buildingMode = false;
        _positionSet = true;

        SetBuildVisible(true);
        SetModelColor(Color.White);
        build_fx?.Make(Position);
        onBuild.Raise();
    }

    public void SetBuildVisible(bool visible)
    {
        if (visible == _visibleSet) return;

        _visibleSet = visible;
        foreach (var (renderer, _) in Renders)
            if (renderer != null) renderer.Enabled = visible;
    }

    /// <param name="color">Multiplies the paint; its alpha is how solid the model looks.</param>
    /// <param name="replace">The tints that the parts had of their own are left out.</param>
    public void SetModelColor(Color color, bool replace = false)
    {
        if (color == _prevColor) return;

        _prevColor = color;
        foreach (var (renderer, own) in Renders)
        {
            if (renderer == null) continue;

            renderer.Tint = replace ? color with { A = 1 } : new Color(color.R * own.R, color.G * own.G, color.B * own.B, own.A);
            renderer.Opacity = color.A;
        }
    }

    private void AddGhostLooks(Model model)
    {
        var size = model.Outline(Matrix4x4.Identity).Size;
        _ghostLooks = model.AddTo(Object);
        _ghostLooks.Transform.LocalScale = new Vector3(MathF.Max(1, grid_size / MathF.Max(size.X, size.Y)));
    }

    private void SetReal(bool isReal)
    {
        foreach (var collider in Solids) collider.IsTrigger = !isReal;

        var destruct = GetDestructible();
        if (destruct != null) destruct.Enabled = isReal;

        var selectable = GetSelectable();
        if (selectable == null) return;

        // A pointer on the horizon takes the ghost far away, where it must not be switched off.
        if (!isReal) _wasPinned = selectable.dont_optimize;
        selectable.dont_optimize = !isReal || _wasPinned;
        selectable.Enabled = isReal;
    }

    private async Task ShowGhost()
    {
        while (_buildingMode && _buildingCharacter != null)
        {
            if (!_positionSet) Follow(_buildingCharacter);

            var isAllowed = CheckIfCanBuild();
            SetModelColor(isAllowed ? s_allowed : s_refused, replace: !isAllowed);
            await Wait.NextFrame();
        }
    }

    private void Follow(PlayerCharacter builder)
    {
        var mouse = PlayerControlsMouse.Get();
        var camera = TheCamera.Get();
        var turn = Angles.FromEuler(0, manual_rotate, 0);
        if (IsOnGamepad || mouse == null || camera == null)
            Transform.SetPose(FindPlaceAhead(builder), turn * Angles.Look(builder.GetFacing()));
        else
            Transform.SetPose(mouse.GetPointingPos(), turn * camera.GetFacingRotation());

        FindAutoPosition();
        if (TheGame.IsMobile() && mouse != null) SetBuildVisible(mouse.IsMouseHold());
    }

    // A ladder is meant for the cliff before which one stands, and seeds for the bed that the hoe has just tilled from there.
    private Vector3 FindPlaceAhead(PlayerCharacter builder)
    {
        if (Object.Has<Plant>()) return PlayerCharacterHoe.FindSpotAhead(builder);

        var way = builder.Transform.Forward * build_distance;
        return Object.Has<Ladder>() && PhysicsTool.RaycastCollisionLayer(builder.GetColliderCenter(), way, 1 << Layers.Cells, out var cliff)
            ? cliff.Point
            : builder.Position + way;
    }

    private void WatchFloor()
    {
        var destruct = GetDestructible();
        if (!IsActiveAndEnabled || _buildingMode || destruct == null || !Footing.IsReadyAround(Position, build_obstacle_radius)) return;

        if (!CheckValidFloorBuilt() || !CheckIfFlatGround()) destruct.Kill();
    }
}

/// <summary>On the grid a thing snaps to whole cells and quarter turns.</summary>
public enum BuildableType { Default = 0, Grid = 10 }
