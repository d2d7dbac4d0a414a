/*
 * Keeps a label over the fighter it is bound to. SetCharacterToTrack must run first, as it finds
 * the widget, the fighter's health and the slot in the layout that all the rest reads.
 * CustomUpdate then moves the label to the projected feet plus offsetY and the slot's shift, and
 * takes over the slot's alpha, until the fighter's death switches the object off.
 */
using System.Numerics;
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>A label over a fighter. It vanishes at their death.</summary>
public abstract class UIItemTracker : Script
{
    /// <summary>Canvas units above the fighter's feet.</summary>
    public float offsetY;

    protected CustomHealth characterHealth = null!;
    protected Widget rectTransform = null!;

    /// <summary>
    /// Also true before a fighter has been bound.
    /// </summary>
    public bool IsFighterGone => characterHealth == null;

    protected LabelLayout.Slot Slot { get; private set; } = null!;

    public virtual void SetCharacterToTrack(SceneObject characterToTrack)
    {
        rectTransform = Get<Widget>()!;
        characterHealth = characterToTrack.Get<CustomHealth>()!;
        // The label must already sit below a LabelLayout in the tree when this is called.
        Slot = GetAbove<LabelLayout>()!.SlotOf(characterToTrack.Get<Fighter>()!);
        EventBus.Listen<LifeEvent>(this, OnLifeEvent);
    }

    public bool IsNotTheCharacterBeingTracked(Health affectedHealth) => affectedHealth != characterHealth;

    /// <summary>Just before each frame is drawn.</summary>
    public void CustomUpdate(Widget canvasRectTransform, Camera camera)
    {
        if (!Object.IsActive) return;

        RepositionUI(canvasRectTransform, camera);
        rectTransform.Alpha = Slot.Alpha;
    }

    public void RepositionUI(Widget canvasRectTransform, Camera camera)
    {
        var feet = WorldLabel.Project(canvasRectTransform, camera, characterHealth.Position);
        WorldLabel.Place(rectTransform, feet + Vector2.UnitY * offsetY + Slot.Shift);
    }

    private void OnLifeEvent(LifeEvent life)
    {
        if (life.Type == LifeEventType.Death && !IsNotTheCharacterBeingTracked(life.AffectedHealth)) Object.SetActive(false);
    }
}
