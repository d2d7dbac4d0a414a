/*
 * Passes questions and orders about the clicked walk on to the avatar's ClickedWalk, which keeps
 * the target and does the walking. OnCreate adds that component, OnFirstFrame prepares it, and
 * OnFrame calls its Arrive unless the avatar is dead or the game is paused. The forwarders add no
 * conditions, so a caller decides beforehand whether the avatar may walk.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

// The clicked walk under the names by which others know it.
public partial class PlayerCharacter
{
    /// <summary>Walks on the scene's baked mesh. Otherwise it searches for a way itself.</summary>
    public bool use_navmesh;

    /// <summary>
    /// Null until OnCreate adds the component, which must come before DisableControls there, since
    /// that already calls StopAutoMove.
    /// </summary>
    public ClickedWalk Walk { get; private set; } = null!;

    public bool IsAutoMove() => Walk.IsUnderWay;
    public Vector3 GetAutoMoveTarget() => Walk.Target;
    public Selectable? GetAutoSelectTarget() => Walk.SelectTarget;
    public Destructible? GetAutoAttackTarget() => Walk.AttackTarget;
    public InventoryData? GetAutoDropInventory() => Walk.DropInventory;
    public SceneObject? GetAutoTarget() => Walk.Followed;

    public void MoveTo(Vector3 pos) => Walk.MoveTo(pos);
    public void UpdateMoveTo(Vector3 pos) => Walk.UpdateMoveTo(pos);
    public void InteractWith(Selectable selectable, Vector3 pos) => Walk.InteractWith(selectable, pos);
    public void InteractWithNearest() => Walk.InteractWithNearest();
    public void Attack(Destructible? target) => Walk.Attack(target);
    public void AttackNearest() => Walk.AttackNearest();
    public void AttackRanged() => Walk.AttackRanged();
    /// <summary>
    /// DisableControls and DisableMovement call this, so that a walk under way ends with them.
    /// </summary>
    public void StopAutoMove() => Walk.Stop();
    public void PauseAutoMove() => Walk.Pause();
    public void ResumeAutoMove() => Walk.Resume();
    public void CalculateNavmesh() => Walk.SearchPath();
    public void FinishCalculateNavmesh(NavMeshToolPath path) => Walk.TakePath(path);
    public void OnClickFloor(Vector3 pos) => Walk.OnClickFloor(pos);
    public void OnClickObject(Selectable selectable, Vector3 pos) => Walk.OnClickObject(selectable, pos);
    public void OnMouseHold(Vector3 pos) => Walk.OnMouseHold(pos);
    public void OnMouseRelease(Vector3 pos) => Walk.OnMouseRelease(pos);
}
